#pragma once
#include "ui/BaseObject.h"
#include "util/InstanceContainer.h"

struct BuildImageColorItem : BaseObject {
    void SetData(Color color);
};
struct BuildImageColorContainer : InstanceContainer<BuildImageColorItem, Color> {
    using InstanceContainer::OnSetData;
    void OnSetData(Ref<BuildImageColorItem> item, Color color, int index) override { item->SetData(color); }
};
/// A row of pictures in the colours of a gradient.
struct BuildImageColor : BaseObject {
    virtual void BuildImage();
    void SetInitColor(const List<Color>& colors);    // none: those that were built last
    BuildImageColorContainer buildImageColorContainer;
    Gradient colorGrading;
    int buildCount = 10;
    bool remainCache = false;
private:
    List<Color> colorCache;
};
