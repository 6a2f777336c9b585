/*
 * Keeps the look of a farm field in step with its production and with the watering done by
 * friends. The objects here listen to shared event centres and then read the present state from
 * the modules, so an event mostly says when to look. A crop hands its field on to the
 * FarmWaterState it finds, which passes itself to the friend's tip; the tip loads its pictures
 * when it is enabled. Sowing refreshes the field's link first, then grows the crop in and plays a
 * particle that returns to a pool when it ends.
 */
#include "town/links/SceneBuildLinkObject_Farm.h"
#include "animals/AnimalModule.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "flow/BehaviorActionModule.h"
#include "graphics/Particles.h"
#include "online/LCUserData.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "progress/ObjectStateModule.h"
#include "scene/CameraModule.h"
#include "scene/LineLinkTransform.h"
#include "social/FriendModule.h"
#include "tasks/TaskModule.h"
#include "town/build/BuildEvents.h"
#include "town/grid/CellObject.h"
#include "town/links/SceneBuildLinkModule.h"
#include "town/map/SceneBuildModule.h"
#include "tweens/Tweeners.h"
#include "units/PlayModule.h"
#include "util/Glide.h"
#include "views/LevelSceneView.h"

DESCRIBE(SceneBuildLinkObject_Farm, BaseSceneBuildLinkObject, completeShow, unCompleteShow, (animationCurveValue));
DESCRIBE(FarmWateredTip, BaseObject, render, renderFrame);
DESCRIBE(FarmWaterState, BaseSceneBuildLinkObject, tween, wateredShow);
DESCRIBE(PlayItemParticle, BaseObject, particleSystem);
DESCRIBE(SceneBuildLink, BaseObject);

// ---- crops

void SceneBuildLinkObject_Farm::OnStart() {
    BaseObject::OnStart();
    // Without a ripe picture there is nothing to sway, and StartTween must not be scheduled, since
    // it uses tweenScale unchecked.
    if (!completeShow) return;
    tweenScale = completeShow->AddComponent<TweenScale>();
    // Width and depth swing against each other: at one end x is 5% wider and z 5% narrower, at the
    // other the reverse. The factors multiply the scale the entity already has.
    tweenScale->from = completeShow->localScale * Vector3(1.05f, 1, 0.95f);
    tweenScale->to = completeShow->localScale * Vector3(0.95f, 1, 1.05f);
    tweenScale->duration = 0.5f;
    tweenScale->style = VokTweener::Style::PingPong;
    if (animationCurveValue) tweenScale->animationCurve = animationCurveValue->curve;
    // The tween waits so that fields in different places do not sway in time. The delay lies
    // between 0 and 0.4 seconds: at x = 0 the sine is 0, which gives (0 + 1) * 0.2 = 0.2 seconds.
    tweenScale->Enabled(false);
    ::BehaviorActionModule::Instance()->WaitDelay(
        (std::sin(entity->Position().x) + 1) * 0.2f, {Weak(this), &SceneBuildLinkObject_Farm::StartTween});
}
void SceneBuildLinkObject_Farm::OnInit() {
    if (auto water = entity->FindComponent<FarmWaterState>()) water->Init(ownerCellObject);
    OnUpdateState();
}
void SceneBuildLinkObject_Farm::StartTween() { tweenScale->Enabled(true); }

void SceneBuildLinkObject_Farm::OnEnable() {
    BaseSceneBuildLinkObject::OnEnable();
    Listen(SLGModule->SLGEventCenter, SLGEventName::ProduceStateDatasChanged,
        {this, &SceneBuildLinkObject_Farm::OnProduceStateDatasChanged});
    Listen(LevelSceneView::Instance()->OnFoundationModeStateChanged, {this, &SceneBuildLinkObject_Farm::OnUpdateState});
    OnUpdateState();
}
void SceneBuildLinkObject_Farm::OnProduceStateDatasChanged(Ref<ProduceSequenceDataChangedData> changed) {
    if (ownerCellObject && changed->buildingUId == ownerCellObject->GetUId()) OnUpdateState();
}

void SceneBuildLinkObject_Farm::OnUpdateState() {
    if (!ownerCellObject || !completeShow) return;
    const bool isRipe = SLGModule->IsFarmItemComplete(ownerCellObject->GetUId()), isPlan = BuildingNow::IsFoundationMode();
    // In foundation mode both pictures are off; otherwise exactly one of them is on.
    completeShow->SetActive(isRipe && !isPlan);
    unCompleteShow->SetActive(!isRipe && !isPlan);
    if (TaskModule->GetRuningTaskEventList().Contains("EGuide_Farm_1"))
        TaskModule->TaskEvent->PostEvent(TaskEventName::ChangeTipsPointFarm);
}

// ---- water from friends

void FarmWateredTip::OnEnable() {
    BaseObject::OnEnable();
    if (farm && farm->ownerCellObject) StartRoutine(ShowFriend());
}
// Runs when the tip is enabled with a field set. If no friend is found, both pictures stay as they
// were.
Routine FarmWateredTip::ShowFriend() {
    auto user = co_await FriendModule->GetWateredByFriendHeadSpritAsync(farm->ownerCellObject->GetUId());
    if (!user) co_return;
    render->sprite = AnimalModule->GetAvatarByAvatarId(user->PlayerAvatarId());
    renderFrame->sprite = PlayerModule->GetAvatarFrame(user->PlayerAvatarFrameId());
}

