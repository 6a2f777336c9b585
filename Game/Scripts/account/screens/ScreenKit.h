#pragma once
#include "ui/BaseObject.h"

struct Image;
struct ScreenKit;

ENUM(ScreenMoment, Showing, Showed, Closing, Closed);

/// Opens and closes one object with its hooks, and tells everybody.
struct KitPanel : BaseObject {
    virtual void OnShowIng(Ref<Object> arg) {}    // what it is opened with, if anything
    virtual void OnShowed() {}
    virtual void OnClosing() {}
    virtual void OnClosed() {}
    virtual Ref<Entity> TweenTarget() const { return Target(); }
    void SetClose();    // without the closing hook

    Ref<Entity> Target() const { return target ? target : Ref<Entity>(entity); }
    bool IsOpened() const { return isOpened; }
    bool IsShowed() const { return isShowed; }
    bool IsClosed() const { return isClosed; }
    Ref<Entity> target;    // what is shown and hidden; none: its own object
protected:
    void Open(const Ref<Object>& arg);
    void Close();
    virtual void Tell(ScreenMoment moment) {}
private:
    bool isOpened = false, isShowed = false, isClosed = true;
};
/// Each sort of panel has listeners of its own.
template <class Self, class Base = KitPanel> struct KitPanelOf : Base {
    using Handle = Action<Ref<Self>>;
    static Handle& On_ShowingHandle() { return Heard(ScreenMoment::Showing); }
    static Handle& On_ShowedHandle() { return Heard(ScreenMoment::Showed); }
    static Handle& On_ClosingHandle() { return Heard(ScreenMoment::Closing); }
    static Handle& On_ClosedHandle() { return Heard(ScreenMoment::Closed); }
protected:
    void Tell(ScreenMoment moment) override {
        Base::Tell(moment);
        Heard(moment).CallGuarded(Ref<Self>(static_cast<Self*>(this)));
    }
private:
    static Handle& Heard(ScreenMoment moment) {
        static PerGame<std::array<Handle, 4>> all;
        return all.Get()[size_t(moment)];
    }
};

/// A window of a kit. While it is the upper-most modal one the dark backdrop lies below it.
struct KitWindow : KitPanel {
    virtual void OnBackScreenHandle() { Close(); }
    virtual void OnClickModalHandle() {}
    Ref<Entity> TweenTarget() const override { return child; }
    void OpenScreen() { Open(nullptr); }
    void ShowScreen(Ref<Object> arg) { Open(arg); }
    void SetScreenShow(Ref<Object> arg) { Open(arg); }
    void CloseScreen() { Close(); }
    void SetScreenClose() { Close(); }
    void BackScreen() {
        if (IsOpened()) OnBackScreenHandle();
    }
    void ClickDarkModal();
    int Depth() const { return entity->SiblingIndex(); }
    void Depth(int value) { entity->SiblingIndex(value); }
    void SetTopDepth() { entity->SetLast(); }
    void SetBottomDepth() { entity->SetFirst(); }

    Ref<Entity> child;    // what moves when it opens
    bool modal = true;
    float modalAlpha = 0.3f;
    bool donotCache = false;    // it ends when it closes
    string screenName;
    Weak<ScreenKit> kit;    // whose window it is
protected:
    void Tell(ScreenMoment moment) override;
};

/// The dark backdrop.
struct KitBackdrop : BaseObject {
    void Show(Ref<KitWindow> window);    // right below it
    void Close();
    void OnClickDarkModal();
    int CurrentDepth() const { return _currentDepth; }
    Ref<Image> darkImage;
    Ref<KitWindow> bindWindow;
private:
    int _currentDepth = 0;
};

