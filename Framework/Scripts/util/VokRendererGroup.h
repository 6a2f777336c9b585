#pragma once
#include "graphics/Renderer.h"
#include "ui/BaseObject.h"

struct SkeletonAnimation;

/// One opacity, colour and place in the drawing order for all pictures and figures below an object.
struct VokRendererGroup : BaseObject {
    void OnAwake() override;
    void CheckRenders();    // looks anew for what is below it
    float Alpha() const;    // of the first one
    void SetAlpha(float alpha) {
        _alpha = alpha;
        UpdateAlpha();
    }
    float TweenDeltaAlpha() const { return _TweenDeltaAlpha; }
    void TweenDeltaAlpha(float value) {
        _TweenDeltaAlpha = value;
        UpdateAlpha();
    }
    float LayersAlpha() const { return _layersAlpha; }
    void LayersAlpha(float value) {
        _layersAlpha = value;
        UpdateAlpha();
    }
    float CalculationAlpha() const { return _alpha * _TweenDeltaAlpha * _layersAlpha; }
    void UpdateAlpha();
    bool IsVisible() const {
        return rendererList.IsEmpty() || rendererList.Any([](auto& one) { return one && one->IsVisible(); });
    }
    static Color GetColor(const Ref<Renderer>& one);
    static Color GetColor(const Ref<SkeletonAnimation>& figure);
    void SetColour(Color value);
    static void SetColour(const Ref<Renderer>& one, Color value);
    static void SetColour(const Ref<SkeletonAnimation>& figure, Color value);
    void SetSortingLayer(SortingLayer layer) {
        for (auto& one : rendererList) one->sortingLayer = layer;
    }
    void SetSortingOrder(int order) {
        for (auto& one : rendererList) one->sortingOrder = order;
    }
    Bounds RenderBound() const;

    List<Ref<Renderer>> rendererList;
    List<Ref<SkeletonAnimation>> skeletonList;
    Color colour;
    bool LockRanderGroup = false, canCheckRenderer = true;    // off: it keeps what it has
private:
    float _alpha = 1, _TweenDeltaAlpha = 1, _layersAlpha = 1;
};
