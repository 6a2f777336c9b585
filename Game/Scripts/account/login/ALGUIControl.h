#pragma once
#include "account/screens/ScreenKit.h"

struct SdfText;

/// The screens around signing in. They stand on a canvas of their own, above the game's, and know nothing of its windows.
namespace WendleGameService::UserLogin {

using ALBaseObject = ::BaseObject;

struct ALWindow : KitPanelOf<ALWindow, KitWindow> {};
using ALScreen = ALWindow;

/// A message above all windows. It changes nothing about them.
struct ALMessageBox : KitPanelOf<ALMessageBox> {
    void OpenMessageBox() { Open(nullptr); }
    void ShowMessageBox(Ref<Object> arg) { Open(arg); }
    void SetMessageBoxShow(Ref<Object> arg) { Open(arg); }
    void CloseMessageBox() { Close(); }
    void SetMessageBoxClose() { Close(); }

    string boxName, boxInfo;
    Ref<SdfText> messageInfo;
};

struct ALDarkModal : KitBackdrop {};

/// The canvas of these screens.
struct ALCanvas : Object {
    static Ref<ALCanvas> Instance() { return InstanceOf<ALCanvas>(); }
    static void CheckCreate(bool isLandscape) { Instance()->CreateCanvas(isLandscape); }
    void CreateCanvas(bool isLandscape);    // once
    void Adjust(bool isLandscape);
    Ref<Entity> windowLayer, topLayer;
private:
    Ref<Entity> canvas;
};

/// The windows of signing in, and messages by name, made from the templates in MessageBox/ and kept.
struct ALGUIControl : ScreensOf<ALGUIControl, ALWindow> {
    static void Prepare(ScreenKit& kit);
    static void Internal_Init(Ref<Entity> windowLayerParent) { Kit().Internal_Init(windowLayerParent, "ALDarkModal"); }    // once

    static Ref<ALMessageBox> GetMessageBox(const string& name);
    static void OpenMessageBox(const string& name, Ref<Object> arg = nullptr) { ChangeMessageBox(name, true, arg); }
    static void ChangeMessageBox(const string& name, bool show, Ref<Object> arg = nullptr);
    static void CloseMessageBox(const string& name) { ChangeMessageBox(name, false); }
    static void CleanMessageBoxCache();
    static void CleanMessageBox(const string& name);
};

}    // namespace WendleGameService::UserLogin
