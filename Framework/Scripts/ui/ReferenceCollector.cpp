/*
 * Resolves a key from the collector's own list, where a listed key counts even with an empty
 * target, and searches by name only for unlisted ones.
 */
#include "ui/ReferenceCollector.h"

DESCRIBE(ReferenceCollectorData, void, key, target);
DESCRIBE(ReferenceCollector, Component, (data));

Ref<Object> ReferenceCollector::GetObject(const string& key) const {
    for (auto& entry : data)
        if (entry.key == key) return entry.target;
    return entity->Find(key);
}
