#include "resources/Checker.h"
#include "text/Label.h"
#include "ui/LocalizationLabel.h"
#include <gtest/gtest.h>

static void CheckLabels(const Ref<Entity>& root, TemplateReport& report) {
    for (auto& label : root->FindComponents<LocalizationLabel>(true))
        if (!label->GetComponent<SdfText>() && !label->GetComponent<TextMesh>()) report(label->entity, "a label needs a text beside it");
}
static const TemplateCheck labels(&CheckLabels);

/// Classes that assets name already and the game will get, one a line. Take a line out when its class has come.
static List<string> ComingClasses() {
    List<string> names;
    std::ifstream file(std::filesystem::path(*FindFile("README", ".md")).parent_path().parent_path() / "Tests/Assets/coming.txt");
    for (string line; std::getline(file, line);) if (!line.empty() && line[0] != '#') names.Add(line);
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

TEST(Assets, Widgets) { Expect(Checker::Templates("UI/Widgets")); Expect(Checker::Templates("Scene/Widgets")); }
TEST(Assets, Windows) { Expect(Checker::Templates("UI/Window")); }
TEST(Assets, OtherTemplates) {
    const List<string> ownTests{"UI/Widgets/", "Scene/Widgets/", "UI/Window/", "Levels/"};
    List<FaultList> all;
    for (auto& path : FilesBelow("", ".xml"))
        if (!ownTests.Any([&](auto& folder) { return path.starts_with(folder); })) all.Add(Checker::Template(path, *FindFile(path, ".xml")));
    Expect(all);
}
TEST(Assets, Levels) { Expect(Checker::Templates("Levels")); }
TEST(Assets, Settings) { Expect(Checker::Settings()); }
TEST(Assets, Pictures) { Expect(Checker::Pictures()); }
TEST(Assets, Texts) { Expect(Checker::Texts()); }
TEST(Assets, ComingClassesHaveNotComeYet) { for (auto& name : ComingClasses()) EXPECT_FALSE(Class::Find(name)) << "take " << name << " out of Tests/Assets/coming.txt"; }
