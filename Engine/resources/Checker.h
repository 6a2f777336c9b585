#pragma once
#include "resources/Markup.h"
#include "resources/Template.h"

/// What a check of templates says goes here: it finds the author's line by itself.
struct TemplateReport {
    template <class... A> void operator()(const Ref<Entity>& object, string_view pattern, const A&... values) {
        auto line = built.lines.find(object.pointer);
        faults.Add(line == built.lines.end() ? 0 : line->second, object->Path(), pattern, values...);
    }
    const string& path;    // "UI/Window/ShopWindow"; of templates.xml its folder and the object's name
    const BuiltTemplates& built;
    FaultList& faults;
};

/// A rule that templates must keep, told by who knows the components: static const TemplateCheck labels(&CheckLabels);
/// It sees each outermost object, also those kept aside.
struct TemplateCheck {
    using Check = void (*)(const Ref<Entity>& root, TemplateReport& report);
    explicit TemplateCheck(Check check);
    Check check;
    TemplateCheck* next;
};

/// Looks for all that is wrong in the files the game loads. Each list has the faults of one file.
struct Checker {
    static List<FaultList> Templates(string_view folder);    // windows, scene objects, levels and widgets in .xml
    static List<FaultList> Settings();                       // .asset, and .sprite beside pictures
    static List<FaultList> Pictures();
    static List<FaultList> Texts();    // .json
    static FaultList Template(const string& path, const string& file);
};
