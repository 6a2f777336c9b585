#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct SkeletonAnimation;
enum class BuildingType : int;

/// Those who have built it come out and cheer.
struct BeaverCelebrating : BaseObject, ModuleControl {
    void Init(float xSize, float ySize, BuildingType layer);
    void PlayCelebrating(Action<> ended = {});    // ended: called by each of them

    List<Ref<Entity>> beavers;
    List<Ref<SkeletonAnimation>> beaverSpines;
    string celebratingAnimName = "act_emoji_happy";
private:
    void PutAway(const Ref<SkeletonAnimation>& spine, const Action<>& ended);
};
