#pragma once
#include "ui/VokView.h"

/// A view with one component that does the work.
template <class TView> struct ViewVcBase : VokView {
    void OnInitialize() override {
        VokView::OnInitialize();
        view = GetComponent<TView>();
    }
    Ref<TView> view;
};
/// And with data of its own.
template <class TView, class TData> struct ViewMvcBase : ViewVcBase<TView> {
    void OnInitialize() override {
        ViewVcBase<TView>::OnInitialize();
        data = New<TData>();
    }
    Ref<TData> data;
};
