/*
 * Fits canvases to the screen, settles their layout, paints their graphics and finds what lies
 * under a pointer. Settle runs in the layout phase and again before drawing. Gather then walks
 * each root canvas into sheets of items, sorted from back to front, with place, clip and alpha
 * worked out on the way down. Draw paints that list forwards and keeps each graphic's result until
 * something it depends on changes; EachHit reads the same list backwards, so pointers meet the
 * topmost picture first. A change to Walk therefore alters both what is seen and what is hit.
 */
#include "ui/CanvasPainter.h"
#include "graphics/Camera.h"
#include "graphics/Screen.h"
#include "text/Label.h"
#include "ui/Events.h"
#include "ui/LayoutPass.h"

DESCRIBE(Canvas, Component, mode, (camera), overrideSorting, order, layer, scaleFactor);
DESCRIBE(CanvasScaler, Component, reference, match);
DESCRIBE(Group, Component, alpha, interactable, blocksRaycasts, ignoreParentGroups);
DESCRIBE(Mask, Component, inset);

// Holds every enabled canvas, nested ones too, so those who go through it ask IsRoot first.
static PerGame<List<Ref<Canvas>>> canvases;
List<Ref<Canvas>>& CanvasPainter::Roots() { return canvases.Get(); }

void Canvas::OnAdded() { RectTransform::Of(entity); }

void Canvas::OnEnable() {
    canvases.Get().AddOnce(this);
    Fit();
}
void Canvas::OnDisable() { canvases.Get().Remove(this); }

bool Canvas::IsRoot() const {
    auto parent = entity->Parent();
    return !parent.pointer || !Of(parent);
}
Ref<Canvas> Canvas::Of(const Ref<Entity>& object) {
    for (auto place = object; place.pointer; place = place->Parent())
        if (place->rect.pointer)
            if (auto* canvas = place->rect->Parts().canvas) return canvas;
    return nullptr;
}
// The walk does not stop at the nearest canvas: each one found replaces the last, and the highest
// remains.
Ref<Canvas> Canvas::Root() const {
    Ref<Canvas> root = const_cast<Canvas*>(this);
    for (auto place = entity->Parent(); place.pointer; place = place->Parent())
        if (place->rect.pointer)
            if (auto* canvas = place->rect->Parts().canvas) root = canvas;
    return root;
}
// Null for a canvas on the screen. Hit tests take that to mean that pixels are already its world
// coordinates.
Ref<Camera> Canvas::EventCamera() const { return mode != CanvasMode::World ? nullptr : camera ? camera : Camera::Main(); }

float Canvas::ScaleFactor() const {
    auto root = Root();
    auto scaler = root->GetComponent<CanvasScaler>();
    return scaler && scaler->Enabled() && root->mode != CanvasMode::World ? scaler->FactorOn(Screen::Size()) : root->scaleFactor;
}

float CanvasScaler::Match() const {
    if (match >= 0) return match;
    // Compares with 16:9 without dividing. 1920 by 1080 gives 17280 on both sides and follows the
    // height alone; 1600 by 1200 is narrower and follows the width for the most part.
    return float(Screen::Width()) * 9 < float(Screen::Height()) * 16 ? 0.2f : 1;
}
/// Large windows with their corners need so much, also on a screen that stands upright.
constexpr float LeastWidth = 1680;
float CanvasScaler::FactorOn(Vector2 screen) const {
    if (screen.x < 1 || screen.y < 1) return 1;
    // Mixing logarithms weighs doubling and halving alike: twice the reference width and half its
    // height at a match of 0.5 give 1, where a plain average would give 1.25.
    const float factor = std::exp2(Lerp(std::log2(screen.x / reference.x), std::log2(screen.y / reference.y), Match()));
    // A screen 840 wide gets at most 0.5, so 1680 units still fit across it.
    return std::min(factor, screen.x / LeastWidth);
}

