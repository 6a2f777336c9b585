#pragma once
#include "figures/Clip.h"
#include "resources/Resources.h"

/// What a motion tells the game on its way.
struct SkeletonEvent : Object {
    string name;
    int intValue = 0;
    float floatValue = 0;
    string stringValue;
    string audioPath;
    float audioVolume = 1;
    float audioBalance = 0;
    float time = 0;    // of a keyed one: seconds into its motion
};

/// One motion of a figure, such as "normal_walk".
struct SkeletonMotion : Object {
    struct Line {
        int target;    // a bone; for pictures and colours a slot
        Channel channel;
        Keys keys;
        std::vector<int> pictures;    // numbers for the texts of the keys
    };
    bool Changes(int target, Channel channel) const;

    string name;
    float duration = 0;                 // seconds
    List<Ref<SkeletonEvent>> events;    // by their times
    std::vector<Line> lines;
    std::vector<KeyedCall> calls;
};

/// Other pictures on the same bones.
struct SkeletonSkin : Object {
    string name;
    Dictionary<string, string> pictures;    // "body" shows "body_winter" now
};

/// A figure as its .skel file describes it. Everything is in the units of its pictures, as it was drawn:
/// 0 0 is the foot, up is negative, degrees go clockwise, 100 units are one of the scene.
///   include rig/animal                all of another figure; what follows changes or adds to it
///   pictures animal/Fox/Fox_          where its pictures lie: "body" is animal/Fox/Fox_body
///   picture hat Icon/Item/5201        one that lies elsewhere
///   bone arm_near body 22 -106        a joint: name, what carries it, place in the figure at rest
///   slot arm_near arm_near arm_near   in the order of drawing: name, bone, picture (- for none)
///   skin winter body=body_winter      other pictures; "default" is always there
///   event ShootInject int=1 float=0.5 string=fx audio=Effect/Wave volume=0.8 balance=0
///   anim normal_walk 0.64             then its keys: see Clip
///   anim act_click2 = act_greet       another name for it
struct SkeletonData : Resource {
    static constexpr float PictureUnits = 100;    // for one of the scene
    struct Bone {
        string name;
        int parent = -1;     // always an earlier one
        Vector2 joint{0};    // in the figure at rest, in units of the scene; up is positive from here on
    };
    struct Slot {
        string name;
        int bone = 0;
        int picture = -1;
    };

    List<Ref<SkeletonMotion>> animations;
    List<Ref<SkeletonSkin>> skins;
    List<Ref<SkeletonEvent>> events;
    std::vector<Bone> bones;
    std::vector<Slot> slots;
    std::vector<string> pictures;    // the names that slots and motions use

    Ref<SkeletonMotion> FindAnimation(string_view name) const;
    Ref<SkeletonSkin> FindSkin(string_view name) const;
    Ref<SkeletonEvent> FindEvent(string_view name) const;
    int FindBone(string_view name) const;    // -1 when there is none
    int FindSlot(string_view name) const;
    string PicturePath(int picture, const SkeletonSkin* skin) const;

    void Read(string_view text);    // throws "line 3: ..", with all that is wrong
private:
    friend struct SkeletonReader;
    string folder;
    Dictionary<string, string> paths;
};
