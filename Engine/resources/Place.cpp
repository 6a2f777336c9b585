/*
 * Turns the attributes of a piece into the tag, layer, position, size and turn of its entity.
 * Placer::Place sends an entity with a rectangle to PlaceRectangle and another to PlaceInScene.
 * Both read through a Reader, which reports malformed values to the shared fault list.
 * Placer::FitBoxes is a second step that needs the finished children: it measures how high their
 * pictures reach and sizes the boxes that IsInputBox recognises, which the first step left in the
 * middle of the floor.
 */
#include "resources/Place.h"
#include "graphics/Sprite.h"
#include "ui/Graphic.h"
#include "ui/Layout.h"

// A cell of the island is 256 units of a picture. What stands on the grid hangs below an object of half the size,
// so its parts are twice as large. See Assets/Scene/README.md
constexpr float Cell = 2.56f;
constexpr float PartScale = 2;
constexpr float FootFromEdge = 1.0f / 3;    // the foot stands a third of a cell behind the front edge

namespace {

// Ties one piece to the fault list, so that a malformed value is reported with its own line. Both
// are held by reference and must outlive the Reader.
struct Reader {
    const Piece& piece;
    FaultList& faults;

    /// The numbers of an attribute; empty when it is missing or wrong.
    std::vector<float> Numbers(string_view name, size_t least, size_t most) const {
        auto* text = piece.Place(name);
        if (!text) return {};
        std::vector<float> numbers;
        bool isGood = true;
        for (auto& part : Split(Replace(text->value, ",", " "), " ", true)) {
            auto number = ParseNumber<float>(part);
            isGood &= number.has_value();
            numbers.push_back(number.value_or(0));
        }
        if (isGood && numbers.size() >= least && numbers.size() <= most) return numbers;
        faults.Add(text->line, piece.name, "{0}=\"{1}\" wants {2}", name, text->value,
            most == 1       ? "a number"
            : least == most ? Format("{0} numbers", most)
                            : Format("{0} to {1} numbers", least, most));
        return {};
    }
    optional<float> Number(string_view name) const {
        auto numbers = Numbers(name, 1, 1);
        return numbers.empty() ? std::nullopt : optional(numbers[0]);
    }
    // `otherwise` stands for a missing attribute alone. A word that is neither true nor false is
    // reported and counts as false, whatever the default is.
    bool Flag(string_view name, bool otherwise) const {
        auto* text = piece.Place(name);
        if (!text) return otherwise;
        if (text->value != "true" && text->value != "false")
            faults.Add(text->line, piece.name, "{0}=\"{1}\" wants true or false", name, text->value);
        return text->value == "true";
    }
    /// Of `size` and `width`, or `fill` and `left`, the one that was written last counts: a widget's user writes after it.
    bool IsLater(string_view name, string_view than) const {
        // Compares the addresses of the two attributes, so it relies on a piece storing them side
        // by side in the order they were written.
        return piece.Place(name) && (!piece.Place(than) || piece.Place(name) > piece.Place(than));
    }
};

/// One axis of a rectangle.
struct Span {
    optional<float> low, high, size, middle;    // distances from the parent's edges; own size; from the parent's middle
    bool IsFree() const { return low || high || middle; }
};

void PlaceInRow(Entity& entity, const Span (&spans)[2], optional<float> grow, bool isFree) {
    if (!isFree && !spans[0].size && !spans[1].size && !grow) return;
    auto item = entity.GetOrAdd<LayoutItem>();
    item->ignore = isFree;
    if (isFree) return;
    if (spans[0].size) item->width = *spans[0].size;
    if (spans[1].size) item->height = *spans[1].size;
    if (grow) item->grow = *grow;
}

void PlaceRectangle(Entity& entity, const Piece& piece, const Reader& read) {
    Span spans[2];
    const auto size = read.Numbers("size", 2, 2);
    const auto pos = read.Numbers("pos", 2, 2);
    const auto fill = read.Number("fill");
    const string_view names[2][3] = {{"left", "right", "width"}, {"bottom", "top", "height"}};
    for (int axis = 0; axis < 2; ++axis) {
        auto& [low, high, length] = names[axis];
        auto& span = spans[axis];
        // `fill` stands in for each of the four edges unless that edge was written after it:
        // fill="10" left="0" gives 0 on the left and 10 elsewhere, left="0" fill="10" gives 10 all
        // around.
        auto edge = [&](string_view name) { return fill && !read.IsLater(name, "fill") ? fill : read.Number(name); };
        span.low = edge(low);
        span.high = edge(high);
        span.size = !size.empty() && !read.IsLater(length, "size") ? optional(size[size_t(axis)]) : read.Number(length);
        if (!pos.empty()) span.middle = pos[size_t(axis)];
    }
    const bool isFree = spans[0].IsFree() || spans[1].IsFree();
    const auto parent = entity.Parent();
    const bool isInLayout = parent.pointer && parent->GetComponent<Layout>();
    // Without a parent it can't be told yet whether a layout will hold it, so its wishes are noted
    // too, and `ignore` stays false.
    if (isInLayout || !parent.pointer) PlaceInRow(entity, spans, read.Number("grow"), isFree && isInLayout);

    // A picture without borders has a size of its own; texts and layouts are as large as their content.
    const auto image = entity.GetComponent<Image>();
    const bool isPlain = image && image->sprite.pointer && !image->sprite->HasBorder();
    const bool hasContent = entity.GetComponent<LayoutSource>().pointer;
    RectPlace place;
    bool fits[2] = {false, false};
    for (int axis = 0; axis < 2; ++axis) {
        auto& span = spans[axis];
        auto own = span.size;
        if (!own && isPlain && !(span.low && span.high)) own = image->sprite->size[axis];
        float& anchorMin = place.anchorMin[axis];
        float& anchorMax = place.anchorMax[axis];
        float& position = place.anchoredPosition[axis];
        // Both edges beat a size. With left 10 and right 30 in a parent 200 wide, sizeDelta is -40
        // and leaves 160, and the position of -10 moves the middle from 100 to 90.
        if (span.low && span.high) {
            anchorMin = 0;
            anchorMax = 1;
            place.sizeDelta[axis] = -*span.low - *span.high;
            position = (*span.low - *span.high) / 2;
            continue;
        }
        if (!span.low && !span.high && !span.middle && !own) {    // nothing is said: all of the parent
            anchorMin = 0;
            anchorMax = 1;
            continue;
        }
        // One edge or none: the anchor is a single point on that edge, or in the middle. `pos`
        // therefore counts only on an axis that names no edge.
        anchorMin = anchorMax = span.low ? 0.0f : span.high ? 1.0f : 0.5f;
        position = span.low ? *span.low : span.high ? -*span.high : span.middle.value_or(0);
        // The position belongs to the middle of the rectangle, so half the size goes into it:
        // right="20" width="100" gives -20 - 50 = -70 from the right edge.
        if (own) {
            place.sizeDelta[axis] = *own;
            if (span.low) position += *own / 2;
            else if (span.high) position -= *own / 2;
        } else {    // it grows away from its edge
            // With the pivot on the anchor, a change of size leaves that edge where it is; in the
            // middle it grows to both sides alike.
            place.pivot[axis] = anchorMin;
            fits[axis] = hasContent;
        }
    }
    RectTransform::Of(&entity)->Place(place);
    if (!isInLayout || isFree)
        if (fits[0] || fits[1]) {
            auto fitter = entity.GetOrAdd<Fitter>();
            fitter->width |= fits[0];
            fitter->height |= fits[1];
        }
    if (auto scale = read.Numbers("scale", 1, 3); !scale.empty())
        entity.localScale = {scale[0], scale[scale.size() > 1], scale.size() > 2 ? scale[2] : 1};
    if (auto turn = read.Numbers("rot", 1, 3); !turn.empty())
        entity.localRotation = turn.size() == 3 ? Vector3(turn[0], turn[1], turn[2]) : Vector3(0, 0, turn[0]);
    if (read.Flag("mirror", false)) entity.localScale.x = -entity.localScale.x;
}

bool IsInputBox(const Piece& piece) {
    return std::any_of(piece.components.begin(), piece.components.end(),
        [](auto& component) { return component.name == "BoxCollider" && !component.Find("size"); });
}

void PlaceInScene(Entity& entity, const Piece& piece, const Piece* above, const Reader& read) {
    const Reader around{above ? *above : piece, read.faults};
    // Children of an object with `size` stand on its floor and are parts: they count in units of
    // PartScale. Without a floor the unit is 1.
    const auto floor = above && above->Place("size") ? around.Numbers("size", 2, 2) : std::vector<float>();
    const float unit = floor.empty() ? 1 : PartScale;
    const auto at = read.Numbers("at", 2, 3);
    const auto on = read.Numbers("on", 2, 2);
    const auto pos = read.Numbers("pos", 2, 3);
    Vector3 place(0);
    // Counted in cells from the middle of the floor, whose front edge lies at -floor[1] / 2. A
    // floor 3 deep gives 1/3 - 1.5, about -1.17 cells, which times 2.56 and 2 is about -5.97.
    if (!floor.empty() && !IsInputBox(piece)) place.y = FootFromEdge - floor[1] / 2;
    if (!at.empty()) place += Vector3(at[0], at[1], at.size() > 2 ? -at[2] : 0);
    place *= Cell * unit;
    // `on` is added after the cells became units: hundredths of a unit with y pointing down,
    // untouched by PartScale.
    if (!on.empty()) place += Vector3(on[0], -on[1], 0) / 100.0f;
    if (!pos.empty()) place = {pos[0], pos[1], pos.size() > 2 ? pos[2] : 0};
    entity.localPosition = place;

    Vector3 size(1);
    // Unlike in a rectangle, one number scales z as well: "2" gives 2, 2, 2, while "2 3" gives 2,
    // 3, 1.
    if (auto scale = read.Numbers("scale", 1, 3); !scale.empty())
        size = {scale[0], scale[scale.size() > 1], scale.size() == 2 ? 1 : scale.back()};
    if (read.Flag("mirror", false)) size.x = -size.x;
    entity.localScale = size * unit;
    if (auto turn = read.Numbers("rot", 1, 3); !turn.empty())
        entity.localRotation = turn.size() == 3 ? Vector3(turn[0], turn[1], turn[2]) : Vector3(turn[0], 0, 0);
}

/// How far the pictures of a tree reach up from the ground.
void Measure(const Entity& entity, const Matrix4& above, float& height) {
    const Matrix4 matrix = above * entity.LocalMatrix();
    for (auto& component : entity.Components()) {
        auto* field = Class::Of(*component).Field("sprite");
        auto sprite = field && field->type->kind == ValueKind::Reference && field->offset >= 0
                          ? As<Sprite>(field->type->object(reinterpret_cast<const char*>(component.pointer) + field->offset))
                          : nullptr;
        if (!sprite) continue;
        // From the pivot to the upper edge: a pivot at 0.25 and 200 pixels of height with 100 per
        // unit give 0.75 * 200 / 100 = 1.5.
        const float top = (1 - sprite->pivot.y) * sprite->size.y / sprite->pixelsPerUnit;
        height = std::max(height, -(matrix * Vector4(0, top, 0, 1)).z);
    }
    for (auto& child : entity.Children()) Measure(*child, matrix, height);
}

}    // namespace