// A screen canvas overwrites its own position, scale and place. What they were is kept in `before`
// on the first fit and put back when the mode turns to World, so that switching there and back
// loses nothing.
void Canvas::Fit() {
    if (!IsRoot()) return;
    auto& rect = *RectTransform::Of(entity);
    if (mode == CanvasMode::World) {
        if (!before) return;
        rect.Place(before->place);
        entity->localPosition = before->position;
        entity->localScale = before->scale;
        before.reset();
        return;
    }
    if (!before) before.emplace(entity->localPosition, entity->localScale, rect.Place());
    const float factor = ScaleFactor();
    const Vector2 screen = glm::max(Screen::Size(), Vector2(1));
    entity->localScale = Vector3(factor, factor, 1);
    entity->Position(Vector3(screen / 2.0f, entity->localPosition.z));
    // Size times scale must fill the screen: 1920 by 1080 at a factor of 1.5 makes 1280 by 720
    // units. The anchored position is read after the move above, so the new place keeps it.
    rect.Place({.anchoredPosition = rect.AnchoredPosition(), .sizeDelta = screen / factor});
}

// ---- places

optional<Vector2> Affine::Back(Vector2 point) const {
    // Solves for the point by the determinant of the two axes. Something scaled to nothing has no
    // area and no way back, and EachHit passes over it.
    const float area = x.x * y.y - x.y * y.x;
    if (std::abs(area) < 1e-12f) return std::nullopt;
    point -= at;
    return Vector2((point.x * y.y - point.y * y.x) / area, (point.y * x.x - point.x * x.y) / area);
}

Rect Affine::Around(const Rect& rect) const {
    // Without turning or mirroring two corners are enough. Otherwise the box must hold all four: a
    // square of 10 turned by 45 degrees needs about 14.1 each way.
    if (x.y == 0 && y.x == 0 && x.x >= 0 && y.y >= 0)
        return {at.x + x.x * rect.x, at.y + y.y * rect.y, x.x * rect.width, y.y * rect.height};
    const Vector2 corners[] = {(*this)(rect.Min()), (*this)({rect.x + rect.width, rect.y}), (*this)(rect.Max()),
        (*this)({rect.x, rect.y + rect.height})};
    Vector2 least = corners[0], most = corners[0];
    for (auto& corner : corners) least = glm::min(least, corner), most = glm::max(most, corner);
    return {least.x, least.y, most.x - least.x, most.y - least.y};
}

Affine Affine::Of(const Entity& entity) {
    const Vector2 at(entity.localPosition);
    const float press = entity.rect.pointer ? entity.rect->press : 1;
    // The press of a Selectable enters here as a scale about the pivot. Walk builds every place
    // from this, so children swell along and hits follow what is seen.
    const Vector2 scale = Vector2(entity.localScale) * press;
    if (entity.localRotation == Vector3(0)) return {{scale.x, 0}, {0, scale.y}, at};
    const Matrix4 turn = TurnOf(entity.localRotation);
    return {Vector2(turn[0]) * scale.x, Vector2(turn[1]) * scale.y, at};
}

static Rect Common(const Rect& a, const Rect& b) {
    // Rectangles that do not meet give one of size zero, not a negative one, which further cuts
    // can go on using.
    const Vector2 least = glm::max(a.Min(), b.Min()), most = glm::max(least, glm::min(a.Max(), b.Max()));
    return {least.x, least.y, most.x - least.x, most.y - least.y};
}

/// Seen from afar a canvas in the scene is flat enough: its middle and its axes say where it lies.
static optional<Affine> OnScreen(Canvas& canvas) {
    const Matrix4 matrix = canvas.entity->Matrix();
    auto camera = canvas.EventCamera();
    if (canvas.mode != CanvasMode::World) return Affine::Of(matrix);
    if (!camera) return std::nullopt;
    const Vector3 middle = camera->WorldToScreen(Vector3(matrix[3]));
    // Nothing of it is in sight when its middle lies a whole screen outside. Beside the camera that would be a million
    // pixels, with letters as large as houses
    const Vector2 screen = Screen::Size();
    if (middle.z <= 0 || !Rect{-screen.x, -screen.y, 3 * screen.x, 3 * screen.y}.Contains(Vector2(middle))) return std::nullopt;
    // One unit along each axis is projected and the middle taken off, which leaves the pixels that
    // a unit covers.
    const Vector3 right = camera->WorldToScreen(Vector3(matrix[3] + matrix[0])),
                  up = camera->WorldToScreen(Vector3(matrix[3] + matrix[1]));
    return Affine{Vector2(right - middle), Vector2(up - middle), Vector2(middle)};
}

