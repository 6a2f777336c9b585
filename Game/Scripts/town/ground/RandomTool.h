#pragma once
#include "town/grid/Point2D.h"

NAMES(RandomKey, GroundObject, CreateOrder);

/// Random numbers that stay the same: the first draw under a key counts as long as the game runs.
struct RandomTool {
    static int Range(const string& key, const Func<int>& seed, int min, int max);    // below max
};

/// Things that a piece of ground strews over itself.
struct BaseRandomPrefabs : Object {
    bool ValidateConfig() const;
    List<Ref<Entity>> prefabs;
    int minCount = 0, maxCount = 0;
    Vector2 randomSize{1};    // from the middle, to each side
};
struct RandomPrefabs : BaseRandomPrefabs {
    void Show(const Ref<Entity>& fallback);
    void Clear();
    void SetParent(const Ref<Entity>& value) { parent = value; }
    Ref<Entity> GetTargetParent(const Ref<Entity>& fallback);
    Ref<Entity> parent;
    bool isShowing = false;
private:
    List<Ref<Entity>> _instantiateList;
};
/// The same as an asset has it.
struct RandomPrefabsConfig : Object {
    bool ValidateConfig() const;
    Ref<RandomPrefabsConfig> Clone() const { return New<RandomPrefabsConfig>(*this); }
    int GetValidPrefabCount() const {
        return prefabPathList.Where([](auto& path) { return !path.empty(); }).Count();
    }
    void Clear();
    List<string> prefabPathList;
    int minCount = 0, maxCount = 0;
    Vector2 randomSize{1};
};