void Placer::Place(Entity& entity, const Piece& piece, const Piece* above, FaultList& faults) {
    const Reader read{piece, faults};
    if (auto* tag = piece.Place("tag")) entity.tag = tag->value;
    if (auto* layer = piece.Place("layer")) {
        entity.layer = ParseNumber<int>(layer->value).value_or(Scene::LayerOf(layer->value));
        if (entity.layer < 0 || entity.layer > 31) {
            faults.Add(layer->line, piece.name, "there is no layer {0}", layer->value);
            entity.layer = 0;
        }
    } else if (entity.rect.pointer) entity.layer = Scene::LayerOf("UI");
    if (!read.Flag("active", true)) entity.SetActive(false);
    if (entity.rect.pointer) PlaceRectangle(entity, piece, read);
    else PlaceInScene(entity, piece, above, read);
}

void Placer::FitBoxes(Entity& root, const Piece& piece) {
    FaultList ignored("");
    const auto floor = piece.Place("size") ? Reader{piece, ignored}.Numbers("size", 2, 2) : std::vector<float>();
    if (floor.empty()) return;
    float height = 0;
    // Begins below the root with the unit matrix, so the root's own place, turn and scale have no
    // part in the height.
    for (auto& child : root.Children()) Measure(*child, Matrix4(1), height);
    // A box is scaled by PartScale itself, so the measured height is divided by it first: 5
    // becomes 2.5, and the box reaches 5 again.
    height = std::max(height / PartScale, 0.1f);    // water lilies are flat, a tap still finds them
    // Child i of the piece is taken to be child i of the root, so both must be in the same order.
    for (size_t i = 0; i < piece.children.size() && int(i) < root.ChildCount(); ++i) {
        if (!IsInputBox(*piece.children[i])) continue;
        for (auto& component : root.Child(int(i))->Components()) {
            auto& type = Class::Of(*component);
            if (type.name != "BoxCollider") continue;
            auto set = [&](const char* name, Vector3 value) {
                auto* field = type.Field(name);
                if (!field || *field->type->info != typeid(Vector3)) return;
                if (field->offset >= 0)
                    *reinterpret_cast<Vector3*>(reinterpret_cast<char*>(component.pointer) + field->offset) = value;
                else if (field->write) field->write(component.pointer, &value);
            };
            set("size", {floor[0] * Cell, floor[1] * Cell, height});
            set("center", {0, 0, -height / 2});
        }
    }
}
