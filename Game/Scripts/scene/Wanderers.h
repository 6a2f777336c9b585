#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

/// Stays where the player looks, on the ground: for weather.
struct AroundTheView : BaseObject, ModuleControl {
    void OnEnable() override;
    void Update() override;
    bool isInTheAir = false;    // then it is seen at the races, too
};

/// Keeps the particles of its object off the sea and the ponds.
struct OnDryLand : BaseObject, ModuleControl {
    void OnAwake() override;
};

ENUM(WandererHome, Land, Sea);
ENUM(WandererHours, Day, Night);

/// Small animals that are there wherever the player looks: each flies its loops around a home, and homes that fall out of sight
/// come in again on the other side. Lengths are cells.
struct Wanderers : BaseObject, ModuleControl {
    void OnAwake() override;
    void OnEnable() override;
    void Update() override;
    void OnDisable() override;

    Ref<Entity> animal;    // the pattern; what is called "body" in it flaps and turns
    int count = 8;
    Vector2 area{32, 24};              // that they share around the middle of the view
    float height = 1, reach = 1.5f;    // above the ground; of a loop
    float pace = 1;                    // rounds in six seconds
    float flaps = 0;                   // a second; 0: it glides
    bool glows = false;                // it has a light instead of wings
    WandererHome home = WandererHome::Land;
    float margin = 0;    // that far around a home there is nothing else
    WandererHours hours = WandererHours::Day;
private:
    struct One {
        Ref<Entity> entity, body;
        Vector2 home, last;    // its home while the view was at the origin; where it was seen last
        float phase = 0, side = 1;
        Vector2 checked{1e9f};    // the home that was last asked for
        bool isAtHome = false;
    };
    bool IsHome(Vector2 place) const;
    void Wander();
    void Move(One& one, Vector2 view);
    std::vector<One> all;
    float presence = 0;    // they come and go with the hours
    bool areGone = false;
};
