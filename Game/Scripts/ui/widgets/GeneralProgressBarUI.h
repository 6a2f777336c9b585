#pragma once
#include "ui/BaseObject.h"

struct Image;
struct Layout;
struct RectTransform;

/// A bar behind a row or column of nodes. They stand evenly, whatever their values, so it fills each stretch by itself.
struct GeneralProgressBarUI : BaseObject {
    void BuildBar() { BuildBar(valueList, currentValue); }
    void BuildBar(const List<int>& values, int current);
    void SetFirstNodeRatio();
    static float CalculateFillAmount(const List<int>& values, int current, float firstNodeRatio);
    Ref<Image> bar;
    List<int> valueList;
    int currentValue = 0;
    Ref<Layout> layout;
    Ref<RectTransform> nodePrefab;
    float firstNodeWeight = 1;    // the way to the first node, compared with the others
};
