/*
 * Declares the window for a friend's growth together with its request and its control. The static
 * Show functions turn the friend, the kind of growth and his earlier level into a parameter, from
 * which the control's Open chooses what to display.
 */
#pragma once
#include "animals/AnimalAttributeUI.h"

struct FriendFigure;
struct ItemIconBuildUIContainer;

// None is what a fresh parameter holds; Open then hides the level panel and shows no comparison.
ENUM(AnimalLevelUpType, None, Level, Star);

/// Who has grown, and from where. isAdvanced: not his level has risen, but its limit.
struct AnimalInfoLevelUpParam : Object, IUIParam {
    bool WaitsItsTurn() const override { return true; }
    AnimalLevelUpType levelUpType = AnimalLevelUpType::None;
    Ref<AnimData> animalData;
    // Read for levels and stages; a star is compared by star count instead.
    int lastLevel = 0;
    bool isAdvanced = false;
};

struct AnimalInfoLevelUpUIControl : BaseObject, ModuleControl {
    void Open(Ref<AnimalInfoLevelUpParam> param);
    void Close();

    Ref<LocalizationLabel> headerLabel, lastLevelValue, newLevelValue, levelTitleLabel, lastTalentDesc, newTalentDesc;
    Ref<AnimalAttributePointsSelectUI> selectUI;
    Ref<Entity> levelLabelPanel, levelUpTipArrow, talentDescPanel;
    Ref<ItemIconBuildUIContainer> beforeStars, newStarts;
    Color starColor, grayStarColor;
    Ref<ScrollView> lastScrollRect, newScrollRect;
    Ref<FriendFigure> animal;
private:
    using Change = std::tuple<AnimalAttributeType, float, float>;    // before, after
    void ShowChanges(const List<Change>& changes, bool isPercent = false);
    void ShowLevels(const string& header, const string& title, int before, int after);
    void ShowStar(const Ref<AnimData>& animal);
};

/// A friend has grown: by levels, to a new stage, or by a star.
struct AnimalInfoLevelUpWindow : WindowOf<AnimalInfoLevelUpWindow, AnimalInfoLevelUpUIControl, AnimalInfoLevelUpParam> {
    // The name passed in is ignored: the layout is found under the V2 name, which differs from
    // that of the type.
    static string PathOf(const string&) { return VokWindow::PathOf("AnimalInfoLevelUpWindowV2"); }
    // To be called once the level has risen, with the level he had before: from 4 to 7, pass 4,
    // and 7 is read from the friend.
    static void ShowLevel(const Ref<AnimData>& animal, int lastLevel) {
        ShowRise(AnimalLevelUpType::Level, animal, lastLevel, false);
    }
    static void ShowStage(const Ref<AnimData>& animal);
    static void ShowStar(const Ref<AnimData>& animal);
    bool UseDnyBlur() const override { return true; }
    bool IsGlobalDny() const override { return true; }
    bool NeedsParam() const override { return true; }
private:
    static void ShowRise(AnimalLevelUpType type, const Ref<AnimData>& animal, int lastLevel, bool isAdvanced);
};
