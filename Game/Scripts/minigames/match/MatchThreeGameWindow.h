/*
 * Puts a match-three round on the screen and hands the player's touches to it. Pointer events,
 * tool buttons and the back key come in through the public methods of the control. The round
 * answers with a list of beats, and the private routines show them. The window adds no fields: it
 * only sets how it opens and passes the back key on to its control.
 */
#pragma once
#include "minigames/match/MatchThreeGridData.h"
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"

struct Image;
struct LocalizationLabel;
struct MatchThreeEffectPool;
struct MatchThreeGameEndParamData;
struct MatchThreeGameInfo;
struct MatchThreeItem;
struct MatchThreeItemCreator;
struct MatchThreeRound;
struct MatchThreeToolItemSelectUI;
struct MatchThreeToolItemUI;
struct TutorialTipsBtn;

/// The walk that begins. Which one it is the module knows.
struct MatchThreeGameParam : Object, IUIParam {
    Ref<MatchThreeRound> round;
};

/// A walk on the board. The round is always further than what is seen: it is saved before it is shown.
struct MatchThreeGameUIControl : BaseObject, ModuleControl {
    void Open(Ref<MatchThreeGameParam> param);
    void OnEnable() override;
    void OnDisable() override;
    void Update() override;

    void OnPointerDown(Ref<MatchThreeItem> item);
    void OnPointerClick(Ref<MatchThreeItem> item);
    void OnPointerEnter(Ref<MatchThreeItem> from, Ref<MatchThreeItem> to);    // the finger draws it there

    void OnSelectToolItem(Ref<MatchThreeToolItemUI> item);
    void ClickBackSelectTool();
    void ClickBackBtn();
    void ClickTutorialTipsBtn();
    void ClickOpenExpeditionGoals();
    void OnSpeedUp();
    // True while the board is busy. Wait until it is false before comparing pieces with the round,
    // since until then they may still be on their way.
    bool IsRuning() const { return isRuning; }

    Ref<Entity> PassTip, SpeedUpTip, unPushTip, pushTip, mapOffsetParent, usingToolMask, targetBtn;
    Ref<MatchThreeItemCreator> itemCreator;
    Ref<MatchThreeGameInfo> gameInfo;
    Ref<MatchThreeToolItemSelectUI> toolItemSelectUI;
    Ref<MatchThreeEffectPool> effectPool;
    Ref<Image> usingToolIcon;
    Ref<LocalizationLabel> usingToolName, usingToolInfo;
    Ref<TutorialTipsBtn> tutorialTipsBtn;
    Ref<MatchThreeRound> round;

private:
    // These tools need one cell. ChangeGridPosition is left out because it needs two.
    bool IsClickTool() const {
        return usingToolType == MatchThreeToolType::RemoveOneGrid || usingToolType == MatchThreeToolType::RemoveCrossGrid;
    }
    // Left out, the second index is -1, -1, which lies on no board.
    bool UseToolItem(MatchIndex at, MatchIndex to = {});
    void Select(Ref<MatchThreeItem> item);
    void PlayTip();

    // What the round has done: MatchThreeGameWindow.Steps.cpp
    void Play();
    Routine PlaySteps();
    // The beat comes by value, so what is shown stays the same even if the round's list changes
    // meanwhile.
    Routine PlayStep(MatchThreeStep step, float pace);
    void Remove(const MatchThreeGridData& piece);
    Routine ShowPassTip();
    void ShowGameEnd();

    Ref<MatchThreeGameEndParamData> result;    // as soon as the walk is over
    Ref<MatchThreeItem> selectMoveItem;
    MatchThreeToolType usingToolType = MatchThreeToolType::None;
    double tipTime = 0;
    bool isRuning = false, isUsedDragTool = false, isPassed = false, isSpeedUp = false;
};

struct MatchThreeGameWindow : WindowOf<MatchThreeGameWindow, MatchThreeGameUIControl, MatchThreeGameParam> {
    bool NeedsParam() const override { return true; }
    bool IsCache() const override { return false; }
    bool IsUseTween() const override { return false; }
    bool IsUseBlur() const override { return false; }
    float ModalAlpha() const override { return 0; }
    bool CloseIfTouchOutside() const override { return false; }
    // The key goes the same way as the button: nothing while pieces fall, otherwise the pause.
    void OnBack() override { Control()->ClickBackBtn(); }
};
