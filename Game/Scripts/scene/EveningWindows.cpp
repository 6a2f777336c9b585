/*
 * Shows the evening to the player and passes his taps to EveningPartyModule. EveningUIControl
 * holds what the tent and fire panels share: it gathers the panels on enable and calls OnShowing,
 * which each kind answers in its own way, again at every change of day and night.
 * RestAndPartyUIControl serves the window of the great fire and asks before a night without a
 * party is slept away. The bubbles over the town work out from clock, vitality or rest mark
 * whether they appear, and a tap on them leads to a building.
 */
#include "scene/EveningWindows.h"
#include "flow/BehaviorActionModule.h"
#include "outings/BuiltInGameModule.h"
#include "player/PlayerModule.h"
#include "progress/ObjectStateModule.h"
#include "scene/CameraModule.h"
#include "scene/DayNightModule.h"
#include "scene/EveningPartyModule.h"
#include "sound/AudioModule.h"
#include "tasks/TaskModule.h"
#include "town/build/InputControlModule.h"
#include "town/build/JumpTo.h"
#include "town/grid/CellObject.h"
#include "town/map/SceneBuildModule.h"
#include "ui/AlertWindow.h"
#include "ui/TopMiddleMessage.h"
#include "units/SceneActionModule.h"

DESCRIBE(EveningUIControl, BaseObject, dayPanel, restPanel, (needBuildingPanel), (partyPanel), (restToDayBtns), (lockId),
    OnClickRestAfterWork, OnClickRestToMorning, OnClickHoldEveningParty, OnClickReset, OnClickBuildCampfire, OnClickClose);
DESCRIBE(ShelterUIControl, EveningUIControl, resting, awake, offWork);
DESCRIBE(EveningPartyUIControl, EveningUIControl);
DESCRIBE(RestAndPartyUIControl, BaseWindowController, partyHoldedTip, invite, dayTip, day, night, OnClickRest, OnClickParty);
DESCRIBE(EveningPartyBubbleTipUI, StaticBubbleTip);
DESCRIBE(RestingTipsUI, StaticBubbleTip);
DESCRIBE(RestingUI, BaseBubbleUI, marker, OnClick);

static bool IsResting() { return ModuleControl::EveningPartyModule->GetIsInRestState(); }

// A building still under construction counts as missing, just like a null one, so an unfinished
// fire offers no party.
static bool IsThere(const Ref<CellObject>& building) {
    return building && ModuleControl::PlayerModule->IsBuildingComplete(building->GetUId());
}

// ---- what tent and fire share

void EveningUIControl::OnEnable() {
    BaseObject::OnEnable();
    // Enabling can happen more than once, so a panel is added only if it is not in the list yet.
    // Kinds that lack a panel leave it null, and it is skipped.
    for (auto& panel : Panels())
        if (panel) panels.AddOnce(panel);
    Listen(TaskModule->TaskEvent, TaskEventName::MarkCompleteTaskEvent, {this, &EveningUIControl::OnMarkCompleteTaskEvent});
    Listen(DayNightModule->EventCenter, DayNightEventName::DayToNight,
        {this, [this](bool) { OnShowing(); }});    // somebody has thought about it for long
    UpdateRestToDayBtns();
    // This has to come after the panels are gathered, because SetPanelActive can only hide those
    // in the list.
    OnShowing();
}
void EveningUIControl::SetPanelActive(const Ref<Entity>& panel) {
    // Everything is hidden first and the chosen panel shown last, so the one that was visible
    // before needs no record. The chosen panel must not be null.
    for (auto& one : panels) one->SetActive(false);
    panel->SetActive(true);
}
void EveningUIControl::UpdateRestToDayBtns() {
    // Without a lockId the buttons are shown at once; otherwise the unlock decides.
    for (auto& button : restToDayBtns) button->SetActive(lockId.empty() || ::EveningPartyModule::IsUnlocked(lockId));
}

