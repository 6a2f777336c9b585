/*
 * Turns touches on the board into moves of the round. The pieces report presses, drags and taps to
 * the pointer methods, which ask the round whether the move holds and then call Play to show what
 * follows. While isRuning is set, these methods turn touches away. usingToolType holds the tool
 * picked from the bar, and decides whether a touch swaps, strikes or does nothing. Update watches
 * for calm and shows a hint.
 */
#include "minigames/match/MatchThreeGameWindow.h"
#include "config/items/ItemCfg.h"
#include "frame/Visitor.h"
#include "items/ItemModule.h"
#include "minigames/MiniGameModule.h"
#include "minigames/match/MatchThreeEffectPool.h"
#include "minigames/match/MatchThreeGameInfo.h"
#include "minigames/match/MatchThreeGameSettingWindows.h"
#include "minigames/match/MatchThreeItem.h"
#include "minigames/match/MatchThreeRound.h"
#include "minigames/match/MatchThreeToolItemUI.h"
#include "minigames/walks/ExpeditionGoalsWindow.h"
#include "minigames/walks/ExpeditionScene.h"
#include "progress/TimeModule.h"
#include "progress/tutorial/TutorialPages.h"
#include "sound/AudioModule.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"
#include "ui/WindowManager.h"

DESCRIBE(MatchThreeGameUIControl, BaseObject, PassTip, SpeedUpTip, unPushTip, pushTip, mapOffsetParent, usingToolMask, targetBtn,
    itemCreator, gameInfo, toolItemSelectUI, effectPool, usingToolIcon, usingToolName, usingToolInfo, tutorialTipsBtn,
    ClickBackSelectTool, ClickBackBtn, ClickTutorialTipsBtn, ClickOpenExpeditionGoals, OnSpeedUp);

constexpr float TipWait = 3;    // seconds of calm

void MatchThreeGameUIControl::Open(Ref<MatchThreeGameParam> param) {
    // Everything below, and every touch later, reads this round, so it is set first.
    round = param->round;
    tipTime = Frame::time;
    // The handlers hold the control weakly, so the pieces don't keep it alive.
    itemCreator->onDown = {Weak(this), &MatchThreeGameUIControl::OnPointerDown};
    itemCreator->onClick = {Weak(this), &MatchThreeGameUIControl::OnPointerClick};
    itemCreator->onDrag = {Weak(this), &MatchThreeGameUIControl::OnPointerEnter};
    itemCreator->CreateInitItem(*round);
    gameInfo->ShowLevelData(round, *itemCreator);
    mapOffsetParent->rect->AnchoredPosition(round->mapOffset());
    // The goals belong to a level with stars, so a walk of the day has no button for them.
    targetBtn->SetActive(MiniGameModule->DailyRewardIdCache.empty());
    toolItemSelectUI->OpenEach(List<string>{ItemId::Hammer, ItemId::CrossBomb, ItemId::Gloves},
        [](auto& id, auto& entry) { entry->toolItemId = id; }, {Weak(this), &MatchThreeGameUIControl::OnSelectToolItem});
    if (auto scene = ExpeditionScene::Instance()) {
        scene->SetIngameLightActive(true);
        scene->LoadGameAni();
    }
}
void MatchThreeGameUIControl::OnEnable() {
    BaseObject::OnEnable();
    AudioModule->SetPanelMusic(BGMId::BGM_MatchThreeGame);
}
void MatchThreeGameUIControl::OnDisable() {
    BaseObject::OnDisable();
    AudioModule->SetPanelMusic({});
    // The window can close while the steps still run fast. Without this, the rest of the game
    // would go on at three times the speed.
    if (isSpeedUp) TimeModule->SetTimeScale(1);
    if (auto scene = ExpeditionScene::Instance()) scene->SetIngameLightActive(false);
}

// ---- the finger

