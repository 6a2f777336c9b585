/*
 * Plays on the board what the round has already worked out. Play shuts out input through isRuning
 * and starts PlaySteps, which takes the steps from the round's queue in order and hands each to
 * PlayStep. There the shots fly, pieces go, change or appear, and the rest fall before the next
 * step begins. Once the queue is empty, the board either opens to the finger again or goes on to
 * the end window.
 */
#include "minigames/MiniGameModule.h"
#include "minigames/match/MatchThreeEffectPool.h"
#include "minigames/match/MatchThreeGameEndWindow.h"
#include "minigames/match/MatchThreeGameInfo.h"
#include "minigames/match/MatchThreeGameWindow.h"
#include "minigames/match/MatchThreeItem.h"
#include "minigames/match/MatchThreeRound.h"
#include "minigames/walks/ExpeditionScene.h"
#include "progress/TimeModule.h"
#include "sound/AudioModule.h"

constexpr float DownWaitTime = 0.3f, StepToToolTime = 0.1f, PassTipTime = 2.2f, EndWait = 0.5f;    // seconds
// The scoring step in a row that earns the feast, and how many pieces are removed within one
// frame.
constexpr int FeastChain = 4, AtOnce = 12;

namespace {
struct MatchFlight {
    float seconds = 0;
    const char *start = nullptr, *end = nullptr;
};    // and what is heard
}
// Gives the time a shot needs before its pieces may go, and the sounds at its start and end. A
// null sound means silence, and 0 seconds means that it strikes at once.
static MatchFlight FlightOf(const MatchThreeShot& shot) {
    switch (shot.tool) {
    case MatchThreeGridType::ToolVerticalBomb: return {0, AudioKey::MatchThree_ToolV};
    case MatchThreeGridType::ToolHorizontalBomb: return {0, AudioKey::MatchThree_ToolH};
    case MatchThreeGridType::ToolRangeBomb: return {0, AudioKey::MatchThree_ToolR};
    case MatchThreeGridType::ToolBounceBomb:
        return {MatchThreeEffectPool::BounceTime, AudioKey::MatchThree_ToolFly, AudioKey::MatchThree_ToolFly2};
    default:
        return {shot.isTriggered ? MatchThreeEffectPool::LineTime : MatchThreeEffectPool::LightBallTime,
            shot.isTriggered ? nullptr : AudioKey::MatchThree_ToolB1, AudioKey::MatchThree_ToolB2};
    }
}

void MatchThreeGameUIControl::Play() {
    // Stays true until PlaySteps has shown everything. With no steps queued, that is only until
    // the pieces stop moving.
    isRuning = true;
    Select(nullptr);
    // Clears the chosen tool, so callers have to use it or note it before they call Play.
    ClickBackSelectTool();
    // The round may be over before its last steps are seen. It is finished here, ahead of the
    // show, and the check on result keeps that to once; ShowGameEnd hands the same result on.
    if (round->GameEnd() && !result) result = MiniGameModule->FinishMatchThreeGame(*round);
    StartRoutine(PlaySteps());
}

Routine MatchThreeGameUIControl::PlaySteps() {
    while (!itemCreator->isMoveEnd()) co_await NextFrame();    // they change places
    int chain = 0;
    while (!round->steps.IsEmpty()) {
        // Taken out of the queue before it plays, so ShowPassTip sees only what is still to come
        // when it decides on the speed-up tip.
        const auto step = round->steps.TakeAt(0);
        if (step.isBonus && !isPassed) co_await ShowPassTip();
        // Bonus steps and steps without points neither lengthen the chain nor break it.
        const bool isInChain = !step.isBonus && step.removed.Any([](auto& piece) { return piece.score > 0; });
        if (isInChain)
            AudioModule->PlayEffect(chain ? AudioKey::MatchThree_MatchSuccess_Continue : AudioKey::MatchThree_MatchSuccess);
        // The count rises only for a scoring step, and the feast comes at exactly the fourth. The
        // sound above still sees the old count, so the first step gets the opening sound.
        if (isInChain && ++chain == FeastChain) {
            effectPool->ShootFeast();
            if (auto scene = ExpeditionScene::Instance()) scene->PlayAnimalGetStar();
        }
        // The fourth step still runs at full length; the fifth and later ones, like all bonus
        // steps, wait half as long.
        co_await PlayStep(step, step.isBonus || chain > FeastChain ? 0.5f : 1);    // what has been seen often enough goes faster
    }
    // After the last step isRuning stays true, so the board takes no more moves behind the end
    // window.
    if (!round->GameEnd()) {
        isRuning = false;
        co_return;
    }
    // A win without bonus steps hasn't shown its tip yet.
    if (round->GameSuccess() && !isPassed) co_await ShowPassTip();
    co_await Seconds(EndWait);
    ShowGameEnd();
}