/// Windows by name on a canvas of their own, above the game's, made from the templates in Windows/ and kept. The last
/// shown one is the current one.
struct ScreenKit : Object {
    void Internal_Init(Ref<Entity> windowLayerParent, const string& backdrop);    // once; `backdrop` is a template
    bool CheckInit() const;
    Ref<KitWindow> GetWindow(const string& name);
    void OpenWindow(const string& name, bool closeCurrent = false, Ref<Object> arg = nullptr);
    void ChangeWindow(const string& name, bool show, Ref<Object> arg = nullptr);
    void CloseAllWindows();
    bool Back();    // the back key, for its current window. False: it has none
    void CleanWindow(const string& name);
    void CleanWindowCache();    // destroys what is closed
    void OnWindowStateHandle(KitWindow& window, ScreenMoment moment);
    /// A new copy of a template, for the layer of the windows.
    Ref<Entity> LoadInstancePrefab(const string& path);

    using Configs = Dictionary<string, string>;    // templates by the names of their windows
    static void AddConfig(Configs& configs, const string& screenName, const string& resourceName);

    Action<> changed;    // which windows are shown
    string currentWindowName;
    List<string> showWindowList;
    Configs cacheWindowCfgs;
    void (*dress)(const Ref<Entity>& made) = nullptr;    // gives the texts of a new window their font
    string notReady;                                     // what the log says when it is used too early
private:
    void UpdateDarkModal();
    Ref<Entity> _windowLayerParent;
    Dictionary<string, Ref<KitWindow>> cacheWindows;
    Ref<KitBackdrop> darkModal;
};

/// A kit for each of its users: struct AntiGUIControl : ScreensOf<AntiGUIControl, AntiWindow> {};
template <class Self, class Window> struct ScreensOf {
    struct ScreenCacheCfg {
        string resourceName;    // of the template
        string screenName;
    };
    /// Makes a window known from the start: static const ALGUIControl::OnLoad known({"UserLoginWindow", "UserLogin"});
    struct OnLoad {
        explicit OnLoad(const ScreenCacheCfg& config) { ScreenKit::AddConfig(Known(), config.screenName, config.resourceName); }
    };

    static ScreenKit& Kit() {
        static PerGame<Ref<ScreenKit>> kit;
        if (!kit.Get()) {
            kit = New<ScreenKit>();
            kit.Get()->cacheWindowCfgs = Known();
            Self::Prepare(*kit.Get());
        }
        return *kit.Get();
    }
    static bool CheckInit() { return Kit().CheckInit(); }
    static void RegisterWindow(const ScreenCacheCfg& config) {
        ScreenKit::AddConfig(Kit().cacheWindowCfgs, config.screenName, config.resourceName);
    }
    static Ref<Window> GetWindow(const string& name) { return As<Window>(Kit().GetWindow(name)); }
    static void OpenWindow(const string& name, bool closeCurrent = false, Ref<Object> arg = nullptr) {
        Kit().OpenWindow(name, closeCurrent, arg);
    }
    static void ChangeWindow(const string& name, bool show, Ref<Object> arg = nullptr) { Kit().ChangeWindow(name, show, arg); }
    static void CloseWindow(const string& name) { Kit().ChangeWindow(name, false); }
    static void CloseCurrentWindow() { CloseWindow(CurrentWindowName()); }
    static void OpenOrCloseWindow(const string& name) { IsWindowShow(name) ? CloseWindow(name) : OpenWindow(name); }
    static void CloseAllWindows() { Kit().CloseAllWindows(); }

    static bool IsWindowShow(const string& name) { return CurrentWindowList().Contains(name); }
    static bool IsCurrentWindow(const string& name) { return CurrentWindowName() == name; }
    static const string& CurrentWindowName() { return Kit().currentWindowName; }
    static Ref<Window> CurrentWindow() { return CurrentWindowName().empty() ? nullptr : GetWindow(CurrentWindowName()); }
    static const List<string>& CurrentWindowList() { return Kit().showWindowList; }
    static Action<>& On_WindowChangeHandle() { return Kit().changed; }

    static void CleanUICache() { CleanWindowCache(); }
    static void CleanWindowCache() { Kit().CleanWindowCache(); }
    static void CleanWindow(const string& name) { Kit().CleanWindow(name); }
private:
    static ScreenKit::Configs& Known() {
        static ScreenKit::Configs known;
        return known;
    }
};
