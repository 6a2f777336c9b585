/*
 * Runs the reveal of the granted results, from the rising cards to the confirm button. Open builds
 * the cards and queues one step after another in CheckActionList; the first step waits until
 * RaiseCards has run, which the dragon's animation, a time limit or a skip brings about. Each card
 * then reports through callbacks when it has spawned and when its effect has ended, and these move
 * the queue on. The counter reveal marks which run is current, so raising it turns older steps
 * into empty ones. Skipping leaves the queue altogether, plays the cards together and walks
 * through the notable ones by ShowNextDetail.
 */
#include "items/fountain/BannerRollWindow.h"
#include "config/items/BannerCfg.h"
#include "config/items/ItemCfg.h"
#include "flow/BehaviorActionModule.h"
#include "frame/Visitor.h"
#include "graphics/Sprite.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "scene/DayNightModule.h"
#include "scene/EffectModule.h"
#include "sound/AudioModule.h"
#include "story/shows/ScenePerformance.h"
#include "tasks/TaskModule.h"
#include "tweens/VokPlayTween.h"
#include "ui/Graphic.h"
#include "ui/Layout.h"
#include "ui/LocalizationLabel.h"
#include "ui/RectTransform.h"
#include "ui/UIRarityColorSettings.h"
#include "ui/WindowManager.h"
#include "units/PlayModule.h"
#include "units/SceneActionModule.h"
#include "util/CheckActionList.h"

DESCRIBE(BannerRollSelectItemUI, PlaySelectItemUI, rarity, count, (rarityDesc), newIcon, playTween, spawnTween, goldTween,
    starSpread, scaleTweener, animalToStoneGo, animalToStoneTweener, stoneIcon, stoneName, stoneCount);
DESCRIBE(BannerRollSelectUI, BaseGameSelectUIAT);
DESCRIBE(BannerRollUIControl, BaseObject, bannerRollSelectUI, gridLayoutGroup, confirmBtn, confirmLabel, skipButton, gausBg,
    OnConfirm, OnSkip);

static ::BehaviorActionModule& Later() { return *::BehaviorActionModule::Instance(); }

// ---- a card

static constexpr float GoldDelay = 1.5f, SparkleDelay = 0.6f;

void BannerRollSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto& result = *Result();
    const auto& reward = *result.iconData->rewardsVO;
    SetData(result.name, reward.GetIcon());
    rarity->sprite = GachaModule->GetRarityRollIcon(result.rarity);
    count->ChangeText(result.num > 1 ? Text(result.num) : string());
    if (rarityDesc) rarityDesc->ChangeText(reward.GetRollingRarityDesc());
    SetUpToBeginning();
    // The result's own flag is kept on the card, since both SetNewIcon and the reveal ask for it.
    // It has to be set before SetNewIcon runs.
    isNewAnimal = result.isNew;
    isPlayEnd = false;
    SetNewIcon();
    if (auto star = starSpread->GetComponent<Image>()) star->color = UIRarityColorSettings::Instance()->GetColor(result.rarity);
}
void BannerRollSelectItemUI::OnEnable() {
    PlaySelectItemUIAT::OnEnable();
    // The change into stones waits for this event, so that the card first shows the friend that
    // was drawn.
    Listen(GachaModule->GachaEvent, GachaEventName::OnAllRewardPlayEnd_UI, {this, &BannerRollSelectItemUI::SetAnimalToStone});
    entity->localRotation = Vector3(0);
}
void BannerRollSelectItemUI::OnDisable() {
    PlaySelectItemUIAT::OnDisable();
    entity->localRotation = Vector3(0);
}