void EveningUIControl::OnClickRestAfterWork() {
    EveningPartyModule->SetToRestState();
    Close();
}
void EveningUIControl::OnClickRestToMorning() {
    // The sleep goes on by itself in the module, so the window closes without waiting for morning.
    EveningPartyModule->CheckRestToMorning();
    AudioModule->PlayEffect(AudioKey::Effect_Seagull);
    Close();
}
void EveningUIControl::OnClickHoldEveningParty() {
    // The result is not used: the window closes even if the party is refused, and HoldEveningParty
    // has told the player the reason.
    EveningPartyModule->HoldEveningParty();
    Close();
}
void EveningUIControl::OnClickReset() { EveningPartyModule->ResetPerformance(); }
void EveningUIControl::OnClickBuildCampfire() {
    // An unfinished fire is also a place to jump to, since IsThere is not asked here.
    if (auto fire = SceneActionModule->GetCampfireCellObject()) JumpTo::Building(fire);
    else
        ::BehaviorActionModule::Instance()->WaitForEndOfFrame(
            {nullptr, [] { ModuleControl::InputControlModule->OpenBuildingUIList(BuildingObjectId::Campfire); }});
    Close();
}

void ShelterUIControl::OnShowing() {
    // The choice between day and rest comes first, because it hides every gathered panel and could
    // undo the lines below.
    SetPanelActive(DayNightModule->IsDay() ? dayPanel : restPanel);
    const bool isResting = IsResting(), hasFire = IsThere(SceneActionModule->GetCampfireCellObject());
    resting->SetActive(isResting);
    awake->SetActive(!isResting);
    offWork->SetActive(!isResting);
    // The party panel and the hint to build are never on together. Awake with no finished fire
    // shows the hint; while they rest, neither appears.
    partyPanel->SetActive(!isResting && hasFire);
    needBuildingPanel->SetActive(!isResting && !hasFire);
}
void ShelterUIControl::Close() { ShelterWindow::Instance()->Close(); }

void EveningPartyUIControl::OnShowing() {
    // Day goes before rest and rest before the party, so the invitation appears only at night
    // while they are still awake.
    SetPanelActive(DayNightModule->IsDay() ? dayPanel : IsResting() ? restPanel : partyPanel);
}
void EveningPartyUIControl::Close() { EveningPartyWindow::Instance()->Close(); }

// ---- the great fire

void RestAndPartyWindow::OnInitialize() {
    WindowOf::OnInitialize();
    Control()->Init(this);
}
void RestAndPartyUIControl::Open(Ref<RestAndPartyUIParam> shown) {
    param = shown;
    LoadData();
}
void RestAndPartyUIControl::LoadData() {
    // Exactly one of the three tips is on: held wins at any hour, and otherwise night shows the
    // invitation and day the day tip.
    const bool isHeld = EveningPartyModule->GetIsInEveningPartyState(), isDay = DayNightModule->IsDay();
    partyHoldedTip->SetActive(isHeld);
    invite->SetActive(!isHeld && !isDay);
    dayTip->SetActive(!isHeld && isDay);
    day->SetActive(isDay);
    night->SetActive(!isDay);
}
void RestAndPartyUIControl::OnClickRest() {
    if (DayNightModule->IsDay()) return TopMiddleMessage::Show("请等到晚上再来休息吧~");
    // After a party the sleep needs no question. Without one the player must confirm first, and
    // both ways end in OnRestSuccess.
    if (EveningPartyModule->GetIsInEveningPartyState()) return OnRestSuccess();
    AlertWindow::Show({.content = "今日还没有举办晚会，是否进行休息？",
        .buttonType = AlertButtonType::confirmAndCancel,
        .confirmAction = {this, &RestAndPartyUIControl::OnRestSuccess},
        .tipKey = Name()});
}
void RestAndPartyUIControl::OnRestSuccess() {
    // The question may have stood open past dawn, so the hour is checked once more inside this
    // call.
    EveningPartyModule->CheckRestToMorning();
    RestAndPartyWindow::Instance()->Close();
}
// Unlike the panel of the small fire, this window closes only when a party has really begun and
// stays open after a refusal.
void RestAndPartyUIControl::OnClickParty() {
    if (EveningPartyModule->GetIsInEveningPartyState()) TopMiddleMessage::Show("晚会已举办");
    else if (DayNightModule->IsDay()) TopMiddleMessage::Show("请等到晚上再来休息吧~");
    else if (EveningPartyModule->HoldEveningParty()) RestAndPartyWindow::Instance()->Close();
}

