#pragma once
#include "behaviour/SharedVariable.h"
#include "flow/BaseBDAction.h"
#include "units/SceneUnit.h"

struct AIDirectorTree;

// The bases of all that figures do and ask in their trees. Such a task is about the tree's variable "Target", the
// figure that runs it, unless the tree says another: BDAIFadeAction target=@Friend fadeMode=FadeIn

using SharedStaticObject = Shared<Ref<StaticObject>>;

template <class Task> struct AboutFigure : Task, ModuleControl {
    AboutFigure() { target.variable = "$Target"; }
    Ref<StaticObject> Target() const { return target.Get(); }
    Ref<::SceneUnit> SceneUnit() const { return As<::SceneUnit>(Target()); }
    Ref<AIDirectorTree> Director() const {
        auto figure = Target();
        return figure ? figure->GetDirector() : nullptr;
    }
    SharedStaticObject target;
};

struct BDAction : BaseBDAction {
    void OnStart() override {
        endTime.reset();
        BaseBDAction::OnStart();
    }
    TaskStatus OnActionUpdate() override;
protected:
    void SucceedAfter(float seconds) { endTime = Frame::time + seconds; }
private:
    optional<double> endTime;
};
struct BaseBDAIMotion : AboutFigure<BaseBDAction> {};
struct BaseBDAIConditional : AboutFigure<BaseBDConditional> {};
struct BaseStaticObjectCondition : AboutFigure<BaseBDConditional> {};
struct BaseSceneUnitConditional : BaseStaticObjectCondition {};

/// Complains when there is no figure, and then waits for the tree's end.
struct BaseStaticObjectAct : AboutFigure<BDAction> {
    void OnStart() override;
};
struct BaseSceneUnitAct : BaseStaticObjectAct {};

/// A bubble with a line of the dialogue table. A waitTime of -1 keeps it until something else begins.
struct BaseBDStaticObjectTalk : BaseStaticObjectAct {
    virtual string TalkMessageId() const { return {}; }
    void OnActionStart() override;
    void OnActionEnd() override;
    float waitTime = 0;
    bool forceShow = false;
private:
    bool StaysOpen() const { return std::abs(waitTime + 1) < 0.0001f; }
};

enum class ActionMoveType : int;
/// Walks, runs, stands there at once, or only looks. Of the other ways nothing comes.
void MoveFigure(const Ref<StaticObject>& figure, ActionMoveType moveType, Vector3 place, const Action<>& done);

ENUM(FadeInOrOut, FadeIn, FadeOut);    // FadeIn: it vanishes. FadeOut: it is there again
