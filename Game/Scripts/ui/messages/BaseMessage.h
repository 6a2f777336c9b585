#pragma once
#include "ui/lists/TextUI.h"
#include "ui/VokLogic.h"

struct Layout;

/// The base of all message strips.
struct BaseMessage : BaseObject {};

/// Shows its messages one after another, a moment apart:
/// struct GainMessage : BaseMessageOf<Ref<Gain>> { void OnShowMessage(Ref<Gain> gain) override { .. } };
template <class T> struct BaseMessageOf : BaseMessage {
    virtual void OnShowingEnd() {}
    virtual void OnShowMessage(T message) {}

    void AddMessage(T message) {
        messageList.Add(std::move(message));
        StartShow();
    }
    void StartShow() {
        if (std::exchange(isShowing, true)) return;
        ShowTask();
    }
    void ShowMessage(T message) { OnShowMessage(std::move(message)); }    // at once, past the others
    bool IsShowing() const { return isShowing; }

    float interval = 0.2f;        // real seconds from one message to the next
    float destroyInterval = 3;    // so long each stays
protected:
    void ShowTask() {
        if (IsDestroyed()) return;
        if (messageList.IsEmpty()) {
            isShowing = false;
            return OnShowingEnd();
        }
        Guard([&] { OnShowMessage(messageList.TakeAt(0)); });
        Later(interval, {Weak(this), &BaseMessageOf::ShowTask});
    }
    List<T> messageList;
    bool isShowing = false;
private:
    static void Later(float seconds, const Action<>& task);
};
namespace Core {
void RunInRealTime(float seconds, const Action<>& task);
}
template <class T> void BaseMessageOf<T>::Later(float seconds, const Action<>& task) { Core::RunInRealTime(seconds, task); }

/// Texts below each other.
struct BaseLogsMessage : BaseMessageOf<string> {
    void OnShowMessage(string message) override;
    Ref<TextUI> logTemplate;    // what a text looks like
    Ref<Entity> parent;
};

/// Where the templates of the strips lie.
NAMES(UIPath, (TopMessages, "UI/TopMessage"));

namespace Core {
Ref<Entity> MakeStrip(const std::type_info& type);
}
/// The game's one strip of a class, made when it is first needed; none while there is no layer for messages.
template <class T> Ref<T> StripOf() {
    static PerGame<Ref<T>> strip;
    if (!strip.Get())
        if (auto made = Core::MakeStrip(typeid(T))) strip = made->template GetComponent<T>();
    return strip;
}

/// Brings a strip the events that feed it.
struct IMessageLink {
    virtual ~IMessageLink() = default;
    virtual void AddEvent() = 0;
    virtual void RemoveEvent() = 0;
};
/// All links of the game; each registers beside its class: static const MessageLinkEntry tips(&TipsLink::M_Instance);
struct MessageLinkEntry {
    using Find = Ref<IMessageLink> (*)();
    explicit MessageLinkEntry(Find find);
    Find find;
    MessageLinkEntry* next;
};
struct BaseMessageLinkLogic : VokComponent, IMessageLink {
    virtual int CheckIndex() const { return -1; }    // its place in the message layer; -1: on top
    virtual string LoadUrl() const = 0;
    virtual void OnAddEvent() {}
    virtual void OnRemoveEvent() {}
    void AddEvent() override { OnAddEvent(); }
    void RemoveEvent() override { OnRemoveEvent(); }
    void OnDestroy() override;
protected:
    Ref<Entity> MakeStrip() const;
};
/// Makes its strip when that is first needed:
/// struct TipsLink : BaseMessageLink<TipsLink, TipsMessage> { .. TipsLink::Instance()->ShowMessage(tip) .. };
template <class M, class T> struct BaseMessageLink : BaseMessageLinkLogic {
    static Ref<M> M_Instance() { return ::InstanceOf<M>(); }
    static Ref<IMessageLink> AsLink() { return M_Instance(); }
    static Ref<T> Instance() {
        static PerGame<Ref<T>> strip;
        if (!strip.Get()) strip = M_Instance()->MakeStrip()->template GetComponent<T>();
        return strip;
    }
    string LoadUrl() const override { return string(UIPath::TopMessages) + "/" + Class::NameOf(typeid(T)); }
};
/// Connects all links, as long as the interface lives.
struct TopMessagesInit : BaseObject {
    void OnAwake() override;
    void OnStart() override;
    void OnDestroy() override;
    List<Ref<IMessageLink>> messageLinks;
};

/// A small card with an explanation at a place: it goes with the place, or at the next touch.
struct UITipsMessage : BaseObject {
    static Ref<UITipsMessage> Instance();
    void ShowTips(const string& message, const Ref<Entity>& toPoint);
    void Close();
    void Update() override {
        if (activeObject->IsActive() && !(place && place->IsActiveInScene())) Close();
    }
    Ref<Entity> activeObject, child;
    Ref<LocalizationLabel> tipsLabel;
private:
    Weak<Entity> place;
};
