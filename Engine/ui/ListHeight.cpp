/*
 * Lets a scrolling list ask for its content's height plus 48, up to `most`: 300 gives 348, 600
 * gives the default 464.
 */
#include "ui/ListHeight.h"
#include "ui/BasicControls.h"
#include "ui/LayoutPass.h"

DESCRIBE(ListHeight, Component, most);

constexpr float Edges = 48;    // above and below the entries

LayoutWish ListHeight::Wish(int axis) {
    const auto list = GetComponent<ScrollView>();
    if (axis == 0 || !list || !list->content) return {};
    const float height = std::min(LayoutPass::WishOf(*list->content, 1).preferred + Edges, most);
    return {height, height, 0};
}
