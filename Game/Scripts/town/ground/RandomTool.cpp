/*
 * Draws numbers that stay fixed per key, and strews random prefabs under a parent. A set of
 * prefabs is shown once and then ignores further calls until Clear destroys what was made, so
 * showing again rolls a new count, new picks and new places.
 */
#include "town/ground/RandomTool.h"
#include "util/ListEx.h"

DESCRIBE(BaseRandomPrefabs, Object, prefabs, minCount, maxCount, randomSize);
DESCRIBE(RandomPrefabs, BaseRandomPrefabs, parent);
DESCRIBE(RandomPrefabsConfig, Object, prefabPathList, minCount, maxCount, randomSize);

// The seed is asked for only when the key is new. A known key returns its stored number even if
// min and max are different this time, so calls with different ranges need different keys.
int RandomTool::Range(const string& key, const Func<int>& seed, int min, int max) {
    static PerGame<Dictionary<string, int>> _randoms;
    if (auto* known = _randoms->Find(key)) return *known;
    const float own = float(seed());
    // Squaring makes 3 and -3 alike, and the added 1 keeps a seed of 0 from giving zero: seed 3
    // multiplies the constant by 10, seed 0 by 1.
    Dice dice{
        (unsigned long long)(ToInt(own * own) + 1ll) * 0x9E3779B97F4A7C15ull};    // small seeds must differ in their first draw
    return (*_randoms)[key] = dice.Roll(min, max);
}

/// The counts of both kinds of settings.
static bool AreCountsValid(const char* owner, int minCount, int maxCount) {
    if (minCount >= 0 && maxCount >= minCount) return true;
    LogWarning("{0}: 数量配置无效 - minCount:{1}, maxCount:{2}", owner, minCount, maxCount);
    return false;
}
bool BaseRandomPrefabs::ValidateConfig() const {
    if (prefabs.IsEmpty()) return LogWarning("BaseRandomPrefabs: 预制列表为空"), false;
    return AreCountsValid("BaseRandomPrefabs", minCount, maxCount);
}
bool RandomPrefabsConfig::ValidateConfig() const {
    if (prefabPathList.IsEmpty()) return LogWarning("RandomPrefabsConfig: 预制路径列表为空"), false;
    if (prefabPathList.Contains("")) return LogWarning("RandomPrefabsConfig: 存在空的预制路径"), false;
    return AreCountsValid("RandomPrefabsConfig", minCount, maxCount);
}
void RandomPrefabsConfig::Clear() { *this = RandomPrefabsConfig(); }

Ref<Entity> RandomPrefabs::GetTargetParent(const Ref<Entity>& fallback) {
    // The fallback is remembered, so the warning comes once and later calls use the same parent.
    if (!parent && fallback) {
        parent = fallback;
        LogWarning("RandomPrefabs: parent为空，使用checkParent作为父级 - {0}", fallback->Path());
    }
    return parent;
}
void RandomPrefabs::Show(const Ref<Entity>& fallback) {
    if (isShowing) return;
    // Set before anything is made: even a roll of zero counts as shown.
    isShowing = true;
    const string place = fallback ? fallback->Path() : "";
    for (int i = prefabs.IsEmpty() ? 0 : Random(minCount, maxCount); i > 0; --i) {
        const auto target = GetTargetParent(fallback);
        const auto prefab = ListEx::GetRandom(prefabs);
        if (!target) LogError("RandomPrefabs: 无法获取有效的父级Transform - {0}", place);
        else if (!prefab) LogError("RandomPrefabs: 预制为空 - {0}", place);
        else {
            auto made = _instantiateList.Add(Instantiate(prefab, target));
            // With a randomSize of 1 the thing lands between -1 and 1 around the middle of its
            // parent.
            made->localPosition.x = Random(-randomSize.x, randomSize.x);
            made->localPosition.y = Random(-randomSize.y, randomSize.y);
            made->localPosition.z = 0;
            made->localRotation = Vector3(0);
            made->localScale = Vector3(1);
        }
    }
}
void RandomPrefabs::Clear() {
    if (isShowing) ListEx::ClearAndDestroySceneObjects(_instantiateList);
    isShowing = false;
}
