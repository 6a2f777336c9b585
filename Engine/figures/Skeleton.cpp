/*
 * Turns the local values of a figure's bones into world axes and origins, and its slots into
 * four-cornered pieces that go to a DrawList. Whoever changes a bone's x, y, rotation or scale
 * must call UpdateWorld before Pieces or Bounds, as both use the axes and origins stored there. A
 * new skin empties the sprites kept per picture: drawing waits until Dress has filled them again,
 * while SpriteOf loads a single one on demand. Pieces hands out one buffer, which the next call to
 * it or to Bounds refills.
 */
#include "figures/Skeleton.h"
#include "graphics/DrawList.h"

float SkeletonBone::WorldRotation() const { return glm::degrees(std::atan2(right.y, right.x)); }

Skeleton::Skeleton(const Ref<SkeletonData>& data)
    : data(data), slots(data->slots.size()), skin(data->FindSkin("default")), looks(data->pictures.size()) {
    for (auto& from : data->bones) {
        auto bone = New<SkeletonBone>();
        bone->name = from.name;
        bone->rest = from.joint;
        if (from.parent >= 0) {
            // Needs the parent to stand before its children in the data, since bones holds just
            // those made so far.
            bone->parent = bones[from.parent].pointer;
            // Joints in the data count from the figure's origin, rest from the parent: a parent at
            // (2, 3) and a joint at (2, 5) give (0, 2).
            bone->rest -= data->bones[size_t(from.parent)].joint;
        }
        bones.Add(bone);
    }
    SetToSetupPose();
    UpdateWorld();
}
Skeleton::~Skeleton() {
    for (auto& bone : bones) bone->parent = nullptr;    // somebody may still hold one
}

Ref<SkeletonBone> Skeleton::FindBone(string_view name) const {
    const int bone = data->FindBone(name);
    return bone < 0 ? nullptr : bones[bone];
}

void Skeleton::SetSkin(const string& name) {
    auto found = data->FindSkin(name);
    if (!found) throw Error("the figure {0} has no skin {1}", data->path, name);
    SetSkin(found);
}
void Skeleton::SetSkin(const Ref<SkeletonSkin>& value) {
    skin = value ? value : data->FindSkin("default");
    // Which file a picture comes from depends on the skin, so each must be looked up again. The
    // size stays, as looks is indexed by picture number.
    looks.assign(looks.size(), {});
    isDressed = false;
}

void Skeleton::SetToSetupPose() {
    SetBonesToSetupPose();
    SetSlotsToSetupPose();
}
void Skeleton::SetBonesToSetupPose() {
    for (auto& bone : bones) {
        bone->x = bone->rest.x;
        bone->y = bone->rest.y;
        bone->rotation = 0;
        bone->scaleX = bone->scaleY = 1;
    }
}
void Skeleton::SetSlotsToSetupPose() {
    // Puts back the color and isDriven too, not just the picture.
    for (size_t i = 0; i < slots.size(); ++i) slots[i] = {data->slots[i].picture, {}};
}

void Skeleton::UpdateWorld() {
    // One pass is enough because parents come first: their axes are already new when a child reads
    // them.
    for (auto& item : bones) {
        auto& bone = *item.pointer;
        const float angle = glm::radians(bone.rotation), c = std::cos(angle), s = std::sin(angle);
        bone.right = Vector2(c, s) * bone.scaleX;
        bone.up = Vector2(-s, c) * bone.scaleY;
        bone.origin = {bone.x, bone.y};
        if (!bone.parent.pointer) continue;
        const auto& parent = *bone.parent.pointer;
        // The child's axis is given in the parent's axes. Under a parent turned by 90 degrees,
        // whose right is (0, 1), a child's right of (1, 0) becomes (0, 1).
        bone.right = parent.right * bone.right.x + parent.up * bone.right.y;
        bone.up = parent.right * bone.up.x + parent.up * bone.up.y;
        bone.origin = parent.ToWorld(bone.origin);
    }
}

