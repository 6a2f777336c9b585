/*
 * Runs the sea scene: it equips the player, brings boats out, fills the chest places and answers
 * fishing events with tips, a bulb and messages. On waking it hands itself, its entity and its
 * settings to FishingModule; after that, player actions arrive through the public methods, and
 * news arrives through the events subscribed in OnEnable. A boat is created at its first boarding
 * and afterwards only switched on and off. Chests are tracked by the place they float in, so
 * hasChestList decides both where a new one may appear and whether a touched one still counts.
 */
#include "fishing/sea/FishingSceneController.h"
#include "config/KeyRecords.h"
#include "config/fishing/FishCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "fishing/FishingEvents.h"
#include "fishing/FishingModule.h"
#include "fishing/fish/FishUnit.h"
#include "fishing/rod/FishingLines.h"
#include "fishing/rod/FishingRod.h"
#include "fishing/rod/FishingSkillModule.h"
#include "fishing/sea/FishingShip.h"
#include "fishing/sea/SceneTriggers.h"
#include "flow/BehaviorActionModule.h"
#include "graphics/Particles.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "progress/ObjectStateModule.h"
#include "progress/TimeModule.h"
#include "resources/Resources.h"
#include "tweens/VokTweener.h"
#include "ui/TopMiddleMessage.h"
#include "util/ListEx.h"

DESCRIBE(FishingSceneController, BaseObject, initialRod, initialBait, ignoreBait, lineBreak, usePointPath, smallFishCanStruggle,
    maxChestCount, checkRefreshTime, fishRefreshTime, camSpeed, role, anglerView, originPlayerPos, shipInitialPos, bulb,
    groundStorage, waterSurface, waterSurfaceCollider, rareFishGroup, seaLevel, seaBed, throwEndPos, levelObjectScene, chestPos,
    effectParent, hookedTip, hookedTextTip, starAroundParticle, fishingRodLineReal, fishingRodLine);

// Set in OnAwake and emptied in OnDestroy, so callers of Instance() have to expect null outside
// that span.
static PerGame<Ref<FishingSceneController>> liveSea;
Ref<FishingSceneController> FishingSceneController::Instance() { return liveSea ? liveSea.Get() : nullptr; }

void FishingSceneController::OnAwake() {
    BaseObject::OnAwake();
    liveSea = this;
    fishingRod = GetComponent<FishingRod>();
    FishingModule->InitController(this);
    FishingModule->fishingScene = entity;
    FishingModule->SetHookState(HookState::BasicBait);
    FishingModule->lineBreak = lineBreak;
    FishingModule->ignoreBait = ignoreBait;
    PrepareGear();
    // Each call fills at most one free place, so a scene with two places and a maxChestCount of 3
    // simply ends up with two chests.
    for (int i = 0; i < maxChestCount; ++i) GenerateChest();
    throwEndPos->SetActive(false);
}
void FishingSceneController::OnEnable() {
    BaseObject::OnEnable();
    const auto& events = FishingModule->FishingEvent;
    Listen(events, FishingEventName::OnBackToGround, {this, &FishingSceneController::OnBackToGround});
    Listen(events, FishingEventName::OnHookTouchedWater, {this, &FishingSceneController::SwitchBulb});
    Listen(events, FishingEventName::OnEndFishing_UI,
        {this, [this] { bulb->SetActive(false); }});    // a hook that was torn off never passed the surface
    Listen(events, FishingEventName::OnQuestChanged, {this, [this](string) { HideLargerFishGroups(); }});
    Listen(events, FishingEventName::FishHookedStateChanged, {this, &FishingSceneController::ShowHookedTip});
    Listen(TimeModule->TimeEvent, TimeEventName::TimeCountdown, {this, &FishingSceneController::CheckRareFish});
}
void FishingSceneController::OnStart() {
    BaseObject::OnStart();
    ::BehaviorActionModule::Instance()->NextFrame({Weak(this), &FishingSceneController::HideLargerFishGroups});
}
/// Before anybody shows it.
void FishingSceneController::PrepareGear() {
    constexpr const char* FirstLine = "8101";
    // An empty id means that the player has no rod yet. Only then are the first rod and line added
    // to the items and linked to each other; on later visits this branch is skipped, so nothing is
    // given twice.
    const string own = FishingModule->GetCurrentFishingRodId();
    FishingModule->SetRod(own.empty() ? initialRod : own);
    if (own.empty()) {
        ItemModule->AddItem(initialRod, 1, CurrencySourceType::SystemInit, {});
        ItemModule->AddItem(FirstLine, 1, CurrencySourceType::SystemInit, {});
        auto links = New<FishingRodLinks>();
        links->lineId = FirstLine;
        FishingModule->SetFishingRodLinks(links);
    }
    FishingModule->SaveEquipmentStatus();    // each time: the tables may have changed since
}
void FishingSceneController::OnDestroy() {
    BaseObject::OnDestroy();
    // Another sea may have woken before this one is destroyed. The comparison keeps the old one
    // from wiping out the registration of the new one.
    if (liveSea.Get().Get() == this) liveSea = nullptr;
}

// ---- boats

