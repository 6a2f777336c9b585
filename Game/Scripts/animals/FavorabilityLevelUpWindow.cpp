#include "animals/FavorabilityLevelUpWindow.h"
#include "config/units/SceneUnitCfg.h"
#include "ui/TopMiddleMessage.h"

void FavorabilityLevelUpWindow::Show(const Ref<FavorabilityLevelUpParam>& param) {
    TopMiddleMessage::Show(param->isNpcLevelUp ? Format(Localized("{0}更喜欢你了！"), SceneUnitCfg::Instance()->GetData(param->npcUnit)->SceneUnitName) : Localized("岛上的大家更亲近了！"));
    param->OnClose();
}
