/*
 * Keeps the scene's renderers as sorted lists of quads and draws them for a camera. Objects with
 * renderers, and their ancestors, have places with cached matrices; each renderer has an entry
 * whose index is shared by entries, spheres, layers, homes, ranks and hasRisen. Update must come
 * first: it finds what moved or changed, calls Draw again where needed and mends the order. Draw
 * then gathers the entries in its camera's sight into one list and streams it between the passes.
 * A parent's place stands before its children's, which lets one walk carry movement down the tree.
 */
#include "graphics/SceneDrawing.h"
#include "graphics/CommandList.h"
#include "graphics/GraphicsDevice.h"
#include "graphics/Screen.h"
#include "graphics/Volume.h"

SceneDrawing& SceneDrawing::Get() {
    static PerGame<SceneDrawing> drawing;
    return drawing.Get();
}

// ---- places: objects tell nobody that they move, so their values are compared before a picture

int SceneDrawing::PlaceOf(const Ref<Entity>& entity) {
    if (auto known = placeOf.find(entity.pointer); known != placeOf.end()) {
        // Counts the renderers at home here and the child places; LeavePlace frees the place when
        // the count reaches 0.
        ++places[size_t(known->second)].users;
        watches[size_t(known->second)].seen = stamp;
        return known->second;
    }
    auto parent = entity->Parent();
    // The parent gets its place first, so its index is lower than the child's; UpdatePlaces and
    // Pack depend on that.
    const int above = parent.pointer ? PlaceOf(parent) : -1;
    Place place;
    place.entity = entity;
    place.users = 1;
    places.push_back(std::move(place));
    watches.push_back({above, 0, stamp});
    return placeOf[entity.pointer] = int(places.size()) - 1;
}

void SceneDrawing::LeavePlace(int index) {
    // Goes up as long as places run empty: the last renderer of an object also gives up its
    // parent's place unless something else uses it. The slot stays as a gap until Pack, so other
    // indices remain valid.
    while (index >= 0) {
        auto& place = places[size_t(index)];
        if (--place.users > 0) return;
        placeOf.erase(place.entity.pointer);
        place.entity = nullptr;
        ++freePlaces;
        index = std::exchange(watches[size_t(index)].parent, -1);
    }
}

/// An object got another parent: it and all below it move behind their new parents in the list.
void SceneDrawing::Relocate(int moved) {
    const int formerParent = watches[size_t(moved)].parent;
    const Ref<Entity> parent = places[size_t(moved)].entity->Parent();
    // The new parent is claimed before the old one is released, so an ancestor that both share is
    // not dropped and made anew in between.
    RelocateTree(moved, parent.pointer ? PlaceOf(parent) : -1);
    LeavePlace(formerParent);
}
void SceneDrawing::RelocateTree(int from, int parent) {
    // Appending keeps it behind its parent, even if that parent has only just been added at the
    // end. UpdatePlaces, whose loop runs on to the new end, reaches it in the same pass.
    const int to = int(places.size());
    places.push_back(std::exchange(places[size_t(from)], {}));
    watches[size_t(from)] = {};
    watches.push_back({parent, 0, stamp});
    ++freePlaces;
    auto& place = places.back();
    place.scale = Vector3(std::numeric_limits<float>::quiet_NaN());    // never equal: computed anew
    const Entity& entity = *place.entity.pointer;
    placeOf[&entity] = to;
    // Counts down the users that are found. What remains are children that still name this place
    // as parent but no longer hang below the entity; they are pointed to the new index, so that
    // their own Relocate releases the right place.
    int left = place.users;
    for (auto& component : entity.Components()) {
        auto* renderer = dynamic_cast<Renderer*>(component.pointer);
        if (!renderer || renderer->entry < 0) continue;
        homes[size_t(renderer->entry)] = to;
        --left;
    }
    for (auto& child : entity.Children()) {
        const auto known = placeOf.find(child.pointer);
        if (known == placeOf.end() || watches[size_t(known->second)].parent != from) continue;
        RelocateTree(known->second, to);
        --left;
    }
    if (left > 0)
        for (auto& other : watches)
            if (other.parent == from) other.parent = to;    // it has left as well, and its turn comes
}