void MatchThreeGameUIControl::Select(Ref<MatchThreeItem> item) {
    // The old mark goes before the new one is set, so at most one piece is marked. Null just
    // clears it.
    if (selectMoveItem) selectMoveItem->SetSelect(false);
    selectMoveItem = item;
    if (item) item->SetSelect(true);
}
void MatchThreeGameUIControl::OnPointerDown(Ref<MatchThreeItem> item) {
    if (isRuning || IsClickTool() || item == selectMoveItem) return;
    const auto last = selectMoveItem;
    // Touching a barrier drops the selection and takes no new one.
    Select(IsBarrier(item->gridType) ? nullptr : item);
    // Two taps on neighbours count as a drag from the first to the second. If they lie apart, the
    // second simply becomes the selected piece.
    if (last && selectMoveItem && last->IsAdjacent(*item)) OnPointerEnter(last, item);
}
void MatchThreeGameUIControl::OnPointerEnter(Ref<MatchThreeItem> from, Ref<MatchThreeItem> to) {
    if (isRuning) return;
    Select(nullptr);
    // Dragging with a tapping tool in hand puts the tool back and moves nothing.
    if (IsClickTool()) return ClickBackSelectTool();
    if (IsBarrier(from->gridType) || IsBarrier(to->gridType)) return;
    // Noted now, because Play forgets the chosen tool; OnPointerClick asks for it afterwards.
    isUsedDragTool = usingToolType != MatchThreeToolType::None;
    // Both places are copied before either piece moves, so each one goes to where the other stood.
    const MatchIndex start = from->index, end = to->index;
    const bool isDone = isUsedDragTool ? UseToolItem(start, end) : round->Swap(start, end);
    from->MoveToItem(end, isDone);
    to->MoveToItem(start, isDone);
    if (!isDone) AudioModule->PlayEffect(AudioKey::MatchThree_MatchFail);
    // Runs after a refused swap as well: the board stays shut until both pieces are at rest, and
    // the gloves are put back.
    Play();
}
void MatchThreeGameUIControl::OnPointerClick(Ref<MatchThreeItem> item) {
    if (isRuning) return;
    if (IsClickTool()) {
        // If the tool can't be used here, it stays in hand and the piece only bounces.
        if (UseToolItem(item->index)) return Play();
    } else if (usingToolType == MatchThreeToolType::None && IsToolType(item->gridType)) {
        // The finger that has used the gloves may come down once more
        if (!std::exchange(isUsedDragTool, false) && round->UseGridToolItemAt(item->index)) return Play();
    }
    item->PointTween();
}

void MatchThreeGameUIControl::Update() {
    const auto scene = ExpeditionScene::Instance();
    // Steps playing, the walk in, or another window on top keep pushing the start of the calm
    // forward, so the full wait begins only after them.
    if (isRuning || (scene && !scene->IsWalkedIn()) || !Visitor::Window->IsTopWindow<MatchThreeGameWindow>())
        tipTime = Frame::time;
    else if (Frame::time > tipTime + TipWait) PlayTip();
}
void MatchThreeGameUIControl::PlayTip() {
    // Starts the wait anew, so the hint comes back every three seconds while nothing happens.
    tipTime = Frame::time;
    const auto hint = round->Hint();
    if (hint.IsEmpty()) {    // there is only a tool to tap
        for (auto& [id, item] : itemCreator->itemDic)
            if (IsToolType(item->gridType)) item->PointTween();
        return;
    }
    // The first place is the piece to move and the second is where it should go; from the third on
    // come the pieces that nudge the other way.
    const auto mover = itemCreator->GetMatchThreeItem(hint[0]), neighbour = itemCreator->GetMatchThreeItem(hint[1]);
    // One unit along the move. For neighbours in a column x is exactly 0, which tells the effect
    // that the move is upright.
    const Vector2 way = glm::normalize(MatchThreeItem::PlaceOf(hint[1]) - MatchThreeItem::PlaceOf(hint[0]));
    effectPool->ShootTipEffect((mover->entity->Position() + neighbour->entity->Position()) / 2.0f, way.x == 0);
    mover->PlayMoveTip(way);
    for (int i = 2; i < hint.Count(); i++) itemCreator->GetMatchThreeItem(hint[i])->PlayMoveTip(-way);
}

