#pragma once
#include "figures/SkeletonData.h"

struct Brush;
struct DrawList;
struct Sprite;

/// A joint of a living figure. Motions set it each frame; what code changes afterwards shows too.
struct SkeletonBone : Object {
    // In the figure, since the last UpdateWorld
    Vector2 WorldPlace() const { return origin; }
    float WorldRotation() const;    // degrees
    Vector2 WorldScale() const { return {glm::length(right), glm::length(up)}; }
    Vector2 ToWorld(Vector2 point) const { return origin + right * point.x + up * point.y; }

    string name;
    Back<SkeletonBone> parent;
    float x = 0, y = 0;    // from the parent's joint
    float rotation = 0;    // degrees, counter-clockwise
    float scaleX = 1, scaleY = 1;

private:
    friend struct Skeleton;
    friend struct AnimationState;
    Vector2 origin{0}, right{1, 0}, up{0, 1};
    Vector2 rest{0};          // x and y of the setup pose
    bool isDriven = false;    // by a motion, in the last pose
};

/// A figure's present pose and look.
struct Skeleton : Object {
    explicit Skeleton(const Ref<SkeletonData>& data);
    ~Skeleton() override;

    Ref<SkeletonBone> FindBone(string_view name) const;    // none when there is none
    Ref<SkeletonSkin> Skin() const { return skin; }
    void SetSkin(const string& name);               // throws when there is none
    void SetSkin(const Ref<SkeletonSkin>& skin);    // none: the default one

    void SetToSetupPose();
    void SetBonesToSetupPose();
    void SetSlotsToSetupPose();
    void UpdateWorld();
    /// Shows a motion as it is at a time, instead of the present pose. Tracks go on from their own next time.
    void Pose(const Ref<SkeletonMotion>& motion, float time);

    const Ref<SkeletonData> data;
    Color color;    // of the whole figure
    List<Ref<SkeletonBone>> bones;

    struct Slot {
        int picture = -1;    // as numbered in the data; -1: none
        Color color;
        bool isDriven = false;
    };
    std::vector<Slot> slots;

    /// One picture where it lies now. Corners: lower left, upper left, upper right, lower right.
    struct Piece {
        Ref<Sprite> sprite;
        Vector2 corners[4];
        Color color;
    };
    /// It is seen as a whole, once all that it may wear has been read and painted beside the game.
    void Draw(DrawList& list, const Brush& brush, float unit = 1);
    /// What is to be drawn, the hindmost first. Pictures that are missing are read at once.
    const std::vector<Piece>& Pieces();
    static void Draw(const std::vector<Piece>& pieces, DrawList& list, const Brush& brush, float unit = 1);
    /// The rectangle around all of it.
    Rect Bounds();

private:
    struct Look {
        Ref<Sprite> sprite;
        bool isKnown = false;
    };
    const Ref<Sprite>& SpriteOf(int picture);
    bool Dress(const Brush& brush, float unit);
    Ref<SkeletonSkin> skin;
    std::vector<Look> looks;    // by picture
    std::vector<Piece> pieces;
    bool isDressed = false, hasBeenSeen = false;
};