/// Closes the gaps that ended objects have left, once they are many.
void SceneDrawing::Pack() {
    // Goes on with at least 257 gaps that make up more than half of the list: 301 of 600 are
    // enough, 300 are not.
    if (freePlaces <= 256 || freePlaces * 2 <= int(places.size())) return;
    std::vector<int> became(places.size(), -1);
    size_t kept = 0;
    for (size_t i = 0; i < places.size(); ++i) {
        if (!places[i].entity.pointer) continue;
        became[i] = int(kept);
        // The parent stands earlier and already has its new number.
        if (int& parent = watches[i].parent; parent >= 0) parent = became[size_t(parent)];
        placeOf[places[i].entity.pointer] = int(kept);
        if (kept != i) places[kept] = std::move(places[i]), watches[kept] = watches[i];
        ++kept;
    }
    places.resize(kept);
    watches.resize(kept);
    freePlaces = 0;
    for (int& home : homes)
        if (home >= 0) home = became[size_t(home)];
}

void SceneDrawing::UpdatePlaces() {
    ++stamp;
    // Parents are compared only if Scene::moves differs from the last time; IsDue is then passed
    // over and each place is looked at.
    const bool haveMoved = std::exchange(moves, Scene::moves) != Scene::moves;
    for (size_t i = 0; i < places.size(); ++i) {    // grows while it runs: see Relocate
        const Watch watch = watches[i];
        // A parent that moved in this pass carries its children along even when they are not due;
        // being earlier in the list, it is already up to date.
        const bool isCarried = watch.parent >= 0 && watches[size_t(watch.parent)].changed == stamp;
        if (!isCarried && !haveMoved && !IsDue(i, watch)) continue;
        if (i + 6 < places.size())
            if (auto* ahead = places[i + 6].entity.pointer) __builtin_prefetch(&ahead->localPosition);
        auto& place = places[i];
        const Entity* entity = place.entity.pointer;
        if (!entity) continue;
        auto* parent = watch.parent >= 0 ? &places[size_t(watch.parent)] : nullptr;
        if (haveMoved && entity->Parent().pointer != (parent ? parent->entity.pointer : nullptr)) {
            Relocate(int(i));
            continue;
        }
        if (!isCarried && place.position == entity->localPosition && place.rotation == entity->localRotation &&
            place.scale == entity->localScale)
            continue;
        place.position = entity->localPosition;
        place.rotation = entity->localRotation;
        place.scale = entity->localScale;
        place.matrix = parent ? parent->matrix * entity->LocalMatrix() : entity->LocalMatrix();
        watches[i].changed = stamp;
    }
}

// ---- renderers

void SceneDrawing::Enter(Renderer& renderer) {
    if (renderer.entry >= 0) return;
    // The arrays grow together, so that one index fits them all; indices of renderers that have
    // left are used first.
    if (freeEntries.empty()) {
        freeEntries.push_back(int(entries.size()));
        entries.emplace_back();
        spheres.emplace_back();
        layers.push_back(0);
        homes.push_back(-1);
        ranks.emplace_back();
        hasRisen.push_back(0);
    }
    const int index = freeEntries.back();
    freeEntries.pop_back();
    renderer.entry = index;
    renderer.needsDraw = true;
    auto& entry = entries[size_t(index)];
    entry = {};
    entry.renderer = &renderer;
    // Must run before PlaceOf: it renumbers places, and the new index would not yet be in homes to
    // be corrected.
    Pack();    // also while nothing is drawn
    const int home = homes[size_t(index)] = PlaceOf(renderer.entity);
    if (int& first = places[size_t(home)].entry; first < 0) first = index;
}

void SceneDrawing::Leave(Renderer& renderer) {
    const int index = std::exchange(renderer.entry, -1);
    if (index < 0) return;
    const int home = std::exchange(homes[size_t(index)], -1);
    if (int& first = places[size_t(home)].entry; first == index) first = -1;
    LeavePlace(home);
    entries[size_t(index)] = {};
    spheres[size_t(index)] = {};
    ranks[size_t(index)] = {};
    freeEntries.push_back(index);
    // Marks the index so that Sort takes its old rank out of the order.
    Rise(index);
}

