#pragma once
#include "ui/BaseObject.h"
#include "ui/layout/VokWrapContent.h"
#include "ui/widgets/ItemSelectUI.h"

/// The gallery's page of tools: what the framework has ready for windows to come.
struct GalleryTools : BaseObject {
    void OnAwake() override;
    void OnStart() override;
    void NextItem();    // through both rows, as if they were one
    Ref<GameSelectUIGroup> rows;
    Ref<VokWrapContent> strip;
};
