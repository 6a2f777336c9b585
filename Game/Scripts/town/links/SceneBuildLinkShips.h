#pragma once
#include "town/links/BaseSceneBuildLinkObject.h"
#include "util/InstanceContainer.h"

struct ItemCount;
struct LocalizationLabel;
struct ParticleSystem;
struct SceneBuildLinkShips;
struct ShipData;
struct ShipDataChangedEvent;
struct SkeletonAnimation;
struct SpineEventData;
struct SpriteRenderer;
struct VokPlayTween;

/// A box on deck: open while it waits for its goods.
struct SceneShipsCargoBox : BaseObject {
    void OnAwake() override;
    void PlayFull(const Ref<ItemCount>& item);
    void SetToFulled(const Ref<ItemCount>& item);
    void SetUnFulled(const Ref<ItemCount>& brought = nullptr);
    void SetBoxState(bool isShown);
    void SetAlpha(float alpha);

    Ref<Entity> cargoBoxPart1, cargoBoxPart2;    // the box, its lid
    Ref<SpriteRenderer> sprite;                  // what is inside
    Ref<VokPlayTween> fullTween;
private:
    void ShowItem(const Ref<ItemCount>& item);
};

/// What a berth shows.
struct SceneShipsData : Object {
    Weak<SceneBuildLinkShips> buildLinks;
};

/// A berth with its cargo ship. It sails when the trade begins, and comes back when it ends.
struct SceneShips : BaseObject, ModuleControl {
    void OnEnable() override;
    void OnDisable() override;
    void SetData(const Ref<SceneShipsData>& data, int index);
    int Index() const { return _index; }
    Ref<Entity> GetPropAnchor(int propIndex) const;    // above the ship, one for each slot
    Ref<Entity> GetFillAllPropBtnAnchor() const { return putAllInBtnAnchor; }
    void UpdateIndexPosition();
    void UpdateisShowShip();
    void UpdateCargoBoxState(int propIndex, bool isShown) {
        if (propIndex < cargoBox.Count()) cargoBox[propIndex]->SetBoxState(isShown);
    }
    void PlayFull(int propIndex, const Ref<ItemCount>& item) {
        if (propIndex < cargoBox.Count()) cargoBox[propIndex]->PlayFull(item);
    }
    bool GetIsPlayingWorkStartAnim() const { return isPlayingWorkStartAnim; }
    bool GetIsPlayingWorkEndAnim() const { return isPlayingWorkEndAnim; }

    List<Ref<Entity>> propAnchors;
    Ref<Entity> putAllInBtnAnchor;
    List<Ref<SceneShipsCargoBox>> cargoBox;
    Ref<Entity> child, ship;                   // all that is in port; the ship with what it carries
    Ref<Entity> notUnlockTips;                 // on a closed berth
    Ref<LocalizationLabel> UnlockTipsLabel;    // the comfort that opens it
    Ref<SkeletonAnimation> shipSkeleton;
    Ref<ParticleSystem> particleSystem;    // the wake
    string startWork = "act_workstart", endWork = "act_workend", idleing = "normal_idle";
private:
    bool IsShowChild();    // it is in port
    void InitIsShowShip();
    void ShowBoxes();
    void UpdateIsWorking(Ref<ShipDataChangedEvent> changed);
    void OnDataChanged(Ref<ShipDataChangedEvent> changed);
    void OnHarvestCompleted(Ref<ShipDataChangedEvent> changed);
    void OnFade(Ref<SpineEventData> event);
    void SetAlpha(float alpha);

    Weak<SceneBuildLinkShips> sceneBuildLinkShips;
    int _index = 0;
    bool isPlayingWorkStartAnim = false, isPlayingWorkEndAnim = false;
    bool isFadeIn = false;    // it leaves
    Ref<ShipData> dataCache;
};
struct SceneShipsContainer : InstanceContainer<SceneShips, Ref<SceneShipsData>> {
    using InstanceContainer::OnSetData;
    void OnSetData(Ref<SceneShips> item, Ref<SceneShipsData> data, int index) override { item->SetData(data, index); }
};

/// The ships at the wharf, and how the harbour is looked at.
struct SceneBuildLinkShips : BaseSceneBuildLinkObject {
    static constexpr int Berths = 3;
    void OnEnable() override;
    void OnInit() override;
    void OnUpdateState() override;
    void UpdatePoint() {
        for (auto& ship : GetShips()) ship->UpdateIndexPosition();
    }
    const List<Ref<SceneShips>>& GetShips() const { return sceneShipsContainer.Objects(); }
    bool IsLookedAt() const;    // the harbour's view is open
    Ref<SceneShips> GetShip(int index) const { return index >= 0 && index < GetShips().Count() ? GetShips()[index] : nullptr; }

    SceneShipsContainer sceneShipsContainer;
    Ref<Entity> viewCameraObject;    // on while the harbour's view is open
    int unlockShipCount = 0;
private:
    void SetOutParent();
    void OnLivabilityChange();
    void OnViewChanged();
};