// The step is taken by value: it has to outlive the waits, and its fall delays are changed below.
Routine MatchThreeGameUIControl::PlayStep(MatchThreeStep step, float pace) {
    float seconds = 0;
    for (auto& shot : step.shots) {
        const auto flight = FlightOf(shot);
        // All shots start together, so the removal waits for the slowest.
        seconds = std::max(seconds, flight.seconds);
        if (flight.start) AudioModule->PlayEffect(flight.start);
        effectPool->ShootToolEffect(shot, *itemCreator);
    }
    // Called before the wait, because the panel counts the same seconds itself.
    gameInfo->ShowStep(step, seconds);
    if (seconds > 0) co_await Seconds(seconds);
    for (auto& shot : step.shots)
        if (const auto flight = FlightOf(shot); flight.end) AudioModule->PlayEffect(flight.end);

    for (int i = 0; i < step.removed.Count(); i++) {
        Remove(step.removed[i]);
        // With 30 pieces, it pauses after the 12th and the 24th.
        if (i % AtOnce == AtOnce - 1) co_await NextFrame();    // many go as a wave: it looks better, and no frame is long
    }
    for (auto& piece : step.changed)
        if (auto item = itemCreator->itemDic.Get(piece.id)) {
            item->ChangType(piece.gridType, *itemCreator);
            item->PointTween();
            if (!IsToolType(piece.gridType)) continue;
            AudioModule->PlayEffect(AudioKey::MatchThree_StepToTool);
            effectPool->ShootLineToEffect(gameInfo->GetTypePos(MatchThreeGridType::Bag), item->entity->Position());
        }
    for (auto& piece : step.created) itemCreator->CreateItem(piece)->PointTween();
    // Scaled by the pace: 0.3 seconds, or 0.15 for fast steps. A bonus step that removes nothing
    // and drops nothing still gets a short pause, so that its changes can be seen one after
    // another.
    if (!step.removed.IsEmpty()) co_await Seconds(DownWaitTime * pace);
    else if (step.isBonus && step.fallen.IsEmpty()) co_await Seconds(StepToToolTime);

    for (auto& piece : step.fallen) {
        piece.moveDownDelay *= pace;
        itemCreator->Fall(piece);
        // Only a piece that changes its row is heard.
        if (piece.from.indexY != piece.index.indexY) AudioModule->PlayEffect(AudioKey::MatchThree_FallUnToDown);
    }
    while (!itemCreator->isMoveEnd()) co_await NextFrame();
}

void MatchThreeGameUIControl::Remove(const MatchThreeGridData& piece) {
    const auto item = itemCreator->itemDic.Get(piece.id);
    if (!item) return;
    const Vector3 place = item->entity->Position();
    const Color color = itemCreator->GetEdgeColor(piece.gridType);
    // Decides where the piece flies. OutRange sends it nowhere, and it just vanishes on the spot.
    auto whom = piece.gridType;    // maps and medicine go to whoever has broken them free
    if (IsMatchThreeType(whom) && !piece.score)
        whom = MatchThreeGridType::OutRange;    // nobody has gathered it: the board is made anew
    // If no animal's piece has broken it free, the id picks one of the four: id 7 gives 7 % 4 + 1
    // = 4.
    if (whom == MatchThreeGridType::Map || whom == MatchThreeGridType::Medicine)
        whom = IsMatchThreeType(piece.removedBy) ? piece.removedBy : MatchThreeGridType(piece.id % 4 + 1);
    // Notes where the map will land, after its receiver is settled. The line to the score later
    // starts from there.
    if (piece.gridType == MatchThreeGridType::Map) gameInfo->AddMapCachePoa(gameInfo->GetTypePos(whom));
    if (piece.score) effectPool->ShootGetScoreEffect(place, piece.score, color);
    if (IsMatchThreeType(whom) || whom == MatchThreeGridType::Bag) {
        effectPool->ShootRemoveLineToEffect(itemCreator->GetImageShow(piece.gridType), color, place, gameInfo->GetTypePos(whom));
        if (auto scene = ExpeditionScene::Instance(); scene && piece.score) scene->PlayAnimalGetStar(int(piece.gridType) - 1);
    } else effectPool->ShootRemoveEffect(place);
    itemCreator->ReleadeItem(piece.id);
}

// ---- the end

Routine MatchThreeGameUIControl::ShowPassTip() {
    isPassed = true;
    PassTip->SetActive(true);
    gameInfo->ShowStars();
    AudioModule->PlayEffect(AudioKey::MatchThree_GameSuccess_Tip);
    if (auto scene = ExpeditionScene::Instance()) scene->PlayAnimalGetStar();
    co_await Seconds(PassTipTime);
    PassTip->SetActive(false);
    SpeedUpTip->SetActive(!round->steps.IsEmpty());
}
void MatchThreeGameUIControl::ShowGameEnd() {
    SpeedUpTip->SetActive(false);
    // Clearing the flag keeps OnDisable from setting the time scale again.
    if (std::exchange(isSpeedUp, false)) TimeModule->SetTimeScale(1);
    AudioModule->PlayEffect(round->GameSuccess() ? AudioKey::MatchThreeEnd_Success : AudioKey::MatchThreeEnd_Fail);
    if (auto scene = ExpeditionScene::Instance()) scene->StopWalking();
    MatchThreeGameEndWindow::Instance()->Show(result);
}
