#pragma once
#include "progress/tutorial/SubTutorial.h"

struct FishingTutorialVO;

/// Where the lessons of the fishing windows keep their steps.
NAMES(FishingTutorialStateId, FishingTutorial, Tutorial_Fishing_FirstPlay, Tutorial_Fishing_ClickHook, Tutorial_Fishing_Roll,
    Tutorial_Fishing_Check_Rod, Tutorial_Fishing_Equip, Tutorial_Fishing_Check_Bait, Tutorial_Fishing_Quest,
    Tutorial_Fishing_Check_Slot, Tutorial_Fishing_Check_Temp, Tutorial_Fishing_Check_Line, Tutorial_Fishing_Check_Ship,
    Tutorial_Fishing_Check_Aquarium);
NAMES(FishingTutorialItemId, (TakeupProp, "8201"), (RoughRod, "8002"), (RoughLine, "8101"));

/// A hint inside a window: seen as long as its lesson is at its step. It shows a copy of the control that is meant,
/// over a panel that blocks the rest.
struct TutorialStateTips : BaseObject, ModuleControl {
    void OnEnable() override;
    void OnDisable() override;
    void UpdateIndex();
    void UpdateShow();
    void InitOnCreate();
    void SetHasShowed() { hasShowed = true; }
    void OnClickEnd();
    static bool TakeBack();    // the back key ends the hint on the screen

    TutorialType type = TutorialType::BtnWithDesc;
    string stateKey, stepName;    // its lesson and step in the table FishingTutorial
    Ref<Image> avatar;
    string avatarId;
    Ref<Entity> activeChild, activeTarget;    // the hint, and what is seen together with it
    Ref<Entity> highLightTarget;              // the control that is meant
    Ref<LocalizationLabel> description;
    bool isShowNext = true;    // its end leads to the next step
    Ref<Entity> descParent, highlightParent, forbidPanel;
    EventList<> onClickEnd;
    bool forShow = false;    // the copy can't be pressed

    int activeIndex = 0, stateIndex = 0;
    bool hasShowed = false, isShowing = false, afterReading = false;
    float readingTime = 1;
private:
    void OnChangedStateDataHandle(string key, int step);
    void OnResetTutorial(string key);
    void InitHighlightTarget();
    void Show(bool isOn);
    Ref<FishingTutorialVO> Row() const;
    Routine EndByItself();
    RunningRoutine ending;
    Ref<Entity> highlightGo;
    Ref<Button> clickBtn;
};

/// All hints of a window, and a button that begins them anew.
struct TutorialUIControl : BaseObject, ModuleControl {
    void OnAwake() override;
    void OnEnable() override;
    void OnClickReset();
    List<int> GetActiveIndexes() const;
    string stateId;
    Ref<Button> resetBtn;
    List<Ref<TutorialStateTips>> childTutorials;
};
