// How scripted play meets the board of a walk: drag piece 4,1 to piece 4,2     expect walk = won
#include "minigames/match/MatchThreeGameWindow.h"
#include "minigames/match/MatchThreeItem.h"
#include "minigames/match/MatchThreeRound.h"
#include "script/Script.h"
#include "script/ScriptCall.h"

static Ref<MatchThreeGameUIControl> OpenBoard() {
    const auto window = MatchThreeGameWindow::Instance();
    return window->IsOpen() ? window->Control() : nullptr;
}
static Vector2 PlaceOnScreen(const MatchThreeGameUIControl& board, MatchIndex index) {
    return Vector2(board.itemCreator->itemParent->ToWorld(Vector3(MatchThreeItem::PlaceOf(index), 0)));
}

/// none, playing, falling (fingers wait), won, lost: as soon as it is decided, though the board still shows how.
/// expect walk supplies = 17
static const ScriptEye walkEye("walk", [](const string& what) -> Value {
    const auto board = OpenBoard();
    if (!board) return {};
    if (what == "supplies") return board->round->RemainingStep();
    if (board->round->GameEnd()) return board->round->GameSuccess() ? "won" : "lost";
    return board->IsRuning() ? "falling" : "playing";
});
/// Row and column, from 0. It waits until the board is calm.
static const ScriptPlace piecePlace("piece", [](const string& what, bool) -> optional<Vector2> {
    const auto board = OpenBoard();
    const auto index = what.size() == 3 ? MatchIndex{what[0] - '0', what[2] - '0'} : MatchIndex();
    return board && !board->IsRuning() && board->itemCreator->GetMatchThreeItem(index) ? optional(PlaceOnScreen(*board, index))
                                                                                       : std::nullopt;
});
/// Who follows whatever calls plays on by the hints.
static const ScriptCall hintCall(10, []() -> List<Vector2> {
    const auto board = OpenBoard();
    if (!board || board->IsRuning()) return {};
    if (const auto hint = board->round->Hint(); !hint.IsEmpty())
        return {PlaceOnScreen(*board, hint[0]), PlaceOnScreen(*board, hint[1])};
    const auto tool = board->round->GetDataToList().Find([](auto& piece) { return IsToolType(piece.gridType); });
    return {PlaceOnScreen(*board, tool.index)};
});
