#pragma once
#include "ui/Layout.h"

/// Settles a tree: all widths first, then all heights.
struct LayoutPass {
    /// Brings objects and anchors together and gives a number that changes when a layout may have to.
    static size_t Look(Entity& entity, Rect around);
    static void Run(Entity& root);
    static LayoutWish WishOf(RectTransform& rect, int axis);

private:
    static void Visit(RectTransform& rect, int axis);
    static void Arrange(RectTransform& rect, Layout& layout, int axis);
    static void ArrangeGrid(Layout& layout, const std::vector<RectTransform*>& children, Vector2 room, int axis);
    static void Put(RectTransform& child, int axis, float position, float size);
    static std::vector<RectTransform*> ChildrenOf(const RectTransform& rect);
    friend struct Layout;
    friend struct LayoutTool;
    static inline int pass = 0;    // of one axis: what objects want is asked once in it
    static inline int run = 0;
};
