/*
 * Takes the window for choosing a group through opening, tapping, saving and closing, and reads
 * the outcome from its labels and callbacks. The fixture unlocks four friends and prepares one
 * parameter with two places; a test adjusts that parameter before it calls Open, which shows the
 * window, lets half a second pass and hands back the control. Saving and closing report through
 * onSelect and onClosed, and the tests let frames run before they read what the fixture has
 * counted.
 */
#include "animals/AnimalGroupSelectWindow.h"
#include <gtest/gtest.h>
#include "animals/AnimData.h"
#include "animals/AnimalInfoWindow.h"
#include "animals/AnimalModule.h"
#include "minigames/MiniGameModule.h"
#include "outings/BuiltInGameModule.h"
#include "ui/LocalizationLabel.h"

namespace {
struct Teams : testing::Test, ModuleControl {
    void SetUp() override {
        AnimalModule->Init();
        for (auto* id : {"MaiTun", "XiaoHu", "MuXu", "TanTan"}) AnimalModule->UnlockAnimal(id);
        choice->selectCount = 2;
        choice->unitList = {"MaiTun", "XiaoHu", "MuXu", "ZhenBo"};    // he has not moved in
        choice->attributeShowType = AnimalAttributeType::Comprehensive;
        choice->onSelect = {nullptr, [this](List<string> ids) { saved = ids, ++saves; }};
        choice->onClosed = {nullptr, [this] { ++ends; }};
    }
    Ref<AnimalGroupUIControl> Open() {
        AnimalGroupSelectWindow::ShowWindow(choice);
        Frame::Run(0.5f);
        return AnimalGroupSelectWindow::Instance()->Control();
    }
    Ref<AnimalGroupSelectWindowParam> choice = New<AnimalGroupSelectWindowParam>();
    // Begins with a name that no test saves, so that an empty group handed over would differ from
    // no call at all.
    List<string> saved{"nobody"};
    int saves = 0, ends = 0;
};
}    // namespace

TEST_F(Teams, ATapTakesAFriendInTheNextOneLetsHimGo) {
    choice->groupUnitList = {"TanTan"};    // not among those who were offered
    auto window = Open();
    EXPECT_EQ(window->animItemSelectUI->Count(), 4);
    EXPECT_EQ(window->titleLabel->CurrentText(), "选一位伙伴");
    // TanTan holds the first place already, so MaiTun takes the second and the group is full when
    // XiaoHu is tapped.
    window->CheckGroupAnimal("MaiTun");
    window->CheckGroupAnimal("XiaoHu");    // there are only two places
    EXPECT_EQ(window->GetSelectingIndex("XiaoHu"), 0);
    window->CheckGroupAnimal("TanTan");
    EXPECT_EQ(window->GetSelectingIndex("MaiTun"), 1) << "the others move up";
    window->CheckGroupAnimal("XiaoHu");
    window->SaveGroup();
    window->SaveGroup();
    Frame::Run(1);
    EXPECT_EQ(saved, (List<string>{"MaiTun", "XiaoHu"}));
    EXPECT_EQ(saves, 1) << "two taps are one";
    EXPECT_EQ(ends, 1);
}
// The same parameter opens the window twice, first with somebody chosen and then with -1, so the
// second opening must clear what the first has shown.
TEST_F(Teams, WhereNobodyIsChosenNothingIsSaidOfHim) {
    choice->startSelectingIndex = 0;
    EXPECT_TRUE(Open()->animalAttribute->IsActive());
    AnimalGroupSelectWindow::Instance()->Close();
    Frame::Run(1);
    choice->startSelectingIndex = -1;
    EXPECT_FALSE(Open()->animalAttribute->IsActive());
    EXPECT_EQ(AnimalGroupSelectWindow::Instance()->Control()->titleLabel->CurrentText(), "选一位伙伴");
}
TEST_F(Teams, AFriendMayGrowWhileHisPageIsOpen) {
    choice->startSelectingIndex = 0;
    auto window = Open();
    window->ClickUnitInfo();
    Frame::Run(0.5f);
    EXPECT_FALSE(window->IsActiveAndEnabled());
    // Written straight into his data, with no event posted: the label can show 9 only if the
    // window reads him again when it comes back.
    AnimalModule->GetAnimalData("MaiTun")->level = 9;
    AnimalInfoWindow::Instance()->Close();
    Frame::Run(1);
    EXPECT_EQ(window->levelLabel->CurrentText(), "9级");
}
TEST_F(Teams, TheListBeginsAtItsTopAgain) {
    // Everybody is unlocked to make the list long. The first round leaves it at its last entry,
    // and the second checks that this place is not kept; 1 is the top.
    for (auto& row : AnimalInfoCfg::Instance()->ConfigList()) AnimalModule->UnlockAnimal(row->NpcUnit);
    choice->unitList = AnimalModule->GetUnlockPlayAnimList();
    for (int i = 0; i < 2; ++i) {
        const auto list = Open()->animItemSelectUI;
        EXPECT_NEAR(list->ScrollRect()->VerticalPosition(), 1, 0.01f);
        list->SelectIndex(list->Count() - 1);
        AnimalGroupSelectWindow::Instance()->Close();
        Frame::Run(1);
    }
}
TEST_F(Teams, WhoClosesTheWindowHasChangedNothing) {
    choice->groupUnitList = {"MaiTun"};
    // The tap takes MaiTun out of the window's own group; the list in the parameter must still
    // hold him afterwards.
    Open()->CheckGroupAnimal("MaiTun");
    AnimalGroupSelectWindow::Instance()->Close();
    Frame::Run(1);
    EXPECT_EQ(saves, 0);
    EXPECT_EQ(choice->groupUnitList, List<string>{"MaiTun"});
    EXPECT_EQ(ends, 1);
}
TEST_F(Teams, AnExpeditionTellsWhatItTakes) {
    choice->gameId = BuiltInGameId::Expedition;
    choice->groupUnitList = {"MaiTun", "XiaoHu"};
    int sum = 0;
    for (auto& id : choice->groupUnitList) {
        const auto animal = AnimalModule->GetAnimalData(id);
        sum += animal->GetPower() + animal->GetSpeed() + animal->GetSkill();
    }
    // The sum of the whole team is divided once. Totals of 101 and 101 give 202 / 3 = 67, while
    // dividing for each friend first would give 33 + 33 = 66. The match starts at the end of the
    // colour tag, so the colour itself is not checked.
    EXPECT_TRUE(Contains(Open()->teamValueLabel->CurrentText(), Format(">{0}</color>/0", sum / 3)));
}
