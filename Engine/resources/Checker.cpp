/*
 * Reads the game's files and collects their faults, in one list for each file that has some.
 * Template builds a file's objects, looks at the outermost names and hands the objects to the
 * rules, which have linked themselves into a chain as static TemplateCheck objects; the rules for
 * windows, the grid and texts stand at the end. Pictures, and Settings for materials, load the
 * files while listening to the log, where loaders complain.
 */
#include "resources/Checker.h"
#include "core/Log.h"
#include "graphics/Material.h"
#include "graphics/Sprite.h"
#include "text/Label.h"
#include "ui/Canvas.h"
#include "ui/BasicControls.h"

// Null before any constructor runs, so rules in other files can link themselves in, whatever the
// order of their construction. Each new one goes to the front.
static TemplateCheck* firstCheck = nullptr;
TemplateCheck::TemplateCheck(Check check) : check(check), next(std::exchange(firstCheck, this)) {}

static void Add(List<FaultList>& all, FaultList faults) {
    if (!faults.IsEmpty()) all.Add(std::move(faults));
}

FaultList Checker::Template(const string& path, const string& file) {
    FaultList faults(file);
    const auto built = BuildAll(file, faults);
    const string name = path.substr(path.rfind('/') + 1);
    const bool isShared = name == "templates", isLevel = path.starts_with("Levels/"),
               isWidget = path.find("/Widgets/") != string::npos;
    // A widget only has to build: neither the names nor the rules are checked.
    if (isWidget) return faults;
    if (built.roots.IsEmpty() && faults.IsEmpty() && !isLevel) faults.Add(1, "", "the file has no object");
    for (auto& root : built.roots) {
        // In a shared file each object reports under its own name: "UI/Icons/templates" with the
        // object "Star" gives "UI/Icons/Star".
        const string own = isShared ? path.substr(0, path.size() - name.size()) + root->name : path;
        TemplateReport report{own, built, faults};
        if (!isShared && !isLevel) {
            if (root->name != name) report(root, "the outermost object is called like its file: {0}", name);
            // Leaves the loop before the rules run, so of such a file only the objects kept aside
            // are still checked by them.
            if (built.roots.Count() > 1) {
                report(built.roots[1], "a file has one outermost object; several stand in templates.xml");
                break;
            }
        }
        for (auto* rule = firstCheck; rule; rule = rule->next) rule->check(root, report);
    }
    for (auto& root : built.kept) {
        TemplateReport report{path, built, faults};
        for (auto* rule = firstCheck; rule; rule = rule->next) rule->check(root, report);
    }
    return faults;
}

List<FaultList> Checker::Templates(string_view folder) {
    List<FaultList> all;
    for (auto& path : FilesBelow(folder, ".xml")) Add(all, Template(path, *FindFile(path, ".xml")));
    return all;
}

/// What a loader complains about while the work runs.
template <class F> static void Listen(FaultList& faults, F work) {
    const Action<LogLine> listener{nullptr, [&](const LogLine& line) {
        if (line.type != LogType::Log) faults.Add(1, "", "{0}", line.text);
    }};
    LogSink::Add(listener);
    Guard(work);
    LogSink::Remove(listener);
}

List<FaultList> Checker::Settings() {
    List<FaultList> all;
    for (auto& path : FilesBelow("", ".asset")) {
        FaultList faults(*FindFile(path, ".asset"));
        auto read = XmlFile::Read(faults.file, faults);
        // A material is really loaded, so what its loader logs counts as well; other assets are
        // read with the list of faults at hand.
        if (read && string_view(read->Root().name()) == "Material") Listen(faults, [&] { ::Load<Material>(path); });
        else if (read) ReadAsset(faults.file, {}, &faults);
        Add(all, faults);
    }
    return all;
}

List<FaultList> Checker::Pictures() {
    List<FaultList> all;
    for (auto* ending : {".svg", ".png"})
        for (auto& path : FilesBelow("", ending)) {
            FaultList faults(*FindFile(path, ending));
            Listen(faults, [&] {
                if (!::Load<Sprite>(path)) faults.Add(1, "", "this is no picture");
            });
            Add(all, faults);
        }
    return all;
}

List<FaultList> Checker::Texts() {
    List<FaultList> all;
    for (auto& path : FilesBelow("", ".json")) {
        FaultList faults(*FindFile(path, ".json"));
        try {
            FromJson<Value>(*LoadText(path, ".json"));
        } catch (const std::exception& error) { faults.Add(1, "", "{0}", error.what()); }
        Add(all, faults);
    }
    return all;
}

// ---- rules of the engine's own components

/// A tap beside the panel closes a window, so nothing there may catch it but a button.
static void CheckWindow(const Ref<Entity>& root, TemplateReport& report) {
    // Objects kept aside are no windows of their own, so just the outermost ones are looked at.
    // Without a Panel, every graphic that catches taps and is no button is reported.
    if (!report.path.starts_with("UI/Window/") || !report.built.roots.Contains(root)) return;
    const auto panel = root->Find("Panel");
    for (auto& graphic : root->FindComponents<Graphic>(true))
        if (graphic->raycast && !graphic->GetComponent<Button>() &&
            !(panel && Ref<Entity>(graphic->entity)->IsBelow(panel.Get())))
            report(graphic->entity, "it catches taps outside the panel: write raycast=\"false\"");
}
static const TemplateCheck windows(&CheckWindow);

/// What the player sees on the grid must be found by taps.
static void CheckGrid(const Ref<Entity>& root, TemplateReport& report) {
    if (!report.path.starts_with("Scene/SceneObject/")) return;
    const auto input = root->Child("input");
    if (!input) report(root, "a thing on the grid needs an object input");
}
static const TemplateCheck grid(&CheckGrid);

/// The object in the template that a part of its copy was made from.
static Ref<Entity> Twin(const Ref<Entity>& root, const Ref<Entity>& copy, const Ref<Entity>& part) {
    if (part == copy) return root;
    const auto above = Twin(root, copy, part->Parent());
    return above->Child(part->SiblingIndex());
}

/// Fixed texts that may shrink do so down to 28, then they are cut.
static void CheckTexts(const Ref<Entity>& root, TemplateReport& report) {
    if (!root->rect.pointer || report.path.starts_with("Levels/")) return;
    const auto labels =
        root->FindComponents<SdfText>(true).Where([](auto& label) { return label->shrink && !label->text.empty(); });
    if (labels.IsEmpty()) return;
    // Works on a copy, as the sizes are changed for measuring and the template must stay as it
    // was.
    Entity::Aside aside;
    auto screen = New<Entity>("screen");    // as large as the design
    RectTransform::Of(screen)->Size({1920, 1080});
    const auto copy = Instantiate(root, screen);
    // The layout must be done before the widths are read, or the labels would not have their final
    // room.
    LayoutTool::Rebuild(screen);
    for (auto& label : copy->FindComponents<SdfText>(true)) {
        if (!label->shrink || label->text.empty()) continue;
        const float room = label->LocalRect().width;
        // A size of 40 is measured at 28, while one of 20 stays 20. With a room of 300, a width of
        // 300.4 still passes and 300.6 is reported.
        label->size = std::min(label->size, 28.0f);
        const float needed = label->PreferredSize().x;
        if (room > 0 && needed > room + 0.5f)
            report(Twin(root, copy, label->entity), "\"{0}\" is too wide: {1:0} of {2:0}", label->text, needed, room);
    }
    copy->Dissolve();
}
static const TemplateCheck texts(&CheckTexts);
