#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"
#include "util/CheckActionList.h"

struct BuildingObjectSceneInfoVO;
struct LocalizationLabel;

ENUM(LevelUpUnlockType, Building, Nature, Farm, Prop);

/// Something that a level brings.
struct LevelUpTipsSelectData : SelectItemData {
    /// All of a level: buildings as the unlock table has them, then what new recipes make.
    static List<Ref<LevelUpTipsSelectData>> OfLevel(int level);
    void AddNum() { count = count == 0 ? 2 : count + 1; }
    Ref<Sprite> icon;
    string name;
    int count = 0;    // 0: one
    LevelUpUnlockType type = LevelUpUnlockType::Building;
    string voId;    // the building, or the item
};
struct LevelUpTipsSelectItemUI : PlaySelectItemUI {
    void OnLoadData() override;
    string GteInfo() const;    // what it is good for
    Ref<LocalizationLabel> itemCount, typeLabel;
};
struct LevelUpTipsSelectUI : GameSelectUIAT<LevelUpTipsSelectItemUI, LevelUpTipsSelectData> {};

/// What the new level has brought.
struct LevelUpInfoUI : BaseObject, ModuleControl {
    void Open();
    void ClickClose();
    void ClickNextLevel();
    static bool CheckOutRange(const Ref<ScrollView>& scroll);
    Ref<LocalizationLabel> levelText;
    Ref<LevelUpTipsSelectUI> levelUpTipsSelectUI_Building, levelUpTipsSelectUI_Prop;
    Ref<Entity> newBuildingPanel, newPropPanel, nextLevelBtn;
};

struct LevelUpTipsWindowParam : Object, IUIParam {
    bool WaitsItsTurn() const override { return true; }
    void OnClosed() override { OnEnd(); }
    CheckActionEnd OnEnd;
};
struct LevelUpTipsWindow : WindowOf<LevelUpTipsWindow, LevelUpInfoUI> {
    /// When its turn comes. Until it is closed, tasks and stories wait.
    static void ShowLevelUP();
    bool UseDnyBlur() const override { return true; }
};