// The callback is kept in onSpawned and runs once the card has appeared. For a gold card with
// playGold that is 1.5 seconds until the shake plus 0.6 until the sparkle, 2.1 seconds after
// Spawn; other cards report when spawnTween finishes.
void BannerRollSelectItemUI::PlaySpawnTween(float delay, const Action<>& onEnd, bool playGold) {
    onSpawned = onEnd;
    playsGold = playGold;
    Later().WaitDelay(delay, {Weak(this), &BannerRollSelectItemUI::Spawn});
}
void BannerRollSelectItemUI::Spawn() {
    if (IsGold() && playsGold) return PlayGoldTween(GoldDelay, std::exchange(onSpawned, {}));
    // The listener takes itself off before it reports, so a later play of the same tween does not
    // report to it again.
    spawnTween->SetOnFinished({Weak(this), [this] {
        spawnTween->RemoveAllOnFinished();
        Spawned();
    }});
    spawnTween->PlayForward(true);
    starSpread->PlayForward(true);
}
// For a card that is not gold this returns without keeping onEnd, so a caller who waits for the
// callback must check IsGold first, as Spawn does.
void BannerRollSelectItemUI::PlayGoldTween(float delay, const Action<>& onEnd) {
    if (!IsGold()) return;
    onSpawned = onEnd;
    Later().WaitDelay(delay, {Weak(this), &BannerRollSelectItemUI::Shake});
}
void BannerRollSelectItemUI::Shake() {
    goldTween->PlayForward(true);
    Later().WaitDelay(SparkleDelay, {Weak(this), &BannerRollSelectItemUI::Sparkle});
}
void BannerRollSelectItemUI::Sparkle() {
    starSpread->PlayForward(true);
    Spawned();
}
// Puts the shake straight to its end but still lets the stars come after the usual 0.6 seconds.
// Sparkle then calls whatever onSpawned holds at that time.
void BannerRollSelectItemUI::StopGoldTween() {
    if (!IsGold()) return;
    goldTween->SetupToEnd();
    Later().WaitDelay(SparkleDelay, {Weak(this), &BannerRollSelectItemUI::Sparkle});
}
// Cancels all three delayed steps and drops both callbacks. It must run before new tweens are
// started on the card, because it would cancel their delays as well.
void BannerRollSelectItemUI::StopDelays() {
    for (auto step : {&BannerRollSelectItemUI::Spawn, &BannerRollSelectItemUI::Shake, &BannerRollSelectItemUI::Sparkle})
        Later().StopWaitDelay({Weak(this), step});
    spawnTween->RemoveAllOnFinished();
    playTween->RemoveAllOnFinished();
    onSpawned = onEffectPlayEnd = {};
}

// A second call replaces the callback of the first, which then hears nothing.
void BannerRollSelectItemUI::PlayEffect(const Action<>& onEnd) {
    onEffectPlayEnd = onEnd;
    playTween->SetOnFinished({Weak(this), &BannerRollSelectItemUI::EndEffect});
    playTween->PlayForward(true);
}
void BannerRollSelectItemUI::EndEffect() {
    playTween->RemoveAllOnFinished();
    // OnSkip reads this flag to leave cards alone that have already finished their show.
    isPlayEnd = true;
    // The field is emptied before the call, so the end is reported once even if EndEffect is
    // called by hand and by the tween.
    std::exchange(onEffectPlayEnd, {})();
}
// Spawn and effect go back to their start, while the shake and the stars go to their end, which is
// their state of rest until Shake or Sparkle plays them forward.
void BannerRollSelectItemUI::ResetTween() {
    playTween->SetupToBeginning();
    spawnTween->SetupToBeginning();
    goldTween->SetupToEnd();
    starSpread->SetupToEnd();
    scaleTweener->SetupToBeginning();
}
void BannerRollSelectItemUI::SetUpToBeginning() {
    animalToStoneGo->SetActive(false);
    animalToStoneTweener->Stop();
    animalToStoneTweener->SetupToEnd();
}

void BannerRollSelectItemUI::SetNewIcon() {
    const auto& id = Result()->parameter;
    // The reward already counts as owned when the card is shown: a count of 1 is this very copy
    // and therefore new, a count of 2 means one was there before. Friends use the stored flag
    // instead, and other types count as new.
    const auto isNew = [&] {
        switch (Result()->iconData->rewardsVO->Type) {
        case RewardType::Character: return isNewAnimal;
        case RewardType::Item: return ItemModule->GetItemCount(id) < 2;
        case RewardType::Building: return PlayerModule->GetBuildingObjectCount(id) < 2;
        default: return true;
        }
    };
    // A result that turns into stones is a duplicate, so it gets no mark whatever the counts say.
    newIcon->SetActive(Result()->stones == 0 && isNew());
}
void BannerRollSelectItemUI::SetAnimalToStone() {
    const int stones = Result()->stones;
    // The event reaches all cards, and those without stones keep their look.
    if (stones < 1) return;
    SetUpToBeginning();
    animalToStoneGo->SetActive(true);
    stoneIcon->sprite = ItemModule->GetItemIcon(ItemId::AnimalStone);
    stoneCount->ChangeText(stones);
    stoneName->ChangeText(ItemCfg::Several(ItemModule->GetItemName(ItemId::AnimalStone), stones));
    animalToStoneTweener->Replay(true);
}
// Picks the cards that get a large view after a skip: gold ones, new friends, and blue ones that
// are not friends. A blue friend who is already known is passed over.
bool BannerRollSelectItemUI::IsWorthALook() const {
    return IsGold() || isNewAnimal ||
           (Result()->rarity == Rarity::Blue && Result()->iconData->rewardsVO->Type != RewardType::Character);
}