/// Windows and lamps glow at night, and in gloomy weather.
static float Darkness() { return std::max(SceneLight::Night(), Volume::Gloom()); }

Brush BrushFor(const Material* material, const PropertyBlock* block, bool* usesNight) {
    Brush brush;
    brush.lit = 1;
    static const PropertyName color("_Color"), alpha("_Alpha"), tween("_TweenValue"), power("_Power"), speed("_Speed"),
        offset("_TimeOffset"), rooms("_RoomNightLight"), emission("_EmissionSize"), attacked("_BeAttackedSize"),
        outline("_OutLineSize");
    if (!material && !block) return brush;
    static const Material none;
    if (!material) material = &none;
    // The block wins over the material, and a value that is not a float counts as absent.
    auto number = [&](PropertyName name, float otherwise) {
        if (auto* own = block ? block->Find(name) : nullptr; own && own->index() == 0) return std::get<float>(*own);
        if (auto* own = material->values.Find(name); own && own->index() == 0) return std::get<float>(*own);
        return otherwise;
    };
    const auto shader = material->GetShader();
    const PictureLook plain, &look = shader ? shader->look : plain;
    auto* own = block ? block->Find(color) : nullptr;
    if (!own || own->index() != 1) own = material->values.Find(color);
    if (own && own->index() == 1) brush.color = std::get<Color>(*own);
    brush.lit = look.lit;
    brush.grey = look.grey;
    brush.worn = look.worn;
    if (look.isNightLight) {
        brush.lit = 0;
        // Unless _Alpha is given, darkness decides: 0.1 leaves 0.4 of the colour's alpha, and from
        // 0.25 on all of it stays.
        brush.color.a *= std::min(1.0f, 4 * number(alpha, Darkness()));    // a half-lit pane looks grey
        brush.color = brush.color * Material::Globals().GetColor(rooms);
        if (usesNight) *usesNight = true;
    } else if (auto* steady = material->values.Find(alpha); steady && steady->index() == 0) brush.color.a *= number(alpha, 1);
    if (block) {    // what happens to one thing alone
        const float glow = Clamp01(number(emission, 0));
        brush.lit *= 1 - glow;
        brush.flash = Clamp01(glow * 0.25f + number(attacked, 0));
        brush.outline = number(outline, 0) * 40;
    }
    if (look.fades) brush.color.a *= 1 - Clamp01(number(tween, 0));
    if (look.sways) {
        brush.sway = 0.045f * number(power, 1);
        brush.speed = 1.4f * number(speed, shader->defaults.GetFloat(speed, 1));
        brush.phase = number(offset, -1);
    }
    return brush;
}

void SceneDrawing::Redraw(int index) {
    auto& entry = entries[size_t(index)];
    auto& renderer = *entry.renderer;
    // Copied, because Draw may bring in other renderers and so move the arrays in memory. For the
    // same reason entries is indexed afresh after the call instead of going through entry.
    const Matrix4 matrix = places[size_t(homes[size_t(index)])].matrix;
    const Ref<Renderer> kept = &renderer;    // its Draw may do anything, also make and end others
    // Cleared before Draw, so that a Redraw asked for during it survives until a later update.
    renderer.needsDraw = false;
    entry.usesNight = false;
    Brush brush = BrushFor(renderer.material.pointer, renderer.block.pointer, &entry.usesNight);
    brush.matrix = matrix;
    brush.material = renderer.material;
    // A phase below 0 means that none was set. The place gives one within a full turn, so that
    // things in different places sway out of step: x 10, z 0 gives 17, which is 4.43 after two
    // turns are taken off.
    if (brush.sway > 0 && brush.phase < 0) brush.phase = std::fmod(std::abs(matrix[3].x * 1.7f + matrix[3].z * 0.9f), 6.2832f);
    DrawList list = std::move(entry.list);
    list.Clear();
    Guard([&] { renderer.Draw(list, brush); });
    // Draw may have ended its own renderer; the index then belongs to nobody or to another.
    if (renderer.entry != index) return;
    if (renderer.block)
        for (auto& run : list.runs)
            if (run.material) run.block = renderer.block;
    entries[size_t(index)].isWaiting = list.isWaiting;

    Bounds bounds;
    if (!list.quads.empty()) {
        bounds.min = bounds.max = list.quads[0].corners[0].position;
        for (auto& quad : list.quads)
            for (auto& corner : quad.corners) bounds.Include(corner.position);
        const bool isShadow = brush.sway > 0 && brush.speed == 0;    // in the evening it is more than twice as long
        // Half the diagonal of the box reaches its corners from the centre; a shadow gets three
        // times that, and the sway is added on top. An empty list gets radius -1 instead, which
        // Gather never draws.
        spheres[size_t(index)] = {bounds.Center(), glm::length(bounds.Size()) * (isShadow ? 1.5f : 0.5f) + brush.sway};
    } else spheres[size_t(index)] = {Vector3(matrix[3]), -1};
    entries[size_t(index)].list = std::move(list);
    if (const Rank rank = RankOf(index); rank != ranks[size_t(index)]) {
        ranks[size_t(index)] = rank;
        Rise(index);
    }
}

