/*
 * Runs the fishing screen: it turns touches and keys into casting, winding and steering, and shows
 * what the line and the sea are doing. Input goes to FishingModule and the scene controller, and
 * their events come back through the listeners set in OnEnable, which show, hide or block parts of
 * the screen. Update polls the line, the depth and the keyboard on each frame. The fields pressed,
 * steering, holdsLeft and holdsRight remember what is held down, so each path that may miss a
 * release has to clear them.
 */
#include "fishing/windows/FishingWindow.h"
#include "config/fishing/FishCfg.h"
#include "config/fishing/FishingQuestCfg.h"
#include "fishing/FishingEvents.h"
#include "fishing/FishingModule.h"
#include "fishing/fish/FishUnit.h"
#include "fishing/rod/FishingRod.h"
#include "fishing/rod/FishingSkillModule.h"
#include "fishing/sea/FishingSceneController.h"
#include "fishing/windows/FishingEquipmentWindow.h"
#include "fishing/windows/FishingHudLists.h"
#include "fishing/windows/FishingMainWindow.h"
#include "fishing/windows/FishingStorageWindow.h"
#include "fishing/windows/FishingproduceWindow.h"
#include "flow/BehaviorActionModule.h"
#include "frame/Visitor.h"
#include "graphics/Camera.h"
#include "input/Input.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "online/RankingModule.h"
#include "outings/BuiltInGameModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/TimeModule.h"
#include "progress/TutorialModule.h"
#include "progress/tutorial/TutorialStateTips.h"
#include "sound/AudioModule.h"
#include "tweens/Tweeners.h"
#include "tweens/VokPlayTween.h"
#include "ui/Canvas.h"
#include "ui/Controls.h"
#include "ui/LocalizationId.h"
#include "ui/TopMiddleMessage.h"
#include "ui/UIExtensionModule.h"
#include "ui/WindowManager.h"
#include "ui/widgets/PointDownOutArea.h"
#include "util/FloatEx.h"

DESCRIBE(FishingProgressBar, BaseObject, playTween);
DESCRIBE(FishingPadUI, BaseObject, showButtonPanelTween, more);
DESCRIBE(UnlockBtnData, void, unlockId, btnGo);
DESCRIBE(FishingUnlockButtons, BaseObject, unlockBtns);
DESCRIBE(FishingTools, BaseObject, debugBtns, resetHookBtn, functionTestBtn, debugArrow, OnClickHide, OnClickFunctionTest,
    ResetRod, CheckCurrentMedal, CheckCurrentPoint, ResetMedal, ResetFishingPoint, CheckCurrentItems, GetValueStatus,
    GetStorageFishes, RemoveAllStorageFishes, RemoveRodSlotItems, ResetShip, UseRecoveryItem, CompleteRunningQuest,
    OnClickResetState);
DESCRIBE(FishingUI, FishingTools, hud, showChild, clickArea, backToGroundBtn, touchAreas, progressBar, originBarPos, shipBarPos,
    cgTween, depthGo, depthTween, depthSlider, castIcon, reelIcon, tensionPanel, anglerPicture, castLabel, tensionLabel,
    tensionFish, tensionBar, calmColor, tightColor, snapColor, summonFishPanel, summonFishRemainTime, propEffectedLabel,
    summonFishIcon, propEffectedIcon, propEffectedTipTween, fishingQuestSelectUI, questTween, undertakeQuestTween,
    OnClickFishingDown, OnClickFishingUp, OnClickMoveLeftDown, OnClickMoveRight, OnClickStart, OnClickShop, OnClickRod,
    ShowEquipment, TakeShip, OnClickStorage, OnClickSummon, OnClickCatalog, OnClickTutorial, OnClickBairGroup, OnClickTurnToBait,
    ClickReward, OnClickFishingCareer, BackToMainScene, OnClickFishPool, BackToGround, OnClickRefresh, OnClickVitality, ShowRank,
    OnSellHookFish, OnStorageFish, OnClickShowButtonPanel, OnClickUndertakeQuest);

