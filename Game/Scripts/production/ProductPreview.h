#pragma once
#include "ui/BaseObject.h"
#include "util/InstanceContainer.h"

struct Image;
struct Sprite;

/// What a building makes now, in small pictures. It is a value of the entry that stands for the building.
struct ProductPreviewData : Object {
    Ref<Sprite> sprite;
    bool isComplete = false;
};
struct ProductPreviewItemUI : BaseObject {
    void SetData(const Ref<ProductPreviewData>& data);
    Ref<Image> image;
    Ref<Entity> isCompleteActive;
};
struct ProductPreview : InstanceContainer<ProductPreviewItemUI, Ref<ProductPreviewData>> {
    using InstanceContainer::OnSetData;
    void OnSetData(Ref<ProductPreviewItemUI> item, Ref<ProductPreviewData> data) override { item->SetData(data); }
};
