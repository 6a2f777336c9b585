#pragma once
#include "ui/BaseGamePopupWindow.h"

/// A popup that knows its view, a component on its template's root. The view is kept with the window.
template <class View> struct WindowVcBase : BaseGamePopupWindow {
    void OnInitialize() override {
        BaseGamePopupWindow::OnInitialize();
        window = Asset()->template GetComponent<View>();
    }
    Ref<View> window;
};
/// The same with a model of its own.
template <class Model, class View> struct WindowMvcBase : WindowVcBase<View> {
    void OnInitialize() override {
        WindowVcBase<View>::OnInitialize();
        data = New<Model>();
    }
    Ref<Model> data;
};