const Ref<Sprite>& Skeleton::SpriteOf(int picture) {
    auto& look = looks[size_t(picture)];
    // Marked before loading, so a missing picture is sought and logged once, not each frame, until
    // the skin changes.
    if (!std::exchange(look.isKnown, true)) {
        const string path = data->PicturePath(picture, skin.Get());
        look.sprite = Load<Sprite>(path);
        if (!look.sprite) LogWarning("the figure {0} has no picture {1}", data->path, path);
    }
    return look.sprite;
}

const std::vector<Skeleton::Piece>& Skeleton::Pieces() {
    pieces.clear();
    for (size_t i = 0; i < slots.size(); ++i) {
        const auto& slot = slots[i];
        // Comes before SpriteOf, so a hidden slot loads nothing.
        if (slot.picture < 0 || slot.color.a * color.a <= 0) continue;
        const auto& sprite = SpriteOf(slot.picture);
        if (!sprite.pointer) continue;
        const int number = data->slots[i].bone;
        const auto& bone = *bones[number].pointer;
        const Vector2 size = sprite->size / sprite->pixelsPerUnit;
        // Subtracting the joint makes the setup pose put each picture's pivot at the figure's
        // origin. With size (2, 2), pivot (0.5, 0.5) and joint (0, 3), low is (-1, -4); the bone
        // at (0, 3) brings it to (-1, -1).
        const Vector2 low = -sprite->pivot * size - data->bones[size_t(number)].joint, high = low + size;
        pieces.push_back(
            {sprite, {bone.ToWorld(low), bone.ToWorld({low.x, high.y}), bone.ToWorld(high), bone.ToWorld({high.x, low.y})},
                slot.color * color});
    }
    return pieces;
}

/// Also what it will show later: eyes that blink.
bool Skeleton::Dress(const Brush& brush, float unit) {
    std::vector<string> paths;
    for (size_t i = 0; i < looks.size(); ++i) paths.push_back(data->PicturePath(int(i), skin.Get()));
    if (!Sprite::AreRead(paths)) return false;
    bool isPainted = true;
    // Goes on after a sprite that is still coming, so that all are prepared together. One that
    // failed to load stays unknown here and doesn't hold the figure back; SpriteOf reports it if
    // it is needed.
    for (size_t i = 0; i < looks.size(); ++i)
        if (auto sprite = Load<Sprite>(paths[i])) {
            sprite->Prepare(brush.pixels * unit / sprite->pixelsPerUnit);
            isPainted &= !sprite->IsComing();
            looks[i] = {sprite, true};
        }
    return isPainted;
}

void Skeleton::Draw(DrawList& list, const Brush& brush, float unit) {
    if (!isDressed) isDressed = Dress(brush, unit);
    if (isDressed) {
        hasBeenSeen = true;
        return Draw(Pieces(), list, brush, unit);
    }
    list.isWaiting = true;
    // A figure already seen that waits for a new skin does not count as arriving.
    list.isArriving = !hasBeenSeen;
}

void Skeleton::Draw(const std::vector<Piece>& pieces, DrawList& list, const Brush& brush, float unit) {
    // In the order of Piece::corners; both must change together or pictures turn or flip.
    static constexpr Vector2 whole[4]{{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    Brush own = brush;
    for (auto& piece : pieces) {
        // Starts from the given brush each time, so one piece's color does not carry over to the
        // next.
        own.color = brush.color * piece.color;
        const Vector2 corners[4]{
            piece.corners[0] * unit, piece.corners[1] * unit, piece.corners[2] * unit, piece.corners[3] * unit};
        list.Add(own, piece.sprite, corners, whole);
    }
}

Rect Skeleton::Bounds() {
    // Starts inside out: without any corner low stays above high, and the result is an empty Rect.
    Vector2 low(std::numeric_limits<float>::max()), high = -low;
    for (auto& piece : Pieces())
        for (auto corner : piece.corners) {
            low = glm::min(low, corner);
            high = glm::max(high, corner);
        }
    return low.x > high.x ? Rect() : Rect{low.x, low.y, high.x - low.x, high.y - low.y};
}
