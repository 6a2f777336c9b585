#pragma once
#include "ui/BaseObject.h"

/// Remembers of something that was placed where its template lies, what belongs to it, and how far its effects stand off.
struct AssetReferenceLoader : BaseObject {
    void SetAssetPath(const string& path) { assetPath = path; }
    Vector3 GetPEOffset() const { return needRecord ? peOffset : Vector3(0); }
    string assetPath;
    Ref<Entity> fbxRef, otherRef;
    Vector3 peOffset{0};
    bool needRecord = false;
};
