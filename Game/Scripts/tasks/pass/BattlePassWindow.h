#pragma once
#include "config/KeyRecords.h"
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/BaseDragPlaySelectItemUI.h"
#include "ui/lists/GameSelectUIAT.h"

struct BattlePassRewardVO;
struct Button;
struct RedPointItem;
struct ScrollView;

struct BattlePassTabItemUI : PlaySelectItemUI {};
struct BattlePassTabUI : GameSelectUIAT<BattlePassTabItemUI, SelectItemData> {};

/// Level, experience, and the way to buy more of it.
struct BattlePassExpUIControl : BaseObject, ModuleControl {
    void OnEnable() override;
    void BuyExp();
    Ref<LocalizationLabel> levelLabel, expLabel, weekExpLabel, buyExpLabel;
    Ref<Image> expFill;
    Ref<Button> buyExpBtn;
private:
    void Refresh();
};

/// A gift on the way.
struct BattlePassRewardItemSelectData : SelectItemData {
    string rewardId;
    Ref<ItemCount> reward;
    int unlockLevel = 0, rewardIndex = 0;
    bool isAdvanced = false;
};
struct BattlePassRewardItemSelectItemUI : BaseDragPlaySelectItemUIAT<BattlePassRewardItemSelectData>, ModuleControl {
    void OnLoadData() override;
    void OnClick() override;
    Ref<Image> frame;
    Ref<Entity> canCollectShow, lockShow, collectedShow;
};
struct BattlePassRewardItemSelectUI : GameSelectUIAT<BattlePassRewardItemSelectItemUI, BattlePassRewardItemSelectData> {};

/// A level on the way: the free gift above it, the others below.
struct BattlePassRewardSelectData : SelectItemData {
    string rewardId;
};
struct BattlePassRewardSelectItemUI : PlaySelectItemUIAT<BattlePassRewardSelectData>, ModuleControl {
    void OnLoadData() override;
    void ShowGifts();    // once it is in sight: there are many of them
    Ref<BattlePassRewardItemSelectUI> freeRewards, advancedRewards;
    Ref<Entity> reached, reachedHalf, present;
    Ref<LocalizationLabel> presentLabel;
private:
    bool needsGifts = false;
};
struct BattlePassRewardSelectUI : GameSelectUIAT<BattlePassRewardSelectItemUI, BattlePassRewardSelectData> {
    void ShowRows(const List<Ref<BattlePassRewardVO>>& rows);
};

/// The way of gifts. Beside it stands the next great one.
struct BattlePassRewardView : BaseObject, ModuleControl {
    void OnEnable() override;
    void LateUpdate() override;
    void OnClickBuyPass();
    void CollectAllRewards();
    int bigRewardInterval = 5;
    Ref<BattlePassRewardSelectUI> rewardList, bigReward;
    Ref<LocalizationLabel> freePassLabel, advancedPassLabel, buyPassLabel;
    Ref<Image> advancedPassIcon;
    Ref<Entity> lockedNote, collectAllBtn, buyPassBtn;
private:
    void Refresh(bool isScrolling);
    void ShowBigReward();
    int lastBigRewardNumber = 0, openedIn = 0;    // the frame
    bool needScroll = false;
};

struct BattlePassUIControl : BaseObject, ModuleControl {
    void Open();
    void OnClickDetail();
    Ref<BattlePassTabUI> tabs;
    List<Ref<Entity>> pages;
    Ref<LocalizationLabel> seasonName;
private:
    void OnChangeTab(Ref<BattlePassTabItemUI> tab);
    int shownPage = 0;
};

/// The season: what its levels bring, and what brings levels.
struct BattlePassWindow : WindowOf<BattlePassWindow, BattlePassUIControl> {
    bool UnUseCloseTween() const override { return true; }
};