void FarmWaterState::OnEnable() {
    const auto news = FriendModule->FriendEventCenter;
    Listen(news, FriendEventName::CheckWateringState, {this, &FarmWaterState::OnCheckWateringState});
    Listen(news, FriendEventName::CloseWateringState, {this, &FarmWaterState::OnCloseWateringState});
    Listen(news, FriendEventName::CheckWateredState, {this, &FarmWaterState::OnCheckWateredState});
    Listen(PlayModule->PlayEventCenter, PlayEventName::OnStartPlaying, {this, &FarmWaterState::OnCheckWateredState});
    Listen(SLGModule->SLGEventCenter, SLGEventName::HarvestFarmItem, {this, &FarmWaterState::OnHarvest});
    // Both marks stay hidden until a check turns them on. The tip gets its field here, before it
    // is next shown, because its OnEnable loads nothing while farm is unset.
    tween->SetActive(false);
    wateredShow->SetActive(false);
    wateredShow->Init(this);
}
void FarmWaterState::OnCheckWateredState() {
    if (!ObjectStateModule->IsUnlock("FriendButton") || !ownerCellObject) return;
    // On a friend's island the tip is left alone, but the thirst check below still runs.
    if (!SceneBuildModule->isFriendMode && ownerCellObject->buildingObjectId == BuildingObjectId::Farm)
        wateredShow->SetActive(FriendModule->WateredFarm.Contains(ownerCellObject->GetUId()));
    OnCheckWateringState();
}
void FarmWaterState::OnCheckWateringState() {
    if (ownerCellObject) tween->SetActive(FriendModule->IsThirsty(ownerCellObject->GetUId()));
}
void FarmWaterState::OnCloseWateringState() { tween->SetActive(false); }
void FarmWaterState::OnHarvest(Ref<FarmItemChangedData> farm) {
    if (ownerCellObject && farm->buildObjectUId == ownerCellObject->GetUId()) wateredShow->SetActive(false);
}

// ---- sown and harvested

void PlayItemParticle::Play(Ref<Sprite> picture, Action<> ended) {
    onPlayEnd = std::move(ended);
    lastPlayTime = Frame::time;
    isPlaying = true;
    particleSystem->sprites = {picture};
    particleSystem->Play();
}
void PlayItemParticle::Update() {
    // The half second keeps a burst that has not yet put out a particle from counting as over.
    // After it, the end waits until no particle is alive.
    if (!isPlaying || Frame::time <= lastPlayTime + 0.5f || particleSystem->LiveCount() > 0) return;
    isPlaying = false;
    // The callback is taken out before it runs, so a Play called from inside it can store a new
    // one. This also drops the reference to the particle that OnAddFarmItem captures, by which the
    // particle would otherwise hold itself.
    std::exchange(onPlayEnd, {})();
}

void SceneBuildLink::OnEnable() {
    BaseObject::OnEnable();
    Listen(SLGModule->SLGEventCenter, SLGEventName::AddFarmItem, {this, &SceneBuildLink::OnAddFarmItem});
    Listen(SLGModule->SLGEventCenter, SLGEventName::HarvestFarmItem, {this, &SceneBuildLink::OnHarvestFarmItem});
}

Ref<PlayItemParticle> SceneBuildLink::TakeParticle() {
    // A new particle is made only when none is resting. Whoever takes one has to put it back into
    // resting when it is done.
    auto particle = resting.IsEmpty()
                        ? Instantiate(Load<Entity>("Prefabs/Scene/PlayItemParticle"), entity)->GetComponent<PlayItemParticle>()
                        : resting[resting.Count() - 1];
    resting.Remove(particle);
    particle->entity->SetActive(true);
    return particle;
}

void SceneBuildLink::OnAddFarmItem(Ref<FarmItemChangedData> farm) {
    Log("生产刷");
    auto field = SceneBuildModule->GetCellObjectByUId(farm->buildObjectUId);
    if (!field) return;
    SceneBuildLinkModule->UpdateCellObjectLink(field);
    if (auto crop = SceneBuildLinkModule->GetSceneBuildLinkObject<SceneBuildLinkObject_Farm>(field)) {
        crop->entity->localScale = Vector3(0.2f);
        TweenScale::Begin(crop->entity, 0.2f, Vector3(1));
    }
    // Without data for the combineId the efficiency display at the end is skipped too; a missing
    // icon skips only the particle.
    if (!BuildingObject_CombineCfg::Instance()->HasData(farm->combineId)) return;
    if (auto icon = BuildingObject_CombineCfg::Instance()->GetData(farm->combineId)->GetIcon(); icon) {
        auto particle = TakeParticle();
        particle->entity->Position(field->entity->Position());
        particle->Play(icon, {this, [this, particle] {
            particle->entity->SetActive(false);
            resting.AddOnce(particle);
        }});
    }
    SLGModule->ShowEfficiency(farm->farmData, CameraModule->WorldToCanvasPoint(field->entity->Position()));
}
void SceneBuildLink::OnHarvestFarmItem(Ref<FarmItemChangedData> farm) {
    SceneBuildLinkModule->UpdateCellObjectLink(SceneBuildModule->GetCellObjectByUId(farm->buildObjectUId));
}
