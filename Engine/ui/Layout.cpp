/*
 * Works out how large objects want to be and places them in rows, columns, grids or around their
 * content. Look brings positions and anchors together and folds what layouts depend on into a
 * number. Run then walks the tree twice, widths before heights, because a height may depend on the
 * settled width. Visit works from the top down: it fits an object, arranges its children and goes
 * on into them, while WishOf gathers wishes from the bottom up. The counters `pass` and `run` mark
 * what is remembered in the rectangles as fresh or stale.
 */
#include "ui/LayoutPass.h"

DESCRIBE(Layout, Component, kind, spacing, (lineSpacing), (padding), align, cellWidth, cellHeight, columns, rows, startAxis);
DESCRIBE(LayoutItem, Component, ignore, minWidth, minHeight, width, height, growWidth, growHeight, grow);
DESCRIBE(Fitter, Component, width, height);

// Commas count as spaces. "16 0" gives left and right 16, top and bottom 0; four numbers are read
// as left, right, top, bottom. No numbers mean no margins, while three numbers or a part that is
// no number give nullopt.
optional<Padding> Padding::Parse(string_view text) {
    std::vector<float> numbers;
    for (auto& part : Split(Replace(string(text), ",", " "), " ", true)) {
        auto number = ParseNumber<float>(part);
        if (!number) return std::nullopt;
        numbers.push_back(*number);
    }
    switch (numbers.size()) {
    case 0: return Padding();
    case 1: return Padding{numbers[0], numbers[0], numbers[0], numbers[0]};
    case 2: return Padding{numbers[0], numbers[0], numbers[1], numbers[1]};
    case 4: return Padding{numbers[0], numbers[1], numbers[2], numbers[3]};
    default: return std::nullopt;
    }
}
string Padding::ToText() const { return Format("{0} {1} {2} {3}", left, right, top, bottom); }

Padding Layout::Margins() const {
    // The text is parsed again only when it differs from the one read last. `readPadding` is set
    // before parsing, so a bad text is reported once and then counts as zero margins until it
    // changes.
    if (readPadding != padding) {
        readPadding = padding;
        auto read = Padding::Parse(padding);
        if (!read) LogWarning("padding=\"{0}\" of {1} wants one, two or four numbers", padding, entity ? Name() : "");
        margins = read.value_or(Padding());
    }
    return margins;
}
// The text stays the one source: the next call of Margins() parses it back, in the same order
// ToText writes.
void Layout::Margins(const Padding& value) { padding = value.ToText(); }

// The result depends on the order of the values. Multiplying carries bits upwards only, so the
// shift brings the high ones down again.
static void Mix(size_t& hash, size_t value) {
    hash = (hash ^ value) * 0x9E3779B97F4A7C15ull;
    hash ^= hash >> 29;
}
// Packs the bits of both floats into one 64-bit value, `a` in the lower half and `b` in the upper.
static void Mix(size_t& hash, float a, float b) {
    Mix(hash, std::bit_cast<unsigned>(a) | size_t(std::bit_cast<unsigned>(b)) << 32);
}

size_t Layout::LayoutKey() const {
    // Each field has its own bits: Row with Middle and a Column start axis gives 1 + 16 + 8192 =
    // 8209. Up to 65,535 columns stay clear of the rows at bit 32.
    size_t hash = size_t(kind) | size_t(align) << 4 | size_t(startAxis) << 12 | size_t(columns) << 16 | size_t(rows) << 32;
    Mix(hash, spacing, lineSpacing);
    Mix(hash, cellWidth, cellHeight);
    if (!padding.empty()) Mix(hash, std::hash<string>()(padding));
    return hash;
}

// ---- what objects want

std::vector<RectTransform*> LayoutPass::ChildrenOf(const RectTransform& rect) {
    // These are the children a layout counts and places. `ignore` takes a child out only while its
    // LayoutItem is enabled.
    std::vector<RectTransform*> found;
    for (auto& child : rect.entity->Children()) {
        if (!child->IsActive() || !child->rect.pointer || child->IsDestroyed()) continue;
        auto* item = child->rect->Parts().item;
        if (!item || !item->ignore || !item->Enabled()) found.push_back(child->rect.pointer);
    }
    return found;
}

