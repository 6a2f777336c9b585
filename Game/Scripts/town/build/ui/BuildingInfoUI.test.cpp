/*
 * Plays through the building panel on a loaded town, and through the level-up window by its clock.
 * The fixture makes the panel from a small template; Choose jumps to a building and tells whether
 * the panel opened, and Ask presses repair and returns the words shown. The repair test removes
 * one hindrance after another by editing configuration rows that the panel reads, then pays once.
 * Its steps build on each other, so their order matters.
 */
#include <gtest/gtest.h>
#include "Tests/Town.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "frame/Visitor.h"
#include "items/ItemModule.h"
#include "player/PlayerModule.h"
#include "progress/ObjectStateModule.h"
#include "resources/Template.h"
#include "town/build/CellViewSystem.h"
#include "town/build/CleanObstacleWindow.h"
#include "town/build/InputControlModule.h"
#include "town/build/ui/BuildingInfoUI.h"
#include "town/build/ui/BuildingLevelUpTipsWindow.h"
#include "town/map/SceneBuildModule.h"
#include "ui/Canvas.h"
#include "ui/Controls.h"
#include "ui/TopMiddleMessage.h"
#include "ui/WindowManager.h"

namespace {
struct BuildingInfo : testing::Test, ModuleControl {
    void SetUp() override {
        ObjectStateModule->Mark(StateMarkId::StartGameBehavior);    // nobody talks over the panel
        Visitor::Window.Get();
        Town::Load();
        canvas = New<Entity>("Canvas");
        canvas->AddComponent<Canvas>();
        panel = Instantiate(TemplateFromText("<ui><building-info/></ui>"), canvas)->GetComponent<BuildingInfoUI>();
        Frame::Run(0.1f);
    }
    bool Choose(const char* buildingId) {
        const auto found = SceneBuildModule->GetCellObjects(buildingId);
        // Throws instead of returning false, so a missing building is not taken for a closed
        // panel.
        if (found.IsEmpty()) throw Error("no {0} on the island", buildingId);
        InputControlModule->GetCellViewSystem()->JumpToBuildingObject(found[0], JumpingType::None, false);
        return panel->IsOpen();
    }
    /// What the game answers to a press on "repair".
    string Ask() {
        Frame::Run(3);    // the same words don't come again at once
        panel->levelUpShow->FindComponent<Button>()->Click();
        const auto told = TopMiddleMessage::This()->FindComponents<TextUI>();
        // The last text is taken as the newest answer; with none there the result is empty.
        return told.IsEmpty() ? string() : told[told.Count() - 1]->textUI->CurrentText();
    }
    Ref<Entity> canvas;
    Ref<BuildingInfoUI> panel;
};
}    // namespace

