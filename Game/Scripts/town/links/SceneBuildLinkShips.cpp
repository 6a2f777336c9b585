/*
 * Runs the harbour: a fixed row of berths, each with a cargo ship, its boxes and a sign for a
 * berth that is still closed. SceneBuildLinkShips fills the container, which calls SetData on each
 * berth; the berth then finds its anchor on the wharf and reads its ship from SLGModule by index.
 * Trade events start the sailing animations, whose end callbacks settle what stays visible and
 * report back to SLGModule. IsShowChild refreshes dataCache, which ShowBoxes reads, so it has to
 * run first when the data may have changed.
 */
#include "town/links/SceneBuildLinkShips.h"
#include "animation/SpineAnimControl.h"
#include "config/items/ItemCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "figures/SkeletonAnimation.h"
#include "flow/BehaviorActionModule.h"
#include "graphics/Particles.h"
#include "graphics/Sprite.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "production/ShipData.h"
#include "scene/EveningPartyModule.h"
#include "town/build/BuildEvents.h"
#include "town/build/CellViewSystem.h"
#include "town/grid/CellObject.h"
#include "town/map/SceneBuildModule.h"
#include "tweens/VokPlayTween.h"
#include "ui/LocalizationLabel.h"
#include "units/PlayModule.h"
#include "util/Glide.h"
#include "views/LevelSceneView.h"

DESCRIBE(SceneShipsCargoBox, BaseObject, cargoBoxPart1, cargoBoxPart2, sprite, fullTween);
DESCRIBE(SceneShipsContainer, BaseContainer);
DESCRIBE(SceneShips, BaseObject, propAnchors, putAllInBtnAnchor, cargoBox, child, ship, notUnlockTips, UnlockTipsLabel,
    shipSkeleton, (particleSystem), startWork, endWork, idleing);
DESCRIBE(SceneBuildLinkShips, BaseSceneBuildLinkObject, sceneShipsContainer, viewCameraObject);

static ::BehaviorActionModule& Later() { return *::BehaviorActionModule::Instance(); }

// ---- boxes

void SceneShipsCargoBox::OnAwake() {
    BaseObject::OnAwake();
    SetBoxState(false);
}
void SceneShipsCargoBox::SetBoxState(bool isShown) {
    cargoBoxPart1->SetActive(isShown);
    cargoBoxPart2->SetActive(isShown);
}
void SceneShipsCargoBox::ShowItem(const Ref<ItemCount>& item) {
    SetBoxState(true);
    sprite->entity->SetActive(true);
    sprite->sprite = ItemCfg::Instance()->GetData(item->ItemId)->GetIcon();
}
void SceneShipsCargoBox::PlayFull(const Ref<ItemCount>& item) {
    ShowItem(item);
    fullTween->PlayForward(true);
}
// Jumps to the end state that PlayFull reaches by animation, for goods that were loaded earlier.
void SceneShipsCargoBox::SetToFulled(const Ref<ItemCount>& item) {
    ShowItem(item);
    fullTween->SetupToEnd();
}
/// Open. What has come home in it can be seen.
void SceneShipsCargoBox::SetUnFulled(const Ref<ItemCount>& brought) {
    if (brought) ShowItem(brought);
    else SetBoxState(true);
    // The lid comes off after the lines above, because they turn both parts on. The tween is
    // rewound so that the box is ready for the next PlayFull.
    cargoBoxPart2->SetActive(false);
    sprite->entity->SetActive(bool(brought));
    fullTween->SetupToBeginning();
}
void SceneShipsCargoBox::SetAlpha(float alpha) {
    for (auto& picture : FindComponents<SpriteRenderer>(true)) picture->alpha = alpha;
}

// ---- a berth

