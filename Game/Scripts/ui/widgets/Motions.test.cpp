/*
 * Builds small templates, steps the frames by hand and checks three widgets: a switch whose handle
 * slides, arrows that show while a list has more on their side, and letters that hop in turn. The
 * times passed to Frame::Run are chosen to fall inside a motion or after its end, so they depend
 * on the durations in the widgets.
 */
#include <gtest/gtest.h>
#include "frame/Visitor.h"
#include "resources/Template.h"
#include "text/Label.h"
#include "ui/WindowManager.h"
#include "ui/widgets/ScrollOutRangeArrow.h"
#include "ui/widgets/SwitchToggle.h"
#include "ui/widgets/TextJumpEffect.h"

TEST(Motions, ASwitchSlidesAndSaysSo) {
    auto object = ShowControls("<obj name=\"switch\" size=\"120 60\"><Image/><Toggle/><SwitchToggle "
                               "handleRectTransform=\"handle\" _handleActiveColor=\"ink\" _backgroundActiveColor=\"cream\" "
                               "textLabel=\"caption\" resetOnEnabled=\"true\"/><obj name=\"handle\" size=\"40 40\" pos=\"-30 "
                               "0\"><Image/></obj><obj name=\"caption\"><SdfText/></obj></obj>");
    auto toggle = object->GetComponent<SwitchToggle>();
    const auto place = [&] { return toggle->handleRectTransform->AnchoredPosition().x; };
    // The listener gets a callback for the caption; what it passes there ends up in textLabel.
    toggle->AddSwitchListener({nullptr, [](bool isOn, const Action<string>& caption) { caption(isOn ? "on" : "off"); }});
    object->GetComponent<Toggle>()->IsOn(true);
    EXPECT_EQ(toggle->textLabel->text, "on");
    // After 0.2 s the handle is still between its ends, -30 from the template and 30 on the other
    // side; 0.5 s more brings it to rest.
    Frame::Run(0.2f);
    EXPECT_GT(place(), -30);
    EXPECT_LT(place(), 30);
    Frame::Run(0.5f);
    EXPECT_FLOAT_EQ(place(), 30);
    EXPECT_EQ(object->GetComponent<Image>()->color, toggle->_backgroundActiveColor);
    // With resetOnEnabled, showing the object again puts the switch to off and the handle to -30
    // without a frame in between.
    object->SetActive(false);
    object->SetActive(true);
    EXPECT_FALSE(toggle->GetToggle());
    EXPECT_FLOAT_EQ(place(), -30);
    // SetToggle does not act at once: the toggle still reads off after the call. By 0.1 s the
    // handle is at 30 already, while the slide above was under way at 0.2 s.
    toggle->SetToggle(true);
    EXPECT_FALSE(toggle->GetToggle());
    Frame::Run(0.1f);
    EXPECT_FLOAT_EQ(place(), 30);    // without a slide
}

TEST(Motions, ArrowsLeadToWhatIsOutside) {
    // Two entries take 2 * 100 + 10 = 210 of the 400 high view, so no arrow shows. Ten take 10 *
    // 100 + 9 * 10 = 1090 and have to scroll.
    for (int count : {2, 10}) {
        string entries;
        for (int i = 0; i < count; ++i) entries += "<obj size=\"300 100\"/>";
        auto object = ShowControls("<obj name=\"list\" size=\"300 400\"><ScrollView viewport=\"view\" "
                                   "content=\"parent\"/><ScrollOutRangeArrow scrollRect=\".\" upArrow=\"up\" downArrow=\"down\"/>"
                                   "<obj name=\"view\" fill=\"0\"><obj name=\"parent\" left=\"0\" right=\"0\" top=\"0\"><Layout "
                                   "kind=\"Column\" spacing=\"10\"/><Fitter height=\"true\"/>" +
                                   entries +
                                   "</obj></obj>"
                                   "<obj name=\"up\"><Button/></obj><obj name=\"down\"><Button/></obj></obj>");
        Frame::Run(0.1f);
        auto arrows = object->GetComponent<ScrollOutRangeArrow>();
        const auto shown = [&] {
            return string(arrows->upArrow->entity->IsActive() ? "up" : "") +
                   (arrows->downArrow->entity->IsActive() ? "down" : "");
        };
        EXPECT_EQ(shown(), count == 2 ? "" : "down");
        if (count == 2) continue;
        const float top = arrows->scrollRect->content->AnchoredPosition().y;
        arrows->downArrow->Click();
        Frame::Run(0.5f);
        // One step is the entry's height and the spacing, 100 + 10, and 0.5 s outlasts the glide
        // of 0.3 s.
        EXPECT_NEAR(arrows->scrollRect->content->AnchoredPosition().y, top + 110, 0.5f);
        // 110 of the 690 that can scroll leaves the position near 0.84, away from both edges, so
        // both arrows show.
        EXPECT_EQ(shown(), "updown");
        arrows->scrollRect->VerticalPosition(0);
        Frame::Run(0.1f);
        EXPECT_EQ(shown(), "up");
    }
}

TEST(Motions, LettersHopOneAfterTheOther) {
    auto object = ShowControls("<obj name=\"label\" size=\"400 60\"><SdfText text=\"a b\"/><TextJumpEffect/></obj>");
    auto label = object->GetComponent<SdfText>();
    const auto height = [&](int letter) {
        return label->Vertices()[size_t(label->Characters()[letter].firstVertex + 1)].position.y;
    };
    object->SetActive(false);
    // Letters 0 and 2 are "a" and "b", with the blank between them. Their heights at rest are read
    // while the object is off, before a hop can move them.
    const float first = height(0), second = height(2);
    object->SetActive(true);
    Frame::Run(0.1f);
    EXPECT_GT(height(0), first + 4);
    EXPECT_EQ(height(2), second);
    Frame::Run(0.3f);    // 0.2 + 0.1 later; the blank takes no time
    EXPECT_EQ(height(0), first);
    EXPECT_GT(height(2), second + 4);
    // Switched off in the middle of a hop, the letter has to be back at its resting height.
    object->SetActive(false);
    EXPECT_EQ(height(2), second);
}
