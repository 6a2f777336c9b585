#pragma once
#include "resources/Resources.h"

struct FaultList;

/// The template that a text describes, for tests and tools. Its faults are logged, or put into the list.
Ref<Entity> TemplateFromText(string_view xml, const string& name = "text", FaultList* faults = nullptr);

/// Fills the empty references of an object that is no component, such as a window, with the objects of their names below a tree.
void ConnectByName(Object& object, const Ref<Entity>& tree);

/// Fills described fields from the attributes and elements of an XML file: settings, materials, what stands beside a picture.
/// Faults are logged; the rest counts. False when there is no such file or it is no XML.
bool FillFromFile(Object& object, const string& file);

/// Makes the object that an .asset file describes. `made` hears of it before its fields are read.
Ref<Object> ReadAsset(const string& file, const std::function<void(const Ref<Object>&)>& made = {}, FaultList* faults = nullptr);

/// Object trees as a file describes them, outside the scene.
struct BuiltTemplates {
    BuiltTemplates() = default;
    BuiltTemplates(BuiltTemplates&&) = default;
    BuiltTemplates& operator=(BuiltTemplates&& other) noexcept {
        std::swap(roots, other.roots);
        std::swap(kept, other.kept);
        std::swap(lines, other.lines);
        return *this;
    }
    ~BuiltTemplates();
    List<Ref<Entity>> roots;
    List<Ref<Entity>> kept;                          // what stood in <proto>
    std::unordered_map<const Entity*, int> lines;    // where each object was written
};
/// All of a file, newly built, with what is wrong there: for levels and for the checks of assets.
BuiltTemplates BuildAll(const string& file, FaultList& faults);

/// Several small templates of a folder may share the file templates.xml there.
bool HasTemplate(string_view path);
/// The file of a template is there, and the game has all classes that it and its widgets name.
bool HasWholeTemplate(string_view path);
List<string> TemplatesIn(string_view path);

void UnloadUnusedTemplates();
void UnloadTemplate(Ref<Entity> root);
