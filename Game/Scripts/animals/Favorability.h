#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct Image;
struct LocalizationLabel;

/// A heart that fills.
struct FavorabilityItem : BaseObject {
    void Activation(float fill);
    void Disable() { Activation(0); }
    Ref<Image> icon;
};
/// How much a friend likes the player: hearts, and a word for it.
struct Favorability : BaseObject, ModuleControl {
    void UpdateFavorability(float level);    // a heart for each whole one
    void UpdateFavorability(const string& npcId);
    Ref<LocalizationLabel> state;
    List<Ref<FavorabilityItem>> favorability;
};