void SceneShips::OnEnable() {
    BaseObject::OnEnable();
    const auto news = SLGModule->SLGEventCenter;
    // The events that only affect whether the ship and the sign are visible share this action.
    // They do not read the ship's data again.
    const Action<> look{this, &SceneShips::UpdateisShowShip};
    Listen(news, SLGEventName::Ship_StartTrade, {this, &SceneShips::UpdateIsWorking});
    Listen(news, SLGEventName::Ship_EndTrade, {this, &SceneShips::UpdateIsWorking});
    Listen(news, SLGEventName::Ship_DataChanged, {this, &SceneShips::OnDataChanged});
    Listen(news, SLGEventName::Ship_HarvestCompleted, {this, &SceneShips::OnHarvestCompleted});
    Listen(PlayModule->PlayEventCenter, PlayEventName::PlayCGModeChanged, look);
    Listen(BuildingNow::Events(), InputControlEventName::PickUpBuildingChanged, look);
    Listen(BuildingNow::Events(), InputControlEventName::OnCellViewChanged, look);
    if (auto view = LevelSceneView::Instance()) Listen(view->OnBuildingModeStateChanged, look);
    Listen(PlayerModule->PlayerEvent, PlayerEventName::LevelUp, {this, &SceneShips::InitIsShowShip});
    if (auto figure = SpineAnimControl::GetOrCreateAnimCtl(shipSkeleton))
        figure->AddAnimationEventListener({Weak(this), &SceneShips::OnFade});
    // On the first enable no harbour is set yet and _index is not known; SetData makes this call
    // itself.
    if (sceneBuildLinkShips.Lock()) InitIsShowShip();    // it was hidden meanwhile
}
void SceneShips::OnDisable() {
    BaseObject::OnDisable();
    if (auto figure = shipSkeleton ? SpineAnimControl::GetOrCreateAnimCtl(shipSkeleton) : nullptr)
        figure->RemoveAnimationEventListener({Weak(this), &SceneShips::OnFade});
    // An animation cut short here may not reach its end callback. A flag left standing would keep
    // InitIsShowShip from bringing the boxes and the ship up to date.
    isPlayingWorkStartAnim = isPlayingWorkEndAnim = false;
}

void SceneShips::SetData(const Ref<SceneShipsData>& data, int index) {
    sceneBuildLinkShips = data->buildLinks;
    _index = index;
    if (const auto& opens = GlobalSettingCfg::Instance()->GetGlobalSettingData()->UnlockShipLevels; index < opens.Count())
        UnlockTipsLabel->ChangeText(opens[index]);
    UpdateIndexPosition();
    Later().WaitDelay(0.2f, {Weak(this), &SceneShips::UpdateIndexPosition});    // the wharf may have moved
    InitIsShowShip();
}

void SceneShips::UpdateIndexPosition() {
    auto harbour = sceneBuildLinkShips.Lock();
    auto wharf = harbour ? harbour->ownerCellObject : nullptr;
    // The anchor's name is the Ship id with the index after it, so the first berth looks for one
    // ending in "_0". If it is missing, the berth stays where it is and an error is logged.
    auto berth = wharf ? wharf->GetLinkAnchor(Format("{0}_{1}", LinkAnchorId::Ship, _index)) : nullptr;
    if (berth) entity->Position(berth->Position());
    else if (wharf) LogError("{0}没有泊位{1}", wharf->Name(), _index);
}

Ref<Entity> SceneShips::GetPropAnchor(int propIndex) const {
    if (propIndex < propAnchors.Count()) return propAnchors[propIndex];
    LogError("超出索引{0} => {1} => {2}", propAnchors.Count(), propIndex, Name());
    // An index past the end gives the berth itself, so the caller still has a place to put its
    // prop.
    return entity;
}

bool SceneShips::IsShowChild() {
    dataCache = SLGModule->GetShipDataByIndex(_index);
    if (!dataCache || dataCache->needItems.IsEmpty()) return false;    // nobody sails for a beginner yet
    // A ship is in port when it is not transporting and its trip either needs no time after buffs
    // or has run out of time.
    return !dataCache->isTransporting &&
           (SLGModule->GetShipNeedTimeWithBuff(dataCache) <= 0 || SLGModule->IsShipTimeEnd(dataCache));
}

