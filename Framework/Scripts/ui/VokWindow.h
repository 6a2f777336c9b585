#pragma once
#include "ui/VokView.h"

/// A window above the views.
struct VokWindow : VokScreen {
    static string PathOf(const string& name) { return "UI/Window/" + name; }

    virtual void OnBackScreenHandle() {}                 // the back key has closed it
    virtual bool NeedsParam() const { return false; }    // without one it has nothing to say, and stays closed
    virtual bool CanBackScreen() const { return true; }
    virtual bool UseEffectOnClose() const { return false; }
    virtual void OnClickModalHandle();
    virtual bool IsModal() const { return isModal; }
    virtual bool AutoHideOtherWindow() const { return autoHideOtherWindow; }
    virtual float ModalAlpha() const { return modalAlpha; }
    virtual bool IsUseBlur() const { return true; }
    virtual bool CloseIfTouchOutside() const { return closeIfTouchOutside; }
    virtual bool IsTopWindow() const { return false; }
    virtual void OnParentChanged(bool isTopCanvas) {}
    void OnBack() override;

    void Close(bool useEffect);
    void Internal_ClickModal() { OnClickModalHandle(); }
    int Depth() const;    // its place among its siblings
    void Depth(int value);

    bool isModal = true;    // a dark backdrop lies below it
    bool autoHideOtherWindow = false;
    float modalAlpha = 0.3f;
    bool closeIfTouchOutside = false;
};