void FishingWindow::OnShowed() {
    WindowOf::OnShowed();
    if (FishingModule->GetIsFirstPlay()) FishingModule->SetFirstPlay();
    else
        TutorialModule->TriggerTutorial(
            TutorialId::Tutorial_Fishing_FirstPlay, TutorialTrigger_Fishing::OnCGEnd);    // who left before it began
}

// ---- its parts

void FishingProgressBar::OnEnable() {
    BaseObject::OnEnable();
    playTween->PlayForward();
}
void FishingProgressBar::OnDisable() {
    BaseObject::OnDisable();
    playTween->Stop();
    // Rewound while hidden, so the next cast fills the bar from its start and not from where this
    // one stopped.
    playTween->SetupToBeginning();
}

static PerGame<Ref<FishingPadUI>> seaPad;
Ref<FishingPadUI> FishingPadUI::Instance() { return seaPad; }
void FishingPadUI::OnAwake() {
    BaseObject::OnAwake();
    // The first pad to awake is kept. FishingUI uses Instance() without a check, so the pad has to
    // be awake before the screen is enabled.
    if (!seaPad) seaPad = this;
    const auto outside = showButtonPanelTween->GetComponent<PointDownOutArea>();
    // A press on this entity does not count as outside. Without it such a press would close the
    // pad, and an OnClickPad() from the same tap would open it again.
    outside->includingAreas.Add(more);
    outside->onPointDownAction = {Weak(this), &FishingPadUI::Close};
}
void FishingPadUI::OnDisable() {
    BaseObject::OnDisable();
    // Folded at once and without motion, because a motion cut off by disabling may not reach its
    // end callback.
    IsOpen = false;
    showButtonPanelTween->entity->SetActive(false);
}
void FishingPadUI::Fold(bool isOpen) {
    IsOpen = isOpen;
    if (isOpen) showButtonPanelTween->entity->SetActive(true);
    // The entity is switched on before it unfolds, but off only after it has folded. IsOpen is
    // read again at the end, since the pad may have been opened anew in the meantime.
    showButtonPanelTween->SetOnFinished({Weak(this), [this] {
        if (!IsOpen) showButtonPanelTween->entity->SetActive(false);
    }});
    showButtonPanelTween->Play(isOpen);
}
void FishingPadUI::TeachNext() {
    constexpr int PadStep = 4;
    if (ObjectStateModule->GetState(FishingTutorialStateId::FishingTutorial) != PadStep) return;
    // Has to come after Fold(), whose SetOnFinished would replace this callback. The lesson moves
    // on when the motion has ended, and just from this one step, so later taps on the pad do not
    // push it further.
    showButtonPanelTween->AddOnFinished(
        {Weak(this), [] { ModuleControl::TutorialModule->EnterNextTutorial(FishingTutorialStateId::FishingTutorial); }});
}
void FishingPadUI::OnClickPad() {
    Fold(!IsOpen);
    TeachNext();
}
void FishingPadUI::Open() {
    Fold(true);
    TeachNext();
}
void FishingPadUI::Close() {
    // Cheap to repeat: LetGo() calls this on each frame while another window is on top.
    if (IsOpen) Fold(false);
}

void FishingUnlockButtons::OnEnable() {
    BaseObject::OnEnable();
    // Any state change refreshes all the buttons, whichever id it was about.
    Listen(ObjectStateModule->OnChangedStateDataHandle, {this, [this](string, int) { Show(); }});
    Show();
}
void FishingUnlockButtons::Show() {
    for (auto& button : unlockBtns) button.btnGo->SetActive(ObjectStateModule->IsUnlock(button.unlockId));
}

// ---- a cast, as the buttons see it