void SceneShips::InitIsShowShip() {
    // While the ship sails, the child, the boxes and the alpha belong to the running animation;
    // only the visibility of the ship and the sign is refreshed.
    if (isPlayingWorkStartAnim || isPlayingWorkEndAnim) return UpdateisShowShip();    // it is under way, and will be as it should
    const bool isInPort = IsShowChild();
    child->SetActive(isInPort);
    if (isInPort) {
        ShowBoxes();
        // A departure may have faded the ship and its boxes to 0, so they have to be made opaque
        // again.
        SetAlpha(1);
        SpineAnimControl::PlayAnimation(shipSkeleton, idleing, true);
    }
    UpdateisShowShip();
}
/// They stand in the middle of the deck, however many there are.
void SceneShips::ShowBoxes() {
    const int count = dataCache ? dataCache->needItems.Count() : 0;
    for (int i = 0; i < cargoBox.Count(); ++i) {
        if (i >= count) cargoBox[i]->SetBoxState(false);
        else if (SLGModule->IsCanRecycleShipProduct(_index, i)) cargoBox[i]->SetUnFulled(dataCache->GetProductItems()[i]);
        else if (const auto& slot = dataCache->needItems[i]; slot->isPuted && !slot->isRecycled)
            cargoBox[i]->SetToFulled(slot->itemCount);
        else cargoBox[i]->SetUnFulled();
    }
    // Moves the parent row so that the used places are centred on x = 0. With the first at -2 and
    // the second at 0 the step is 2: three slots give 2 - 2 * 2 / 2 = 0, which leaves them at -2,
    // 0 and 2, while two slots give 2 - 2 * 1 / 2 = 1, which puts them at -1 and 1.
    const auto centre = [count](const Ref<Entity>& first, const Ref<Entity>& second) {
        const float step = second->localPosition.x - first->localPosition.x;
        auto row = first->Parent();
        row->localPosition = Vector3(
            -first->localPosition.x - step * float(std::max(0, count - 1)) / 2, row->localPosition.y, row->localPosition.z);
    };
    if (propAnchors.Count() > 1) centre(propAnchors[0], propAnchors[1]);
    if (cargoBox.Count() > 1) centre(cargoBox[0]->entity, cargoBox[1]->entity);
}
void SceneShips::OnHarvestCompleted(Ref<ShipDataChangedEvent> changed) {
    if (changed->shipIndex == _index) InitIsShowShip();
}
/// Something has been taken out. What is put in shows itself: PlayFull.
void SceneShips::OnDataChanged(Ref<ShipDataChangedEvent> changed) {
    if (changed->shipIndex == _index && changed->shipData->needItems.Any([](auto& slot) { return slot->isRecycled; }))
        ShowBoxes();
}

void SceneShips::UpdateisShowShip() {
    const auto harbour = sceneBuildLinkShips.Lock();
    ship->SetActive(!PlayModule->IsPlayCGMode() && !BuildingNow::IsBuildingMode() && !BuildingNow::HasPickUpCellObject());
    // Berths are counted from 0, so with one ship unlocked the sign can appear on berths 1 and 2
    // but not on 0.
    notUnlockTips->SetActive(
        harbour && !harbour->IsLookedAt() && !PlayModule->IsPlayCGMode() && _index >= SLGModule->GetUnlockShipCount());
}