bool SceneDrawing::Update(bool isInPlay) {
    looksAtAll = !isInPlay;
    Pack();
    UpdatePlaces();
    if (life != Pages::Life()) {    // the pages have gone with the device
        life = Pages::Life();
        for (auto& entry : entries)
            if (entry.renderer) entry.renderer->needsDraw = true;
    }
    const float dark = Darkness();
    static const PropertyName roomLight("_RoomNightLight");
    const Color indoors = Material::Globals().GetColor(roomLight);
    // Compared with the darkness last taken over, not that of the last update, so a slow dusk adds
    // up until it passes 0.002 and the night lights are drawn again.
    const bool nightHasChanged = std::abs(dark - night) > 0.002f || indoors != rooms;
    if (nightHasChanged) night = dark, rooms = indoors, looksAtAll = true;

    bool isWaiting = false;
    for (size_t i = 0; i < entries.size(); ++i) {
        if (homes[i] < 0) continue;
        const Watch& home = watches[size_t(homes[i])];
        if (home.changed != stamp && !IsDue(i, home)) continue;
        if (i + 4 < entries.size())
            if (auto* ahead = entries[i + 4].renderer) __builtin_prefetch(&ahead->material);
        auto& entry = entries[i];
        auto& renderer = *entry.renderer;
        const Material* material = renderer.material.pointer;
        const unsigned materialVersion = material ? material->values.version : 0,
                       blockVersion = renderer.block.pointer ? renderer.block.pointer->version : 0;
        const bool isSame = material == entry.material && materialVersion == entry.materialVersion &&
                            blockVersion == entry.blockVersion && renderer.sortingLayer == entry.layer &&
                            renderer.sortingOrder == entry.order && !entry.isWaiting && !(nightHasChanged && entry.usesNight);
        layers[i] = 1 << (renderer.entity.pointer->layer & 31);
        if (isSame && !renderer.needsDraw && home.changed != stamp && !renderer.HasChanged()) continue;
        entry.material = material;
        entry.materialVersion = materialVersion;
        entry.blockVersion = blockVersion;
        entry.layer = renderer.sortingLayer;
        entry.order = renderer.sortingOrder;
        Redraw(int(i));
        isWaiting |= entries[i].list.HoldsUpThePicture();
    }
    Sort();
    return isWaiting;
}

// ---- order

/// Things in one plane have one depth: a window's light lies where its house stands, whatever the last digits say.
float SceneDrawing::DepthOf(int index, Vector3 position) const {
    float depth = glm::dot(position, axis);
    for (int above = watches[size_t(index)].parent; above >= 0; above = watches[size_t(above)].parent) {
        auto& place = places[size_t(above)];
        if (place.entry < 0) continue;
        const float other = glm::dot(Vector3(place.matrix[3]), axis);
        // Ancestors without a renderer were skipped above. Within 0.005 the ancestor's depth is
        // taken over: a window at 3.004 on a house at 3.000 sorts as 3.000.
        if (std::abs(other - depth) < 0.005f) depth = other;
    }
    return depth;
}