void FishingUI::OnAwake() {
    FishingTools::OnAwake();
    childTween = showChild->GetComponent<VokPlayTween>();
    // Made here and switched off until it is wanted. It takes the buttons from full to half
    // opacity in 0.3 seconds, during a cast's wind-up and while the ship is steered.
    childHalfFadeTween = showChild->AddComponent<TweenAlpha>();
    childHalfFadeTween->Enabled(false);
    childHalfFadeTween->tweenGroup = 8;
    childHalfFadeTween->from = 1;
    childHalfFadeTween->to = 0.5f;
    childHalfFadeTween->duration = 0.3f;
}
void FishingUI::OnEnable() {
    FishingTools::OnEnable();
    const auto& sea = FishingModule->FishingEvent;
    using Events = FishingEventName;
    Listen(sea, Events::OnStartFishing_UI, {this, &FishingUI::OnStartFishingUI});
    // Whichever of the three comes first, the power bar has done its work.
    for (auto& thrown : {Events::OnThrowingForward, Events::OnThrowingBack, Events::OnEndThrowing})
        Listen(sea, thrown, {this, [this] { progressBar->entity->SetActive(false); }});
    Listen(sea, Events::OnHookTouchedWater, {this, &FishingUI::OnHookTouchedWater});
    Listen(sea, Events::OnEndFishing, {this, [this] { depthGo->SetActive(false); }});
    Listen(sea, Events::OnEndFishing_UI, {this, &FishingUI::OnEndFishingUI});
    Listen(sea, Events::FishHookedStateChanged, {this, &FishingUI::ShowFish});
    Listen(sea, Events::OnInitShip, {this, [this](string) { PlaceBar(true); }});
    Listen(sea, Events::OnBackToGround, {this, [this] { PlaceBar(false); }});
    Listen(sea, Events::OnShipLeavePort, {this, [this] { backToGroundBtn->SetActive(false); }});
    Listen(sea, Events::OnShipEnterPort, {this, [this] { backToGroundBtn->SetActive(FishingModule->IsOnShip()); }});
    Listen(sea, Events::StartCG, {this, [this] { OnCG(true); }});
    Listen(sea, Events::EndCG, {this, [this] { OnCG(false); }});
    Listen(sea, Events::ShowCGHeader_UI, {this, &FishingUI::ShowTitle});
    Listen(sea, Events::OnSommonFish, {this, &FishingUI::OnGuest});
    Listen(sea, Events::OnQuestCompleted, {this, [this](Ref<FishingQuestVO> quest) { OnQuestOver(quest->Reward); }});
    // A reset quest brings no reward, so the routine skips the tip and goes on to the next quest.
    Listen(sea, Events::OnQuestReset, {this, [this] { OnQuestOver(nullptr); }});
    Listen(FishingSkillModule->FishingSkillEvent, FishingSkillEventName::OnSkillEffected, {this, &FishingUI::OnSkillEffected});
    Listen(TimeModule->TimeEvent, TimeEventName::TimeCountdown, {this, &FishingUI::ShowGuestTime});
    Listen(ObjectStateModule->OnChangedUnlockHandle, {this, &FishingUI::OnChangedUnlock});
    BeReady();
    TimeModule->UpdateVitalityTimeCountdown();
    ::BehaviorActionModule::Instance()->NextFrame(
        {Weak(this), &FishingUI::SetUndertakeQuestBtn});    // its motions are not awake yet
}
void FishingUI::OnDisable() {
    FishingTools::OnDisable();
    // Releases are not seen while the screen is off, so holds are forgotten here. The fields are
    // set directly, without the calls to the scene that StopSteering() makes.
    pressed = false;
    steering = 0;
    holdsLeft = holdsRight = false;
}
/// However the last visit has ended.
void FishingUI::BeReady() {
    for (auto& part :
        {depthGo, Ref<Entity>(progressBar->entity), Ref<Entity>(cgTween->entity), Ref<Entity>(propEffectedTipTween->entity)})
        part->SetActive(false);
    ShowGuestTime();
    childTween->SetupToEnd();
    OnEndFishingUI();
    // PlaceBar also shows the button back to the ground when on a ship, so the line that hides it
    // has to stay below.
    PlaceBar(FishingModule->IsOnShip());
    backToGroundBtn->SetActive(false);
    ShowQuest(false);
    // ShowLine() rewrites its labels just when the state changes. No state is -1, so the next
    // frame writes them all.
    shownLine = -1;    // the language may be another one
}