/// Along its own direction a row adds its children up; across it the largest counts.
static bool IsAlong(const Layout& layout, int axis) { return layout.kind == (axis == 0 ? LayoutKind::Row : LayoutKind::Column); }

// Three steps, each able to override the one before: the largest wishes of the enabled sources,
// the object's own size if there are none, and last what its LayoutItem says.
LayoutWish LayoutPass::WishOf(RectTransform& rect, int axis) {
    auto& known = rect.wished[axis];
    // Raising `pass` makes the remembered wishes stale at once, without a walk to clear them.
    if (known.pass == pass) return {known.minimum, known.preferred, known.flexible, known.isFixed, known.lean};
    auto& parts = rect.Parts();
    LayoutWish wish;
    bool hasContent = false;
    for (auto& [source, component] : parts.sources)
        if (component->Enabled()) {
            const LayoutWish one = source->Wish(axis);
            // Sizes take the largest of the sources, but `lean` comes from the last enabled one.
            wish = {std::max(wish.minimum, one.minimum), std::max(wish.preferred, one.preferred),
                std::max(wish.flexible, one.flexible), wish.isFixed || one.isFixed, one.lean};
            hasContent = true;
        }
    if (parts.sources.size() > 1) wish.isFixed = false;    // a picture behind a content stretches
    if (!hasContent) {
        // A negative value means not noted yet. The size is noted once, because a layout later
        // writes its own result into sizeDelta and the wish would otherwise follow that. A
        // stretched axis has no size of its own and counts as 0.
        if (rect.natural[axis] < 0)
            rect.natural[axis] =
                rect.place.anchorMin[axis] == rect.place.anchorMax[axis] ? std::max(0.0f, rect.place.sizeDelta[axis]) : 0;
        wish.preferred = wish.minimum = rect.natural[axis];
        wish.isFixed = wish.preferred > 0;
    }
    if (auto* item = parts.item; item && item->Enabled()) {
        const float size = axis == 0 ? item->width : item->height, least = axis == 0 ? item->minWidth : item->minHeight;
        const float share = axis == 0 ? item->growWidth : item->growHeight;
        // A given size replaces the minimum too and clears the flexible share, so `least` and
        // `share` have to come after it. Width 200 with minWidth 50 prefers 200 and may shrink to
        // 50; with minWidth 240 both become 240.
        if (size >= 0) wish = {size, size, 0, true, wish.lean};
        if (least >= 0) {
            wish.minimum = least;
            wish.preferred = std::max(wish.preferred, least);
        }
        if (share >= 0) wish.flexible = share;
    }
    known = {pass, wish.minimum, wish.preferred, wish.flexible, wish.isFixed, wish.lean};
    return wish;
}

int Layout::ColumnsIn(Vector2 room, int count) const {
    if (columns > 0) return columns;
    // Rounds up: 10 children in 4 rows need (10 + 3) / 4 = 3 columns.
    if (rows > 0) return std::max(1, (count + rows - 1) / rows);
    // The last column needs no gap after it, so one spacing is added to the room. Cells of 100
    // with spacing 10 fit four times into 430: 440.01 / 110. The 0.01 keeps an exact fit from
    // dropping to three by rounding.
    return std::max(1, int((room.x + spacing + 0.01f) / std::max(1.0f, cellWidth + spacing)));
}

