#pragma once
// What every test knows. It is compiled once.
#include "Framework.h"
#include "resources/Template.h"
#include <gtest/gtest.h>

/// Gives a design table the rows of a text.
template <class Cfg> void FillTable(const string& text) { Cfg::Instance()->LoadCSV(*New<CSV>("T", text)); }

/// Something of the interface, written like the files in Assets/UI, after its first frame.
inline Ref<Entity> ShowControls(const string& text) {
    auto made = Instantiate(TemplateFromText("<ui>" + text + "</ui>"), Visitor::Window->GetContainer());
    Frame::Step();
    return made;
}