// ---- the show

void BannerRollUIControl::LetClose(bool mayClose) { BannerRollWindow::Instance()->closeIfTouchOutside = mayClose; }

void BannerRollUIControl::Open() {
    const auto& results = GachaModule->GetResults();
    const bool isOne = results.Count() == 1;
    // Half of the free space goes to each side. With a panel of 1000 by 600 and a cell of 200 by
    // 300, the margins are 400 left and right and 150 above and below. Several cards get no
    // margins.
    const Vector2 around =
        isOne ? (RectTransform::Of(gridLayoutGroup->entity)->Size() - gridLayoutGroup->CellSize()) / 2.0f : Vector2(0);
    gridLayoutGroup->Margins({around.x, around.x, around.y, around.y});    // a single card hangs in the middle
    bannerRollSelectUI->OpenEach(results, [](auto& result, auto& entry) { entry->resultsData = result; });
    const auto cards = bannerRollSelectUI->GetListAT();
    for (auto& card : cards) card->entity->localScale = Vector3(isOne ? 1.3f : 1.0f);

    // The state of the last run is cleared before the steps are queued, because the first of them
    // looks at hasRisen to decide whether it has to wait.
    hasRisen = false;
    highRarityItems.Clear();
    gausBg->SetActive(false);
    confirmBtn->SetActive(false);
    confirmLabel->ChangeText(isOne ? Localized("带它回家", "UI_Gacha_HomeOne") : Localized("带它们回家", "UI_Gacha_Home"));
    skipButton->SetActive(results.Count() > 1);
    LetClose(false);
    Listen(GachaModule->GachaEvent, GachaEventName::OnShadowAnimEnd, {this, &BannerRollUIControl::ShowBackdrop});
    // Without cards no step would ever reach onShowEnd, so the window is unlocked directly and no
    // delay is planned.
    if (cards.IsEmpty()) return EndReveal();    // nothing was granted
    ShowResultByActionList(cards, {this, [this] {
        EndReveal();
        GachaModule->GachaEvent->PostEvent(GachaEventName::OnAllRewardPlayEnd_UI);    // what he had already turns into stones
    }});

    static constexpr float DragonComesWithin = 4;
    // If the dragon's animation has not raised the cards within 4 seconds, they come by
    // themselves. RaiseCards cancels this delay, and so does Close.
    Later().WaitDelay(DragonComesWithin, {Weak(this), &BannerRollUIControl::ComeWithoutDragon});
}
// Ends whatever is still under way. Raising reveal makes queued steps of this run do nothing, and
// emptying onRisen keeps a late rise from moving on a queue that has been cleaned.
void BannerRollUIControl::Close() {
    ++reveal;
    onRisen = {};
    CheckActionList::CleanActionImmediately(CheckActionKey::BannerRollWindow);
    Later().StopWaitDelay({Weak(this), &BannerRollUIControl::ComeWithoutDragon});
    for (auto& card : bannerRollSelectUI->GetListAT()) card->StopDelays();
}
void BannerRollUIControl::EndReveal() {
    skipButton->SetActive(false);
    confirmBtn->SetActive(true);
    LetClose(true);
}