// Margins are included in the result. The flexible share stays 0 even if children have one; a
// LayoutItem on the object can set it.
LayoutWish Layout::Wish(int axis) {
    const auto children = LayoutPass::ChildrenOf(*entity->rect);
    const float margin = Margins().Along(axis);
    LayoutWish wish{margin, margin, 0};
    if (kind == LayoutKind::Grid) {
        const int count = int(children.size());
        const Vector2 gap = Spacing();
        const Vector2 room = entity->rect->Size() - Vector2(Margins().Along(0), Margins().Along(1));
        // While the width is being asked, the number of columns that fit is not known yet, so a
        // free grid asks for a nearly square one: 10 children want 4 columns. For the height the
        // settled width decides.
        const int across = axis == 0 && columns <= 0 && rows <= 0 ? std::max(1, int(std::ceil(std::sqrt(float(count)))))
                                                                  : ColumnsIn(room, count);
        const int cells = axis == 0 ? across : (count + across - 1) / across;
        const float cell = axis == 0 ? cellWidth : cellHeight;
        // One gap fewer than cells: three cells of 100 with gap 10 take 3 * 110 - 10 = 320.
        if (cells > 0) wish.preferred += float(cells) * (cell + gap[axis]) - gap[axis];
        // A free grid can wrap down to a single column, so one cell is its least width.
        wish.minimum = axis == 0 && columns <= 0 && rows <= 0 ? margin + cell : wish.preferred;
        return wish;
    }
    if (IsAlong(*this, axis)) {
        for (auto* child : children) {
            const LayoutWish one = LayoutPass::WishOf(*child, axis);
            wish.minimum += one.minimum;
            wish.preferred += std::max(one.preferred, one.minimum);
        }
        const float gaps = spacing * float(std::max(0, int(children.size()) - 1));
        wish.minimum += gaps;
        wish.preferred += gaps;
        return wish;
    }
    // Across a row or column, and on both axes of Wrap, the children share the same room, so the
    // largest counts.
    for (auto* child : children) {
        const LayoutWish one = LayoutPass::WishOf(*child, axis);
        wish.minimum = std::max(wish.minimum, one.minimum + margin);
        wish.preferred = std::max(wish.preferred, std::max(one.preferred, one.minimum) + margin);
    }
    return wish;
}

// ---- where they come to stand

void LayoutPass::Put(RectTransform& child, int axis, float position, float size) {
    auto& last = child.laidOut[axis];
    // Compares with what was last asked for, not with where the child is now. A child moved since
    // then stays there until its layout asks for something else or Arrange clears the note.
    if (last.position == position && last.size == size) return;
    last = {position, size};
    auto next = child.Place();
    next.anchorMin[axis] = next.anchorMax[axis] = axis == 0 ? 0.0f : 1.0f;
    next.sizeDelta[axis] = size;
    // The anchored position is that of the pivot, and y points up. Position 10 and size 100 with
    // pivot 0.5 give x = 60; position 20 and size 40 with pivot 0.5 give y = -40.
    next.anchoredPosition[axis] = axis == 0 ? position + size * next.pivot.x : -position - size * (1 - next.pivot.y);
    child.Change(next);
}

void LayoutPass::ArrangeGrid(Layout& layout, const std::vector<RectTransform*>& children, Vector2 room, int axis) {
    const int count = int(children.size());
    const int columns = layout.ColumnsIn(room, count);
    const int rows = layout.rows > 0 ? layout.rows : (count + columns - 1) / columns;
    const bool isSideways = layout.startAxis == LayoutKind::Row;
    const auto margins = layout.Margins();
    const Vector2 gap = layout.Spacing(), cell = layout.CellSize();
    const int lines = axis == 0 ? std::min(columns, std::max(count, 1)) : rows;
    // Room left beside the cells. It is used across the width only, and when negative the grid
    // starts at the margin.
    const float left = room[axis] - (float(lines) * (cell[axis] + gap[axis]) - gap[axis]);
    const float start =
        (axis == 0 ? margins.left : margins.top) + (axis == 0 && left > 0 ? layout.align == LayoutAlign::Middle ? left / 2
                                                                            : layout.align == LayoutAlign::End  ? left
                                                                                                                : 0
                                                                          : 0);
    for (int i = 0; i < count; ++i) {
        // With three to a line, child 5 goes to column 2, row 1; in a sideways grid of three rows
        // it goes to column 1, row 2.
        const int place = axis == 0 ? (isSideways ? i / rows : i % columns) : (isSideways ? i % rows : i / columns);
        Put(*children[size_t(i)], axis, start + float(place) * (cell[axis] + gap[axis]), cell[axis]);
    }
}

