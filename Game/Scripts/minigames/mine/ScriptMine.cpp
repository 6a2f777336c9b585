// How scripted play meets mine and museum: drag tool 5218 to wall 4,1     drag fossil 5601 to fossil PuzzlePanelUI_0
#include "minigames/mine/MiningGameWindow.h"
#include "minigames/museum/PuzzleMiniGameWindow.h"
#include "script/Script.h"

/// Row and column, from 0; the first row that can be seen is 1. It waits until the wall is calm.
static const ScriptPlace wallPlace("wall", [](const string& what, bool) -> optional<Vector2> {
    const auto window = MiningGameWindow::Instance();
    const auto mine = window->IsOpen() ? window->Control() : nullptr;
    const auto cell = mine && !mine->IsMovingDown() && what.size() == 3
                          ? mine->miningGridItemSelectUI->GetItem((what[0] - '0') * MiningWall::RowCells + what[2] - '0')
                          : nullptr;
    return cell ? optional(Vector2(cell->entity->Position())) : std::nullopt;
});
/// By its item.
static const ScriptPlace toolPlace("tool", [](const string& itemId, bool) -> optional<Vector2> {
    const auto window = MiningGameWindow::Instance();
    if (window->IsOpen())
        for (auto& tool : window->Control()->miningToolItemSelectUI->GetListAT())
            if (tool->GetIData()->toolItemId == itemId) return Vector2(tool->entity->Position());
    return std::nullopt;
});
/// A piece by its item, or a place by its name.
static const ScriptPlace fossilPlace("fossil", [](const string& what, bool) -> optional<Vector2> {
    const auto window = PuzzleMiniGameWindow::Instance();
    if (!window->IsOpen()) return std::nullopt;
    const auto board = window->Control();
    for (auto& piece : board->puzzleItemSelectUI->GetListAT())
        if (piece->GetIData()->puzzleItemId == what) return Vector2(piece->entity->Position());
    const auto place = board->PuzzlePanel->Find(what);
    return place ? optional(Vector2(place->Position())) : std::nullopt;
});
