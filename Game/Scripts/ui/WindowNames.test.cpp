#include "Tests/HeardLog.h"
#include "config/progress/ObjectUnlockCfg.h"
#include "frame/Visitor.h"
#include "progress/ObjectStateModule.h"
#include "resources/Resources.h"
#include "resources/Template.h"
#include "ui/UIExtensionModule.h"
#include "ui/WindowOf.h"

/// Every window that a table, a template or a story may name: all of UI/Window that are popups.
static List<string> PopupNames() {
    List<string> names;
    for (auto& path : FilesBelow("UI/Window", ".xml")) {
        const string name = std::filesystem::path(path).stem();
        auto* known = Class::Find(name);
        if (HasWholeTemplate(path) && (!known || known->Is(Class::Of<BaseGamePopupWindow>()))) names.Add(name);
    }
    return names;
}

TEST(WindowNames, EveryWindowOpensByItsNameAgainAndAgain) {
    auto& windows = ModuleControl::UIExtensionModule;
    const auto names = PopupNames();
    ASSERT_GT(names.Count(), 20);
    for (auto& feature : ObjectUnlockCfg::Instance()->ConfigList())
        ModuleControl::ObjectStateModule->SetUnlock(feature->UnlockId, true);
    for (int round = 0; round < 2; ++round)
        for (auto& name : names) {
            SCOPED_TRACE(Format("{0}, round {1}", name, round));
            HeardLog log;
            auto window = windows->ShowWindow(name);    // the one before it is still closing
            EXPECT_EQ(ClassOf(window).name, Class::Find(name) ? name : "BaseGamePopupWindow");
            EXPECT_EQ(window->IsOpen(), !window->NeedsParam());
            EXPECT_EQ(log.Count("was told nothing"), int(window->NeedsParam()));
            Frame::Run(0.4f);
            for (auto silence : {"is no address", "未找到数据", "数据加载失败"})
                log.Count(silence);    // what it asks the services for; nobody is signed in
            if (window->IsOpen()) EXPECT_TRUE(window->Asset()->IsActiveInScene());
            Visitor::Window->CloseAll(true);    // some bring their help along the first time
        }
    Frame::Run(1);
    EXPECT_FALSE(Visitor::Window->HasShowWindow()) << Visitor::Window->TopWindowName();
}