void LayoutPass::Arrange(RectTransform& rect, Layout& layout, int axis) {
    const auto children = ChildrenOf(rect);
    if (axis == 0) {
        for (auto* child : children) {
            // Both axes are cleared here, during the width pass, so Put does not compare with a
            // place from an earlier stay. The test must come before the marks below are renewed.
            if (child->laidOutBy != &layout || child->laidOutRun != layout.lastRun)
                child->laidOut[0] = child->laidOut[1] = {};    // a newcomer, or one that has been away
            child->laidOutBy = &layout;
            child->laidOutRun = run;
        }
        layout.lastRun = run;
    }
    const auto margins = layout.Margins();
    const Vector2 room = rect.Size() - Vector2(margins.Along(0), margins.Along(1));
    if (layout.kind == LayoutKind::Grid) return ArrangeGrid(layout, children, room, axis);
    const float start = axis == 0 ? margins.left : margins.top;
    if (!IsAlong(layout, axis)) {
        for (auto* child : children) {
            const LayoutWish wish = WishOf(*child, axis);
            // A fixed child keeps its size; another stretches to the room but not below its
            // minimum, and may then stick out.
            const float size = wish.isFixed ? wish.preferred : std::max(room[axis], wish.minimum);
            const float left = room[axis] - size;
            // Rounds to half units: 25 left over with lean 0.5 gives an offset of 12.5, with lean
            // 1 it gives 25.
            Put(*child, axis, start + std::round(left * 2 * wish.lean) / 2, size);
        }
        return;
    }
    float minimum = 0, preferred = 0, flexible = 0;
    std::vector<LayoutWish> wishes;
    for (auto* child : children) {
        LayoutWish wish = WishOf(*child, axis);
        // Growing children start from their minimum or 0 unless a size is set, so their content
        // does not skew the shares. In a room of 300 without spacing, grow 1 and 2 give 100 and
        // 200.
        if (auto* item = child->Parts().item; item && item->Enabled() && item->grow > 0) {
            wish.flexible = item->grow;    // it takes what is left, not what it would like
            if ((axis == 0 ? item->width : item->height) < 0)
                wish.minimum = wish.preferred = std::max(0.0f, axis == 0 ? item->minWidth : item->minHeight);
        }
        wishes.push_back(wish);
        minimum += wish.minimum;
        preferred += std::max(wish.preferred, wish.minimum);
        flexible += wish.flexible;
    }
    const float gaps = layout.spacing * float(std::max(0, int(children.size()) - 1));
    const float available = room[axis] - gaps;
    const float left = available - preferred;
    // The part of the way from minimum to preferred that still fits. Minimums 50 and 150,
    // preferred 100 and 200 and 250 available give 0.5, so the sizes are 75 and 175. If even the
    // minimums do not fit, it is 0 and the children run over the end.
    const float squeeze = left < 0 && preferred > minimum ? Clamp01((available - minimum) / (preferred - minimum)) : 1;
    float position = start;
    // Alignment matters only if nobody takes the room that is left.
    if (left > 0 && flexible <= 0)
        position += layout.align == LayoutAlign::Middle ? std::round(left / 2) : layout.align == LayoutAlign::End ? left : 0;
    for (size_t i = 0; i < children.size(); ++i) {
        const LayoutWish& wish = wishes[i];
        float size = std::max(wish.preferred, wish.minimum);
        if (left < 0) size = wish.minimum + (size - wish.minimum) * squeeze;
        else if (flexible > 0) size += left * wish.flexible / std::max(flexible, 1e-6f);
        Put(*children[i], axis, position, size);
        position += size + layout.spacing;
    }
}

