#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/widgets/RewardSelectUI.h"

struct Image;
struct InputField;
struct LocalEmailData;
struct LocalizationLabel;
struct Sprite;

struct EmailSelectItemData : SelectItemData {
    bool HasItrem() const;
    Ref<LocalEmailData> emailData;    // an empty mailbox shows letters without an id
    Action<> OnClickGetItem;          // its things have been taken
};
/// A letter in the list, and whether it is still good.
struct EmailSelectItemUI : PlaySelectItemUIAT<EmailSelectItemData>, ModuleControl {
    void OnLoadData() override;
    void OnChangeSelectState(bool isSelected) override;
    void CheckTipShow();
    void CheckGetItem();
    bool CanGet() const;    // something lies in it for him
    bool Overdue() const { return overdue; }
    Ref<Image> firstItemicon;
    Ref<Sprite> noItemImage;
    Ref<LocalizationLabel> titleLabel, senderLaber, remainingDaysLaber;
    Ref<Entity> hasGetedItemTip, redPointTip, selectTip, collectionTip;
    Color unRedColor, redColor;    // of its words: before and after
private:
    bool overdue = false;
};
struct EmailSelectUI : GameSelectUIAT<EmailSelectItemUI, EmailSelectItemData> {};

struct EmailRewardData : RewardSelectData {
    bool received = false;
};
struct RewardItemsSelectItemUI_Email : RewardSelectItemUI {
    void OnLoadData() override;
    Ref<Entity> receivedTip;
};
struct EmailRewardUI : GameSelectUIAT<RewardItemsSelectItemUI_Email, EmailRewardData> {};

/// Makes the links of the text beside it open.
struct LinkOpener : BaseObject, ModuleControl, PointerHandler {
    static constexpr const char *markID = "?prefill_UID=", *markIDEnd = "&hide_UID=1";    // a form that wants to know who writes
    bool Hears(PointerKind kind) const override { return kind == PointerKind::Click; }
    void OnPointerClick(Ref<PointerEvent> event) override;
};

/// The letters at the left, the chosen one beside them.
struct EmailUIControl : BaseObject, ModuleControl {
    void Open();
    void OnChangedIndex(Ref<EmailSelectItemUI> item);
    void OnClickGetItem();
    void OnClickGetAllItem();
    void OnClickDelete();
    void OnClickCollection();
    void OnClickRedeem();
    void CheckCanGetAll();
    bool CanGetAllClick() const;

    void OnEnable() override;

    Ref<EmailSelectUI> emailSelectUI;
    Ref<LocalizationLabel> titleLabel, senderLabel, receiveTime, contentLabel, countText, collectionTipText;
    Ref<EmailRewardUI> rewardSelectUI;
    Ref<Entity> hasEmailShow, noAnswer, getItemBtn, collectionTip, UnGetAllTip;
    List<Ref<Entity>> noEmailShow;
    Color unFulledColor;    // of the count, while there is room
private:
    Task<> InitShow();
    Task<> Delete();
    Task<> busy;
};
struct EmailWindow : WindowOf<EmailWindow, EmailUIControl>, ModuleControl {
    void OnClosed() override;
};

/// A code that somebody has been given: there is a letter for it.
struct RedeemCodeParam : Object, IUIParam {
    Action<> onRedeemed;
};
struct RedeemCodeUI : BaseUIControl, ModuleControl {
    void Open(Ref<RedeemCodeParam> param);
    void ClickConfirm();
    Ref<InputField> inputField;
private:
    Task<> Redeem();
    Task<> redeeming;
    Action<> onRedeemed;
};
struct RedeemCodeWindow : WindowOf<RedeemCodeWindow, RedeemCodeUI, RedeemCodeParam> {};
