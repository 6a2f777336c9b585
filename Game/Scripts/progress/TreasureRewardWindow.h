#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"
#include "util/CheckActionList.h"

struct ItemCount;
struct LocalizationLabel;
struct Sprite;

struct BuildingCount : Object {
    string buildingId;
    int count = 0;
};
/// What the player has got. Whoever opens the window has given it to him already, or does so afterwards.
struct TreasureRewardParam : Object, IUIParam {
    bool WaitsItsTurn() const override { return true; }
    void OnClosed() override { OnEnd(); }
    List<Ref<ItemCount>> rewards;
    List<Ref<BuildingCount>> buildings;
    CheckActionEnd OnEnd;    // the window has closed
    bool isUseBlur = true;
    bool disableDefaultAudio = false;
};

struct TreasureRewardSelectData : SelectItemData {
    Ref<Sprite> icon;
    string name;
    int count = 0;
    string desc;
};
struct TreasureRewardSelectItemUI : PlaySelectItemUI {
    void OnLoadData() override;
    Ref<LocalizationLabel> countText;
};
struct TreasureRewardSelectUI : GameSelectUIAT<TreasureRewardSelectItemUI, TreasureRewardSelectData> {};

struct TreasureRewardUIControl : BaseObject, ModuleControl {
    void Open(Ref<TreasureRewardParam> param);
    void OnClickBox();
    bool CheckOutRange() const;
    Ref<::TreasureRewardSelectUI> treasureRewardSelectUI;
    Ref<ScrollView> scrollView;
private:
    double showTime = 0;
};

/// The game's one window for rewards.
struct TreasureRewardWindow : WindowOf<TreasureRewardWindow, TreasureRewardUIControl, TreasureRewardParam>, ModuleControl {
    static void ShowRewards(const List<Ref<ItemCount>>& rewards, const CheckActionEnd& end = {});
    /// Of a day, week or season that has passed, and that he didn't come to take. He learns it on his own island, once
    /// for all of it.
    static void ShowLeft(const List<Ref<ItemCount>>& rewards);
    bool UseDnyBlur() const override { return true; }
    bool CanBackScreen() const override { return false; }
    bool NeedsParam() const override { return true; }
    bool IsUseBlur() const override { return isUseBlur; }
    void OnShowing(Ref<IUIParam> param) override;
    void OnClosing() override;
private:
    bool isUseBlur = true;
};
