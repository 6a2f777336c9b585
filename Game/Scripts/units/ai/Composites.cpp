// Ways to run several nodes that the engine's seq and any don't know.
#include "behaviour/BehaviorTree.h"
#include "modules/ModuleControl.h"
#include "progress/ObjectStateModule.h"

namespace {

/// Says by itself how it went, whatever its last child said.
struct BaseBDCompo : BehaviorComposite {
    void OnStart() override {
        BehaviorComposite::OnStart();
        taskStatus = TaskStatus::Running;
    }
    TaskStatus OverrideStatus(TaskStatus) override { return taskStatus; }
    void Answer(bool yes) { taskStatus = yes ? TaskStatus::Success : TaskStatus::Failure; }
private:
    TaskStatus taskStatus = TaskStatus::Inactive;
};

/// All children, whatever becomes of them; it succeeds with one that did.
struct ForceSequence : BaseBDCompo {
    void OnChildExecuted(TaskStatus status) override {
        ++childIndex;
        if (status == TaskStatus::Success) ++successes;
        if (!CanExecute()) OnTaskComplete();
    }
    void OnEnd() override { successes = 0; }
    virtual void OnTaskComplete() { Answer(successes > 0); }
protected:
    int successes = 0;
};
/// With so many that did.
struct ForceSequenceForChild : ForceSequence {
    void OnTaskComplete() override { Answer(checkSuccessCount >= 1 && successes >= checkSuccessCount); }
    Shared<int> checkSuccessCount;
};

/// All children, once in the player's life. Afterwards it runs none, and goes on for ever: let something beside it lead on.
struct OneSequence : BaseBDCompo, ModuleControl {
    bool CanExecute() override { return BehaviorComposite::CanExecute() && !ObjectStateModule->HasMark(runtimeId); }
    void OnChildExecuted(TaskStatus) override {
        ++childIndex;
        if (ObjectStateModule->HasMark(runtimeId)) return Answer(false);    // somebody else was faster
        if (CanExecute()) return;
        Answer(true);
        ObjectStateModule->Mark(runtimeId);
    }
    Shared<string> runtimeId;
};

/// Takes every number out of the bag by lot.
List<int> Shuffled(List<int> bag) {
    List<int> drawn;
    while (!bag.IsEmpty()) {
        const int chosen = Random(0, bag.Count());
        drawn.Add(bag[chosen]);
        std::swap(bag[chosen], bag[bag.Count() - 1]);
        bag.pop_back();
    }
    return drawn;
}

/// One child each time, by lot; all have had their turns before it begins anew.
struct RandomNextSequence : BehaviorComposite {
    void OnStart() override {
        BehaviorComposite::OnStart();
        needRun = true;
        if (!order.IsEmpty()) return;
        List<int> bag;
        for (int i = 0; i < children.Count(); ++i)
            for (int n = i < runNumbers.Count() ? runNumbers[i] : 1; n > 0; --n) bag.Add(i);
        order = Shuffled(bag);
    }
    int CurrentChildIndex() override { return order[order.Count() - 1]; }
    bool CanExecute() override { return needRun && !order.IsEmpty(); }
    void OnChildExecuted(TaskStatus) override {
        order.pop_back();
        needRun = false;
    }
    void OnConditionalAbort(int) override { order.Clear(); }
    List<int> runNumbers;    // turns of each child; without a number one
private:
    List<int> order;    // the next one stands last
    bool needRun = false;
};

/// Some children by lot, until one fails. How many is drawn once for each tree: one more than a number from min to below max.
struct RandomSequenceByNumber : BehaviorComposite {
    void OnStart() override {
        BehaviorComposite::OnStart();
        if (runNumberMax < 0) runNumberMax = Random(randomNumberMin, std::max<int>(randomNumberMin, randomNumberMax));
        runNumber = 0;
        Refill();
    }
    int CurrentChildIndex() override { return order[order.Count() - 1]; }
    bool CanExecute() override { return !order.IsEmpty() && executionStatus != TaskStatus::Failure && runNumber <= runNumberMax; }
    void OnChildExecuted(TaskStatus status) override {
        order.pop_back();
        executionStatus = status;
        ++runNumber;
    }
    void OnConditionalAbort(int) override { Refill(); }
    TaskStatus OverrideStatus(TaskStatus) override { return executionStatus; }
    Shared<int> randomNumberMin, randomNumberMax;
private:
    void Refill() {
        List<int> all;
        for (int i = 0; i < children.Count(); ++i) all.Add(i);
        order = Shuffled(all);
        executionStatus = TaskStatus::Inactive;
    }
    List<int> order;
    int runNumberMax = -1, runNumber = 0;
    TaskStatus executionStatus = TaskStatus::Inactive;
};

}    // namespace

DESCRIBE(ForceSequence, BehaviorComposite);
DESCRIBE(ForceSequenceForChild, BehaviorComposite, checkSuccessCount);
DESCRIBE(OneSequence, BehaviorComposite, runtimeId);
DESCRIBE(RandomNextSequence, BehaviorComposite, runNumbers);
DESCRIBE(RandomSequenceByNumber, BehaviorComposite, randomNumberMin, randomNumberMax);