void FishingUI::PlayButtonEffect(bool isShown) { showChild->SetActive(isShown); }
void FishingUI::SetInputActive(bool isActive) {
    // Touch and keyboard go on and off together. Switching off also clears pressed, or
    // OnClickFishingDown() would take the next press for a second finger and ignore it. Switching
    // on leaves it as it is.
    clickArea->SetActive(isActive);
    forbidKeyBoardInput = !isActive;
    pressed &= isActive;    // nobody hears that finger go up
}
void FishingUI::PlaceBar(bool isOnShip) {
    progressBar->entity->localPosition = (isOnShip ? shipBarPos : originBarPos)->localPosition;
    // Steering areas exist just on a ship; on the ground both they and the way back are hidden.
    for (auto& area : touchAreas) area->SetActive(isOnShip);
    backToGroundBtn->SetActive(isOnShip);
}

void FishingUI::OnStartFishingUI() {
    StopSteering();    // the buttons that he may still hold are gone
    FishingPadUI::Instance()->Close();
    PlayButtonEffect(false);
    progressBar->entity->SetActive(true);
    // Input stays off during the throw. It returns 0.3 seconds after the hook is in the water,
    // through FollowHook(), or when the cast ends.
    SetInputActive(false);
}
void FishingUI::OnEndFishingUI() {
    const auto sea = FishingSceneController::Instance();
    PlayButtonEffect(true);
    // A cast that ends during a CG leaves input off, and OnCG(false) turns it on later. Without a
    // scene there is no CG to wait for.
    SetInputActive(!sea || !sea->isPlayingCG);
    childHalfFadeTween->Stop();
    childHalfFadeTween->SetupToBeginning();
}
void FishingUI::OnHookTouchedWater() {
    if (FishingSceneController::Instance()->isPlayingCG) return Log("IsPlayingCG");
    // The press that brought the hook here is used up; winding needs a new one. The event comes
    // for both directions, so FollowHook() finds out which it was.
    pressed = false;
    StartRoutine(FollowHook());
}
Routine FishingUI::FollowHook() {
    co_await NextFrame();    // by now the rod knows which way it went
    const bool isIn = FishingModule->IntoOrOutOfWater();
    // On the way out input is blocked until the cast ends. If the rod is already at rest, the end
    // may have passed, and blocking now would leave input off with nothing to restore it.
    if (isIn) depthGo->SetActive(true);
    else if (!FishingSceneController::Instance()->fishingRod->IsAtRest())
        SetInputActive(false);    // in a long frame it is home already
    depthTween->SetOnFinished({Weak(this), [this] {
        // Checked again when the motion ends, since a new cast may have put the hook back into the
        // water.
        if (!FishingModule->IntoOrOutOfWater()) depthGo->SetActive(false);
    }});
    depthTween->Play(isIn);
    if (!isIn) co_return;
    co_await Seconds(0.3f);
    // The hook may have left the water during the wait; then input has to stay off.
    if (FishingModule->IntoOrOutOfWater()) SetInputActive(true);
}

// ---- a finger, or a key