static unsigned Rising(float value) {    // as bits that sort like the number
    // Adding 0 turns -0 into +0. Negative numbers have all bits flipped, others get the top bit
    // set: -2, -1 and 1 become 3FFFFFFF, 407FFFFF and BF800000.
    const auto bits = std::bit_cast<unsigned>(value + 0.0f);
    return bits & 0x80000000u ? ~bits : bits | 0x80000000u;
}
static unsigned long long Key(SortingLayer layer, int order, float depth) {
    // From the top: the layer, 16 bits of order, 32 bits of depth, 8 bits left empty. Order 0 is
    // stored as 32768, so negative orders come first; orders beyond the range share its ends.
    return (unsigned long long)layer << 56 | (unsigned long long)(std::clamp(order, -32768, 32767) + 32768) << 40 |
           (unsigned long long)Rising(depth) << 8;
}

SceneDrawing::Rank SceneDrawing::RankOf(int index) {
    auto& entry = entries[size_t(index)];
    auto& renderer = *entry.renderer;
    const int home = homes[size_t(index)];
    const Matrix4& matrix = places[size_t(home)].matrix;
    const Vector3 position(matrix[3]);
    const Vector3 normal = glm::cross(Vector3(matrix[0]), Vector3(matrix[1]));
    // Within about 11 degrees of level it lies. An object scaled to nothing has a normal of length
    // 0 and counts as standing.
    const bool lies = renderer.HasFace() && std::abs(normal.y) > 0.98f * glm::length(normal);
    const SortingLayer layer =
        renderer.sortingLayer == SortingLayer::Default && lies ? SortingLayer::Mark : renderer.sortingLayer;
    // What lies covers by its height; at one height the later thing covers the earlier
    const float depth = lies ? std::round(position.y * 1000) / 1000 : DepthOf(home, position);
    Rank rank{Key(layer, renderer.sortingOrder, depth), 0, renderer.Id(), index};
    if (SortingGroup::Count() > 0)
        if (auto group = renderer.FindComponentAbove<SortingGroup>()) {
            // The group's key decides first, and the renderer's own key only sorts it within the
            // group.
            rank.inner = rank.outer;
            rank.outer = Key(group->sortingLayer, group->sortingOrder, glm::dot(group->entity->Position(), axis));
        }
    return rank;
}

void SceneDrawing::Rise(int index) {
    if (!std::exchange(hasRisen[size_t(index)], 1)) risen.push_back(index);
}

void SceneDrawing::Sort() {
    auto isUsed = [&](const Rank& rank) { return rank.entry >= 0 && entries[size_t(rank.entry)].renderer; };
    // With more than an eighth of the order touched, everything is sorted again: of 800, 100 are
    // merged and 101 are not.
    if (isOrderLost || risen.size() * 8 > order.size()) {
        if (isOrderLost)
            for (size_t i = 0; i < entries.size(); ++i)
                if (entries[i].renderer) ranks[i] = RankOf(int(i));
        order.clear();
        std::copy_if(ranks.begin(), ranks.end(), std::back_inserter(order), isUsed);
        std::sort(order.begin(), order.end());
    } else if (!risen.empty()) {    // take out what has moved, put it back where it belongs
        std::vector<Rank> moved;
        for (int index : risen)
            if (isUsed(ranks[size_t(index)])) moved.push_back(ranks[size_t(index)]);
        std::sort(moved.begin(), moved.end());
        // Goes by the flag rather than the rank, because ranks already holds the new value while
        // order still holds the old one.
        std::erase_if(order, [&](const Rank& rank) { return hasRisen[size_t(rank.entry)]; });
        std::vector<Rank> merged(order.size() + moved.size());
        std::merge(order.begin(), order.end(), moved.begin(), moved.end(), merged.begin());
        order.swap(merged);
    }
    for (int index : risen) hasRisen[size_t(index)] = 0;
    risen.clear();
    isOrderLost = false;
}

// ---- the picture