// ---- over the town

static bool IsNightToRest() {
    return EveningPartyModule::IsUnlocked(UnlockId::RestToDay) && !ModuleControl::DayNightModule->IsDay();
}

void EveningPartyBubbleTipUI::OnEnable() {
    StaticBubbleTip::OnEnable();
    Listen(DayNightModule->EventCenter, DayNightEventName::DayToNight, {this, [this](bool) { UpdateState(); }});
    // Vitality can change in the middle of the night, so the clock alone would leave the bubble
    // out of date.
    Listen(BuiltInGameModule->BuiltInGameEvent, BuiltInGameEventName::VITChanged, {this, [this](string) { UpdateState(); }});
}
bool EveningPartyBubbleTipUI::UpdateIsActive() {
    // At least one point of vitality is needed, and the base class still has its say after the
    // unlock, the hour and the vitality.
    return IsNightToRest() && BuiltInGameModule->GetCurrentVitality(BuiltInGameId::EveningParty) >= 1 &&
           StaticBubbleTip::UpdateIsActive();
}
void EveningPartyBubbleTipUI::OnClick() {
    StaticBubbleTip::OnClick();
    JumpTo::Building(ownerCellObject);
}

void RestingTipsUI::OnEnable() {
    StaticBubbleTip::OnEnable();
    Listen(DayNightModule->EventCenter, DayNightEventName::DayToNight, {this, [this](bool) { UpdateState(); }});
}
// Resting costs no vitality, so only the unlock and the hour are asked before the base class.
bool RestingTipsUI::UpdateIsActive() { return IsNightToRest() && StaticBubbleTip::UpdateIsActive(); }
void RestingTipsUI::OnClick() {
    StaticBubbleTip::OnClick();
    JumpTo::Building(ownerCellObject);
}

static Ref<CellObject> SleepHome() {
    return ModuleControl::SceneBuildModule->GetCellObject(ModuleControl::SceneActionModule->GetSleepHomeId());
}
void RestingUI::OnEnable() {
    BaseBubbleUI::OnEnable();
    // Rest can begin or end without a change of the clock, so the bubble follows the rest event
    // and not DayToNight.
    Listen(EveningPartyModule->EveningPartyEvent, EveningPartyEventName::OnChangeRestState, {this, &RestingUI::UpdateIsActive});
}
bool RestingUI::OnUpdateIsActive(bool isActive) {
    // The base class is not asked while resting is locked. A rest without a home on the map shows
    // no bubble, as there would be nothing to hang it on.
    return ::EveningPartyModule::IsUnlocked(UnlockId::RestToDay) && BaseBubbleUI::OnUpdateIsActive(isActive) && IsResting() &&
           SleepHome();
}
void RestingUI::UpdateIsFollow() {
    BaseBubbleUI::UpdateIsFollow();
    // The marker lies on the canvas while the home lies in the world, so its place is worked out
    // anew at each update. If the home is gone, the marker stays where it was.
    if (auto home = SleepHome())
        marker->Position(CameraModule->WorldToCanvasPoint(home->GetWorldPointAtColliderPoint(0.95f, 0.7f, 0.9f)));
}
void RestingUI::OnClick() { JumpTo::Building(SceneActionModule->GetSleepHomeId()); }
