#pragma once
#include "production/views/ShipPropTipsUI.h"
#include "town/build/ui/BaseBubbleUI.h"

/// A good that can go aboard, or a product that has arrived.
struct ShipPropCompletedItemUI : BaseObject, ModuleControl {
    void SetData(const Ref<ShipPropTipsData>& data);
    void Follow(float scale);
    Ref<Image> icon;
    Ref<Entity> productBg, helpingTips;    // helpingTips: the guild was asked for it
    Ref<FriendHelpInfo> friendHelpInfo;
private:
    Ref<ShipPropTipsData> shipData;
};
struct ShipPropCompletedContainer : InstanceContainer<ShipPropCompletedItemUI, Ref<ShipPropTipsData>> {
    using InstanceContainer::OnSetData;
    void OnSetData(Ref<ShipPropCompletedItemUI> item, Ref<ShipPropTipsData> data) override { item->SetData(data); }
};
/// Over the ships, while the player looks at his town: what he could do there.
struct ShipPropCompletedUI : BaseBubbleUI {
    void OnEnable() override;
    bool OnUpdateIsActive(bool isActive) override;
    void UpdateShowInfo() override;
    void UpdateIsFollow() override;
    ShipPropCompletedContainer shipPropCompletedContainer;
private:
    bool IsCanRecycle(const Ref<SceneShips>& ship, int propIndex) const;
};

/// Glitters on a ship that has brought something.
struct SceneShipsProduceTip : BaseBubbleUI {
    void OnEnable() override;
    bool OnUpdateIsActive(bool isActive) override;
    Ref<SceneShips> ship;
};

/// What makes the ships faster.
struct ShipBuffListUI : BaseCellViewUI {
    bool OnUpdateIsActive(bool isOpen) override;
};

/// A berth that opens with more comfort.
struct ShipUnlockTipsItemUI : BaseObject, ModuleControl {
    void SetData(int berth);
    void Follow();
    void OnClick();
    Ref<LocalizationLabel> needLevelText;
private:
    int index = 0;
};
struct ShipUnlockTipsContainer : InstanceContainer<ShipUnlockTipsItemUI, int> {
    using InstanceContainer::OnSetData;
    void OnSetData(Ref<ShipUnlockTipsItemUI> item, int berth) override { item->SetData(berth); }
};
struct ShipUnlockTipsUI : BaseCellViewUI {
    bool OnUpdateIsActive(bool isOpen) override;
    void OnShow() override;
    void LateUpdate() override;
    ShipUnlockTipsContainer shipUnlockTipsContainer;
};