static void SetFrustum(const Matrix4& m, Vector4 (&planes)[4]) {
    // The matrix is indexed by column first, so its rows are gathered here. Sums and differences
    // with the last row give the left, right, bottom and top planes, scaled to unit normals so
    // that Gather can compare distances with radii; near and far are not tested.
    const Vector4 rows[4] = {{m[0][0], m[1][0], m[2][0], m[3][0]}, {m[0][1], m[1][1], m[2][1], m[3][1]},
        {m[0][2], m[1][2], m[2][2], m[3][2]}, {m[0][3], m[1][3], m[2][3], m[3][3]}};
    planes[0] = rows[3] + rows[0];
    planes[1] = rows[3] - rows[0];
    planes[2] = rows[3] + rows[1];
    planes[3] = rows[3] - rows[1];
    for (auto& plane : planes) plane /= std::max(1e-6f, glm::length(Vector3(plane)));
}

void SceneDrawing::Gather(Camera& camera) {
    const Vector3 forward = Vector3(camera.entity->Matrix() * Vector4(0, 0, 1, 0));
    const Vector3 wanted =
        forward.y < -0.15f ? Vector3(0, 0.5f, -0.8660254f) : Vector3(0, 0, -1);    // from the side only the distance counts
    if (wanted != axis && camera.mask) {    // one that sees nothing, as the interface's, needs no order of its own
        // Depths were measured along the old axis, so Sort must compute the ranks again, and at
        // once, since the order is walked below.
        axis = wanted;
        isOrderLost = true;
        Sort();
    }
    Vector4 planes[4];
    SetFrustum(camera.Projection() * camera.View(), planes);

    constexpr float Near = 4;    // what could come into sight before its next turn
    static thread_local std::vector<char> isSeen;
    isSeen.assign(entries.size(), 0);
    for (size_t i = 0; i < entries.size(); ++i) {
        const auto& [center, radius] = spheres[i];
        if (!(layers[i] & camera.mask)) continue;
        float inside = Near;
        for (auto& plane : planes)
            inside =
                std::min(inside, plane.x * center.x + plane.y * center.y + plane.z * center.z + plane.w + std::max(radius, 0.0f));
        // The smallest signed distance to the four planes, with the radius added and capped at 4:
        // above 0 the sphere reaches into the view, and above -4 it is near enough for its places
        // to be marked as seen.
        isSeen[i] = radius >= 0 && inside > 0;
        if (inside > -Near)
            for (int place = homes[i]; place >= 0 && watches[size_t(place)].seen != stamp; place = watches[size_t(place)].parent)
                watches[size_t(place)].seen = stamp;
    }

    frame.Clear();
    seen = 0;
    bool hasStanding = false;
    for (size_t i = 0; i < order.size(); ++i) {
        const int index = order[i].entry;
        if (!isSeen[size_t(index)]) continue;
        ++seen;
        auto& list = entries[size_t(index)].list;
        // The layer sits in the top bits of the key, so the order has the ground first. The first
        // entry above Mark splits the quads of the frame into ground and standing.
        if (!hasStanding && SortingLayer(order[i].outer >> 56) > SortingLayer::Mark) {
            hasStanding = true;
            standing = frame.quads.size();
        }
        if (list.runs.empty() && (frame.runs.empty() || frame.runs.back().IsPlain()))
            frame.quads.insert(frame.quads.end(), list.quads.begin(), list.quads.end());
        else frame.Append(list);
    }
    if (!hasStanding) standing = frame.quads.size();
}

void SceneDrawing::Draw(Camera& camera, Vector2 pixels) {
    Gather(camera);
    auto& device = GraphicsDevice::Get();
    const GraphicsDevice::View view{camera.Projection() * camera.View(), SceneLight::Get(), Frame::time, pixels};
    device.Begin(view);
    RunPasses(camera, 0, int(PassEvent::AfterGround));
    device.Stream(frame.quads);
    // Without passes in between, the whole frame is drawn in one go. With them, the view and the
    // quads are set again afterwards, since a pass may have drawn with its own.
    if (HasPasses(int(PassEvent::AfterGround), int(PassEvent::AfterScene))) {
        frame.DrawRuns(0, int(standing));
        RunPasses(camera, int(PassEvent::AfterGround), int(PassEvent::AfterScene));
        device.Begin(view);
        device.Stream(frame.quads);
        frame.DrawRuns(int(standing));
    } else frame.DrawRuns();
    RunPasses(camera, int(PassEvent::AfterScene), std::numeric_limits<int>::max());
}
