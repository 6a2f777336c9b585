/*
 * Pairs an icon with a number, and gives a container that passes each record to its entry through
 * OnSetData, so that a list of records fills a row.
 */
#pragma once
#include "config/KeyRecords.h"
#include "ui/BaseObject.h"
#include "util/InstanceContainer.h"

struct Image;
struct LocalizationLabel;

/// An item with its count.
struct ItemCountUI : BaseObject {
    void SetData(const Ref<ItemCount>& item);
    Ref<Image> iconImage;
    Ref<LocalizationLabel> countText;
};
struct ItemCountContainerUI : InstanceContainer<ItemCountUI, Ref<ItemCount>> {
    using InstanceContainer::OnSetData;
    void OnSetData(Ref<ItemCountUI> item, Ref<ItemCount> data, int index) override { item->SetData(data); }
};
