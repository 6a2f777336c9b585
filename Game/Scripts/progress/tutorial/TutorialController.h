#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseActiveEffectUI.h"

struct SubTutorial;
struct TutorialSceneToUIMask;
struct TutorialValue;
struct UIGuideMask;

/// Where a step of the lesson points.
struct TutorialIdAnchorMap : BaseObject {
    string tutorialId;            // the step; empty: all
    Ref<RectTransform> anchor;    // none: something of the scene
    Ref<TutorialSceneToUIMask> sceneToUIMask;
};

/// Shows one lesson over the view or window that it belongs to, as long as the player is at one of its steps.
struct TutorialController : BaseActiveEffectUI, ModuleControl {
    void OnEnable() override;
    void OnDisable() override;
    void Update() override;
    bool OnUpdateIsActive(bool isActive) override;
    void OnShow() override;
    void OnClose() override;
    void OnClickSKip();
    void Skip();
    void CheckClick();    // a touch has ended the step

    string tutorialId;
    bool autoStartOnActived = false;     // it goes on here, wherever the player was before
    Ref<Entity> subTutorialTransform;    // the steps stand below it
    Ref<UIGuideMask> uiGuideMask;
    Ref<Entity> skipBtn;
    List<string> effectiveNames;    // the steps that are shown here; none: all
    string learntWith, learntBy;    // whoever has such a building, or has done that task, needs no lesson
private:
    void OnShowTutorial(Ref<TutorialValue> value);
    void OnOpenWindow(string pageId);
    bool IsItsTurn();
    bool IsCalm();
    bool HasTarget();    // what it is about stands on the island
    bool IsLearnt() const;
    void OnOtherLesson();
    void CheckAndAutoStartTutorial();
    void InitSteps();
    void ShowStep();
    Ref<RectTransform> GetTutorialAnchor(const Ref<SubTutorial>& step);
    Ref<TutorialIdAnchorMap> MapOf(const SubTutorial& step) const;
    List<Ref<SubTutorial>> ShowingTutorials() const;
    Ref<SubTutorial> CurrentStep();
    Ref<SubTutorial> currentTutorial;
    bool isAsking = false, isPutAway = false;     // whether to skip; until the lesson goes on
    bool isNew = false;                           // its step has not been seen yet
    bool isWanting = false, hadWindow = false;    // to be seen, as soon as it is calm
    double waitsSince = 0, busyAt = -1;
};
