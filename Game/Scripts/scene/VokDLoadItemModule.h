#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

/// Stands in a scene for something heavy, DLoad/PATH, which comes when its turn is.
struct VokDLoadItem : BaseObject, ModuleControl {
    void OnAwake() override;
    void LoadToScene();
    string prefabPath;
};

/// Lets a scene open at once: what waits in it comes one in each frame, in the order in which it asked.
struct VokDLoadItemModule : BaseObject {
    void MarkNeedLoader(const Ref<VokDLoadItem>& item);
    void CheckStartLoad();
private:
    List<Ref<VokDLoadItem>> _NeedLoaders;
    bool isLoading = false;    // one has come in this frame
};
