#pragma once
#include "behaviour/BehaviorTree.h"

/// The base of all that the game's behaviour trees do: it runs until TaskSuccess or TaskFailure, called now or later.
struct BaseBDAction : BehaviorAction {
    virtual void OnActionStart() {}
    virtual TaskStatus OnActionUpdate() { return _taskStatus; }
    virtual void OnActionEnd() {}
    virtual string OnCheckNodeComment() const { return {}; }    // what it does, for messages

    TaskStatus Status() const { return _taskStatus; }
    void Status(TaskStatus value) { _taskStatus = value; }
    void TaskSuccess() { _taskStatus = TaskStatus::Success; }
    void TaskFailure() { _taskStatus = TaskStatus::Failure; }

    void OnStart() override;
    TaskStatus OnUpdate() override { return _taskStatus = OnActionUpdate(); }
    void OnEnd() override { OnActionEnd(); }
private:
    TaskStatus _taskStatus = TaskStatus::Inactive;
};

/// The base of all that they ask. Without an answer of its own it says yes.
struct BaseBDConditional : BehaviorCondition {
    virtual bool AutoSuccess() const { return true; }    // off: it waits for its answer
    virtual void OnActionStart() {}
    virtual TaskStatus OnActionUpdate() { return taskStatus; }
    virtual void OnActionEnd() {}

    TaskStatus Status() const { return taskStatus; }
    void Status(TaskStatus value) { taskStatus = value; }
    void TaskSuccess() { taskStatus = TaskStatus::Success; }
    void TaskFailure() { taskStatus = TaskStatus::Failure; }

    void OnStart() override;
    TaskStatus OnUpdate() override { return OnActionUpdate(); }
    void OnEnd() override { OnActionEnd(); }
private:
    TaskStatus taskStatus = TaskStatus::Inactive;
};
