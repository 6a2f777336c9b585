/*
 * Declares the favorability window, its content and the scrolling list of friends inside it. Each
 * list entry carries one AnimData, from which its item draws name, icon and favorability.
 */
#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/PlaySelectItemUI.h"
#include "ui/lists/ScrollSelectUIAT.h"

// Forward declarations are enough for the Ref members here; the .cpp includes the headers it needs
// to use them.
struct AnimData;
struct Favorability;
struct Image;
struct LocalizationLabel;

struct AnimFavorabilitySelectData : SelectItemData {
    Ref<AnimData> animData;
};
struct AnimFavorabilitySelectItem : PlaySelectItemUIAT<AnimFavorabilitySelectData> {
    void OnLoadData() override;
    void OnClick() override;
    Ref<Favorability> favorability;
};
struct AnimFavorabilitySelectUI : ScrollSelectUIAT<AnimFavorabilitySelectItem, AnimFavorabilitySelectData> {};

struct AnimalFavorabilityInfoUI : BaseObject, ModuleControl {
    void Open();
    Ref<LocalizationLabel> FavorabilityLevel, expBuffLaber, coinBuffLaber, orderBuffLaber, levelTipLaber, nextLevelCountLaber;
    Ref<Image> nextLevelProcess;
    Ref<AnimFavorabilitySelectUI> animFavorabilitySelectUI;
};
/// How much all friends together like the player, and what that brings for orders.
struct AnimalFavorabilityWindow : WindowOf<AnimalFavorabilityWindow, AnimalFavorabilityInfoUI> {
    // Closing goes without the tween.
    bool UnUseCloseTween() const override { return true; }
};
