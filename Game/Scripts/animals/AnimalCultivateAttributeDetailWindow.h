/*
 * Declares the window for one attribute: the parameter says which attribute of which animal, the
 * control fills the panels from it, and the window type itself adds just the rules for opening and
 * closing.
 */
#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"

struct AnimData;
struct AnimalCultivateAttributeUI;
struct LocalizationLabel;
// Naming the underlying type makes the enum complete here, so the parameter can hold it by value
// without including its definition.
enum class AnimalAttributeType : int;

struct AnimalCultivateAttributeDetailUIParam : Object, IUIParam {
    AnimalAttributeType attributeType{};
    Ref<AnimData> animData;    // none: he has not moved in yet
    string unitId;
};
struct AnimalCultivateAttributeDetailUIControl : BaseObject, ModuleControl {
    void Open(Ref<AnimalCultivateAttributeDetailUIParam> shown);
    Ref<LocalizationLabel> headerLabel, comprehensiveLabel;
    Ref<Entity> threeAttributesPanel, produceDetailLabel, vitalityDetailLabel;
    Ref<AnimalCultivateAttributeUI> powerUI, speedUI, skillUI;
    Ref<AnimalCultivateAttributeDetailUIParam> param;
};
/// What one of a friend's numbers means, and what it is made of.
struct AnimalCultivateAttributeDetailWindow
    : WindowOf<AnimalCultivateAttributeDetailWindow, AnimalCultivateAttributeDetailUIControl,
          AnimalCultivateAttributeDetailUIParam> {
    bool NeedsParam() const override { return true; }
    bool CloseIfTouchOutside() const override { return true; }
};
