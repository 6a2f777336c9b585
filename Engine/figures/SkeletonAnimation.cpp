/*
 * Puts a figure into the scene: it plays a named animation on track 0 and is drawn with an
 * optional outline and fading copies, while other objects can follow its bones. A ghost ties
 * itself to the nearest figure above, gathers copies of its pieces in LateUpdate, and has them
 * drawn from within the figure's own Draw. A follower reads the bones as the last UpdateWorld left
 * them.
 */
#include "figures/SkeletonAnimation.h"

DESCRIBE(SkeletonAnimation, Renderer, (skeletonData), initialSkinName, animationName, loop, timeScale);
DESCRIBE(SkeletonGhost, Component, color, fadeTime);
DESCRIBE(BoneFollower, Component, (skeleton), boneName, followsRotation, followsScale);

void SkeletonAnimation::Awake() { Initialize(false); }
void SkeletonAnimation::OnEnable() {
    Renderer::OnEnable();
    Enter();
}
void SkeletonAnimation::OnDisable() {
    Leave();
    Renderer::OnDisable();
}

void SkeletonAnimation::Begin() {
    if (!animationName.empty()) AnimationName(string(animationName));
    Advance(0);
}

void SkeletonAnimation::AnimationName(const string& name) {
    // Before Initialize there is nothing to play on; the name is kept and Begin plays it.
    if (!state) {
        animationName = name;
        return;
    }
    const auto current = state->Current(0);
    // A changed loop, or a track that has run empty, starts the animation again even under the
    // same name.
    if (name == animationName && current && current->loop == loop) return;
    if (name.empty()) state->Clear(0);
    else if (skeletonData->FindAnimation(name)) state->Set(0, name, loop);
    else return;
    animationName = name;
}

void SkeletonAnimation::Draw(DrawList& list, const Brush& brush) {
    if (!skeleton || !drawsItself) return;
    Brush own = brush;
    own.pixels = Sprite::SceneScale() * SkeletonData::PictureUnits;
    // First, so the copies lie behind both the outline and the figure.
    if (ghost) ghost->Draw(list, own);
    if (own.outline > 0) {
        Brush rim = own;
        rim.color = Color(0, 0, 0, own.color.a);
        rim.flash = 0.25f;    // all pieces the same dark grey
        for (int turn = 0; turn < 8; ++turn) {
            const float angle = float(turn) * glm::quarter_pi<float>();
            // Eight dark figures, 45 degrees apart, make the rim. With an outline of 2, turn 1
            // shifts by about (1.41, 1.41) along the figure's own axes, so the rim turns and
            // scales with it.
            rim.matrix = glm::translate(own.matrix, Vector3(std::cos(angle), std::sin(angle), 0) * own.outline);
            skeleton->Draw(list, rim);
        }
    }
    skeleton->Draw(list, own);
}

void SkeletonGhost::OnEnable() {
    figure = FindComponentAbove<SkeletonAnimation>(true);
    if (figure) figure->ghost = this;
}
void SkeletonGhost::OnDisable() {
    // Another ghost may have taken the place meanwhile; that one must stay.
    if (figure && figure->ghost == this) figure->ghost = nullptr;
    copies.clear();
    figure = nullptr;
}
void SkeletonGhost::LateUpdate() {
    constexpr float Step = 0.06f;
    if (!figure || !figure->skeleton) return;
    while (!copies.empty() && copies.front().time + fadeTime <= Frame::time) copies.pop_front();
    // At least 0.06 seconds lie between copies, so the default fadeTime of 0.3 keeps no more than
    // about five. The oldest is in front, which is why removal can stop at the first that still
    // shows.
    if (copies.empty() || copies.back().time + Step <= Frame::time)
        copies.push_back({figure->skeleton->Pieces(), figure->entity->Matrix(), Frame::time});
}
void SkeletonGhost::Draw(DrawList& list, const Brush& brush) const {
    // The brush already carries the figure's present place, which must be undone before the copy's
    // own is applied. With the figure now at x = 5 and the copy left at 2, 5 - 5 + 2 gives 2.
    const Matrix4 back = glm::inverse(figure->entity->Matrix());
    for (auto& copy : copies) {
        Brush faint = brush;
        faint.matrix = brush.matrix * back * copy.place;
        faint.color = brush.color * color;
        // Begins at half strength and falls evenly: with fadeTime 0.3, a copy 0.15 seconds old has
        // a factor of 0.25.
        faint.color.a *= 0.5f * Clamp01(1 - float(Frame::time - copy.time) / fadeTime);
        Skeleton::Draw(copy.pieces, list, faint);
    }
}

void BoneFollower::OnEnable() { Follow(); }
void BoneFollower::LateUpdate() { Follow(); }

bool BoneFollower::SetBone(const string& name) {
    boneName = name;
    // Makes Follow search for the bone by its new name, which it otherwise does only for another
    // skeleton.
    boneOwner = nullptr;
    Follow();
    return bool(bone);
}

void BoneFollower::Follow() {
    if (!skeleton) skeleton = FindComponentAbove<SkeletonComponent>(true);
    if (!skeleton || !skeleton->skeleton) return;
    if (boneOwner != skeleton->skeleton) {    // also after the figure was made anew
        boneOwner = skeleton->skeleton;
        bone = boneOwner->FindBone(boneName);
    }
    if (!bone) return;
    const Ref<Entity> figure = skeleton->Self().entity;
    // Directly below the figure the bone's place serves as the local one, and the object's own z
    // is kept. Anywhere else it has to go through the world.
    const bool isBelow = entity->Parent() == figure;
    if (isBelow) entity->localPosition = {bone->WorldPlace() * skeleton->Unit(), entity->localPosition.z};
    else entity->Position(skeleton->PlaceOf(*bone));
    if (followsRotation) {
        const float turn = bone->WorldRotation();
        if (isBelow) entity->localRotation.z = turn;
        else entity->Rotation(figure->Rotation() + Vector3(0, 0, turn));
    }
    if (followsScale) entity->localScale = {bone->scaleX, bone->scaleY, 1};
}