// Queues the reveal: one step that waits for the cards to rise, then one for each card, and for a
// new friend two more with the performance and the large view. onShowEnd hangs on the effect of
// the last card.
void BannerRollUIControl::ShowResultByActionList(const List<Ref<BannerRollSelectItemUI>>& cards, const Action<>& onShowEnd) {
    using Card = Ref<BannerRollSelectItemUI>;
    // The number is copied into each step. If the first run has 1 and a skip raises reveal to 2, a
    // step that still holds 1 only calls end.
    const int own = ++reveal;
    for (auto& card : cards) card->ResetTween();
    CheckActionList::CleanActionImmediately(CheckActionKey::BannerRollWindow);
    const auto then = [&](const Action<CheckActionEnd>& step) {
        CheckActionList::AddAction(CheckActionKey::BannerRollWindow,
            {this, [this, own, step](CheckActionEnd end) { own == reveal ? step(end) : end(); }});
    };
    // When the cards are not up yet, the end of this step is parked in onRisen, and RaiseCards
    // calls it. That holds back all the card steps behind it.
    then({this, [this](CheckActionEnd end) { hasRisen ? end() : void(onRisen = end); }});
    for (auto& card : cards) {
        const bool isLast = card == cards.Last();
        then({this, [=, card = Card(card)](CheckActionEnd end) {
            card->PlaySpawnTween(0,
                {card,
                    [=] {
                // The roll window makes room for the performance that follows in the next step.
                // PlayPerformance brings it back when the performance is over.
                if (card->isNewAnimal) BannerRollWindow::Instance()->Hide();
                card->PlayEffect({card, [=] {
                    end();
                    if (isLast) onShowEnd();
                }});
                end();    // the next one need not wait for the effect
            }},
                true);
        }});
        // Known friends, items and buildings need no performance, so the queue goes straight on to
        // the next card.
        if (!card->isNewAnimal) continue;
        then({this, [this, card = Card(card)](CheckActionEnd end) { PlayPerformance(card, end); }});
        then({this, [card = Card(card)](CheckActionEnd end) {
            // The effect was started just as the window was hidden, so it is set to its end before
            // the card is seen again.
            card->playTween->SetupToEnd();
            ModuleControl::GachaModule->OnClickDetailIcon(card->Result()->iconData,
                {card,
                    [=] {
                // Reports the end of the effect by hand. If this is the last card, that is what
                // leads to onShowEnd.
                card->EndEffect();
                end();
            }},
                0.5f);
        }});
    }
}

// The window stays hidden until the performance has ended, and only then does the queue move on.
// The skip window on top leads to SkipPerformance, which ends the performance early.
void BannerRollUIControl::PlayPerformance(const Ref<BannerRollSelectItemUI>& card, const Action<>& onEnd) {
    GachaModule->PlayCurrentPerformanceUnit(card->Result()->parameter, {this, [onEnd] {
        BannerRollWindow::Instance()->UnHide();
        onEnd();
    }});
    SceneActionModule->ShowSkipWindow({this, &BannerRollUIControl::SkipPerformance});
}
void BannerRollUIControl::SkipPerformance() {
    auto performance = SceneActionModule->GetRunningPerformanceFromQueue(::GachaModule::Gacha_SceneUnit_Get);
    // The performance may have ended or not yet begun when skip is pressed, and then there is
    // nothing to do.
    if (!performance) return;
    PlayModule->SetLockPlayScenePerformanceMode(false);
    PlayModule->SetStoryMode(false, false, false);
    performance->Skip();
    // A screen effect that is still playing would keep covering the picture, so it is faded out
    // half a second later, white by day and black by night. The action is bound to no object and
    // does not depend on this control.
    if (EffectModule->IsPlayingScreenEffect)
        Later().WaitDelay(0.5f, {nullptr, [] {
            ModuleControl::EffectModule->PlayScreenEffect(
                ModuleControl::DayNightModule->IsDay() ? ScreenEffectPlayType::White : ScreenEffectPlayType::Black,
                LightCurveFadeType::Out, 0);
        }});
}

/// One card after the other. From here on they show themselves.
void BannerRollUIControl::RaiseCards(bool isSkip) {
    // The dragon, the time limit and a skip can all lead here, and the first one wins. Later calls
    // return before they touch the cards.
    if (std::exchange(hasRisen, true)) return;
    static constexpr float BetweenCards = 0.2f;
    Later().StopWaitDelay({Weak(this), &BannerRollUIControl::ComeWithoutDragon});
    ShowBackdrop();
    const auto cards = bannerRollSelectUI->GetListAT();
    for (int i = 0; i < cards.Count(); ++i) {
        // Without a skip the cards start 0.2 seconds apart: the first at 0, the second at 0.2, the
        // third at 0.4. After a skip they start together.
        cards[i]->scaleTweener->SetDelay(isSkip ? 0 : BetweenCards * float(i));
        cards[i]->scaleTweener->Replay(true);
    }
    GachaModule->ShowGetItemTips();
    // Releases the first step of the queue if it was already waiting. If it was not, the step
    // finds hasRisen set and ends by itself.
    std::exchange(onRisen, {})();
}

