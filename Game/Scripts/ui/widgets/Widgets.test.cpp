/*
 * Tests small interface parts by building them from markup or by hand, then clicking, posting
 * events or running frames, and reading what they show. Most checks depend on the steps before
 * them in the same test, so their order matters. Times given to Frame::Run leave room for opening
 * and closing to finish, except where a test interrupts them on purpose.
 */
#include <gtest/gtest.h>
#include "Tests/Shots.h"
#include "frame/Visitor.h"
#include "graphics/Sprite.h"
#include "input/Input.h"
#include "items/DetailItemWindow.h"
#include "items/ItemModule.h"
#include "outings/BuiltInGameModule.h"
#include "progress/TimeModule.h"
#include "resources/Template.h"
#include "ui/Controls.h"
#include "ui/LocalizationLabel.h"
#include "ui/UIExtensionModule.h"
#include "ui/WindowManager.h"
#include "ui/widgets/AdvancedDropdown.h"
#include "ui/widgets/BuildImageColor.h"
#include "ui/widgets/IdUnlockBtn.h"
#include "ui/widgets/TimeCountdownUI.h"
#include "views/hud/VITUI.h"

// Each listener adds its own letter to told, so one string shows both who was called and in which
// order.
TEST(Widgets, ALockedButtonDoesSomethingElse) {
    auto object = ShowControls("<obj name=\"button\" size=\"100 100\"><Image/><Button/><BaseUnlockBtn/></obj>");
    auto button = object->GetComponent<Button>();
    auto lock = object->GetComponent<BaseUnlockBtn>();
    string told;
    const auto tell = [&](const char* what) { return Action<>(nullptr, [&told, what] { told += what; }); };
    const auto click = [&] {
        told.clear();
        button->Click();
        return told;
    };
    const auto late = tell("c"), later = tell("d");
    button->onClick += tell("a");
    button->onClick += tell("b");
    lock->InitLockState(true, tell("-"), {});
    EXPECT_EQ(click(), "-");
    EXPECT_TRUE(object->Find("button_LockMask")->IsActive());
    lock->AddDynamicClickEvent(late);
    button->onClick += later;    // by somebody who doesn't know of the lock
    // The lock is refreshed with the new listener present, and the click must still reach nobody
    // but the lock's own action.
    lock->UpdateState();
    EXPECT_EQ(click(), "-");
    lock->SetIsLock(false);
    // What was added during the lock, by either way, comes after the older listeners.
    EXPECT_EQ(click(), "abcd");
    EXPECT_FALSE(object->Find("button_LockMask")->IsActive());
    // The very same Action is handed back, which is why it was kept in a variable.
    lock->RemoveDynamicClickEvent(late);
    EXPECT_EQ(click(), "abd");
}

TEST(Widgets, AChoiceOpensAboveEverything) {
    auto object = ShowControls("<choice-above name=\"sort\" text=\"默认\"/>");
    auto choice = object->GetComponent<AdvancedDropdown>();
    int changed = 0;
    choice->onChangedValue = {nullptr, [&] { ++changed; }};
    auto root = ModuleControl::UIExtensionModule->GetRootCanvasRectTrans()->entity;
    // Counts what lies over the whole root canvas to catch touches: one while the choice is open,
    // none once it is closed.
    const auto blockers = [&] {
        return int(root->Children().Where([](auto& child) { return child->name == "blockerPrefab"; }).Count());
    };
    choice->ChangeState();
    EXPECT_FALSE(choice->IsOpened());    // there is nothing to choose from
    choice->AddOptions(List<string>{"数量", "价格", "占地"});
    choice->ChangeState();
    Frame::Run(0.5f);
    EXPECT_EQ(blockers(), 1);
    auto options = object->FindComponents<OptionScript>();
    ASSERT_EQ(options.Count(), 3);
    // Press and release get a frame each, at the middle of the second option, so the touch takes
    // the real way through the input instead of calling the option directly.
    for (auto kind : {InputKind::PointerDown, InputKind::PointerUp}) {    // above what catches the touches beside it
        Input::Feed({.kind = kind, .pointer = 0, .position = options[1]->entity->rect->WorldRect().Center()});
        Frame::Step();
    }
    Frame::Run(0.5f);
    EXPECT_EQ(choice->targetText->CurrentText(), "价格");
    EXPECT_EQ(changed, 1);
    EXPECT_EQ(blockers(), 0);
    EXPECT_TRUE(object->FindComponents<OptionScript>().IsEmpty());

    choice->ChangeState();
    Frame::Run(0.1f);    // half open
    object->SetActive(false);
    Frame::Step();
    EXPECT_EQ(blockers(), 0);    // or nobody could touch anything any more
    object->SetActive(true);
    // Being switched off halfway must not leave the choice stuck: it opens again with all three
    // options.
    choice->ChangeState();
    Frame::Run(0.5f);
    EXPECT_EQ(object->FindComponents<OptionScript>().Count(), 3);
}

