/*
 * Declares the tips that float over buildings, built from two nested containers. The outer one
 * gives each building's data to a CombineSceneTipsUI, which in turn fills its own container with
 * one icon per finished recipe.
 */
#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"
#include "util/InstanceContainer.h"

struct Image;
struct TweenScale;
struct VokPlayTween;

/// A product that waits over its building.
struct CombineSceneTipsItem : BaseObject {
    void SetData(const string& combineId);
    void PlayTweenEffect(bool forward);
    Ref<Image> icon;
    // May be absent; PlayTweenEffect then does nothing.
    Ref<TweenScale> tweenScale;
};
struct PropIconUIContainer : InstanceContainer<CombineSceneTipsItem, string> {
    void OnSetData(Ref<CombineSceneTipsItem> item, string combineId) override { item->SetData(combineId); }
};
struct CombineSceneTipsData : Object {
    string buildingUId;
};

/// All finished products of a building. A tap takes them all.
struct CombineSceneTipsUI : BaseObject, ModuleControl {
    void SetData(const Ref<CombineSceneTipsData>& data);
    // Needs an earlier SetData with real data, because the building's uid is read from it.
    void OnClick();
    void PlayEffectReverse();
    Ref<CombineSceneTipsItem> product;    // the pattern
    Ref<Entity> products;
    Ref<VokPlayTween> tweenScale;
    // Each recipe once, in reverse order of the slots; the icons follow this order.
    List<string> combineIds;
private:
    PropIconUIContainer iconUIContainer;
    Ref<CombineSceneTipsData> combineData;
};
struct CombineSceneTipsContainer : InstanceContainer<CombineSceneTipsUI, Ref<CombineSceneTipsData>> {
    void OnSetData(Ref<CombineSceneTipsUI> item, Ref<CombineSceneTipsData> data) override { item->SetData(data); }
};
