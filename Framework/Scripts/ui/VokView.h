#pragma once
#include "ui/VokLogic.h"

/// A full-screen view.
struct VokView : VokScreen {
    static string PathOf(const string& name) { return "UI/View/" + name; }
};

namespace Core {
Ref<VokLogic> ScreenOf(const string& name, const string& path, Ref<Object> (*make)());
}
/// The one window or view of a class, with the template of its name. After it was destroyed there is a new one.
template <class T>
    requires Core::Is<T, VokScreen>
Ref<T> InstanceOf() {
    const string name = Class::NameOf(typeid(T));
    return Cast<T>(Core::ScreenOf(name, T::PathOf(name), &Core::MakeObject<T>));
}
