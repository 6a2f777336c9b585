#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct DialogueData;
struct GameSelectUI;
struct PlayTextUI;
struct SceneUnit;
struct VokPlayTween;

ENUM(ButtonType, none = 0, confirm = 1, back = 2);

/// A control that keys and pads steer, too.
struct BaseUIControlObject : BaseObject {
    virtual void OnShowIng(const Ref<DialogueData>& dialogue, const Action<>& closed) {}
    virtual void OnClosed() {}
    virtual void OnClosing() {}
    virtual void OnButtonDownHandle(ButtonType buttonType) {}
    virtual void OnAxisMoveHandle(bool left, bool right, bool up, bool down) {}
};

/// Leads through a talk: types each line, points at who speaks, waits for what the line sets off, and asks when there
/// are answers.
struct BaseTextSceneModule : BaseUIControlObject, ModuleControl {
    /// Begins a talk, or adds one to the end of that which goes on. All who wait hear of the end together.
    void OnShowIng(const Ref<DialogueData>& dialogue, const Action<>& closed) override;
    void OnClosing() override;
    void OnButtonDownHandle(ButtonType buttonType) override;
    void OnAxisMoveHandle(bool left, bool right, bool up, bool down) override;
    void Update() override;
    virtual void OnSetToTargetPoint(Vector3 point) {}
    virtual void OnStartShowTextHandle() {}
    virtual void OnPlayEnd();

    void StartDialogue();       // the next step, unless an answer is awaited
    void OnClickPlayText();     // a tap anywhere
    void SetDialogueToEnd();    // skips all that is left
    virtual void SetToDefaultPoint();
    /// What nobody has read yet: the window closes under the talk. The line that stands there comes again, without
    /// doing its deeds twice.
    Ref<DialogueData> TakeUnread(Action<>& closed);
    bool IsDialogueEnd() const;
    bool IsCanNextDialogue() const;
    const Ref<DialogueData>& Dialogue() const { return dialogueData; }

    Ref<PlayTextUI> textUI;
    Ref<Entity> setPointToTarget, defaultSetPoint;    // the marker at the speaker, and where it rests
    Ref<Entity> arrow;
    Ref<VokPlayTween> startPlayTween;
    Ref<GameSelectUI> selectDataUI;    // the answers
    double deafUntil = 0;              // to touches that were meant for the island

protected:
    Ref<DialogueData> dialogueData;    // the line on show; once it is typed, the next one
    Ref<DialogueData> lineOnShow;      // until the player goes on
    string followedUnitId;             // who speaks: he may walk on, or into his shop
    bool isJump = false;               // developers race through it
private:
    void ShowText();
    void StartShowText(const Ref<DialogueData>& dialogue);
    void DoBehaviors(const Ref<DialogueData>& dialogue);
    void CheckToPoint(const Ref<DialogueData>& dialogue);
    void LookAt(Vector3 place);
    void PointAtAll();
    Ref<SceneUnit> Speaker(const string& unitId, const string& expectedId);
    Ref<SceneUnit> NextPartyAnimal();
    void PlayLinkAnimation(const Ref<SceneUnit>& unit, const Ref<DialogueData>& dialogue);
    void SetToTargetPoint();
    void PlayEnd();
    void ShowAnswers(const List<string>& texts);
    void OnAnswered(int index);
    void DialogueEnd();
    void CheckJump();
    bool IsAsking() const;
    bool IsWaiting() const { return needWaitBehaviorContent || needWaitLinkAnimation; }

    Action<> closeAct;
    double lastOpenSelectTime = 0;
    List<string> eveningPartyTalkedAnimals, eveningPartyAnimals, dialogueSceneUnitIds;
    bool needWaitBehaviorContent = false, needWaitLinkAnimation = false, needUpdateToSetPoint = false;
    Vector3 UpdateToSetPoint{0};
    optional<double> lookTime;
    optional<Vector3> lookedAt;    // where the player was before he was shown who speaks
};