void SceneShips::UpdateIsWorking(Ref<ShipDataChangedEvent> changed) {
    if (changed->shipIndex != _index) return;
    // The start and the end of a trade both arrive here; the direction comes from the ship's data
    // and not from the event.
    const bool isBack = IsShowChild();
    isFadeIn = !isBack;
    isPlayingWorkEndAnim = isBack;
    isPlayingWorkStartAnim = !isBack;
    // The child stays on for a departure as well, or the ship would vanish before its animation
    // could be seen.
    child->SetActive(true);
    if (isBack) ShowBoxes();    // one sees what leaves, and what comes
    UpdateisShowShip();
    if (particleSystem) particleSystem->Play();
    // An arriving ship begins invisible and is faded in by OnFade; the end callback sets the full
    // alpha in any case.
    if (isBack) SetAlpha(0);
    SpineAnimControl::PlayAnimation(shipSkeleton, isBack ? endWork : startWork, false, {Weak(this), [this, isBack] {
        if (particleSystem) particleSystem->Stop();
        if (isBack) {
            SpineAnimControl::PlayAnimation(shipSkeleton, idleing, true);
            SetAlpha(1);
            isPlayingWorkEndAnim = false;
            return SLGModule->ShipTradeEndAnimEnd();
        }
        // The ship may be back within this half second, so the port is checked again before the
        // child is hidden.
        Later().WaitDelay(0.5f, {Weak(this), [this] {
            if (!IsShowChild()) child->SetActive(false);
        }});
        // The flag falls before SLGModule is told, so that whoever asks during that call finds the
        // animation finished.
        isPlayingWorkStartAnim = false;
        SLGModule->ShipTradeStartAnimEnd();
    }});
}
void SceneShips::SetAlpha(float alpha) {
    for (auto& box : cargoBox) box->SetAlpha(alpha);
    // The boxes are already done at this point; the ship's own colour has to wait until its
    // skeleton exists.
    if (!shipSkeleton->skeleton) return;
    shipSkeleton->skeleton->color.a = alpha;
    shipSkeleton->UpdateMesh();
}
// Events set in the animation drive the fade and the seagulls. Despite its name, isFadeIn runs the
// alpha from 1 to 0, for a ship that leaves. The seagull event is numbered from 1, so berth 0
// answers to "back1" and berth 2 to "back3".
void SceneShips::OnFade(Ref<SpineEventData> event) {
    if (event->eventName == "opacitystart")
        Glide::Start(ship, isFadeIn ? 1 : 0, isFadeIn ? 0 : 1, FadeDuration::Normal, {Weak(this), &SceneShips::SetAlpha});
    else if (event->eventName == Format("back{0}", _index + 1))
        SLGModule->SLGEventCenter->PostEvent(SLGEventName::Ship_SeagullAnimStart, _index);
}

// ---- the harbour

void SceneBuildLinkShips::OnEnable() {
    BaseSceneBuildLinkObject::OnEnable();
    Listen(BuildingNow::Events(), InputControlEventName::OnCellViewChanged, {this, &SceneBuildLinkShips::OnViewChanged});
    Listen(PlayerModule->PlayerEvent, PlayerEventName::LivabilityChange, {this, &SceneBuildLinkShips::OnLivabilityChange});
    if (auto view = LevelSceneView::Instance())
        Listen(view->OnFoundationModeStateChanged, {this, &SceneBuildLinkShips::UpdateState});
}

void SceneBuildLinkShips::OnInit() {
    // Kept so that OnLivabilityChange can tell whether the number of open berths has changed; it
    // then runs OnInit again.
    unlockShipCount = SLGModule->GetUnlockShipCount();
    if (!SceneBuildModule->isFriendMode) SLGModule->CheckShipsCount();
    List<Ref<SceneShipsData>> berths;
    // Each berth gets a way back to the harbour. It is held weakly, so the berths do not keep the
    // harbour alive.
    for (int i = 0; i < Berths; ++i) berths.Add(New<SceneShipsData>())->buildLinks = Ref<SceneBuildLinkShips>(this);
    sceneShipsContainer.SetDatas(berths);
    Later().WaitDelay(0.2f, {Weak(this), &SceneBuildLinkShips::SetOutParent});
    OnUpdateState();
}
/// The ships stay where they are while the wharf is lifted or hidden.
void SceneBuildLinkShips::SetOutParent() {
    if (ownerCellObject && ownerCellObject->entity) entity->SetParent(ownerCellObject->entity->Parent(), true);
}
void SceneBuildLinkShips::OnUpdateState() {
    // The berths need a finished wharf and disappear in foundation mode.
    sceneShipsContainer.SetActive(
        ownerCellObject && PlayerModule->IsBuildingComplete(ownerCellObject->GetUId()) && !BuildingNow::IsFoundationMode());
}
void SceneBuildLinkShips::OnLivabilityChange() {
    if (!SceneBuildModule->isFriendMode && SLGModule->GetUnlockShipCount() != unlockShipCount) OnInit();
}
bool SceneBuildLinkShips::IsLookedAt() const {
    auto views = BuildingNow::GetCellViewSystem();
    return views && views->HasCellView() && views->IsCellViewType(BuildingViewType::Ships) &&
           !EveningPartyModule->GetIsInRestState();
}
void SceneBuildLinkShips::OnViewChanged() { viewCameraObject->SetActive(IsLookedAt()); }