TEST_F(BuildingInfo, ARepairSaysWhatIsMissingAndIsPaidOnce) {
    ASSERT_TRUE(Choose(BuildingObjectId::FountainRuins));
    EXPECT_EQ(panel->buildingName->CurrentText(), "喷泉废墟");
    const auto ruin = panel->SelectCellObject();
    EXPECT_EQ(Ask(), "移除障碍后可修复建筑");    // it lies under another ruin
    // The obstacle is found at the ruin's own point, which is what makes the first check of
    // WhyNotRepair refuse.
    const string above = SceneBuildModule->GetCellObjectByPoint(ruin->Point(), BuildingType::ObstacleObject)->GetUId();
    PlayerModule->StartRemoveObstacle(above);
    PlayerModule->JumpAllCleanObstacleRemainTime();
    PlayerModule->RemoveObstacle(above);
    Frame::Run(5);
    Visitor::Window->CloseAll(false);    // what was found there
    // Choosing again renews the selection after the windows and frames in between.
    ASSERT_TRUE(Choose(BuildingObjectId::FountainRuins));

    // The row is changed in place below, and WhyNotRepair finds the same row through the next
    // level of the ruin.
    const auto unlock = BuildingObject_UnlockCfg::Instance()->GetUnlockListByBuildingObjectId(BuildingObjectId::Fountain)[0];
    EXPECT_EQ(Ask(), Format("该建筑将在{0}级解锁", unlock->UnlockLevel));
    // Level 1 gets past the level check, so the answer moves on to the missing museum.
    unlock->UnlockLevel = 1;
    unlock->UnlockBuilding = BuildingObjectId::Museum;
    EXPECT_TRUE(StartsWith(Ask(), "需要建造："));
    // The museum is still missing here, which shows that surrounding obstacles are checked before
    // the unlock row.
    ruin->ConfigData()->CheckAnyObstacleObjects = {SceneBuildModule->GetCellObjects(BuildingType::ObstacleObject)[0]->GetUId()};
    EXPECT_EQ(Ask(), "移除周围障碍后可修复建筑");    // that is said first
    // None of the refusals so far may have opened the window.
    EXPECT_FALSE(CleanObstacleWindow::Instance()->IsOpen());

    ruin->ConfigData()->CheckAnyObstacleObjects = {};
    unlock->UnlockBuilding = "";
    // This need goes to the window and not through WhyNotRepair, so it is lifted for the
    // confirmation.
    unlock->UnlockLivability = 0;
    const auto data = BuildingObject_DataCfg::Instance()->GetData(BuildingObjectId::Fountain);
    for (auto& item : data->CompleteNeedItem) ItemModule->AddItem(item->ItemId, item->Count);
    ItemModule->AddItem(ItemId::Coin, data->NeedItem);
    // Counted after the price has been added, so the end must be lower by exactly one NeedItem.
    const int coins = ItemModule->GetCoin();
    Ask();
    auto window = CleanObstacleWindow::Instance();
    ASSERT_TRUE(window->IsOpen());
    // The confirm action holds the object itself, so the repair must work without the panel's
    // selection.
    InputControlModule->GetCellViewSystem()->Close();    // a story may close the panel meanwhile
    window->Asset()->Find("confirmObj")->GetComponent<Button>()->Click();
    Frame::Run(0.5f);
    EXPECT_EQ(ItemModule->GetCoin(), coins - data->NeedItem);
    // The ruin must be gone and one fountain stand in its place, not beside it.
    EXPECT_TRUE(SceneBuildModule->GetCellObjects(BuildingObjectId::FountainRuins).IsEmpty());
    EXPECT_EQ(SceneBuildModule->GetCellObjects(BuildingObjectId::Fountain).Count(), 1);
}

TEST_F(BuildingInfo, IsForOrdinaryBuildings) {
    const struct {
        const char* id;
        bool isShown, isBroken;
    } cases[] = {{"1001", true, false}, {BuildingObjectId::Farm, false, false}, {BuildingObjectId::FountainRuins, true, true}};
    // The three cases are a whole building, one that this panel leaves to another view, and a
    // broken one. Just the broken one offers a repair; it shows no comfort, so its name gets 755
    // instead of 400.
    for (auto& [id, isShown, isBroken] : cases) {
        EXPECT_EQ(Choose(id), isShown) << id;
        if (!isShown) continue;
        Frame::Run(0.1f);
        EXPECT_EQ(panel->levelUpShow->IsActive(), isBroken) << id;
        EXPECT_EQ(panel->livableShow->IsActive(), !isBroken) << id;
        EXPECT_EQ(RectTransform::Of(panel->buildingName->entity)->Size().x, isBroken ? 755 : 400) << id;
    }
    panel->BtnCloseView();
    EXPECT_FALSE(panel->IsOpen());
}

TEST(BuildingLevelUpTips, CelebrateAfterASecond) {
    ModuleControl::SceneBuildModule->BuildingLevelUp(BuildingObjectId::Store, 1, 2, {});
    auto window = BuildingLevelUpTipsWindow::Instance();
    const auto control = window->Control();
    Frame::Run(0.8f);
    // At 0.8 s a click beside the window must neither close it nor bring the effect early. The
    // next 0.8 s make 1.6, past the delay of one second.
    window->Internal_ClickModal();
    EXPECT_FALSE(control->effect->IsActive());
    Frame::Run(0.8f);
    ASSERT_TRUE(window->IsOpen());
    EXPECT_TRUE(control->effect->IsActive());
    EXPECT_EQ(control->currentLevelLabel->CurrentText(), "2级");
    control->OnClickConfirm();
    Frame::Run(0.5f);
    EXPECT_FALSE(window->IsOpen());
}
