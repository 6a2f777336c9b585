#include "config/minigames/VitalityCfg.h"
#include "graphics/Sprite.h"

DESCRIBE(VitalityVO, Object, GameId, GameName, VitalityName, MaxVitality, ReduceVitality, RecoverTime, RecoverItem, AddValue, InitialDiamond, IncreaseCount, IncreaseDiamond, Limit, Desc);
DESCRIBE(VitalityCfg, BaseConfig);

Ref<VitalityVO> VitalityCfg::RowOf(const string& gameId) {
    auto rows = Instance();
    return rows->HasData(gameId) ? rows->GetData(gameId) : New<VitalityVO>();
}
Ref<Sprite> VitalityVO::GetIcon() const { return GameId.empty() ? nullptr : Load<Sprite>("Icon/Vitality/" + GameId); }
