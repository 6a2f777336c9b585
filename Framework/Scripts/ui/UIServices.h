#pragma once

/// What windows and labels ask of the interface around them. The game's own answers; without one nothing is needed.
struct UIServices {
    virtual ~UIServices() = default;
    virtual Ref<Entity> GetTopWindowLayer() { return nullptr; }    // none: the layer of the other windows
    virtual void SetUseBlur(bool isOn) {}
    virtual void TakeSc(bool isDny) {}    // a new picture of what lies behind; live if asked for
    virtual void ReTackSc() {}            // the same kind of picture anew
    virtual void CloseTip() {}            // that a long press has opened
    virtual void SetIsGlobalDny(bool isOn) {}
    virtual void OnCloseAllWindow() {}
    virtual void OnLocalizationLabelChanged() {}
    virtual bool MayOpen(const string& windowName) { return true; }    // else the player hears why not
    virtual void PlayEffect(const string& audioId) {}
    virtual void OnBrokenWindow(const string& name) {}    // the player asked for it and gets nothing
};
