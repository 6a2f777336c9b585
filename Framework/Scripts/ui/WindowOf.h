#pragma once
#include "ui/BaseGamePopupWindow.h"

namespace Core {
/// The DESCRIBE line of a window that has only its name to tell.
template <class T, class Base> struct KnownByName {
    static const char* Name() {
        static const string name = ReadableName(typeid(T));
        return name.c_str();
    }
    inline static const Description line{Name(), typeid(T), &typeid(Base), Maker<T>(), [](Class&) {}};
};
template <const Description&> struct IsThere {};
}    // namespace Core

/// A window whose control, a component of its template, does the work. It needs no DESCRIBE, and opens by its name, too:
/// struct WellWindow : WindowOf<WellWindow, WellUIControl, WellParam> {};      WellWindow::Instance()->Show(param);
/// calls  void WellUIControl::Open(Ref<WellParam> param)  at each opening, with an empty record when none was given.
/// Without a class of parameters:  void Open()      Without a control: WindowOf<NoticeWindow>
template <class T, class C = void, class P = void, class Base = BaseGamePopupWindow> struct WindowOf : Base {
    static Ref<T> Instance() { return InstanceOf<T>(); }
    Ref<C> Control() const { return this->Asset()->template FindComponent<C>(true); }

    void OnShowing(Ref<IUIParam> param) override {
        Base::OnShowing(param);
        if constexpr (__is_void(C)) return;
        else if constexpr (__is_void(P)) Control()->Open();
        else if (auto known = As<P>(param)) Control()->Open(known);
        else Control()->Open(New<P>());
    }
private:
    using Known = Core::IsThere<Core::KnownByName<T, Base>::line>;    // naming it makes it
};