// Adds an object's own graphics before those of its children, so children lie on top. The state is
// passed by value: what a group or mask changes holds below it and not for its siblings. The sheet
// is an index because push_back further down may move the whole vector, which would leave a
// reference dangling.
void CanvasPainter::Walk(Entity& entity, State state, size_t sheet, std::vector<Sheet>& sheets) {
    auto& rect = *entity.rect;
    auto& parts = rect.Parts();
    if (parts.group && parts.group->Enabled()) {
        // Alpha starts afresh, including the paleness of objects above. The clip and isSpent are
        // still inherited.
        if (parts.group->ignoreParentGroups) state.alpha = 1, state.blocks = true;
        state.alpha *= std::max(0.0f, parts.group->alpha);
        state.blocks &= parts.group->blocksRaycasts;
    }
    // Goes down with the state, so a pale button has pale letters and a scroll bar at 0 hides its
    // handle too.
    state.alpha *= rect.pale;
    state.isSpent |= rect.isSpent;
    const Vector2 size = rect.Size();
    const Rect own{-rect.place.pivot.x * size.x, -rect.place.pivot.y * size.y, size.x, size.y};
    Rect seen{0, 0, float(Screen::Width()), float(Screen::Height())};
    if (state.clip) seen = Common(seen, *state.clip);
    for (auto* graphic : parts.graphics) {
        if (!graphic->IsActiveAndEnabled()) continue;
        Rect around = state.place.Around(own);    // texts may reach beyond
        const float reach = std::max({around.width, around.height, 64.0f});
        around = {around.x - reach, around.y - reach, around.width + 2 * reach, around.height + 2 * reach};
        // A graphic that no mask may cut is kept when a clip is set, because `seen` has been
        // narrowed by that very clip.
        if (!around.Overlaps(seen) && (graphic->maskable || !state.clip)) continue;
        sheets[sheet].items.push_back({graphic, state, size});
        if (!graphic->maskable) sheets[sheet].items.back().state.clip.reset();
    }
    if (parts.mask && parts.mask->Enabled()) {
        // Set after the object's own graphics were added, so it cuts the children and not the
        // mask's own picture. The inset narrows the left and right sides alone. Nested masks keep
        // what they share.
        const Rect window =
            state.place.Around({own.x + parts.mask->inset, own.y, std::max(0.0f, own.width - 2 * parts.mask->inset), own.height});
        state.clip = state.clip ? Common(*state.clip, window) : window;
    }
    for (auto& child : entity.Children()) {
        if (!child->IsActiveInScene() || !child->rect.pointer) continue;
        State below = state;
        below.place = state.place * Affine::Of(*child);
        auto* canvas = child->rect->Parts().canvas;
        if (canvas && canvas->IsActiveAndEnabled() && canvas->overrideSorting) {
            below.clip.reset();    // it hangs over the window around it
            // The new sheet takes over the mode but has a layer and order of its own, so it can
            // rise above its parent. A nested canvas that does not override sorting paints in
            // place, like any child.
            sheets.push_back({canvas, sheets[sheet].mode, Scene::LayerOf(canvas->layer), canvas->order, {}});
            Walk(*child, below, sheets.size() - 1, sheets);
            continue;
        }
        // Objects without children are left to the test of each graphic above. Here a whole branch
        // is dropped when its rectangle, widened by its longer side and 64 more, misses the
        // window; anything in it that reaches farther goes too.
        if (state.clip && !child->Children().IsEmpty()) {    // long lists: entries far outside cost nothing
            const Vector2 extent = child->rect->Size();
            const Vector2 pivot = child->rect->place.pivot;
            Rect around = below.place.Around({-pivot.x * extent.x, -pivot.y * extent.y, extent.x, extent.y});
            const float reach = std::max(around.width, around.height) + 64;
            around = {around.x - reach, around.y - reach, around.width + 2 * reach, around.height + 2 * reach};
            if (!around.Overlaps(*state.clip)) continue;
        }
        Walk(*child, below, sheet, sheets);
    }
}

