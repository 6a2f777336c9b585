/*
 * Declares the museum's hall, its book of fossils and the gift window reached from the book. The
 * two lists work on data made from MuseumPuzzleVO records: Open fills it, and each row draws
 * itself in OnLoadData. Unlocked and claimed states belong to MiniGameModule; the book copies the
 * first into its entries, while the gifts ask each time.
 */
#pragma once
#include "config/KeyRecords.h"
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"

struct Image;
struct LocalizationLabel;
struct MuseumPuzzleVO;
struct RewardSelectUI;

struct MuseumUIControl : BaseObject {
    void LateUpdate() override;
    void ClickManual();
    void ClickRepair();
    void ClickShop();
    void ClickBack();
    Ref<Entity> Panel;    // behind a door one does not see the hall
    Ref<Entity> repairHand;
};
/// Three doors: the book of fossils, the bench where they are mended, the shop.
struct MuseumWindow : WindowOf<MuseumWindow> {};

struct ManualItemUIData : SelectItemData {
    Ref<MuseumPuzzleVO> fossil;
    // Copied from the manual when the book opens; not updated afterwards.
    bool isUnlocked = false;
};
struct ManualItemUI : SelectItemUI {
    void OnLoadData() override;
    Ref<Image> manualShow;
    Ref<LocalizationLabel> value;
    Ref<Entity> lockUnderTip, unlockUnderTip;
};
struct ManualItemSelectUI : GameSelectUIAT<ManualItemUI, ManualItemUIData> {};

struct MuseumManualUIControl : BaseObject, ModuleControl {
    void Open();
    // At either end these two ask for an index outside the list, such as -1 from the first entry,
    // and leave it to LoopIndex to bring it round.
    void LeftSelect() { manualItemSelectUI->LoopIndex(manualItemSelectUI->SelectIndex() - 1); }
    void RightSelect() { manualItemSelectUI->LoopIndex(manualItemSelectUI->SelectIndex() + 1); }
    void CloseInfoShow();
    void ClickRewardWindows();
    void ClickBack();
    Ref<::ManualItemSelectUI> manualItemSelectUI;
    Ref<LocalizationLabel> value, infoName, infoDesc, timeLabel, ownedLabel, placedLabel;
    Ref<Image> infoImage;
    // infoShow and nothingShow are opposites and must be switched together.
    Ref<Entity> infoShow, nothingShow, turningPage;
private:
    // Does nothing for null, and fills the page only for an unlocked entry.
    void OnSelectManualItem(Ref<ManualItemUI> item);
};
/// The book of fossils: what was mended, and its story.
struct MuseumManualWindow : WindowOf<MuseumManualWindow, MuseumManualUIControl> {
    bool UnUseCloseTween() const override { return true; }
};

struct MuseumPuzzleRewardItemData : SelectItemData {
    bool IsClaimed() const;
    bool IsCanClaim() const;
    Ref<MuseumPuzzleVO> vo;
};
struct MuseumPuzzleRewardItemUI : SelectItemUI {
    void OnLoadData() override;
    Ref<LocalizationLabel> textLabel;
    Ref<RewardSelectUI> rewardItemsSelectUI;
    // Which one is active follows from IsCanClaim and IsClaimed when the row loads.
    Ref<Entity> claimedTip, rewardBtn, notEnoughTip;
};
struct MuseumPuzzleRewardSelectUI : GameSelectUIAT<MuseumPuzzleRewardItemUI, MuseumPuzzleRewardItemData> {};
struct MuseumPuzzleRewardUIControl : BaseObject, ModuleControl {
    // Also called after a claim, to draw the list again.
    void Open();
    void ClickOneKeyClaim();    // also the button of each row
    Ref<MuseumPuzzleRewardSelectUI> rewardSelectUI;
    Ref<Entity> oneKeyClaimBtn;
};
/// Each fossil pays once.
struct MuseumPuzzleRewardWindow : WindowOf<MuseumPuzzleRewardWindow, MuseumPuzzleRewardUIControl> {
    bool IsUseBlur() const override { return false; }
    bool UnUseCloseTween() const override { return true; }
    float ModalAlpha() const override { return 0.5f; }
};
