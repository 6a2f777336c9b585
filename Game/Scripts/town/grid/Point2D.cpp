/*
 * Lists the fields of the coordinate types and reads a cell from text such as "(3,-2)".
 */
#include "town/grid/Point2D.h"

DESCRIBE(Point2D, void, x, y);
DESCRIBE(V2D, void, x, y);
DESCRIBE(V2DKV, BaseKeyData, X, Y);

bool Point2D::TryParse(string_view text, Point2D& point) {
    // Reset first, so failed parsing leaves (0,0) and not the caller's old value.
    point = {};
    string inner = Trim(text);
    while (inner.starts_with('(') || inner.starts_with(')')) inner.erase(0, 1);
    while (inner.ends_with('(') || inner.ends_with(')')) inner.pop_back();
    const auto parts = Split(inner, ",");
    if (parts.size() != 2) return false;
    const auto x = ParseNumber<int>(Trim(parts[0])), y = ParseNumber<int>(Trim(parts[1]));
    if (x && y) point = {*x, *y};
    return x && y;
}
