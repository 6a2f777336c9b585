/*
 * Drives speech bubbles on a bare canvas by asking for lines, letting frames run for some time and
 * counting the bubbles left in the strip. The cases cover a line asked for before there is a
 * strip, a bubble running out of time or being hidden, a strip that comes back after being
 * switched off, a second line from the same speaker, and a speaker beyond the edge of the screen.
 */
#include "ui/messages/TalkMessage.h"
#include "Tests/HeardLog.h"
#include "frame/DriverManager.h"
#include "frame/Visitor.h"
#include "resources/Template.h"
#include "ui/Canvas.h"
#include "ui/LocalizationLabel.h"

namespace {
struct Meadow {
    Meadow() {
        DriverManager::Instance();
        Visitor::IsReady(true);
        auto camera = New<Entity>("camera");
        camera->tag = "MainCamera";
        camera->AddComponent<Camera>();
        canvas = New<Entity>("Canvas")->AddComponent<Canvas>()->entity;
    }
    void AddStrip() { Instantiate(TemplateFromText("<ui><obj name=\"screen\"><talk/></obj></ui>"), canvas); }
    // Gives 0 both when there is no strip yet and when the strip is empty, so it can be asked
    // before AddStrip.
    static int Bubbles() {
        auto strip = TalkMessage::This();
        return strip ? strip->tipsItemCreator.Parent()->Children().Count() : 0;
    }
    Ref<Entity> fox = New<Entity>("fox"), rabbit = New<Entity>("rabbit"), canvas;
};
}    // namespace

TEST(TalkMessage, SpeaksForAMomentAndWaitsForItsScreen) {
    Meadow meadow;
    TalkMessage::Show(meadow.fox, "<LoadData=ItemName#5001>你好", 3);
    Frame::Run(1);
    EXPECT_EQ(meadow.Bubbles(), 0);
    meadow.AddStrip();
    Frame::Run(1);
    ASSERT_EQ(meadow.Bubbles(), 1);
    EXPECT_EQ(TalkMessage::This()->entity->FindComponents<LocalizationLabel>()[0]->CurrentText(), "金币你好");
    // At most 1 of the 3 seconds has been used so far; 3.5 more are past the show time and leave
    // room for closing.
    Frame::Run(3.5f);
    EXPECT_EQ(meadow.Bubbles(), 0);

    // Until he is hidden, or somebody else says so
    TalkMessage::Show(meadow.fox, "……", TalkItemMessageData::UntilHidden);
    TalkMessage::Show(meadow.rabbit, "……", TalkItemMessageData::UntilHidden);
    Frame::Run(20);
    EXPECT_EQ(meadow.Bubbles(), 2);
    // Switching the speaker off is enough to end his bubble. The rabbit's stays, as UntilHidden
    // sets no time limit.
    meadow.fox->SetActive(false);
    Frame::Run(0.5f);
    EXPECT_EQ(meadow.Bubbles(), 1);
    TalkMessage::Hide(meadow.rabbit);
    Frame::Run(0.5f);
    EXPECT_EQ(meadow.Bubbles(), 0);
    EXPECT_TRUE(TalkMessage::This()->talkItemDic.IsEmpty());

    HeardLog log{"没有找到对应的对话框"};
    TalkMessage::Hide(meadow.rabbit);
}

TEST(TalkMessage, IsHeardAgainAfterAVisit) {
    Meadow meadow;
    meadow.AddStrip();
    const auto own = TalkMessage::This();
    own->entity->SetActive(false);    // another view comes, with a strip of its own, and goes
    meadow.AddStrip();
    EXPECT_NE(TalkMessage::This(), own);
    TalkMessage::This()->entity->Destroy();
    Frame::Run(0.1f);
    own->entity->SetActive(true);
    EXPECT_EQ(TalkMessage::This(), own);
}

TEST(TalkMessage, TheNewestWordReplacesTheLast) {
    Meadow meadow;
    meadow.AddStrip();
    TalkMessage::Show(meadow.fox, "一", 3);
    TalkMessage::Show(meadow.fox, "二", 3);
    Frame::Run(1);
    EXPECT_EQ(meadow.Bubbles(), 1);
}

TEST(TalkMessage, WhoIsOutOfSightSaysItThere) {
    Meadow meadow;
    meadow.AddStrip();
    // Moves the fox, lets him speak anew and takes the newest bubble. Its offset from the middle,
    // entity and layout added together, must be less than half of the parent's width to count as
    // on screen.
    const auto isOnScreen = [&](float x) {
        meadow.fox->Position({x, 0, 0});
        TalkMessage::Show(meadow.fox, "你好", 3);
        Frame::Run(1);
        const auto bubble = TalkMessage::This()->entity->FindComponents<TalkItem>().Last();
        return std::abs(bubble->entity->localPosition.x + bubble->updateLayout->AnchoredPosition().x) <
               bubble->ParentRectTransform()->Size().x / 2;
    };
    EXPECT_TRUE(isOnScreen(0));
    EXPECT_FALSE(isOnScreen(500));
}