void FishingUI::Update() {
    if (depthGo->IsActive()) depthSlider->Value(FishingModule->GetHookPositionDepth());
    ShowLine();
    const bool isOnTop = Visitor::Window->IsTopWindow<FishingWindow>();
    // Fades in at 6 per second, about a sixth of a second from 0 to 1, but vanishes at once when
    // another window comes on top.
    hud->alpha = isOnTop ? std::min(1.0f, hud->alpha + Frame::deltaTime * 6) : 0;
    // Runs on each covered frame. That does no harm, as its steps do nothing once all is released.
    if (!isOnTop) return LetGo();
    if (forbidKeyBoardInput) return;
    if (FishingModule->IsOnShip()) {
        // Down is handled before up, so a key tapped within one frame ends as released.
        for (const bool isPressed : {true, false}) {
            if (isPressed ? Input::WentDown(Key::A) : Input::WentUp(Key::A)) OnClickMoveLeftDown(isPressed);
            if (isPressed ? Input::WentDown(Key::D) : Input::WentUp(Key::D)) OnClickMoveRight(isPressed);
        }
    }
    if (Input::WentDown(Key::Space)) OnClickFishingDown();
    else if (Input::WentUp(Key::Space)) OnClickFishingUp();
}
void FishingUI::LetGo() {
    StopSteering();
    FishingPadUI::Instance()->Close();
    // Past this point a press was really under way. In the water it just stops winding; on land
    // the cast is cancelled instead of thrown, since the player did not let go on purpose.
    if (!std::exchange(pressed, false)) return;
    if (FishingModule->IntoOrOutOfWater()) return FishingModule->EndClickTakingBack();
    FishingModule->CancelClickFishing();
    progressBar->entity->SetActive(false);
    childHalfFadeTween->PlayReverse();
}

void FishingUI::OnClickFishingDown() {
    // One press means three things: with the hook in the water it winds, with a full storage it
    // opens the storage window, otherwise it starts to charge a cast.
    if (std::exchange(pressed, true)) return;    // a second finger
    if (FishingModule->IntoOrOutOfWater()) {
        AudioModule->PlayEffect(AudioKey::Fishing_Rod_Back);
        return FishingModule->StartClickTakingBack();
    }
    if (FishingModule->CheckIsStorageFull()) {
        TopMiddleMessage::Show("仓库已满！");
        OnClickStorage();
        // No cast was begun. Left at true, the release would throw, or LetGo() would cancel
        // something that was not started.
        pressed = false;
        return;
    }
    FishingModule->StartClickFishing();
    AudioModule->PlayEffect(AudioKey::Fishing_ClickButon);
    progressBar->entity->SetActive(true);
    childHalfFadeTween->PlayForward();
}
void FishingUI::OnClickFishingUp() {
    // Looks for a finger that went down on the click area and has not ended yet.
    const bool isStillHeld = Input::Touches().Any([this](auto& touch) {
        const auto pointer = EventSystem::Pointer(touch.fingerId);
        return touch.phase < TouchPhase::Ended && pointer && pointer->pressed == clickArea;
    });
    if (isStillHeld) return;    // by another finger
    // The exchange stands first so that pressed is cleared in each case; behind the || it would be
    // skipped whenever it decides nothing. A throw happens only if a press still counted and the
    // hook is out of the water.
    if (!std::exchange(pressed, false) || FishingModule->IntoOrOutOfWater()) return FishingModule->EndClickTakingBack();
    FishingModule->EndClickFishing();
    progressBar->entity->SetActive(false);
}

void FishingUI::StopSteering() {
    holdsLeft = holdsRight = false;
    Steer(0);
}
/// Of two the later one counts; when it is let go, the other one does.
void FishingUI::OnClickMoveLeftDown(bool isPressed) {
    holdsLeft = isPressed;
    // Hold left: -1. Press right as well: 1. Let go of right: holdsLeft is still true, so -1
    // again. Let go of left: 0. Releasing the earlier one first changes nothing, because the way
    // stays the same.
    Steer(isPressed ? -1 : holdsRight);
}
void FishingUI::OnClickMoveRight(bool isPressed) {
    holdsRight = isPressed;
    Steer(isPressed ? 1 : -int(holdsLeft));
}
void FishingUI::Steer(int way) {
    const int before = std::exchange(steering, way);
    // The scene and the fade hear of changes only, so StopSteering() may be called on each frame.
    if (way == before) return;
    if (way > 0) backToGroundBtn->SetActive(false);
    const auto sea = FishingSceneController::Instance();
    // A stop is sent to the side that was moving: from -1 to 0 calls MoveLeft(0), from 1 to 0
    // MoveRight(0). A direct turn from 1 to -1 calls just MoveLeft(-1).
    way < 0 || (way == 0 && before < 0) ? sea->MoveLeft(way) : sea->MoveRight(way);
    // The way becomes a bool here: -1 and 1 both fade the buttons, 0 brings them back.
    FadeUIOnShipping(way);
}
void FishingUI::FadeUIOnShipping(bool isPressed) { childHalfFadeTween->Play(isPressed); }

