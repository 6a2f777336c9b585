#pragma once
#include "ui/View.h"
#include "ui/VokView.h"

/// Keeps a view for each screen, and lets go of those that are not shown when memory runs low.
struct BaseViewManager : EventDispatcher {
    void Created() override;
    Ref<View> GetOrCreateView(Ref<VokScreen> screen);
    void CleanView(Ref<VokScreen> screen);
    void CleanCache();
    void ForgetClosed();    // what is not shown begins anew: its lists, lines and choices were somebody's
protected:
    Ref<View> GetOwnView(const Ref<VokScreen>& screen) const { return _cacheViews.Get(screen); }
private:
    void LowMemoryHandle() { CleanCache(); }
    Dictionary<Ref<VokScreen>, Ref<View>> _cacheViews;
};

/// The full-screen views, of which one is shown.
struct ViewManager : BaseViewManager {
    explicit ViewManager(Ref<Entity> container) : _container(container) {}
    void ChangeView(Ref<VokView> view, Ref<BaseUIMotion> motion = nullptr, Ref<IUIParam> param = nullptr);
    void AppearView(Ref<View> record, Ref<VokView> view, Ref<IUIParam> param) { record->Show(view, param); }
    Ref<VokScreen> CurrentView() const { return _currentView ? _currentView->UI() : nullptr; }
    bool IsCurrentView(Ref<VokView> view) const { return view && CurrentView() == view; }
    bool IsCurrentView(const std::type_info& type) const;
    template <class T> bool IsCurrentView() const { return IsCurrentView(typeid(T)); }
    string CurrentViewSpecialKey() const;
private:
    Ref<Entity> _container;
    Ref<View> _currentView;
};
