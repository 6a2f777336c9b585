#pragma once
#include "ui/ViewManager.h"
#include "ui/VokWindow.h"

struct Glide;
struct Group;
struct Image;

/// The one dark backdrop. It lies below the top-most modal window.
struct DarkModal : VokComponent {
    void OnInitialize() override;
    void SetAlpha(float alpha);
    float GetAlpha() const;
    void SetAlpha(float alpha, float duration, Action<> onComplete);
    void SetAsLastSibling() { Depth(std::numeric_limits<int>::max()); }
    int Depth() const;
    void Depth(int value);
    void OnClickModal() { DispatchEvent(EventName::CLICK_MODAL); }
private:
    Ref<Group> _canvasGroup;
    Action<> onComplete;
    Ref<Glide> tweener;
    Ref<Image> img;
};

/// The windows on the screen, the top one last. CHANGED tells of each that opens or closes, CLOSE says which one does.
struct WindowManager : BaseViewManager {
    WindowManager(Ref<Entity> container, Ref<DarkModal> darkModal) : _container(container), _darkModal(darkModal) {}
    void Created() override;

    /// One that is open already stays as it is; a param that waits its turn opens it again afterwards.
    void Open(Ref<VokWindow> window, Ref<BaseUIMotion> motion = nullptr, Ref<IUIParam> param = nullptr);
    void Appear(Ref<View> view, Ref<VokWindow> window, Ref<IUIParam> param) { view->Show(window, param); }
    void Close(Ref<VokWindow> window, bool useEffect);
    void CloseTopWindow();
    void CloseAll(bool useEffect);
    bool HasWaiting() const { return !waiting.IsEmpty(); }    // for another one to close: they come once that has faded
    void ForgetWaiting();
    void Hide(Ref<VokWindow> window, bool hideDarkModal);
    void UnHide(Ref<VokWindow> window);
    void CheckSetBack(Ref<VokWindow> window) {}    // only its blur test moves windows to another layer

    bool IsOpened(Ref<VokWindow> window) const;
    bool IsOpened(const std::type_info& type) const;
    template <class T> bool IsOpened() const { return IsOpened(typeid(T)); }
    bool HasShowWindow() const { return !_showWindowList.IsEmpty(); }
    const List<Ref<View>>& ShowWindowList() const { return _showWindowList; }
    Ref<VokScreen> TopWindow() const { return HasShowWindow() ? _showWindowList.Last()->UI() : nullptr; }
    bool IsTopWindow(Ref<VokWindow> window) const { return window && TopWindow() == window; }
    template <class T> bool IsTopWindow() const {
        auto top = TopWindow();
        return top && &ClassOf(top) == &Class::Of<T>();
    }
    string TopWindowName() const;
    Ref<Entity> GetContainer() const { return _container; }
    void NotifyChanged() { DispatchEvent(EventName::CHANGED); }

    static inline bool TestBlur = false;    // BlurParent blurs behind windows
    Action<> OnClickDarkModal;              // after the modal window has heard the click

private:
    struct Waiting {
        Ref<VokWindow> window;
        Ref<BaseUIMotion> motion;
        Ref<IUIParam> param;
    };
    void OnShow(Ref<View> view);
    void OnClose(Ref<View> view);
    void OnClickModal();
    void UpdateWindow();
    void ShowDarkModal(float alpha, bool useBlur);
    void HideDarkModal();
    bool IsBusy(const Ref<VokWindow>& window) const;
    Routine OpenWaiting();

    Ref<Entity> _container;
    List<Ref<View>> _showWindowList;
    Ref<DarkModal> _darkModal;
    Ref<VokWindow> _modalWindow;                              // above the backdrop
    double _modalSince = 0;                                   // when it has come there
    List<Ref<VokWindow>> cacheQueue;                          // parked ones, the last parked last
    Dictionary<Ref<VokWindow>, Ref<VokWindow>> cacheIndex;    // which window has parked them
    List<Waiting> waiting;
    bool isOpeningWaiting = false;
};
