#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"
#include "ui/EventList.h"

struct ActionPoint;
struct Button;
struct Image;
struct LocalizationLabel;
struct RectTransform;

ENUM(TutorialType, BtnWithDesc, ImgWithDesc, PageWindow);    // points at a button, at a picture, or opens a page of help
/// What ends a step: any touch, which does what it always does; only one on the button; or the window that is closed.
ENUM(GuideFinishType, Anywhere, Btns, CloseWindow);
ENUM(TutorialArrowType, Top, Bottom, Left, Right);    // at which side of its target the hand stands

/// Who says it, and what.
struct AvatarDescTutorialPanel : BaseObject {
    void FlipAvatar();    // he changes sides
    Ref<RectTransform> avatar;
    Ref<Entity> leftArrow, rightArrow, descPanel;
};

/// A step of a lesson as the player sees it: a hand at its target, and a friend who says what to do.
/// Templates stand in TutorialPrefabs/, named as their rows of the table Tutorial, which knows the rest.
struct SubTutorial : BaseObject, ModuleControl {
    virtual void OnInit() {}
    void OnAwake() override;
    void OnEnable() override;
    void LateUpdate() override;

    void Init(const Ref<RectTransform>& target, bool showAnchorImmediate, bool ignoresAnchor);
    void ResetArrowPos();
    void ReadRow();                             // what the table says, also before it is seen
    Ref<ActionPoint> GetActionPoint() const;    // an error when it should be there
    Ref<RectTransform> GetUIPointTransform() const;
    Ref<Button> GetButton() const;
    void UpdatePageWindow();

    string tutorialBaseId, tutorialId, description;
    TutorialType tutorialType = TutorialType::BtnWithDesc;
    int index = 0;
    string npcId;
    GuideFinishType guideFinishType = GuideFinishType::Anywhere;
    bool ignoreAnchor = false;             // it points at nothing
    Weak<RectTransform> anchor;            // its target
    Ref<RectTransform> anchorTransform;    // goes with the target
    Ref<AvatarDescTutorialPanel> avatarDescTutorialPanel;
    Ref<LocalizationLabel> descLabel;
    Ref<Image> avatar;
    Ref<Entity> arrow;
    string actionIdPoint;        // the ActionPoint on its target
    EventList<> onClickEvent;    // once its page is closed, or the lesson skipped
    bool showArrow = true;
    TutorialArrowType tutorialArrowType = TutorialArrowType::Top;
private:
    void UpdateHolder();
};
