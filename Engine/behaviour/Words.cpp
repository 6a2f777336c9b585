/*
 * Defines the tasks behind the built-in words and registers them in one table. Sequence, Selection
 * and Not steer the common child loop of BehaviorComposite through its hooks, Repeat wraps that
 * loop, and Together replaces it. The plain actions keep their words when the tree is read and act
 * on the tree or its object when they run. They answer with a status, by which the composite above
 * decides what comes next.
 */
#include "behaviour/BehaviorTree.h"
#include "figures/Clip.h"

// The words that every tree may use besides the game's own tasks.
namespace {

/// One after another until one fails.
struct Sequence : BehaviorComposite {
    bool CanExecute() override { return childIndex < children.Count() && !hasFailed; }
    void OnStart() override {
        BehaviorComposite::OnStart();
        hasFailed = false;
    }
    void OnChildExecuted(TaskStatus status) override {
        ++childIndex;
        hasFailed = status == TaskStatus::Failure;
    }
    // A failure noted earlier must be forgotten here, or CanExecute would refuse the child that
    // takes over.
    void OnConditionalAbort(int index) override {
        childIndex = index;
        hasFailed = false;
    }
    // The answer comes from the flag alone, so a sequence without children succeeds; a selection
    // without children fails.
    TaskStatus OverrideStatus(TaskStatus) override { return hasFailed ? TaskStatus::Failure : TaskStatus::Success; }
    bool hasFailed = false;
};

/// One after another until one succeeds.
struct Selection : BehaviorComposite {
    bool CanExecute() override { return childIndex < children.Count() && !hasSucceeded; }
    void OnStart() override {
        BehaviorComposite::OnStart();
        hasSucceeded = false;
    }
    void OnChildExecuted(TaskStatus status) override {
        ++childIndex;
        hasSucceeded = status == TaskStatus::Success;
    }
    void OnConditionalAbort(int index) override {
        childIndex = index;
        hasSucceeded = false;
    }
    TaskStatus OverrideStatus(TaskStatus) override { return hasSucceeded ? TaskStatus::Success : TaskStatus::Failure; }
    bool hasSucceeded = false;
};

/// All side by side, until all have succeeded or one fails.
struct Together : BehaviorComposite {
    void OnStart() override { open = children; }
    TaskStatus OnUpdate() override {
        for (auto& child : List(open)) {
            const auto status = child->Run();
            // The child may have stopped the whole tree. The others were aborted with it and must
            // not be run again.
            if (!IsRunning() || status == TaskStatus::Inactive) return TaskStatus::Inactive;
            if (status == TaskStatus::Running) continue;
            // Taken out before the others are aborted: this child has ended by itself. A child
            // that succeeded is not run again while its neighbours go on.
            open.Remove(child);
            if (status == TaskStatus::Success) continue;
            for (auto& other : List(open)) other->Abort();
            return status;
        }
        return open.IsEmpty() ? TaskStatus::Success : TaskStatus::Running;
    }
    List<Ref<BehaviorTask>> open;
};

/// Again and again, at most one round a frame: "loop", or "loop 3".
struct Repeat : BehaviorComposite {
    void Read(const std::vector<string>& words) override {
        if (words.size() > 1) throw Error("loop takes the number of rounds");
        // Without a number rounds stays 0, which means without end.
        if (!words.empty()) rounds = ToInt(NumberOf(words[0]));
    }
    void OnStart() override {
        BehaviorComposite::OnStart();
        round = 0;
    }
    TaskStatus OnUpdate() override {
        const auto status = BehaviorComposite::OnUpdate();
        // A round that is still going on is handed up as it is, and so is a stop of the tree.
        if (status == TaskStatus::Running || !IsRunning()) return status;
        // The loop is not started again between rounds, so it must go back to the first child
        // itself.
        childIndex = 0;
        // A finished round counts whether it succeeded or failed. With "loop 3" the third one
        // makes round 3 and gives Success; before that Running puts the next round off to the next
        // frame, so children that end at once cannot spin here.
        return rounds > 0 && ++round >= rounds ? TaskStatus::Success : TaskStatus::Running;
    }
    int rounds = 0, round = 0;
};

struct Not : BehaviorComposite {
    TaskStatus OverrideStatus(TaskStatus last) override {
        return last == TaskStatus::Success ? TaskStatus::Failure : TaskStatus::Success;
    }
};

/// "wait 2" or "wait 2..5" seconds.
struct Wait : BehaviorAction {
    void Read(const std::vector<string>& words) override {
        if (words.size() != 1) throw Error("wait needs its seconds");
        // "2..5" gives the parts 2 and 5. "2" gives a single part that is both first and last, so
        // least and most are equal.
        const auto parts = Split(words[0], "..");
        least = NumberOf(parts[0]);
        most = NumberOf(parts.back());
    }
    // Drawn anew at each start: "wait 2..5" begun at time 10 ends between 12 and 15.
    void OnStart() override { until = Frame::time + Random(least, most); }
    TaskStatus OnUpdate() override { return Frame::time >= until ? TaskStatus::Success : TaskStatus::Running; }
    float least = 0, most = 0;
    double until = 0;
};

/// "on SubmitOrder": waits for an event. As the first of a watched branch it only asks.
struct On : BehaviorCondition {
    void Read(const std::vector<string>& words) override {
        if (words.size() != 1) throw Error("on needs the name of an event");
        event = words[0];
    }
    TaskStatus OnUpdate() override {
        // Taking the event uses it up, so one sending serves one node. An event sent earlier in
        // the same run is still found.
        if (Owner()->TakeEvent(event)) return TaskStatus::Success;
        // A watched condition must not answer Running, as that would hold up the later branches it
        // is meant to interrupt.
        return isWatched ? TaskStatus::Failure : TaskStatus::Running;
    }
    string event;
};

/// Those that do one thing at once.
struct AtOnce : BehaviorAction {
    void Read(const std::vector<string>& all) override {
        if (all.empty()) throw Error("something is missing here");
        words = all;
        // Makes words[1] exist, so that a second word may be left out and reads as empty.
        words.resize(std::max<size_t>(all.size(), 2));
    }
    std::vector<string> words;
};
struct Send : AtOnce {
    TaskStatus OnUpdate() override {
        Owner()->SendEvent(words[0]);
        return TaskStatus::Success;
    }
};
struct Call : AtOnce {
    TaskStatus OnUpdate() override {
        if (CallByName(Holder(), words[0], words[1])) return TaskStatus::Success;
        // The failure ends a sequence at this point.
        LogWarning("{0} calls {1}, which nobody has", Owner()->External()->path, words[0]);
        return TaskStatus::Failure;
    }
};
struct Set : AtOnce {
    TaskStatus OnUpdate() override {
        const string& value = words[1];
        // A sign that stands alone is plain text. "$name" copies the value the variable has now;
        // later changes to it are not followed.
        const char sign = value.size() > 1 ? value[0] : ' ';
        Owner()->SetValue(words[0], sign == '$'                  ? Owner()->GetValue(value.substr(1))
                                    : sign == '@' || sign == '#' ? Value(Owner()->FindObject(value))
                                                                 : Value(value));
        return TaskStatus::Success;
    }
};
struct Note : AtOnce {
    TaskStatus OnUpdate() override {
        ::Log("{0}: {1}", Owner()->External()->name, words[0]);
        return TaskStatus::Success;
    }
};

// BehaviorWord takes a plain function that returns the base type, so each class needs one of its
// own.
template <class T> Ref<BehaviorTask> Make() { return New<T>(); }
const BehaviorWord own[]{{"seq", &Make<Sequence>}, {"any", &Make<Selection>}, {"all", &Make<Together>}, {"loop", &Make<Repeat>},
    {"not", &Make<Not>}, {"wait", &Make<Wait>}, {"on", &Make<On>}, {"send", &Make<Send>}, {"call", &Make<Call>},
    {"set", &Make<Set>}, {"log", &Make<Note>}};

}    // namespace