// ---- tools

void MatchThreeGameUIControl::OnSelectToolItem(Ref<MatchThreeToolItemUI> item) {
    if (isRuning || item->Lock()) return;
    if (item->NoItem()) return TopMiddleMessage::Show("道具已用尽，将在每日04:00重置");
    // Has to come before the new choice: it clears usingToolType and takes the mark off every
    // tool.
    ClickBackSelectTool();
    Select(nullptr);
    usingToolType = item->GetIData()->GetToolType();
    item->SetSelectTip(true);
    usingToolMask->SetActive(true);
    usingToolIcon->sprite = item->GetIData()->Icon();
    usingToolName->ChangeText(ItemCfg::Instance()->GetData(item->GetIData()->toolItemId)->Name);
    usingToolInfo->ChangeLocalization(usingToolType == MatchThreeToolType::RemoveOneGrid     ? "UI_Walk_Hammer"
                                      : usingToolType == MatchThreeToolType::RemoveCrossGrid ? "UI_Walk_Cross"
                                                                                             : "UI_Walk_Gloves");
}
// Serves the back button and also runs at every Play, so a tool lasts for one move.
void MatchThreeGameUIControl::ClickBackSelectTool() {
    usingToolType = MatchThreeToolType::None;
    usingToolMask->SetActive(false);
    for (auto& tool : toolItemSelectUI->GetListAT()) tool->SetSelectTip(false);
}
bool MatchThreeGameUIControl::UseToolItem(MatchIndex at, MatchIndex to) {
    // Both lists are read by the number of the tool type. The first entry is null and belongs to
    // None, so a tool has to be chosen before this is called.
    static constexpr const char* Items[]{nullptr, ItemId::Hammer, ItemId::CrossBomb, ItemId::Gloves};
    static constexpr const char* Sounds[]{
        nullptr, AudioKey::MatchThree_ToolOne, AudioKey::MatchThree_ToolTwo, AudioKey::MatchThree_ToolThree};
    const string itemId = Items[int(usingToolType)];
    // The round is asked only if the item is in stock, and the item is spent only after the round
    // has agreed. A refused use costs nothing.
    if (!ItemModule->HasItem(itemId) || !round->UseToolItem(usingToolType, at, to)) return false;
    ItemModule->RemoveItem(itemId, 1);
    AudioModule->PlayEffect(Sounds[int(usingToolType)]);
    return true;
}

// ---- buttons

void MatchThreeGameUIControl::ClickBackBtn() {
    // While steps play, the round's score is already ahead of the one on the panel, so the window
    // opens only over a board at rest.
    if (isRuning) return;
    auto param = New<MatchThreeGameSettingParamData>();
    param->targetScore = round->Goal();
    param->score = round->CurrentScore();
    MatchThreeGameSettingWindows::Instance()->Show(param);
}
void MatchThreeGameUIControl::ClickTutorialTipsBtn() {
    if (!isRuning) tutorialTipsBtn->OnClick();
}
void MatchThreeGameUIControl::ClickOpenExpeditionGoals() {
    if (isRuning) return;
    auto param = New<ExpeditionGoalsParamData>();
    param->LevelId = MiniGameModule->LevelIdCache;
    param->statLevel = MiniGameModule->GetMatchThreeLevelStarState(param->LevelId);
    ExpeditionGoalsWindow::Instance()->Show(param);
}
void MatchThreeGameUIControl::OnSpeedUp() {
    // Works once: further taps don't slow it down again. The speed goes back to 1 in ShowGameEnd,
    // or in OnDisable if the window closes earlier.
    if (std::exchange(isSpeedUp, true)) return;
    unPushTip->SetActive(false);
    pushTip->SetActive(true);
    TimeModule->SetTimeScale(3);
}
