/*
 * Checks that a row of icons brings parked entries back and keeps the look of those that stay, and
 * that a progress bar fills by the places of its nodes, not in proportion to their values.
 */
#include "frame/Visitor.h"
#include "resources/Template.h"
#include "ui/Graphic.h"
#include "ui/WindowManager.h"
#include "ui/widgets/GeneralProgressBarUI.h"
#include "ui/widgets/ItemIconBuildUIContainer.h"
#include <gtest/gtest.h>

TEST(NodeWidgets, ARowOfIconsKeepsThoseThatStay) {
    auto row = Instantiate(TemplateFromText("<ui><obj><ItemIconBuildUIContainer/></obj></ui>"), Visitor::Window->GetContainer())
                   ->GetComponent<ItemIconBuildUIContainer>();
    row->Build(3);
    const auto first = row->GetActiveTargets()[0], last = row->GetActiveTargets()[2];
    row->SetIconColor(0, {1, 0, 0});
    // Index 5 is outside the three entries, so At gives null and the colour goes nowhere.
    row->SetIconColor(5, {0, 1, 0});
    row->Build(1);
    EXPECT_EQ(row->GetActiveTargets(), List{first});
    EXPECT_FALSE(last->IsActiveAndEnabled());
    row->Build(3);
    EXPECT_EQ(row->GetActiveTargets().Count(), 3);
    EXPECT_TRUE(row->GetActiveTargets().Contains(last)) << "parked ones come back";
    EXPECT_EQ(first->icon->color, Color(1, 0, 0));
    row->Clear();
    EXPECT_TRUE(row->GetActiveTargets().IsEmpty());
}

TEST(NodeWidgets, ABarReachesItsNodesWhateverTheirValues) {
    auto bar = Instantiate(
        TemplateFromText(
            R"(<ui><obj><GeneralProgressBarUI bar="bar" layout="nodes" nodePrefab="node"/><obj name="bar"><Image/></obj>
        <obj name="nodes"><Layout kind="Row" padding="0 0 0 0" spacing="0"/><obj name="node" size="100 20"/></obj></obj></ui>)"),
        Visitor::Window->GetContainer())
                   ->GetComponent<GeneralProgressBarUI>();
    // The last node lies 2.5 pitches from the start and means a full bar. 15 is halfway from 10 to
    // 20, so it reaches 0.5 + 0.5 = 1 pitch, and 1 / 2.5 = 0.4.
    bar->BuildBar({10, 20, 300}, 15);    // half a pitch to the first one, then half of the next
    EXPECT_FLOAT_EQ(bar->bar->fill, 0.4f);
    bar->BuildBar({10, 20, 300}, 300);
    EXPECT_FLOAT_EQ(bar->bar->fill, 1);
}
