/*
 * Declares the dropdown, its rows and the layout that measures them. Callers fill optionsList,
 * listen to onChangedValue and read value; the dropdown makes a row for each option when it opens,
 * and a tapped row hands its id back to SelectOption. Options changed while the panel is open
 * appear at the next opening.
 */
#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct AutoSizeLayoutDropdown;
struct Canvas;
struct Group;
struct LocalizationLabel;
struct OptionScript;
struct RectTransform;

struct AdvancedOption {
    int index = 0;
    string nameText;
};
// The values serve as bits: Shrinking is 1, Fading is 2, and ShrinkingAndFading is 3, which holds
// both. A new kind or another order must keep to this, as Shrinks and Fades test the bits.
ENUM(AnimationDropdownTypes, None, Shrinking, Fading, ShrinkingAndFading);

/// A choice of texts that unfolds from a button, over everything else.
struct AdvancedDropdown : BaseObject, ModuleControl {
    void SetDefaultText();
    // The index is the count before adding, so the first option gets 0.
    void AddOptions(const string& text) { optionsList.Add({optionsList.Count(), text}); }
    void AddOptions(const List<string>& texts) {
        for (auto& text : texts) AddOptions(text);
    }
    // Leaves value and the shown text as they were; SetDefaultText resets those.
    void DeleteAllOptions() { optionsList.Clear(); }
    void ChangeState();    // its button
    void OpenOptions();
    void CloseOptions();
    void SelectOption(int id);
    void SetTargetTextOrder(const string& suffix);
    bool IsOpened() const { return isOpened; }
    void OnAwake() override;
    void OnStart() override;
    void OnDisable() override;
    void Update() override;

    Ref<LocalizationLabel> targetText;
    Ref<Entity> blockerPrefab;    // catches touches beside the open panel
    Ref<RectTransform> optionsObject, optionsContent;
    AnimationDropdownTypes dropdownAnimationType = AnimationDropdownTypes::Shrinking;
    List<AdvancedOption> optionsList;
    // Place of the choice in optionsList, -1 for none.
    int value = -1;
    // Fading is in ratio per second, so 4 takes a quarter of a second; shrinking is also
    // multiplied by curveShrinking.
    float speedOfShrinking = 70, speedOfFading = 4;
    float maximumDropdownHeight = 350;
    Ref<AutoSizeLayoutDropdown> optionsDropdown;
    Curve curveShrinking;
    string defaultText;
    Ref<Canvas> backCanvasSorting, optionsCanvasSorting;
    Action<> onChangedValue;
private:
    bool Shrinks() const { return (int(dropdownAnimationType) & 1) != 0; }
    bool Fades() const { return (int(dropdownAnimationType) & 2) != 0; }
    bool IsBusy() const;
    bool IsMoved() const;
    void SetHeight(float height);
    void Lift(bool isOn);
    void Closed();
    void ClearSpawned();
    Routine WaitForSeveralFrames();
    Ref<Entity> firstObj, currentBlocker;
    List<Ref<OptionScript>> spawnedList;
    Ref<Group> optionCanvasGroup;
    // Both ratios run from 0 to 1 between start and target, in either direction.
    float targetPos = 0, targetFade = 0, startPos = 0, startFade = 0, ratioShrinking = 0, ratioFading = 1;
    bool isOpened = false;
};

struct OptionScript : BaseObject, ModuleControl {
    void InitOption(Ref<AdvancedDropdown> owner, int place, const string& name);
    void SetSelectState(bool isSelected);
    void ClickSelf();
    Weak<AdvancedDropdown> mainScript;
    int id = 0;
    string text;
    Ref<LocalizationLabel> targetText;
    Color originalTextColor, selectedTextColor;
    Ref<Entity> selector;    // seen while it is the chosen one
};

/// Stacks its children and becomes as high as they are.
struct AutoSizeLayoutDropdown : Component {
    void UpdateAllRect();
    void Update() override { UpdateAllRect(); }
    // Children keep their positions, but their heights still count and their pivots are still set.
    bool dontTouchChildrenRect = false;
    float topPad = 0, bottomPad = 0, spacing = 0;
    bool isHaveMaxSize = false;
    float maxSize = 0;
};
