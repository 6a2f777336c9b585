#pragma once
#include "ui/BaseObject.h"
#include "util/InstanceContainer.h"

/// One place of a grid; its class shows it as its place wants.
struct GridUIElementsItem : BaseObject {
    virtual void SetData(int index, int maxIndex, int referenceCount) {}
};
struct GridUIElementsContainer : InstanceContainer<GridUIElementsItem, int> {
    using InstanceContainer::OnSetData;
    void OnSetData(Ref<GridUIElementsItem> item, int count, int index) override { item->SetData(index, Count() - 1, count); }
};
/// Two rows of places that connect so many things.
struct GridUIElements : BaseObject {
    void Build(int count);
    int rawCount = 2, columnCount = 0;
    GridUIElementsContainer container;
};
