#pragma once
#include "core/Core.h"

// What scripted play can ask of the game beyond what stands on the screen. Each feature adds its words beside its own code:
//   static const ScriptEye item("item", [](const string& id) -> Value { return ModuleControl::ItemModule->Count(id); });

/// expect item 5001 = 480     expect view = LevelSceneView     Null is "none".
struct ScriptEye {
    ScriptEye(const char* word, Value (*look)(const string& what));
};

/// tap cell 60,38: asked after each frame until there is a point of the screen, in pixels from the lower left.
/// If it may move the camera, it brings the place into view first.
struct ScriptPlace {
    ScriptPlace(const char* word, optional<Vector2> (*find)(const string& what, bool mayMoveCamera));
};

/// expect StatisticsDiskData.statisticsData.LoginDays = 3: the record of a class; none when it is not of this kind.
struct ScriptRecords {
    explicit ScriptRecords(Ref<Object> (*find)(const string& className));
};

/// let weather Drizzle: what no finger can do, and nobody wants to wait for. It throws when it can't be.
struct ScriptWish {
    ScriptWish(const char* word, void (*grant)(const string& what));
};

/// Asked after each frame of `monkey`: what must never happen, once it has. Empty: all is well.
struct ScriptWatch {
    explicit ScriptWatch(string (*problem)());
};

/// `restart` waits until all of these say that nothing is left to save.
struct ScriptSaved {
    explicit ScriptSaved(bool (*isSaved)());
};

/// wait event InitedMap: whoever posts events tells them here while a script plays.
struct ScriptNews {
    static void Tell(string_view event);
    static inline bool isWanted = false;
};
