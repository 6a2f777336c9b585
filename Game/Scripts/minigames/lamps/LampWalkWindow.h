#pragma once
#include "modules/ModuleControl.h"
#include "ui/BubbleTips.h"
#include "ui/WindowOf.h"

struct GameF0A;
struct Image;
struct ItemCount;
struct ItemListF0A;
struct LampWalkVO;
struct LocalizationLabel;
struct RewardSelectUI;
struct SkeletonGraphic;
struct TaskGuideUI;

/// Tonight's board, and those of earlier evenings.
struct LampWalkUIControl : BaseObject, ModuleControl {
    void OnEnable() override;
    void Update() override;
    void Open();
    void ShowEarlier() { ShowWalk(place - 1); }
    void ShowLater() { ShowWalk(place + 1); }
    void OnClickAgain();
    void CloseWindow();

    Ref<GameF0A> game;
    Ref<ItemListF0A> grid;
    Ref<Entity> middle, walker, earlier, later, confetti, wonShow;
    Ref<LocalizationLabel> nightLabel, walkName, wordsLabel, litLabel;
    Ref<Image> litBar;
    Ref<RewardSelectUI> rewardList;
    Ref<SkeletonGraphic> owl;
    Ref<TaskGuideUI> guide;    // the hand for somebody who rests at his first board
private:
    void ShowWalk(int index);
    void ShowWaysOn();
    void OnLineChanged();
    void ShowNextLamp();
    Routine Celebrate(List<Ref<ItemCount>> reward);
    Ref<LampWalkVO> walk;
    int place = 0, litCount = 0;
    double restsSince = 0;
};
struct LampWalkWindow : WindowOf<LampWalkWindow, LampWalkUIControl> {};

/// Over the lamp nearest to the well, from dusk on, as long as tonight's board is dark.
struct LampWalkTipUI : StaticBubbleTip {
    void OnEnable() override;
    bool UpdateIsActive() override;
    void OnClick() override;
};
