/*
 * Tries the widgets in a running scene: dragging a panel off the screen, the dark cover behind a
 * notice, the picture animation, and the headings of ReadingText. Time passes only through
 * Frame::Run, so each wait has to be longer than the tween or the pictures it waits for. The first
 * two tests use the shared AntiAddictionSystem.
 */
#include "account/anti/AntiWidgets.h"
#include "account/anti/AntiAddictionSystem.h"
#include "account/anti/PrivacyWindows.h"
#include "frame/Visitor.h"
#include "graphics/Screen.h"
#include "ui/Controls.h"
#include "ui/ViewManager.h"
#include "views/MainMenuView.h"
#include <gtest/gtest.h>

TEST(AntiWidgets, APanelComesBackOntoTheScreen) {
    AntiAddictionSystem::Instance()->InitSystem();
    AntiTimeUI::Create(AntiAddictionSystem::Instance()->AntiUILayer());
    auto panel = FindInScene<AntiDragContent>(true);
    Frame::Run(0.1f);
    const Vector2 half = panel->entity->rect->WorldRect().Size() / 2.0f, screen = Screen::Size();
    struct Case {
        Vector2 from, to;
    };
    // Beyond the left edge by 30, with the middle on the far corner, and well inside. Only the
    // last one may stay where it was dropped.
    for (auto [from, to] :
        {Case{{half.x - 30, 300}, {half.x, 300}}, {{screen.x, screen.y}, screen - half}, {{400, 300}, {400, 300}}}) {
        auto finger = New<PointerEvent>();
        finger->position = {500, 500};
        panel->OnBeginDrag(finger);
        // The finger moves by what the panel lacks to reach `from`; where it took hold doesn't
        // matter.
        finger->position += from - Vector2(panel->entity->Position());
        panel->OnDrag(finger);
        panel->OnEndDrag(finger);
        // The way back takes 0.2 seconds.
        Frame::Run(0.3f);
        EXPECT_NEAR(panel->entity->Position().x, to.x, 0.1f);
        EXPECT_NEAR(panel->entity->Position().y, to.y, 0.1f);
    }
}

TEST(AntiWidgets, TheHarbourIsDarkBehindANotice) {
    Visitor::View->ChangeView(MainMenuView::Instance());
    // The cover must have started listening before the system opens its notice.
    Frame::Run(0.1f);
    const auto dark = FindInScene<ShowIfAddictionBusy>()->dark;
    AntiAddictionSystem::Instance()->InitSystem();    // there are no services: it says so
    // No frame runs before either check, so the cover has to change with the event itself.
    EXPECT_TRUE(dark->IsActive());
    AntiGUIControl::CloseAllWindows();
    EXPECT_FALSE(dark->IsActive());
}

TEST(AntiWidgets, PicturesFollowEachOther) {
    auto place = New<Entity>("loading");
    place->AddComponent<Image>();
    auto pictures = place->AddComponent<AntiLoadingAnimation>();
    for (int i : {1, 2, 3}) pictures->SpriteFrames.Add(Load<Sprite>(Format("icons/checking_{0}", i)));
    pictures->Play();
    // At the default 5 a second the steps fall just after 0.2, 0.4 and 0.6 seconds: the third runs
    // past the end and pauses.
    Frame::Run(0.7f);
    EXPECT_EQ(place->GetComponent<Image>()->sprite, pictures->SpriteFrames[2]);
    EXPECT_FALSE(pictures->IsPlaying);    // the last one stays
    pictures->Loop = true;
    pictures->Rewind();
    Frame::Run(0.7f);
    EXPECT_TRUE(pictures->IsPlaying);
    EXPECT_LT(pictures->mCurFrame, 3);
}

TEST(AntiWidgets, TextsToReadHaveHeadings) {
    // The title goes with its blank line. "Head" has a blank line above and text below, so it is
    // bold; "A line" stands between blank lines and is not.
    EXPECT_EQ(ReadingText("Title\n\nHead\r\n· one\n\nA line\n\nHead\ntwo"), "<b>Head</b>\n· one\n\nA line\n\n<b>Head</b>\ntwo\n");
    EXPECT_EQ(ReadingText(""), "\n");
}
