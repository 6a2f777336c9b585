#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"
#include "ui/RedPointModule.h"

struct BaseRedCheck;

/// Keeps the red marks in step with the game: one checker for each feature. All look at everything after signing in,
/// when the town can be seen, when a feature opens, and when a new day begins.
struct RedPointGameEventListen : BaseObject, ModuleControl {
    static Ref<RedPointGameEventListen> Instance();    // none outside of the real game
    void CheckInitRedPoint();
    void OnAwake() override;
    void OnEnable() override;
    void OnDisable() override;
    void LateUpdate() override;
    List<Ref<BaseRedCheck>> redChecks, waiting;    // waiting: look at everything at the end of this frame
private:
    void OnTick();
    int seconds = 0;
};

/// Knows where a feature has its marks and when the player has something to do there. A new one needs only its DESCRIBE.
struct BaseRedCheck : Object, ModuleControl {
    virtual void OnStartListenEvent() = 0;
    virtual void OnStopListenEvent() { holder = nullptr; }    // the holder stops hearing for all
    virtual void OnInitRedPoint() = 0;                        // looks at everything
    void Init() { OnInitRedPoint(); }
    void CheckRedPoint() { OnInitRedPoint(); }
    Weak<RedPointGameEventListen> holder;
protected:
    template <class... A> void Listen(
        const Ref<EventCenter>& center, Event<A...> name, std::type_identity_t<Action<A...>> listener) {
        Holder()->Listen(center, name, std::move(listener));
    }
    template <class... A> void Listen(Action<A...>& list, std::type_identity_t<Action<A...>> handler) {
        Holder()->Listen(list, std::move(handler));
    }
    /// Looks at everything once, however much happens in a frame.
    void CheckSoon() {
        if (auto all = Holder()) all->waiting.AddOnce(this);
    }

    static void SetRedPointActive(const string& path, bool isShow) {
        RedPointModule::Instance()->SetRedPointActive(path, isShow);
    }
    static void SetRedPointCount(const string& path, int count) { RedPointModule::Instance()->SetRedPointCount(path, count); }
    static void ClearRedPointActive(const string& path) { RedPointModule::Instance()->ClearRedPointActive(path); }
private:
    Ref<RedPointGameEventListen> Holder() const { return holder.Lock(); }
};
