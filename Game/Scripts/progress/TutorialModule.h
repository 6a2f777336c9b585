#pragma once
#include "events/EventCenter.h"
#include "modules/BaseModule.h"

struct TutorialResetVO;
struct TutorialVO;

/// A lesson has gone on to its next step.
struct TutorialValue : Object {
    string tutorialId;
    int index = 0;
    string triggerType;
};
struct TutorialEventName {
    static constexpr Event<string> OnResetTutorial = "OnResetTutorial", OpenWindow = "OpenWindow",
                                   TutorialChanged = "TutorialChanged";
    static constexpr Event<Ref<TutorialValue>> ShowTutorial = "ShowTutorial";
};

/// Lessons that other features begin or push on.
NAMES(TutorialId, Tutorial_Sport_QTE, Tutorial_Fishing_FirstPlay, Tutorial_Fishing_GetFirst, Tutorial_Fishing_BuyShip,
    Tutorial_Fishing_AnimalHelp, Tutorial_Gacha, Tutorial_Deliver, Tutorial_Order);
/// What a step may wait for.
NAMES(TutorialTrigger_Fishing, None, OnCGEnd, OnHookFish);
ENUM(FishingTutorialDelayIndex, PressFishing, MoreFish, CheckAttachment, CheckRodLine, OnHookedShark, OnBuyFirstRod);

/// How far the player is in each lesson, and which pages of help he has seen. All of it stands in the states of
/// ObjectStateModule:
/// 0 a lesson has not begun, up to its last step it goes on, beyond that it is over. Who shows it: TutorialController.
struct TutorialModule : BaseModule {
    void Init();    // after signing in: what was broken off begins anew
    void OnPlayerLeft() override;

    int GetTutorialIndex(const string& tutorialId) const;
    int GetRunningStep(const string& stateId) const { return GetTutorialIndex(stateId); }
    bool IsFirstStartTutorial(const string& stateId) const { return GetTutorialIndex(stateId) == 0; }
    int GetTutorialMaxIndex(const string& tutorialId) const;
    bool CheckIsInTutorial(const string& tutorialId) const;
    bool CheckIsFinished(const string& tutorialId) const {
        return GetTutorialIndex(tutorialId) > GetTutorialMaxIndex(tutorialId);
    }
    bool IsInTutorial(const string& tutorialId) const;
    bool IsInTutorial() const;    // in any
    Ref<TutorialVO> GetRunningTutorialByBaseId(const string& baseId) const;
    Ref<TutorialVO> GetTutorialVO(const string& id) const;
    Ref<TutorialResetVO> GetTutorialResetVO(const string& id) const;
    bool CheckIsResetOnBroken(const string& id) const;
    bool CheckIsNeedReset(const string& id) const { return CheckIsInTutorial(id) && CheckIsResetOnBroken(id); }
    bool CheckNeedToShow(const string& id) const;
    List<string> GetSubTutorialIds(const string& baseId) const;
    List<string> GetRunningTutorials() const;    // those that somebody waits for
    bool GetIsFirstUnlock(const string& tutorialId, bool usePrefix = true) const;

    void StartTutorial(const string& tutorialId);    // from its first step on, when nothing else is going on
    void ResumeWaiting();                            // those whose turn had not come when the game was quit
    void EnterTutorial(const string& tutorialId, const Action<>& onFinished = {});    // only one that has not begun
    void StartTutorialIfFirstUnlock(const string& tutorialId, const Action<>& onEnd = {}, bool callBackOnFinished = false);
    /// One step on. Who waits for the end hears of it if he has set callBackOnFinished, or when the lesson is skipped.
    void ShowTutorial(
        const string& tutorialId, bool reset = false, const Action<>& onFinished = {}, bool callBackOnFinished = false);
    void TriggerTutorial(
        const string& tutorialBaseId, const string& trigger = {});    // one step on, if the next one waits for this
    void SkipTutorial(const string& tutorialId);
    void ResetTutorial(const string& stateId);
    /// A lesson that stops the clock does so only as long as it is on the screen.
    void SetOnScreen(const string& tutorialId, bool isSeen);
    bool IsTeaching() const { return !onScreen.IsEmpty(); }    // one is on the screen
    void CheckNeedPauseTime(const string& tutorialId, bool recover = false);

    // Lessons whose hints their own windows show: table FishingTutorial
    void ShowNextTutorial(const string& stateId, int activeIndex);
    void EnterNextTutorial(const string& stateId);
    void ShowNextTutorials(const string& stateId, const List<int>& activeIndexes);
    bool CheckIsRunningDelayStep(const string& stateId, int delayIndex) const;
    void RunningDelayStep(const string& stateId, int delayIndex);
    void LockButtons(const string& stateId);

    // Pages of help
    static constexpr const char* PageWindowPrefix = "TutorialPage_";
    static constexpr const char* FirstUnlockPrefix = "TutorialFirstUnlock_";
    bool IsPageWindowUnlocked(const string& pageWindowId) const;
    void UnlockPageWindow(const string& pageWindowId);
    void OpenTutorialPageWindow(const string& pageWindowId, const Action<>& onClose = {}, const Action<>& onShow = {});
    void OpenTutorialPageSummaryWindow(
        const List<string>& pageWindowIds, const Action<>& onClose = {}, const Action<>& onShow = {});
    void OpenWindowInTutorial(const string& tutorialId, const string& pageWindowId,
        const Action<>& onClickEvent = {});    // the lesson goes on when it is closed
    void CheckPageWindowOnFirstUnlock(
        const string& pageWindowId, bool usePrefix, const Action<>& onFirstUnlock = {}, const Action<>& onClose = {});

    Ref<EventCenter> TutorialEvent = New<EventCenter>();
private:
    void ShowNextTutorialDirectly(const string& tutorialId);
    void AddTutorialIdState(const string& tutorialId);
    void CheckUnlockBtn(const string& tutorialId);
    void OnTutorialShowFinished(const string& tutorialId);
    void OnTutorialFinishedPostEvent(const string& tutorialId);
    void UnlockButtonsOf(const string& stateId, int stepIndex);

    Dictionary<string, Action<>> onTutorialFinishedMap;
    List<string> onScreen, awaited;
    bool hasPaused = false;
};
