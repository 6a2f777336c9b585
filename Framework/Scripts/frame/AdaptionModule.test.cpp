/*
 * Checks the fit of camera, canvas and panels for several screens, and the switches of the debug
 * log. The screen tests set a size, and where needed a safe area, by hand. Screen is shared by all
 * tests, so they put it back at the end.
 */
#include "frame/AdaptionModule.h"
#include "frame/TestDebugLog.h"
#include "frame/Visitor.h"
#include "graphics/Camera.h"
#include "graphics/Screen.h"
#include "Tests/HeardLog.h"
#include "ui/Canvas.h"
#include "ui/WindowManager.h"

TEST(Adaption, FitsEveryScreen) {
    const int width = Screen::Width(), height = Screen::Height();
    const struct {
        int width, height;
        // 1024 x 768 has an aspect of 1.333, so the camera gets 1920 / 2.667 * 0.01 = 7.2. Its
        // match is 0.2, being below 16:9, while 2400 x 1080 lies above and gets 1.
        float size, match;
    } cases[] = {{2400, 1080, 4.32f, 1}, {1024, 768, 7.2f, 0.2f}, {1080, 1920, 5.4f, 0.2f}};
    for (auto& c : cases) {
        Screen::SetSize(c.width, c.height);
        // The camera's size is worked out in this call, not when the screen changes, so it has to
        // follow SetSize.
        Visitor::Adaption->SetIsLandscape(c.width > c.height);
        EXPECT_NEAR(Visitor::Adaption->RootCamera()->orthographicSize, c.size, 0.001f) << c.width;
        EXPECT_EQ(Visitor::Adaption->RootCanvas()->GetComponent<CanvasScaler>()->Match(), c.match) << c.width;
    }
    Screen::SetSize(width, height);
}

TEST(Adaption, PanelsKeepClearOfNotches) {
    auto panel = New<Entity>("panel", Visitor::Window->GetContainer());
    auto rect = RectTransform::Of(panel);
    rect->Fill();
    auto edges = panel->AddComponent<AdaptionSafeArea>();
    const int width = Screen::Width(), height = Screen::Height();
    const struct {
        int width, height;
        Rect safe;
        // Half the margins, pointing inward. In the upright case 60 below gives 30, and 2400 -
        // 2250 - 60 = 90 above gives -45.
        Vector2 lower, upper;
    } cases[] = {{2400, 1080, {100, 0, 2200, 1080}, {50, 0}, {-50, 0}}, {1080, 2400, {0, 60, 1080, 2250}, {0, 30}, {0, -45}}};
    for (auto& c : cases)
        for (const bool isCover : {false, true}) {
            Screen::SetSize(c.width, c.height);
            Screen::SafeArea(c.safe);
            edges->neutralizeSafeArea_I = isCover;    // it covers what the others keep clear of
            // Offsets are set in OnEnable, so the panel goes off and on to take up the new screen
            // and flag.
            panel->SetActive(false);
            panel->SetActive(true);
            EXPECT_EQ(rect->OffsetMin(), isCover ? -c.lower : c.lower) << c.width;
            EXPECT_EQ(rect->OffsetMax(), isCover ? -c.upper : c.upper) << c.width;
        }
    Screen::SafeArea(std::nullopt);
    Screen::SetSize(width, height);
}

TEST(DebugLog, CategoriesHaveTheirSwitches) {
    HeardLog log;
    int made = 0;
    auto say = [&] {
        // Counts how often the text is built: a closed category must not even call say.
        ++made;
        return "line";
    };
    TestDebugLog::BuffLog(say);
    TestDebugLog::ShaderLog(say);
    TestDebugLog::SetOpen(DebugLogType::ShaderLog, true);
    TestDebugLog::SetOpen(DebugLogType::BuffLog, false);
    TestDebugLog::ShaderLog(say);
    TestDebugLog::BuffLog(say);
    TestDebugLog::Log(DebugLogType::UILog, say, nullptr, LogType::Warning);    // those write nothing
    // BuffLog begins open and ShaderLog closed; after the switch it is the other way round, so one
    // call of each gets through.
    EXPECT_EQ(made, 2);
    EXPECT_EQ(log.Count("#Log# line"), 2);
    TestDebugLog::SetOpen("Mine", true);
    EXPECT_FALSE(TestDebugLog::IsOpenLog("Mine"));
    TestDebugLog::LogError(DebugLogType::UILog, "torn");
    EXPECT_EQ(log.Count("#UILog# torn"), 1);
    EXPECT_TRUE(Contains(TestDebugLog::GetAllLogText(), "\tError: #UILog# torn"));
}