std::vector<CanvasPainter::Sheet> CanvasPainter::Gather() {
    std::vector<Sheet> sheets;
    for (auto& canvas : canvases.Get()) {
        if (!canvas->IsRoot()) continue;
        auto place = OnScreen(*canvas);
        if (!place) continue;
        State state{.place = *place};
        // In the scene the factor is the number of pixels that a unit covers, from the length of
        // the projected axis.
        state.factor = canvas->mode == CanvasMode::World ? glm::length(place->x) : canvas->ScaleFactor();
        if (canvas->mode == CanvasMode::World)
            state.alpha = 1 - Screen::SceneBlur();    // it belongs to the scene, yet is drawn after it
        sheets.push_back(
            {canvas.pointer, canvas->mode == CanvasMode::World ? 0 : 1, Scene::LayerOf(canvas->layer), canvas->order, {}});
        Walk(*canvas->entity, state, sheets.size() - 1, sheets);
    }
    // An insertion sort, comparing mode, then layer, then order. World canvases have mode 0 and
    // come first, under those of the screen. Swapping only on "less" keeps equal sheets in the
    // order they were gathered.
    for (size_t i = 1; i < sheets.size(); ++i)    // few and nearly in order; equal ones keep theirs
        for (size_t k = i; k > 0 && std::tie(sheets[k].mode, sheets[k].layer, sheets[k].order) <
                                        std::tie(sheets[k - 1].mode, sheets[k - 1].layer, sheets[k - 1].order);
            --k)
            std::swap(sheets[k], sheets[k - 1]);
    return sheets;
}

// ---- pictures

struct Graphic::Finished {
    Affine place;
    Vector2 size{0}, pivot{0};
    Color color;
    optional<Rect> clip;
    const void* material = nullptr;
    unsigned materialVersion = 0;
    float pixels = 1;
    DrawList list;
    // Names all that a kept drawing depends on besides the graphic's own changes. A new input to
    // painting must be added here and in DrawOne, or old pictures stay on the screen.
    bool Fits(const Finished& other) const {
        return place == other.place && size == other.size && pivot == other.pivot && color == other.color && clip == other.clip &&
               material == other.material && materialVersion == other.materialVersion && pixels == other.pixels;
    }
};

constexpr Color SpentInk{0.439f, 0.357f, 0.4f};    // of texts on what cannot be pressed any more

/// Letters and pictures are painted for the scale at rest; what only swells for a moment keeps them.
static float PaintedScale(const Affine& place, float factor) {
    const float ratio = glm::length(place.x) / std::max(factor, 1e-6f);
    if (ratio > 0.8f && ratio < 1.25f) return factor;
    // Rounds up to quarter steps of a doubling, so a growing picture is not painted anew for every
    // size: a ratio of 1.5 becomes about 1.68. The 0.01 keeps an exact step from slipping to the
    // next one by a rounding error.
    return factor * std::exp2(std::ceil(std::log2(std::max(ratio, 0.05f)) * 4 - 0.01f) / 4);
}

/// However near it comes, no picture and no letter is painted larger than the screen.
static float FinestScale(const Graphic& graphic, Vector2 size) {
    // A text counts by the size of its letters, not by its rectangle, which may be far larger than
    // a letter.
    if (auto* text = dynamic_cast<const SdfText*>(&graphic)) size = Vector2(text->size);
    const Vector2 scale = Screen::Size() / glm::max(size, Vector2(1));
    return std::max(scale.x, scale.y);
}