void LayoutPass::Visit(RectTransform& rect, int axis) {
    auto& parts = rect.Parts();
    // Fitting comes before Arrange, which divides the size the object has by then.
    if (parts.fitter && parts.fitter->Enabled() && (axis == 0 ? parts.fitter->width : parts.fitter->height)) {
        const float size = std::max(WishOf(rect, axis).preferred, WishOf(rect, axis).minimum);
        Vector2 now = rect.Size();
        if (now[axis] != size) {
            now[axis] = size;
            rect.Size(now);
        }
    }
    if (parts.layout && parts.layout->Enabled()) Arrange(rect, *parts.layout, axis);
    // Children come after Arrange, since it has just set their sizes. A leaf without a Fitter has
    // nothing to settle and is passed over.
    for (auto& child : rect.entity->Children())
        if (child->IsActive() && child->rect.pointer && (!child->Children().IsEmpty() || child->rect->Parts().fitter))
            Visit(*child->rect, axis);
}

void LayoutPass::Run(Entity& root) {
    if (!root.rect.pointer) return;
    ++run;
    for (int axis = 0; axis < 2; ++axis) {
        // A new number for each axis, so wishes from an earlier run are not taken for current
        // ones.
        ++pass;
        Visit(*root.rect, axis);
    }
}

// Does the work of Settle, but gets the parent's rectangle handed down instead of climbing up for
// it. `around` is measured from the parent's pivot. In a parent of 200 by 100, a child stretched
// both ways with sizeDelta -20 is 180 by 80.
size_t LayoutPass::Look(Entity& entity, Rect around) {
    auto& rect = *entity.rect;
    auto& place = rect.place;
    const Vector2 share = place.anchorMax - place.anchorMin;
    const Vector2 size = place.sizeDelta + around.Size() * share;
    const Vector2 reference = around.Min() + around.Size() * (place.anchorMin + share * place.pivot);
    const Vector2 now(entity.localPosition);
    if (now != rect.written) place.anchoredPosition = now - reference;
    const Vector2 wanted = reference + place.anchoredPosition;
    if (wanted != now) {
        entity.localPosition.x = wanted.x;
        entity.localPosition.y = wanted.y;
    }
    rect.written = wanted;

    auto& parts = rect.Parts();
    // The address makes an exchanged object count as a change. Sizes go in but positions do not,
    // so a mere move leaves the number as it is.
    size_t hash = size_t(&entity);
    Mix(hash, size.x, size.y);
    for (auto& [source, component] : parts.sources) Mix(hash, component->Enabled() ? source->LayoutKey() : 1);
    if (auto* item = parts.item) {
        Mix(hash, item->width, item->height);
        Mix(hash, item->grow, item->minWidth);
        Mix(hash, item->growWidth, item->growHeight);
        Mix(hash, item->minHeight, item->ignore ? 1.0f : 0.0f);
    }
    if (auto* fitter = parts.fitter)
        Mix(hash, size_t(fitter->width) | size_t(fitter->height) << 1 | size_t(fitter->Enabled()) << 2);
    const Rect own{-place.pivot.x * size.x, -place.pivot.y * size.y, size.x, size.y};
    for (auto& child : entity.Children())
        if (child->IsActive() && child->rect.pointer) Mix(hash, Look(*child, own));
    return hash;
}

void LayoutTool::Rebuild(const Ref<Entity>& root) {
    if (!root || !root->rect.pointer) return;
    // The root has to stand right before its children are placed in it.
    root->rect->Settle();
    LayoutPass::Run(*root);
}

Vector2 LayoutTool::PreferredSize(const Ref<Entity>& object) {
    auto& rect = *RectTransform::Of(object);
    // A new pass, so the wishes are asked afresh. Nothing is moved, and the height is the one
    // wanted at the present width.
    ++LayoutPass::pass;
    return {LayoutPass::WishOf(rect, 0).preferred, LayoutPass::WishOf(rect, 1).preferred};
}