// Leaves the queue and brings the cards to their end together. The counter is raised before the
// queue is cleaned, so a step that still runs finds itself outdated.
void BannerRollUIControl::OnSkip() {
    skipButton->SetActive(false);
    ++reveal;
    CheckActionList::CleanActionImmediately(CheckActionKey::BannerRollWindow);
    // Must be emptied before RaiseCards, which would otherwise call the end of a step whose queue
    // has just been cleaned.
    onRisen = {};
    // Read before RaiseCards, which sets hasRisen. It tells whether the cards were already on
    // their way.
    const bool wasRising = hasRisen;
    if (!wasRising) GachaModule->GachaEvent->PostEvent(GachaEventName::OnSkip);    // the dragon lets them go
    RaiseCards(true);
    for (auto& card : bannerRollSelectUI->GetListAT()) {
        // Drops what the queue had planned for the card before the short version below is started.
        card->StopDelays();
        // RaiseCards does nothing for cards that were already rising, so their staggered delays
        // are replaced by 0 at this point.
        if (wasRising) card->scaleTweener->SetDelay(0)->Replay(true);
        if (card->isPlayEnd) continue;
        // Gold cards skip their shake as well, since playGold is false. The empty callbacks mean
        // that nobody waits for these tweens.
        card->PlaySpawnTween(0, {}, false);
        card->PlayEffect({});
        card->StopGoldTween();
    }
    EndReveal();
    ShowNextDetail();
}
// Shows one notable card large, and comes back after it for the next until none is left. Only then
// is the end announced, which turns the duplicates into stones.
void BannerRollUIControl::ShowNextDetail() {
    // The window may have been closed while a large view was open or during the frame of waiting,
    // and then the chain ends.
    if (!BannerRollWindow::Instance()->IsRevealing()) return;
    const auto next = bannerRollSelectUI->GetListAT().Find(
        [this](auto& card) { return card->IsWorthALook() && !highRarityItems.Contains(card); });
    if (!next) return GachaModule->GachaEvent->PostEvent(GachaEventName::OnAllRewardPlayEnd_UI);
    // Remembered before the view opens, so the next round finds another card. With cards A and C
    // worth a look, the rounds take A, then C, then post the event.
    highRarityItems.Add(next);
    // The next round waits for a new frame, so that a view is not opened from within the callback
    // that ended the one before it.
    GachaModule->OnClickDetailIcon(next->Result()->iconData,
        {this, [this] { Later().NextFrame({Weak(this), &BannerRollUIControl::ShowNextDetail}); }}, 0.5f);
}
void BannerRollUIControl::OnConfirm() { BannerRollWindow::Instance()->Close(); }

// ---- the window

void BannerRollWindow::OnShowing(Ref<IUIParam> param) {
    // Set before the base class goes on, so that what happens during the opening already counts as
    // part of the reveal.
    isRevealing = true;
    WindowOf::OnShowing(param);
}
void BannerRollWindow::OnClosed() {
    // Cleared first, so that a late call of RaiseCards through the window or of ShowNextDetail
    // finds the reveal over.
    isRevealing = false;
    Control()->Close();
    WindowOf::OnClosed();
    Visitor::Window->NotifyChanged();    // the fountain's panel may come back
    ModuleControl::AudioModule->CheckBGM();
    ModuleControl::TaskModule->CheckAutoDelayCompleteTaskList(TaskEventType::Gacha);
}
void BannerRollWindow::ShowWindowAfterShadowAnim(bool isSkip) {
    // The animation can end after the window was closed, and then its report is ignored.
    if (isRevealing) Control()->RaiseCards(isSkip);
}
void BannerRollWindow::Leave() {
    if (!isRevealing) return;
    // During a performance the window is hidden. It is brought back first, so that Close acts on
    // an open window.
    if (!Visitor::Window->IsOpened(this)) UnHide();
    Close(false);
}
