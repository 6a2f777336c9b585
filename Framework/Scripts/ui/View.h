#pragma once
#include "ui/UIMotion.h"

/// Shows one screen under its layer and closes it, with its motion, its hooks and its events.
struct View : EventDispatcher {
    virtual bool IsTopWindow() const { return false; }

    void Bind(Ref<VokScreen> screen) { _ui = screen; }
    void SetContainer(Ref<Entity> container) { _container = container; }
    void SetMotion(Ref<BaseUIMotion> motion);
    void CleanMotion();
    void Show(Ref<VokScreen> screen, Ref<IUIParam> param);
    /// Before it is shown: the next time it shows and closes.
    void Close(bool useEffect);
    void Destroy();

    bool IsOpen() const { return _isShow; }    // from the start of showing to the end of closing
    bool IsShowed() const { return _isShowed; }
    Ref<VokScreen> UI() const { return _ui; }

private:
    void Play(bool forward, Action<> completed);
    void ShowComplete();
    void CloseComplete();
    Ref<Entity> _container;
    Ref<BaseUIMotion> _motion;
    bool _isShow = false, _isShowed = false;
    Ref<VokScreen> _ui;
    Ref<IUIParam> _uiParam;
    bool _isAbort = false, _useEffectWhenClose = false;
};
