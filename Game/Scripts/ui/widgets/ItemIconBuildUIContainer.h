#pragma once
#include "ui/widgets/BaseUIComponentEventTrigger.h"

struct Image;
struct Sprite;

/// A simple icon of a row.
struct ItemIconBuildUIContainerItem : BaseUIComponentEventTrigger {
    void OnEnable() override {}    // it only shows
    void SetActive(bool isActive) { entity->SetActive(isActive); }
    void InitTemplate(const Ref<Image>& background, const Ref<Image>& picture) {
        bg = background;
        icon = picture;
    }
    void SetIcon(const Ref<Sprite>& sprite);
    void SetBgColor(Color color);
    void SetIconColor(Color color);
    Ref<Image> bg, icon;
};

/// Stars, small items: so many icons, side by side.
struct ItemIconBuildUIContainer : BaseObject {
    void Build(int count);    // those that stay keep their look
    const List<Ref<ItemIconBuildUIContainerItem>>& GetActiveTargets() const { return activeTargets; }
    void SetIcon(int index, const Ref<Sprite>& sprite) {
        if (auto one = At(index)) one->SetIcon(sprite);
    }
    void SetBgColor(int index, Color color) {
        if (auto one = At(index)) one->SetBgColor(color);
    }
    void SetIconColor(int index, Color color) {
        if (auto one = At(index)) one->SetIconColor(color);
    }
    void Clear();
    void OnAwake() override;
    Ref<ItemIconBuildUIContainerItem> pattern;    // made when the template has none
    List<Ref<ItemIconBuildUIContainerItem>> activeTargets;
private:
    Ref<ItemIconBuildUIContainerItem> At(int index) const {
        return index >= 0 && index < activeTargets.Count() ? activeTargets[index] : nullptr;
    }
    void CheckPattern();
};
