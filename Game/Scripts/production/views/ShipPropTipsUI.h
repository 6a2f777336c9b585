#pragma once
#include "production/views/BaseCellViewUI.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"
#include "util/InstanceContainer.h"

struct Image;
struct JumpTimeCountdownUI;
struct LocalizationLabel;
struct ProgressBarUI;
struct SceneShips;
struct ShipData;
struct ShipDataCellItem;
struct ShipDataChangedEvent;
struct ShipPropTipsItemUI;

/// A slot of a cargo ship.
struct ShipPropTipsData : SelectItemData {
    static Ref<ShipPropTipsData> Of(const Ref<SceneShips>& ship, int propIndex, bool putIn = false);
    Vector3 Place() const;    // on the interface, over the ship
    int shipIndex = 0, propIndex = 0;
    Weak<SceneShips> sceneShips;
    bool putIn = false;    // a good that can go aboard, else what waits to be collected
};

/// The friend who has brought a good. A tap takes it aboard.
struct FriendHelpInfo : BaseObject, ModuleControl {
    void SetData(const string& helpUserId);
    void Click() { OnClickAction(this); }
    const string& PlayerName() const { return playerName; }
    Ref<Image> userIcon;
    Ref<LocalizationLabel> userNameLabel;
    Action<Ref<FriendHelpInfo>> OnClickAction;
private:
    Task<> Show(string helpUserId);
    string helper, playerName;
};

/// What a good brings, and what can be done about it. One for all slots.
struct ShipRewardsTipUI : BaseObject {
    void ClickFillProp() { OnClickFillProp(); }
    void ClickHelpFillProp() { OnClickHelpFillProp(); }
    void ClickGetProp() { OnClickGetProp(); }
    void ClickItemHelp() { OnClickItemHelp(); }
    Ref<LocalizationLabel> canGetExpLabel, canGetCoinLabel;
    Ref<Entity> fillPropBtn, helpFilePropBtn, getPropBtn,
        helpPropBtn;    // load it: at home, on a friend's ship; get it, ask the guild for it
    Action<> OnClickFillProp, OnClickHelpFillProp, OnClickGetProp, OnClickItemHelp;
};

/// What a slot wants.
struct ShipPropTipsItemUI : BaseObject, ModuleControl {
    void OnEnable() override;
    void SetData(const Ref<ShipPropTipsData>& data);
    void UpdateChildState();
    void OnClick();
    void HideTips();
    bool IsCanFillProp() const;
    void OnClickFillProp();
    void OnClickHelpFillProp();
    void OnClickGetProp();
    void OnClickItemHelp();

    Ref<Image> icon;
    Ref<Entity> bgColor, showChild;    // on when it can go aboard; all but the friend
    Ref<Entity> helpingTips;           // the guild was asked for it
    Ref<LocalizationLabel> numberLabel;
    Ref<FriendHelpInfo> friendHelpInfo;
    Ref<ShipRewardsTipUI> notPropItem;
    Ref<ShipPropTipsData> shipData;
    string itemId;
private:
    Ref<ShipData> Ship() const;
    Ref<ShipDataCellItem> Slot() const;
    bool IsShowChild() const;
    void AddReward(int exp, int coins);
    void EndCall();
    void OnClickFriendHelp(Ref<FriendHelpInfo> badge);
    Task<> HelpFill();
    Task<> AskGuild();
    void OnPropChanged(string itemId) {
        if (itemId == this->itemId) UpdateChildState();
    }
    void OnShipChanged(Ref<ShipDataChangedEvent> changed);
    void OnPointDown(Vector2 point);
    int canAddExp = 0, canAddCoin = 0;
    Task<> busy;    // with the services
};
struct ShipPropTipsContainer : InstanceContainer<ShipPropTipsItemUI, Ref<ShipPropTipsData>> {
    using InstanceContainer::OnSetData;
    void OnSetData(Ref<ShipPropTipsItemUI> item, Ref<ShipPropTipsData> data) override { item->SetData(data); }
};

/// When a ship will be back.
struct ShipTimeUI : BaseObject, ModuleControl {
    void OnEnable() override;
    void SetData(const Ref<SceneShips>& ship);
    void UpdateShowData();
    void OnClickJumpTimeEnd();
    void Follow();
    Ref<Entity> child;
    Ref<JumpTimeCountdownUI> timeCountdownUI;
    Ref<ProgressBarUI> progressBarUI;
private:
    void OnShipChanged(Ref<ShipDataChangedEvent>) { UpdateShowData(); }
    Weak<SceneShips> shipData;
};
struct ShipTimeUIContainer : InstanceContainer<ShipTimeUI, Ref<SceneShips>> {
    using InstanceContainer::OnSetData;
    void OnSetData(Ref<ShipTimeUI> item, Ref<SceneShips> ship) override { item->SetData(ship); }
};

/// What a ship has brought: tapped, or swept over.
struct ShipProductUI : PlaySelectItemUIAT<ShipPropTipsData>, ModuleControl {
    void OnEnable() override;
    void OnDisable() override;
    void OnLoadData() override;
    void OnPointEnterHandle(Ref<PointerEvent> event) override;
    void OnPointerDownHandle(Ref<PointerEvent> event) override;
    void OnPointerUpHandle(Ref<PointerEvent> event) override;
    void ClickHarvestProduce() { HarvestProduce(); }
    bool IsShowIcon() const;
    Ref<Image> icon;
    Ref<LocalizationLabel> countLabel;
    Ref<Entity> childShow;
private:
    void UpdateShipData();
    void HarvestProduce();
    void OnShipChanged(Ref<ShipDataChangedEvent>) { UpdateShipData(); }
};
struct ShipProductUIContainer : GameSelectUIAT<ShipProductUI, ShipPropTipsData> {};

/// The harbour: what the ships want, when they return, and what they have brought.
struct ShipPropTipsUI : BaseCellViewUI {
    void OnEnable() override;
    void LateUpdate() override;
    bool OnUpdateIsActive(bool isOpen) override;
    void OnShow() override;
    void OnClose() override;
    void OnClickFillAllProp();
    void OnClickHarvestProp();

    ShipPropTipsContainer shipPropTipsContainer;
    ShipTimeUIContainer shipTimeUIContainer;
    Ref<ShipProductUIContainer> shipProductUIContainer;
    Ref<ShipRewardsTipUI> notPropItem;
    Ref<Entity> fillAllPropBtn, harvestPropBtn;
    Ref<Entity> waterCover;    // catches the second of two quick taps, when what it meant has gone
private:
    void OnDataChanged(Ref<ShipDataChangedEvent> changed);
    void Uncover() { waterCover->SetActive(false); }
    void UpdateShowInfo();
    void ShowPieces();
    void UpdateProductDatas();
    void UpdateFillAllPropBtns();
    int fillShip = -1, harvestShip = -1;    // where the two buttons are
};