// Describes how the graphic should look now, paints it only if the kept drawing does not match,
// and appends the kept one either way.
void CanvasPainter::DrawOne(DrawList& list, const Item& item) {
    auto& graphic = *item.graphic;
    auto& rect = *graphic.entity->rect;
    Graphic::Finished now;
    now.place = item.state.place;
    now.size = item.size;
    now.pivot = rect.place.pivot;
    now.color = graphic.color.WithAlpha(graphic.color.a * item.state.alpha);
    now.clip = item.state.clip;
    now.material = graphic.material.pointer;
    now.materialVersion = graphic.material ? graphic.material->values.version : 0;
    // Something invisible leaves before the comparison, so its old drawing stays and can be used
    // again when it returns unchanged.
    if (now.color.a <= 0) return;
    const bool isText = dynamic_cast<SdfText*>(&graphic);
    if (item.state.isSpent && isText) now.color = SpentInk.WithAlpha(now.color.a);
    auto& known = graphic.finished;
    now.pixels = PaintedScale(now.place, item.state.factor);
    // Letters of a text that rests at another size, as under a pointer, are painted for it
    if (isText && known && known->place.x == now.place.x && now.place.x.y == 0 && now.place.x.x > 0.05f * item.state.factor)
        now.pixels = now.place.x.x;
    now.pixels = std::min(now.pixels, FinestScale(graphic, item.size));
    const bool hasChanged = graphic.HasChanged() || std::exchange(graphic.isDirty, false);
    if (hasChanged || !known || !known->Fits(now) || known->list.IsWaiting() || known->list.IsStale()) {
        Brush brush;
        brush.matrix = now.place.ToMatrix();
        brush.color = now.color;
        brush.clip = now.clip;
        brush.material = graphic.material;
        brush.pixels = now.pixels;
        if (graphic.material && graphic.material->GetShader()) {
            brush.grey = graphic.material->GetShader()->look.grey;
            brush.worn = graphic.material->GetShader()->look.worn;
        }
        auto& effects = rect.Parts().effects;
        if (std::none_of(effects.begin(), effects.end(), [](auto* effect) { return effect->IsActiveAndEnabled(); }))
            graphic.Draw(now.list, brush);
        else {
            Brush plain = brush;
            // Effects work on the corners in the graphic's own coordinates, so the first pass goes
            // without place and clip. The second adds both, with a neutral colour, since tinting
            // twice would darken it.
            plain.matrix = Matrix4(1);
            plain.clip.reset();
            DrawList raw;
            graphic.Draw(raw, plain);
            for (auto* effect : effects)
                if (effect->IsActiveAndEnabled()) effect->Change(raw.quads);
            brush.color = {};
            brush.grey = brush.worn = 0;    // the corners have it already
            now.list.Add(brush, raw.quads, raw.runs.empty() ? nullptr : raw.runs.back().texture);
            now.list.places = raw.places;
            now.list.WaitWith(raw);
        }
        known = std::make_shared<Graphic::Finished>(std::move(now));
    }
    list.Append(known->list);
}

void CanvasPainter::Draw(DrawList& list) {
    Settle();    // a picture may be asked for between two frames
    for (auto& sheet : Gather())
        for (auto& item : sheet.items) Guard([&] { DrawOne(list, item); });
}

void CanvasPainter::Settle() {
    // Goes through a copy, as fitting and layout may switch canvases on or off and so change the
    // list itself.
    for (auto& canvas : List(canvases.Get())) {
        if (!canvas->IsRoot()) continue;
        canvas->Fit();
        auto& root = *canvas->entity;
        const Rect around = canvas->mode == CanvasMode::World ? Rect() : Rect{0, 0, 0, 0};
        size_t now = LayoutPass::Look(root, around);
        // Look gives a number for the present state, and a different one than last time calls for
        // a layout. One pass can cause the need for another, so up to three follow each other; a
        // layout that never comes to rest goes on in the next call and does not hang this one.
        for (int round = 0; now != canvas->settled && round < 3; ++round) {
            canvas->settled = now;
            LayoutPass::Run(root);
            now = LayoutPass::Look(root, around);
        }
        canvas->settled = now;
    }
}

