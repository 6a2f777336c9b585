/*
 * Keeps the pieces of the board and finds lines and possible swaps among them. Beside the array of
 * pieces there is one bit mask for each friend, and shifting a mask tests all cells at once. Put
 * and Take are the only ones that change either, so the two agree as long as changes go through
 * them. The searches rely on the rim: no friend stands there, so no line runs from one row into
 * the next.
 */
#include "minigames/match/MatchThreeGridDataGroup.h"
#include <bit>

static int CountOfMask(MatchCells::Mask mask) { return std::popcount(uint64_t(mask)) + std::popcount(uint64_t(mask >> 64)); }
static int FirstOfMask(MatchCells::Mask mask) {
    return uint64_t(mask) ? std::countr_zero(uint64_t(mask)) : 64 + std::countr_zero(uint64_t(mask >> 64));
}

// The loop uses up the parameter, which hides the member of the same name; the member keeps the
// full mask. Cells come out in ascending order, row by row.
MatchCells::MatchCells(Mask mask) : mask(mask) {
    for (; mask; mask &= mask - 1) cells[count++] = uint8_t(FirstOfMask(mask));
}
void MatchCells::Add(int cell) {
    if (Has(cell)) return;
    mask |= Mask(1) << cell;
    cells[count++] = uint8_t(cell);
}
void MatchCells::Remove(int cell) {
    if (!Has(cell)) return;
    mask &= ~(Mask(1) << cell);
    auto* place = std::find(cells, cells + count, cell);
    // The rest moves up by one, so the order in which the cells came is kept.
    std::copy(place + 1, cells + count--, place);
}
int MatchCells::Shared(const MatchCells& other) const { return CountOfMask(mask & other.mask); }

int MatchThreeGridDataGroup::CellOf(MatchIndex index) {
    const bool isThere = index.indexX >= 0 && index.indexX < 9 && index.indexY >= 0 && index.indexY < 9;
    // 0, 0 is cell 11 and 8, 8 is cell 99. Anything outside becomes 0, a cell of the rim.
    return isThere ? index.indexX * Down + index.indexY + 11 : 0;
}
MatchCells MatchThreeGridDataGroup::Area(int top, int left, int bottom, int right) {
    MatchCells area;
    for (int row = std::max(top, 0); row <= std::min(bottom, 8); row++)
        for (int column = std::max(left, 0); column <= std::min(right, 8); column++) area.Add(CellOf({row, column}));
    return area;
}

void MatchThreeGridDataGroup::Put(int cell, const MatchThreeGridData& piece) {
    // Clears the old piece's bit first. Without this a replaced friend would still count in lines.
    Take(cell);
    grids[cell] = piece;
    if (IsMatchThreeType(piece.gridType)) friends[int(piece.gridType)] |= MatchCells::Mask(1) << cell;
}
MatchThreeGridData MatchThreeGridDataGroup::Take(int cell) {
    const auto piece = grids[cell];
    if (IsMatchThreeType(piece.gridType)) friends[int(piece.gridType)] &= ~(MatchCells::Mask(1) << cell);
    grids[cell] = {.gridType = Empty};
    return piece;
}
void MatchThreeGridDataGroup::ChangeIndexElement(int a, int b) {
    auto first = Take(a), second = Take(b);
    // The index belongs to the cell and not to the piece, so it is swapped back before both are
    // put down.
    std::swap(first.index, second.index);
    Put(a, second);
    Put(b, first);
}

// All cells at once: a mask that is shifted by a step says of each cell what its neighbour is.
static MatchCells::Mask LinesOf(MatchCells::Mask same, int step) {
    // A bit stays where a run of three begins; the next line spreads it over the run. With step 1
    // and friends at 11, 12 and 13 only bit 11 stays, and then all three are set.
    const auto first = same & same >> step & same >> 2 * step;
    return first | first << step | first << 2 * step;
}
/// Places that lack one more for a line, and have it beside them.
static MatchCells::Mask LackOne(MatchCells::Mask same, int step, int across) {
    const auto before = same << step, after = same >> step, beside = same << across | same >> across;
    // Two before, two behind, or one on each side. With friends at 11, 12 and 23 the place 13
    // lacks one, and 23 below can move in.
    return (before & same << 2 * step & (after | beside)) | (after & same >> 2 * step & (before | beside)) |
           (before & after & beside);
}
MatchCells MatchThreeGridDataGroup::CheckAllMatchThree() const {
    MatchCells::Mask rows = 0, columns = 0;
    for (auto same : friends) {
        rows |= LinesOf(same, Right);
        columns |= LinesOf(same, Down);
    }
    MatchCells lines(rows);
    lines.Add(MatchCells(columns));
    return lines;
}
bool MatchThreeGridDataGroup::CanFormMatchBySwap() const {
    // The place that lacks one must hold a friend too, since only two friends can be swapped.
    const auto all = Friends().mask;
    for (auto same : friends)
        if (LinesOf(same, Right) || LinesOf(same, Down) || (all & (LackOne(same, Right, Down) | LackOne(same, Down, Right))))
            return true;
    return false;
}
List<int> MatchThreeGridDataGroup::FindSwap() const {
    for (int cell : Friends())
        for (int next : {cell + Right, cell + Down}) {
            if (!IsMatchThreeType(GetGridType(next))) continue;
            // The swap is tried on a copy, so the board itself stays as it is.
            auto swapped = *this;
            swapped.ChangeIndexElement(cell, next);
            for (auto [from, to] : {std::pair(cell, next), std::pair(next, cell)})
                for (int step : {Right, Down}) {
                    const auto same = swapped.Friends(swapped.GetGridType(to));
                    if (!(LinesOf(same.mask, step) >> to & 1)) continue;
                    int first = to;
                    while (first > to - 2 * step && same.Has(first - step)) first -= step;
                    List<int> found{from, to};
                    for (int i = 0; i < 3; i++) found.AddOnce(first + i * step);
                    return found;
                }
        }
    return {};
}

MatchCells MatchThreeGridDataGroup::GetSameTypeMaxCountList() const {
    MatchCells::Mask most = 0;
    // With equal counts the friend whose first piece comes earlier wins, so the answer does not
    // depend on the order of the types.
    for (auto same : friends)
        if (CountOfMask(same) > CountOfMask(most) ||
            (same && CountOfMask(same) == CountOfMask(most) && FirstOfMask(same) < FirstOfMask(most)))
            most = same;
    return MatchCells(most);
}
int MatchThreeGridDataGroup::GetFarGrid(int start, int rankIndex) const {
    List<int> breakable, others;
    for (int cell : Area(0, 0, 8, 8)) {
        const auto type = GetGridType(cell);
        if (type == MatchThreeGridType::FreezeBarrierOne || type == MatchThreeGridType::FreezeBarrierTwo) breakable.Add(cell);
        else if (IsMatchThreeType(type) || IsBarrier(type)) others.Add(cell);
    }
    for (auto* cells : {&breakable, &others}) {
        // The rank is not carried over: with two breakable barriers, rank 2 gives the third of the
        // others.
        if (cells->Count() <= rankIndex) continue;
        return cells->SortBy([start](int cell) {
            const int rows = cell / 10 - start / 10, columns = cell % 10 - start % 10;
            // The squared distance is negated so that the farthest cell has the smallest key.
            return -rows * rows - columns * columns;
        })[rankIndex];
    }
    return 0;
}
int MatchThreeGridDataGroup::GetToolItem() const {
    for (int cell : Area(0, 0, 8, 8))
        if (IsToolType(GetGridType(cell))) return cell;
    return 0;
}
