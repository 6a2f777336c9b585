#include "config/items/ItemSourceCfg.h"
#include "config/story/BehaviorContentData.h"
#include "resources/Checker.h"
#include "story/actions/WindowActions.h"
#include "text/Label.h"
#include "ui/Controls.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/VokWindow.h"
#include "ui/widgets/BaseButton.h"
#include <gtest/gtest.h>

static void CheckLabels(const Ref<Entity>& root, TemplateReport& report) {
    for (auto& label : root->FindComponents<LocalizationLabel>(true))
        if (!label->GetComponent<SdfText>() && !label->GetComponent<TextMesh>())
            report(label->entity, "a label needs a text beside it");
}
static const TemplateCheck labels(&CheckLabels);

/// A finger finds a button by what can be seen of it: where nothing there catches pointers, nobody can press it.
static void CheckButtons(const Ref<Entity>& root, TemplateReport& report) {
    for (auto& button : root->FindComponents<Button>(true)) {
        const bool isFound = button->GetComponent<SdfText>() || button->GetComponent<TransparentButtonHelper>() ||
                             button->FindComponents<Graphic>(true).Any([](auto& part) { return part->raycast; });
        if (!isFound) report(button->entity, "nobody can press this button: write raycast=\"true\" at its picture");
    }
}
static const TemplateCheck buttons(&CheckButtons);

/// A single reference finds the object of its name by itself, a list does not: it would stay empty, and its code
/// silently do nothing.
static void CheckNamesakes(const Ref<Entity>& root, TemplateReport& report) {
    for (auto& part : root->FindComponents<Component>(true))
        for (auto* field : ClassOf(part).AllFields()) {
            const bool isReferences =
                field->offset >= 0 && field->type->kind == ValueKind::List && field->type->element->kind == ValueKind::Reference;
            if (isReferences && field->type->count(reinterpret_cast<const char*>(part.pointer) + field->offset) == 0 &&
                part->entity->Find(field->name))
                report(part->entity, "{0} is an empty list, though an object has its name: write {0}=\"{0}\"", field->name);
        }
}
static const TemplateCheck namesakes(&CheckNamesakes);

/// Classes that assets name already and the game will get, one a line. Take a line out when its class has come.
/// Lines with a colon are about the reverse: see unused.py.
static List<string> ComingClasses() {
    List<string> names;
    std::ifstream file(std::filesystem::path(*FindFile("README", ".md")).parent_path().parent_path() / "Tests/Assets/coming.txt");
    for (string line; std::getline(file, line);)
        if (!line.empty() && line[0] != '#' && line.find(':') == string::npos) names.Add(line);
    return names;
}

/// All faults of a file at once, each with its line.
static void Expect(const List<FaultList>& all) {
    const auto coming = ComingClasses();
    for (auto faults : all) {
        faults.RemoveWhere([&](auto& fault) { return coming.Contains(fault.missingClass); });
        if (!faults.IsEmpty()) ADD_FAILURE() << faults.ToText();
    }
}

TEST(Assets, Widgets) {
    Expect(Checker::Templates("UI/Widgets"));
    Expect(Checker::Templates("Scene/Widgets"));
}
TEST(Assets, Windows) { Expect(Checker::Templates("UI/Window")); }
TEST(Assets, OtherTemplates) {
    const List<string> ownTests{"UI/Widgets/", "Scene/Widgets/", "UI/Window/", "Levels/"};
    List<FaultList> all;
    for (auto& path : FilesBelow("", ".xml"))
        if (!ownTests.Any([&](auto& folder) { return path.starts_with(folder); }))
            all.Add(Checker::Template(path, *FindFile(path, ".xml")));
    Expect(all);
}
TEST(Assets, Levels) { Expect(Checker::Templates("Levels")); }
TEST(Assets, Settings) { Expect(Checker::Settings()); }
TEST(Assets, Pictures) { Expect(Checker::Pictures()); }
TEST(Assets, Texts) { Expect(Checker::Texts()); }

/// An action without a class does nothing, a window that nobody wrote stays closed. Both play on silently: only this tells.
TEST(Assets, TablesNameOnlyClassesThatExist) {
    Dictionary<string, string> missing;    // by class, where it is first named
    auto noteWindow = [&](const string& window, const string& place) {
        if (!FindFile(VokWindow::PathOf(window), ".xml")) missing.Add(window, place);
    };
    auto note = [&](const string& table, const CSVRow& row, const string& column) {
        for (auto& cell : ConfigUtil::Parser2List(row.Get(column))) {
            const string kind = cell.substr(0, cell.find('#'));
            string name;
            if (auto action = ConfigUtil::ParserToKeyData<BehaviorContentData>(cell)->action) {
                if (ClassOf(action).name == "ComingAction") name = kind.starts_with("Action") ? kind : "Action" + kind;
                if (auto opens = As<ActionOpenWindow>(action)) noteWindow(opens->windowName, table + " " + row.cells[0]);
            }
            if (!name.empty()) missing.Add(name, table + " " + row.cells[0]);
        }
    };
    for (auto& source : ItemSourceCfg::Instance()->ConfigList())
        if (source->SourceType == ItemSourceType::Window || source->SourceType == ItemSourceType::ActivityWindow)
            noteWindow(source->SourceParameter, "ItemSource " + source->Id);
    for (auto& path : FilesBelow("Config", ".csv")) {
        auto table = BaseConfig::ReadCSV(path);
        for (auto& column : table->Headers())
            if (column == "BehaviorContent" || column == "CompletionBehavior" || column == "StartBehavior" ||
                column == "LevelUpBehavior" || column.starts_with("SelectBehavior"))
                for (auto& row : table->LineDatas()) note(path, row, column);
        if (auto* row = table->GetLineText("StartGameBehavior")) note(path, *row, table->Headers()[1]);
    }
    const auto coming = ComingClasses();
    for (auto& [name, place] : missing) EXPECT_TRUE(coming.Contains(name)) << place << " needs " << name;
}
TEST(Assets, ComingClassesHaveNotComeYet) {
    for (auto& name : ComingClasses())
        EXPECT_FALSE(Class::Find(name) || FindFile(VokWindow::PathOf(name), ".xml"))
            << "take " << name << " out of Tests/Assets/coming.txt";
}
