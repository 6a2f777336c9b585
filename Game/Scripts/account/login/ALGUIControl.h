#pragma once
#include "ui/BaseObject.h"

struct Image;
struct SdfText;

/// The screens around signing in. They stand on a canvas of their own, above the game's, and know nothing of its windows.
namespace WendleGameService::UserLogin {

struct ALWindow;

struct ALBaseObject : ::BaseObject {};

ENUM(ALMoment, Showing, Showed, Closing, Closed);

/// Opens and closes one object with its hooks, and tells everybody.
struct ALPanel : ALBaseObject {
    virtual void OnShowIng(Ref<Object> arg) {}           // what it is opened with, if anything
    virtual void OnShowed() {}
    virtual void OnClosing() {}
    virtual void OnClosed() {}
    virtual Ref<Entity> TweenTarget() const { return Target(); }
    void SetClose();                                     // without the closing hook

    Ref<Entity> Target() const { return target ? target : Ref<Entity>(entity); }
    bool IsOpened() const { return isOpened; }
    bool IsShowed() const { return isShowed; }
    bool IsClosed() const { return isClosed; }
    Ref<Entity> target;                                  // what is shown and hidden; none: its own object
protected:
    void Open(const Ref<Object>& arg);
    void Close();
    virtual void Tell(ALMoment moment) {}
private:
    bool isOpened = false, isShowed = false, isClosed = true;
};
/// Screens and messages have listeners of their own.
template <class Self> struct ALPanelOf : ALPanel {
    using Handle = Action<Ref<Self>>;
    static Handle& On_ShowingHandle() { return Heard(ALMoment::Showing); }
    static Handle& On_ShowedHandle() { return Heard(ALMoment::Showed); }
    static Handle& On_ClosingHandle() { return Heard(ALMoment::Closing); }
    static Handle& On_ClosedHandle() { return Heard(ALMoment::Closed); }
protected:
    void Tell(ALMoment moment) override { Heard(moment).CallGuarded(Ref<Self>(static_cast<Self*>(this))); }
private:
    static Handle& Heard(ALMoment moment) {
        static PerGame<std::array<Handle, 4>> all;
        return all.Get()[size_t(moment)];
    }
};

struct ALScreen : ALPanelOf<ALScreen> {
    virtual void OnBackScreenHandle() {}
    void OpenScreen() { Open(nullptr); }
    void ShowScreen(Ref<Object> arg) { Open(arg); }
    void SetScreenShow(Ref<Object> arg) { Open(arg); }
    void CloseScreen() { Close(); }
    void SetScreenClose() { Close(); }
    void BackScreen() { if (IsOpened()) OnBackScreenHandle(); }

    bool donotCache = false;                             // it ends when it closes
    string screenName;
};

/// A window. While it is the upper-most modal one the dark backdrop lies below it.
struct ALWindow : ALScreen {
    virtual void OnClickModalHandle() {}
    void OnBackScreenHandle() override { SetScreenClose(); }
    Ref<Entity> TweenTarget() const override { return child; }
    void ClickDarkModal();
    int Depth() const { return entity->SiblingIndex(); }
    void Depth(int value) { entity->SiblingIndex(value); }
    void SetTopDepth() { entity->SetLast(); }
    void SetBottomDepth() { entity->SetFirst(); }

    Ref<Entity> child;                                   // what moves when it opens
    bool modal = true;
    float modalAlpha = 0.3f;
};

/// A message above all windows. It changes nothing about them.
struct ALMessageBox : ALPanelOf<ALMessageBox> {
    void OpenMessageBox() { Open(nullptr); }
    void ShowMessageBox(Ref<Object> arg) { Open(arg); }
    void SetMessageBoxShow(Ref<Object> arg) { Open(arg); }
    void CloseMessageBox() { Close(); }
    void SetMessageBoxClose() { Close(); }

    string boxName, boxInfo;
    Ref<SdfText> messageInfo;
};

/// The dark backdrop.
struct ALDarkModal : ALBaseObject {
    void Show(Ref<ALWindow> window);                     // right below it
    void Close();
    void OnClickDarkModal();
    int CurrentDepth() const { return _currentDepth; }
    Ref<Image> darkImage;
    Ref<ALWindow> bindWindow;
private:
    int _currentDepth = 0;
};

/// The canvas of these screens.
struct ALCanvas : Object {
    static Ref<ALCanvas> Instance() { return InstanceOf<ALCanvas>(); }
    static void CheckCreate(bool isLandscape) { Instance()->CreateCanvas(isLandscape); }
    void CreateCanvas(bool isLandscape);                 // once
    void Adjust(bool isLandscape);
    Ref<Entity> windowLayer, topLayer;
private:
    Ref<Entity> canvas;
};

/// Windows and messages by name, made from the templates in Windows/ and MessageBox/ and kept. The last shown window is the current one.
struct ALGUIControl {
    struct ScreenCacheCfg {
        string resourceName;                             // of the template
        string screenName;
    };
    /// Makes a window known from the start: static const ALGUIControl::OnLoad known({"UserLoginWindow", "UserLogin"});
    struct OnLoad { explicit OnLoad(const ScreenCacheCfg& config); };

    static void Internal_Init(Ref<Entity> windowLayerParent);            // once
    static bool CheckInit();
    static void RegisterWindow(const ScreenCacheCfg& config);
    static Ref<ALWindow> GetWindow(const string& name);
    static Ref<ALMessageBox> GetMessageBox(const string& name);

    static void OpenWindow(const string& name, bool closeCurrent = false, Ref<Object> arg = nullptr);
    static void OpenMessageBox(const string& name, Ref<Object> arg = nullptr) { ChangeMessageBox(name, true, arg); }
    static void ChangeWindow(const string& name, bool show, Ref<Object> arg = nullptr);
    static void ChangeMessageBox(const string& name, bool show, Ref<Object> arg = nullptr);
    static void CloseWindow(const string& name) { ChangeWindow(name, false); }
    static void CloseMessageBox(const string& name) { ChangeMessageBox(name, false); }
    static void CloseCurrentWindow() { CloseWindow(CurrentWindowName()); }
    static void OpenOrCloseWindow(const string& name);
    static void CloseAllWindows();

    static bool IsWindow(const Ref<ALScreen>& screen) { return bool(As<ALWindow>(screen)); }
    static bool IsWindowShow(const string& name) { return CurrentWindowList().Contains(name); }
    static bool IsCurrentWindow(const string& name) { return CurrentWindowName() == name; }
    static string CurrentWindowName();
    static Ref<ALWindow> CurrentWindow() { return CurrentWindowName().empty() ? nullptr : GetWindow(CurrentWindowName()); }
    static const List<string>& CurrentWindowList();
    static Action<>& On_WindowChangeHandle();

    static void CleanUICache() { CleanWindowCache(); }
    static void CleanWindowCache();                      // destroys what is closed
    static void CleanWindow(const string& name);
    static void CleanMessageBoxCache();
    static void CleanMessageBox(const string& name);
};

}  // namespace WendleGameService::UserLogin
