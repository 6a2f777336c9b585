#pragma once
#include "flow/ActionObject.h"

ENUM(ActionObjectType, None, SetItem, MoveToPoint, UnitPlayAnimation, Dialogue, StoryMode, ScenePerformance, PlayDynamicComics,
    StartTaskEvent, ScreenEffect, PlayTextCG, SetUnlock, CompleteAllProduction, UnlockAnimal, EveningPartyPerformance, OpenWindow,
    SetTimeLock, ShakeScreen, AddSleepScenePerformance, ChangeState, InteractWithBuilding, AddBuildingToScene, ActionShowTutorial,
    ActionJumpToBuilding, ActionOpenTutorialPageWindow, ShowAnnouncementWindow, ShowDialogueCGWindow);

/// Makes the action of a type from its values, as a record has them.
struct BehaviorContentData_CheckNewType {
    static Ref<ActionObject> CreateData(
        ActionObjectType type, const List<string>& values);    // none for a type that nothing does
    static ActionObjectType GetDataType(const Ref<ActionObject>& action);
};

/// "StartTaskEvent#M101": one story action. Tables hold lists of them.
struct BehaviorContentData : BaseKeyData {
    void OnInit(const List<string>& texts) override;
    void OnWrite() override;
    void CreateNewData(const List<string>& values);
    void StartAct(const ActionCallback& callback = {});
    /// The task, unlock, animal or performance that it is about.
    string Subject() const { return action ? action->GetString(0) : string(); }
    ::ActionObjectType actionObjectType = ::ActionObjectType::None;
    Ref<ActionObject> action;
};
