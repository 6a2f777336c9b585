#pragma once
#include "ui/BaseObject.h"

struct Image;
struct SdfText;

/// The screens around signing in. They stand on a canvas of their own, above the game's, and know nothing of its windows.
namespace WendleGameService::UserLogin {

struct ALWindow;

struct ALBaseObject : ::BaseObject {};

/// Opens and closes one object with its hooks, and tells everybody.
struct ALScreen : ALBaseObject {
    using ScreenHandle = Action<Ref<ALScreen>>;
    static ScreenHandle& On_ShowingHandle();
    static ScreenHandle& On_ShowedHandle();
    static ScreenHandle& On_ClosingHandle();
    static ScreenHandle& On_ClosedHandle();

    virtual void OnShowIng(Ref<Object> arg) {}           // what it is opened with, if anything
    virtual void OnShowed() {}
    virtual void OnClosing() {}
    virtual void OnClosed() {}
    virtual void OnBackScreenHandle() {}
    virtual Ref<Entity> TweenTarget() const { return Target(); }

    void OpenScreen() { ShowScreen(nullptr); }
    void ShowScreen(Ref<Object> arg) { SetScreenShow(arg); }
    void SetScreenShow(Ref<Object> arg);
    void CloseScreen() { SetScreenClose(); }
    void SetScreenClose();
    void BackScreen() { if (isOpened) OnBackScreenHandle(); }
    void SetClose();                                     // without the closing hook

    Ref<Entity> Target() const { return target ? target : Ref<Entity>(entity); }
    bool IsOpened() const { return isOpened; }
    bool IsShowed() const { return isShowed; }
    bool IsClosed() const { return isClosed; }

    Ref<Entity> target;                                  // what is shown and hidden; none: its own object
    bool donotCache = false;                             // it ends when it closes
    string screenName;
private:
    void CloseMe();
    bool isOpened = false, isShowed = false, isClosed = true;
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
struct ALMessageBox : ALBaseObject {
    using MessageBoxHandle = Action<Ref<ALMessageBox>>;
    static MessageBoxHandle& On_ShowingHandle();
    static MessageBoxHandle& On_ShowedHandle();
    static MessageBoxHandle& On_ClosingHandle();
    static MessageBoxHandle& On_ClosedHandle();

    virtual void OnShowIng(Ref<Object> arg) {}
    virtual void OnShowed() {}
    virtual void OnClosing() {}
    virtual void OnClosed() {}
    virtual Ref<Entity> TweenTarget() const { return Target(); }

    void OpenMessageBox() { ShowMessageBox(nullptr); }
    void ShowMessageBox(Ref<Object> arg) { SetMessageBoxShow(arg); }
    void SetMessageBoxShow(Ref<Object> arg);
    void CloseMessageBox() { SetMessageBoxClose(); }
    void SetMessageBoxClose();
    void SetClose();
    Ref<Entity> Target() const { return target ? target : Ref<Entity>(entity); }
    bool IsOpened() const { return isOpened; }
    bool IsShowed() const { return isShowed; }
    bool IsClosed() const { return isClosed; }

    Ref<Entity> target;
    string boxName, boxInfo;
    Ref<SdfText> messageInfo;
private:
    void CloseMe();
    bool isOpened = false, isShowed = false, isClosed = true;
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
