/*
 * Opens the mining window twice and checks that the first tool's mark is invisible until that tool
 * is selected and fully visible afterwards, so a mark left over from the first visit would fail
 * the second.
 */
#include "minigames/mine/MiningGameWindow.h"
#include <gtest/gtest.h>
#include "frame/Visitor.h"
#include "items/ItemModule.h"
#include "tweens/VokPlayTween.h"
#include "ui/Canvas.h"
#include "ui/WindowManager.h"

TEST(MineWindow, OnlyTheToolInTheHandIsMarked) {
    ModuleControl::ItemModule->AddItem(ItemId::Pickaxe, 3);
    for (int visit = 0; visit < 2; ++visit) {
        MiningGameWindow::Instance()->Show();
        Frame::Run(0.5f);
        const auto tools = MiningGameWindow::Instance()->Asset()->FindComponent<MiningToolItemSelectUI>();
        const auto mark = tools->GetListAT()[0]->selectTip->GetComponent<Group>();
        EXPECT_EQ(mark->alpha, 0);
        tools->LoopIndex(0);
        Frame::Run(0.5f);
        EXPECT_EQ(mark->alpha, 1);
        Visitor::Window->CloseAll(false);
        Frame::Run(0.5f);
    }
}
