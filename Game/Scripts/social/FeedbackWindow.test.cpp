/*
 * Follows one filled-in group number from the shared contact asset to the feedback button, the
 * window and the clipboard.
 */
#include "social/FeedbackWindow.h"
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "resources/Device.h"
#include "views/hud/RightPadItemUI.h"

TEST(FeedbackWindow, OffersOnlyWhatThereIs) {
    auto contact = FeedbackContact::Instance();
    // Makes a new entity each time, because the component decides by the contact whether its
    // entity stays active.
    const auto hasButton = [] {
        auto item = New<Entity>("item");
        item->AddComponent<RightPadItemUI_Feedback>();
        return item->IsActive();
    };
    EXPECT_FALSE(hasButton()) << "nobody has written in where players meet";
    contact->group2 = "20260501";
    EXPECT_TRUE(hasButton());
    FeedbackWindow::Instance()->Show();
    auto control = FeedbackWindow::Instance()->Control();
    EXPECT_FALSE(control->copyButton->IsActive() || control->urlButton->IsActive());
    EXPECT_TRUE(control->copyButton2->IsActive());
    control->OnCopyButtonClick2();
    EXPECT_EQ(Device::Clipboard(), "20260501");
    HeardLog log;
    // The first group is still empty: this must warn and leave the clipboard alone.
    control->OnCopyButtonClick();
    EXPECT_EQ(log.Count("QQ群号为空"), 1);
    EXPECT_EQ(Device::Clipboard(), "20260501");
}