TEST(Widgets, ACountdownFollowsTheClockOfTheGame) {
    auto object = ShowControls("<obj name=\"time\"><TimeCountdownUI timeLabel=\"left\"/><text name=\"left\"/></obj>");
    auto countdown = object->GetComponent<TimeCountdownUI>();
    const auto shown = [&] { return countdown->timeLabel->CurrentText(); };
    // 59.2 is rounded up to 60 seconds and so shows one minute; 3725 is 1 hour, 2 minutes and 5
    // seconds, of which the two largest units remain. The row with 2 seconds has to be last, since
    // the ticks below go on from it.
    for (auto& [seconds, text] : {std::pair(59.2, "1分"), {3725.0, "1时2分"}, {86400.0, "1天"}, {2.0, "2秒"}}) {
        countdown->SetTimeRemainderTime(seconds);
        EXPECT_EQ(shown(), text) << seconds;
    }
    const auto tick = [&] {
        ModuleControl::TimeModule->TimeEvent->PostEvent(TimeEventName::OrderTimeCountdown);
        return shown();
    };
    EXPECT_EQ(tick(), "1秒");
    EXPECT_EQ(tick(), "0秒");
    // A further tick at zero changes nothing.
    EXPECT_EQ(tick(), "0秒");
    double left = 891;    // the computer sleeps for ten minutes
    countdown->owner = {nullptr, [&] {
        if (left > 0) countdown->SetTimeRemainderTime(left);
    }};
    countdown->SetTimeRemainderTime(left);
    left -= 600;
    // 891 - 600 leaves 291 seconds, which is 4 minutes and 51 seconds. Taking one second off the
    // old time would have shown over 14 minutes.
    EXPECT_EQ(tick(), "4分51秒");
    left = 0;
    EXPECT_EQ(tick(), "0秒") << "done, and nobody tells it any more";
}

// Four pictures are made from one pattern, and each takes its colour from the gradient by its
// place in the row.
TEST(Widgets, AGradientColoursARow) {
    auto row = New<Entity>("row", Visitor::Window->GetContainer()), pattern = New<Entity>("pattern");
    pattern->AddComponent<Image>();
    pattern->AddComponent<BuildImageColorItem>();
    auto colours = row->AddComponent<BuildImageColor>();
    colours->buildImageColorContainer.parent = row;
    colours->buildImageColorContainer.pattern = pattern;
    colours->colorGrading = *Gradient::Parse("0:#000000 1:#ffffff");
    colours->buildCount = 4;
    colours->BuildImage();
    const auto images = row->FindComponents<Image>();
    ASSERT_EQ(images.Count(), 4);
    // Each picture takes the colour at the middle of its quarter: 0.125, 0.375, 0.625 and 0.875.
    // From black to white, the red value equals the place.
    for (int i = 0; i < 4; ++i) EXPECT_NEAR(images[i]->color.r, 0.125f + 0.25f * float(i), 0.001f);
}

TEST(Widgets, StrengthForSmallGames) {
    auto strength = ShowControls("<obj><VITUI/><picture name=\"icon\"/><body name=\"vitLabel\"/></obj>")->GetComponent<VITUI>();
    strength->CheckShow("Sport");
    EXPECT_TRUE(strength->icon->sprite);
    // A mark that no real value would show: it survives the event of another game and is
    // overwritten by the event of its own.
    strength->vitLabel->ChangeText("?");
    ModuleControl::BuiltInGameModule->BuiltInGameEvent->PostEvent(BuiltInGameEventName::VITChanged, "Fishing");
    EXPECT_EQ(strength->vitLabel->CurrentText(), "?");
    ModuleControl::BuiltInGameModule->BuiltInGameEvent->PostEvent(BuiltInGameEventName::VITChanged, "Sport");
    EXPECT_NE(strength->vitLabel->CurrentText(), "?");
}

TEST(Widgets, APictureTellsWhatItIs) {
    auto picture = ShowControls(
        "<obj size=\"100 100\"><Image sprite=\"Icon/Item/5105\"/><Button/><DetailItemUITrigger imageUI=\".\"/></obj>");
    auto window = DetailItemWindow::Instance();
    for (auto* id : {"5105", "5106"}) {    // it may show another one by now
        picture->GetComponent<Image>()->sprite = Load<Sprite>(string("Icon/Item/") + id);
        // The new picture gets some frames to settle before the click asks what it is.
        Frame::Run(0.1f);
        picture->GetComponent<DetailItemUITrigger>()->OnPointerClick(nullptr);
        Frame::Run(0.5f);
        Shots::Keep(Format("detail_{0}", id));
        // The name has to follow the picture shown now, so the second round fails if the trigger
        // keeps the first item.
        EXPECT_EQ(window->Control()->itemNameLabel->CurrentText(), ModuleControl::ItemModule->GetItemName(id));
        EXPECT_GT(window->Control()->propRequiredSelectUI->Count(), 0);
        window->Close();
        Frame::Run(0.5f);
    }
    picture->Destroy();
}