// ---- the line

void FishingUI::ShowLine() {
    const auto fish = FishingModule->GetHookedFish();
    const float tension = FishingModule->StrengthPercent();
    // 0 is out of the water, 1 calm, 2 tight, 3 about to snap. The bounds belong to the higher
    // state: a tension of 0.5 is already 2, and 0.8 is 3.
    const int line = !FishingModule->IntoOrOutOfWater() ? 0 : tension < 0.5f ? 1 : tension < 0.8f ? 2 : 3;
    tensionPanel->SetActive(fish && line);
    // Shakes by up to 4 to either side in state 3, and sits at 0 in the others.
    tensionPanel->localPosition.x = line == 3 ? float(4 * std::sin(Frame::time * 60)) : 0;
    tensionBar->Fill(tension);
    ShowAngler(fish && line);
    // What follows depends on the state alone, so texts and colours are written just when it
    // changes. The fill and the shake above move on each frame.
    if (std::exchange(shownLine, line) == line) return;

    castIcon->SetActive(!line);
    reelIcon->SetActive(line);
    castLabel->ChangeText(line == 0  ? Localized("按住抛竿", "UI_Fishing_Cast")
                          : line < 3 ? Localized("按住收线", "UI_Fishing_Wind")
                                     : Localized("松一松手", "UI_Fishing_LetGo"));
    tensionLabel->ChangeText(line < 2    ? Localized("线很稳，收吧", "UI_Fishing_Calm")
                             : line == 2 ? Localized("线绷紧了", "UI_Fishing_Tight")
                                         : Localized("快断了，松一松手！", "UI_Fishing_Snap"));
    tensionBar->color = line < 2 ? calmColor : line == 2 ? tightColor : snapColor;
}
/// Far out the player still sees himself pull.
void FishingUI::ShowAngler(bool isPulling) {
    const auto sea = FishingSceneController::Instance();
    const auto camera = Camera::Main();
    if (!sea) return;
    // Viewport coordinates run from 0 to 1. When nobody pulls, or there is no camera, the centre
    // stands in, which counts as visible and hides the picture.
    const Vector3 place = isPulling && camera ? camera->WorldToViewport(sea->role->Position()) : Vector3(0.5f);
    // Only the left and upper edges are tested: x at -0.1 shows the picture, x at 1.1 does not.
    const bool isOut = place.x < 0 || place.y > 1;
    anglerPicture->SetActive(isOut);
    sea->anglerView->SetActive(isOut);
}
void FishingUI::ShowFish(Ref<FishUnit> fish) {
    // With no fish the old picture stays, but ShowLine() hides its panel then.
    if (fish) tensionFish->sprite = fish->FishUnitVO()->GetIcon();
}

// ---- what comes to see

void FishingUI::OnCG(bool isPlaying) {
    // The buttons have to be active before their motion plays, as a cast may have hidden them.
    if (!isPlaying) PlayButtonEffect(true);
    childTween->Play(!isPlaying);
    SetInputActive(!isPlaying);
}
void FishingUI::ShowTitle() {
    cgTween->entity->SetActive(true);
    cgTween->SetOnFinished({Weak(this), [this] { cgTween->entity->SetActive(false); }});
    cgTween->PlayForward(true);
}