void FishingSceneController::OnInitShip(const string& shipId) {
    // A missing prefab ends the method before anything has changed, so the player stays on the
    // boat or shore where he was.
    if (!fishingShips.Contains(shipId)) {
        const string path = "FishingShip/" + shipId;
        const auto pattern = Load<Entity>(path);
        if (!pattern) return LogError("未找到{0}下的船只预制", path);
        const auto ship = Instantiate(pattern, shipInitialPos)->GetComponent<FishingShip>();
        ship->shipId = shipId;
        fishingShips[shipId] = ship;
    }
    // This has to come before OnTakeShip: switching the previous boat off runs its OnDisable,
    // which removes the buoy. The other way round, it would take away the buoy just placed for the
    // new boat.
    for (auto& [id, ship] : fishingShips) ship->entity->SetActive(id == shipId);
    currentFishingShip = fishingShips[shipId];
    currentFishingShip->OnTakeShip();
    // Each trip starts at the jetty, also with a boat that was left far out at sea.
    currentFishingShip->entity->localPosition = Vector3(0);
    role->SetParent(currentFishingShip->deckPos, false);
    role->localPosition = Vector3(0);
    isOnShip = true;
}
void FishingSceneController::OnBackToGround() {
    // The boats stay in fishingShips while inactive, so the next boarding finds them there and
    // loads nothing.
    for (auto& [id, ship] : fishingShips) ship->entity->SetActive(false);
    currentFishingShip = nullptr;
    isOnShip = false;
}
void FishingSceneController::MoveLeft(bool isPressed) {
    if (currentFishingShip) currentFishingShip->MoveLeft(isPressed);
}
void FishingSceneController::MoveRight(bool isPressed) {
    if (!currentFishingShip) return;
    currentFishingShip->MoveRight(isPressed);
    FishingModule->OnShipLeavePort();
}

// ---- chests

void FishingSceneController::GenerateChest() {
    auto places = chestPos->Children();
    // The places are shuffled and the first one without a chest wins. When all are taken nothing
    // is found, and the call does nothing.
    const auto place = ListEx::RandomSortList(places).Find([this](auto& one) { return !hasChestList.Contains(one); });
    if (!place) return;
    hasChestList.Add(place);

    const auto& odds = GlobalSettingCfg::Instance()->GetGlobalSettingData()->FishingChestProbability;
    const auto rows = FishingChestCfg::Instance()->ConfigList();
    // One weight for each chest row, in the same order as the rows, since GetRandom gets both
    // lists. A quality without odds weighs 0. Rows of one quality each carry its full weight: with
    // odds of 60 and 20, two rows of the first quality and one of the second give 60, 60 and 20, a
    // sum of 140.
    const auto weights = rows.Select([&](auto& row) {
        const auto own = odds.Find([&](auto& odd) { return odd->quality == row->Quality; });
        return own ? own->probability : 0;
    });
    constexpr const char* Path = "Prefabs/Scene/Fishing/Chest";
    const auto pattern = Load<Entity>(Path);
    if (!pattern) return LogError("未找到{0}", Path);
    // The chest becomes a child of its place. GetChest relies on this when it looks up the chest's
    // parent in hasChestList.
    Instantiate(pattern, place)
        ->GetComponent<FishingChest>()
        ->SetChest(ListEx::GetRandom(rows, weights.Sum([](float weight) { return weight; }), weights)->ChestId);
}
bool FishingSceneController::GetChest(const Ref<FishingChest>& chest) {
    const int most = GlobalSettingCfg::Instance()->GetGlobalSettingData()->FishingChestMaxCount;
    if (FishingModule->GetChestCount() >= most) return TopMiddleMessage::Refuse("宝箱拥有数量达到上限！");
    // Taking the place off the list frees it for a new chest and also guards the reward: a second
    // call for the same chest finds no entry and adds nothing, yet still returns true.
    if (hasChestList.Remove(chest->entity->Parent())) FishingModule->OnGetChest(chest->chestId);
    return true;
}

// ---- fish

void FishingSceneController::HideLargerFishGroups() {
    // Only ever hides. Once the bait is unlocked this does nothing, and showing the groups again
    // is not done here.
    if (!ObjectStateModule->IsUnlock(FishingUnlockId::Fishing_Bait)) FishingModule->SetLargerFishGroupIsShow(false);
}

void FishingSceneController::ShowHookedTip(Ref<FishUnit> fish) {
    if (!fish) return;
    hookedTip->Position(fish->unitTransform->Position());
    hookedTip->SetActive(true);
    hookedTextTip->GetComponent<VokTweener>()->Replay(true);
    // Built from the same object and method each time, so that the wait started by an earlier fish
    // can be found and stopped. Otherwise a second fish hooked 0.6 seconds after the first would
    // lose its tip after 0.4 seconds instead of 1.
    const Action<> hide{Weak(this), &FishingSceneController::HideHookedTip};
    ::BehaviorActionModule::Instance()->StopWaitDelay(hide);
    ::BehaviorActionModule::Instance()->WaitDelay(1, hide);
}
void FishingSceneController::SwitchBulb() {
    // A toggle, not a setting: the hook touches the surface once going in and once coming out,
    // which lights the bulb and puts it out again.
    if (FishingSkillModule->GetBulbStatus()) bulb->SetActive(!bulb->IsActive());
}

void FishingSceneController::CheckRareFish() {
    if (!FishingModule->IsNeedToRemoveSummonFish()) return;
    // Read before the summoned fish is removed, because its areas and the message below still need
    // the id.
    const string guest = FishingModule->GetCurrentRareFishId();
    FishingModule->RemoveSummonFish();
    FishingModule->RemoveFishUnitAreas(guest, true);
    TopMiddleMessage::Show(Format(Localized("{0}已过期"), FishUnitCfg::Instance()->GetData(guest)->FishUnitName));
}
