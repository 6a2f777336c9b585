/*
 * Adds a debug page from which a race can be started and points changed without playing up to
 * them. Fill lays out the buttons. An event's button runs Race, which sees to a team and an
 * opponent before the race scene opens, while the points buttons go straight to the meeting
 * module.
 */
#include "animals/AnimalModule.h"
#include "config/animals/AnimalSportsItemCfg.h"
#include "devtools/console/GameDebugUI.h"
#include "races/AnimalSportsMeetingModule.h"
#include "races/AnimalSportsWindow.h"
#include "races/BattleScoreboardWindow.h"

/// Any race at once, and the way through the ranks.
struct DebugDropdown_AnimalSports : BaseDebugDropdown, ModuleControl {
    Ref<KeyDebugTool> LoadKeyDebugTool() override {
        return KeyDebugTool::Page("运动会", KeyCode::KeypadDivide, {this, &DebugDropdown_AnimalSports::Fill});
    }
    void Fill(Ref<DebugEntries> page);
    Task<> Race(string sportItemId);
};
DESCRIBE(DebugDropdown_AnimalSports, BaseDebugDropdown);

/// The scoreboard looks for somebody to run against. Who has no team yet takes the first friends.
Task<> DebugDropdown_AnimalSports::Race(string sportItemId) {
    if (AnimalSportsMeetingModule->GetSelfAnimalCount() == 0)
        AnimalSportsMeetingModule->SetParticipateAnimal(
            AnimalModule->GetUnlockPlayAnimList().Range(0, ::AnimalSportsMeetingModule::maxParticipateAnimal));
    BattleScoreboardWindow::Instance()->Show();
    // Awaited before the scene opens, because the race needs its opponent. With false an opponent
    // found earlier is kept; a failed search throws here, so no race starts.
    co_await AnimalSportsMeetingModule->GetOpponentParticipateInfo(false);
    AnimalSportsMeetingModule->ShowAnimalSportScene(sportItemId);
}
void DebugDropdown_AnimalSports::Fill(Ref<DebugEntries> page) {
    page->Add("运动会/打开主面板", {this, [] { AnimalSportsWindow::Instance()->Show(); }});
    for (auto& row : AnimalSportsItemCfg::Instance()->ConfigList())
        page->Add("运动会/选择项目/" + row->Name, {this, [this, id = row->SportsItemEnum] { Race(id); }});
    // Twenty amounts, 100 to 2000, each as a gain and as a loss. A gain can climb several leagues,
    // a loss drops one at most.
    for (int points = 100; points <= 2000; points += 100) {
        page->Add(
            Format("运动会/加减积分/加分/{0}", points), {this, [points] { AnimalSportsMeetingModule->UpdateRankScore(points); }});
        page->Add(Format("运动会/加减积分/减分/{0}", points),
            {this, [points] { AnimalSportsMeetingModule->UpdateRankScore(-points); }});
    }
}
