/*
 * Measures how long the handbook and the album take to open when their lists are long, and holds
 * each to a budget of 8 milliseconds. Open starts a fresh game, lets the caller enlarge the
 * config, and times one opening. The entries are counted afterwards, so a window that stayed empty
 * can't pass as a fast one.
 */
#include "Tests/Budget.h"
#include "config/tasks/AchievementCfg.h"
#include "config/tasks/DailyTaskEventCfg.h"
#include "core/Log.h"
#include "frame/Visitor.h"
#include "graphics/Screen.h"
#include "player/PlayerDiskData.h"
#include "save/DataFactory.h"
#include "tasks/DailyActivityModule.h"
#include "tasks/album/AchievementWindow.h"
#include "tasks/todo/DailyTaskEventUI.h"
#include "ui/CanvasPainter.h"
#include "ui/WindowManager.h"

namespace {

// The least number of entries that must be on show for a measurement to count.
constexpr int Tasks = 30, Achievements = 60;

/// The frame in which a window opens, until its picture can be drawn, in milliseconds. The best of a few: all are the
/// first one of their game.
template <class Window, class Fill, class Count> double Open(Fill fill, Count count, int least) {
    double best = 1000;
    for (int game = 0; game < 5; ++game) {
        // Each round needs its own game, or the window would exist already and the later rounds
        // would measure a cheaper opening.
        Core::BeginFreshGame();
        LogSink::isVerbose = false;
        Screen::SetSize(1920, 1080);
        Visitor::Window->GetContainer();                          // the game is running already
        DataFactory::Instance()->PlayerDiskData->SetLevel(20);    // both books are open to him
        fill();
        // Lets whatever fill has set off settle outside the measured part.
        Frame::Run(0.1f);
        DrawList picture;
        // Only showing, one frame and painting are timed.
        best = std::min(best, WorkOf([&picture] {
            Window::Instance()->Show();
            Frame::Step(1 / 60.0f);
            CanvasPainter::Draw(picture);
        }));
        Frame::Run(1);    // further pages come by and by
        if (const int shown = count(*Window::Instance()->Asset()); shown < least || picture.quads.empty())
            throw Error("{0} entries are shown", shown);
    }
    Core::BeginFreshGame();
    return best;
}

double OpenToday() {
    return Open<TodoListWindow>([] {
        string rows = *LoadText("Config/Task/DailyTaskEvent");
        // Cuts the first row without its id: the 4 skips the line break and the three characters
        // of D01, and the length ends before the break of D02. With the two found at 100 and 180,
        // it takes 76 characters from 104. D02 must come right after D01 in the file.
        const string like = rows.substr(rows.find("\nD01") + 4, rows.find("\nD02") - rows.find("\nD01") - 4);
        for (int i = 0; i < Tasks; ++i) rows += Format("\nMore{0}{1}", i, like);
        DailyTaskEventCfg::Instance()->LoadCSV(*New<CSV>("Tasks", rows));
        // UpdateTask leaves out locked tasks, and the copies would share the lock of the row they
        // come from.
        for (auto& row : DailyTaskEventCfg::Instance()->ConfigList()) row->UnlockId.clear();
        ModuleControl::DailyActivityModule->Init();
    }, [](const Entity& window) { return window.FindComponent<DailyTaskEventSelectUI>()->Count(); }, Tasks);
}
double OpenAlbum() {
    return Open<AchievementWindow>([] {
        string rows = *LoadText("Config/Task/Achievement");
        // Puts the achievements of these tags under one tag, so that a single page has to show
        // them. The commas make sure that only a whole field is replaced.
        for (auto* tag : {"Craft", "Island", "Friend", "Near", "Play", "Sea"})
            rows = Replace(rows, Format(",{0},", tag), ",Land,");
        AchievementCfg::Instance()->LoadCSV(*New<CSV>("Achievements", rows));
    }, [](const Entity& window) { return window.FindComponent<AchievementItemSelectUI>()->Count(); }, Achievements);
}

const Budget today{"ms of the frame that opens the handbook with 30 tasks", {.figure = OpenToday, .most = 8}};
const Budget album{"ms of the frame that opens the album with 60 achievements", {.figure = OpenAlbum, .most = 8}};

}    // namespace