void FishingUI::OnGuest(string) {
    // Shown right away, without waiting for the next countdown event.
    ShowGuestTime();
    StartRoutine(LookAtGuest());
}
Routine FishingUI::LookAtGuest() {
    PlayButtonEffect(false);
    SetInputActive(false);
    co_await Seconds(5);
    PlayButtonEffect(true);
    SetInputActive(true);
}
void FishingUI::ShowGuestTime() {
    const bool waits =
        FishingModule->HasSummonFish() && !FishingModule->IsSummonFishOutOfDate() && !FishingModule->IsHookedRareFish();
    summonFishPanel->SetActive(waits);
    // Without a waiting fish there may be no valid id to look up below. A fish that is on the hook
    // counts as no longer waiting, so its clock disappears.
    if (!waits) return;
    summonFishIcon->sprite = FishUnitCfg::Instance()->GetData(FishingModule->GetCurrentRareFishId())->GetIcon();
    summonFishRemainTime->ChangeText(FloatEx::GetTimeStringLimitFirstOfTwo(FishingModule->GetSummonFishRemainTime(), "", "",
        Localized("分", LocalizationId::UI_TimeShow_Minute), Localized("秒", LocalizationId::UI_TimeShow_Second)));
}
void FishingUI::OnSkillEffected(string itemId) {
    propEffectedIcon->sprite = ItemModule->GetItemIcon(itemId);
    propEffectedLabel->ChangeText(Format(Localized("{0} 生效！"), ItemModule->GetItemName(itemId)));
    propEffectedTipTween->entity->SetActive(true);
    propEffectedTipTween->PlayForward(true);
}

// ---- ways from here

void FishingUI::OnClickStorage() { FishingStorageWindow::ShowForSale(); }
void FishingUI::OnClickShop() { UIExtensionModule->ShowWindow("FishingShopWindow"); }
void FishingUI::OnClickRod() { UIExtensionModule->ShowWindow("FishingRodWindow"); }
void FishingUI::ShowEquipment() { FishingEquipmentWindow::Instance()->ShowRod(); }
void FishingUI::TakeShip() { FishingEquipmentWindow::Instance()->ShowShip(); }
void FishingUI::OnClickSummon() { UIExtensionModule->ShowWindow("FishingSummonWindow"); }
void FishingUI::OnClickCatalog() { UIExtensionModule->ShowWindow("FishingCatalogWindow"); }
void FishingUI::OnClickTutorial() { UIExtensionModule->ShowWindow("FishingTutorialWindow"); }
void FishingUI::OnClickBairGroup() { FishingproduceWindow::Instance()->Show(); }
void FishingUI::OnClickTurnToBait() { UIExtensionModule->ShowWindow("FishingBaitWindow"); }
void FishingUI::ClickReward() { UIExtensionModule->ShowWindow("FishingRewardWindow"); }
void FishingUI::OnClickFishingCareer() {
    auto param = New<FishingMainUIParam>();
    // Tells the main window that it was opened from the sea; BackToMainScene() shows it without a
    // param, after leaving the scene.
    param->inFishing = true;
    FishingMainWindow::Instance()->Show(param);
}
void FishingUI::BackToMainScene() {
    FishingModule->ExitFishingSceneToMainScene();
    FishingMainWindow::Instance()->Show();
}
void FishingUI::OnClickFishPool() { FishingModule->ShowFishingPool(false); }
void FishingUI::BackToGround() { FishingModule->BackToGround(); }
void FishingUI::OnClickRefresh() { FishingModule->RefreshFishAreas(); }
void FishingUI::OnClickVitality() {
    TopMiddleMessage::Show(
        Format(Localized("{0}秒后恢复体力"), BuiltInGameModule->GetNextRecoverRemainTime(BuiltInGameId::Fishing)));
}
void FishingUI::ShowRank() { RankingModule->ShowRankingWindow(RankingType::Fishing); }
void FishingUI::OnSellHookFish() { FishingModule->SellHookFish(); }
void FishingUI::OnStorageFish() {
    // The fish may be gone by the time of the tap; then nothing is stored.
    if (auto fish = FishingModule->GetHookedFish()) FishingModule->AddStorageFish(fish->fishUnitId, 1, true);
}
void FishingUI::OnClickShowButtonPanel() { FishingPadUI::Instance()->OnClickPad(); }