static const Core::InFrame settling(Phase::Layout, &CanvasPainter::Settle);
static const InterfaceSource drawing(&CanvasPainter::Draw);

// ---- pointers

/// A part of the engine adds its own once, for all games of this process.
static std::vector<UIRaycast::Picker>& Pickers() {
    static std::vector<UIRaycast::Picker> pickers;
    return pickers;
}
UIRaycast::PickerEntry::PickerEntry(Picker picker) { Pickers().push_back(picker); }

static bool IsLetThrough(const Entity& object, Vector2 point, const Ref<Camera>& camera) {
    // Filters of every object above are asked too, so one refusal at a window's edge lets the
    // pointer through all that it holds.
    for (auto* place = &object; place; place = place->Parent().pointer) {
        if (!place->rect.pointer) continue;
        for (auto& [filter, component] : place->rect->Parts().filters)
            if (component->IsActiveAndEnabled() && !filter->IsRaycastLocationValid(point, camera)) return true;
    }
    return false;
}

/// Texts let pointers through to what is below, unless their own object wants them.
static bool Catches(const Graphic& graphic) {
    // The search for a handler covers the text's own object and not its parents, so the label of a
    // button leaves the press to the picture behind it.
    if (graphic.raycast) return true;
    if (!dynamic_cast<const SdfText*>(&graphic)) return false;
    return graphic.entity->Components().Any(
        [](auto& component) { return component->IsActiveAndEnabled() && dynamic_cast<PointerHandler*>(component.pointer); });
}

// Hands hits to `take` from the top down until it returns false. Alpha is not asked, so a fully
// transparent graphic can still catch a pointer.
template <class F> static void EachHit(Vector2 point, F take) {
    const auto sheets = CanvasPainter::Gather();
    for (auto sheet = sheets.rbegin(); sheet != sheets.rend(); ++sheet)
        for (auto item = sheet->items.rbegin(); item != sheet->items.rend(); ++item) {
            auto& state = item->state;
            if (!state.blocks || (state.clip && !state.clip->Contains(point))) continue;
            // The point is brought into the graphic's own coordinates, so turned and scaled
            // pictures are tested by their true shape and not by the box around them.
            const auto local = state.place.Back(point);
            if (!local) continue;
            const Vector2 pivot = item->graphic->entity->rect->place.pivot;
            if (!Rect{-pivot.x * item->size.x, -pivot.y * item->size.y, item->size.x, item->size.y}.Contains(*local)) continue;
            if (!Catches(*item->graphic)) continue;
            const auto root = sheet->canvas->Root();
            const auto camera = root->EventCamera();
            if (IsLetThrough(*item->graphic->entity, point, camera)) continue;
            const Vector3 world = camera ? item->graphic->entity->ToWorld(Vector3(*local, 0)) : Vector3(point, 0);
            if (!take(UIHit{item->graphic->entity, sheet->canvas, world, 0})) return;
        }
}

List<UIHit> UIRaycast::All(Vector2 screenPoint) {
    List<UIHit> hits;
    EachHit(screenPoint, [&](const UIHit& hit) {
        // An object with several graphics is listed once, with its topmost hit, so the order stays
        // from front to back.
        if (!hits.Any([&](auto& known) { return known.object == hit.object; })) hits.Add(hit);
        return true;
    });
    return hits;
}
UIHit UIRaycast::First(Vector2 screenPoint) {
    // If nothing is hit, this goes back as it was made.
    UIHit first;
    EachHit(screenPoint, [&](const UIHit& hit) {
        first = hit;
        return false;
    });
    return first;
}
List<UIHit> UIRaycast::InScene(Vector2 screenPoint) {
    List<UIHit> hits;
    for (auto picker : Pickers()) picker(screenPoint, hits);
    // Pickers add their hits in any order; sorting puts the nearest first.
    hits.SortCompare([](auto& a, auto& b) { return a.distance < b.distance ? -1 : a.distance > b.distance; });
    return hits;
}
