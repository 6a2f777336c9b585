/*
 * Feeds pointer input at screen positions, steps frames and checks what scene buttons, dragged
 * things, a dial, interface buttons and a scrolling list make of it. Listeners append words to
 * `told`, and Told takes them out, so each check sees only what came since the last one. Toy and
 * Dial write down what their base classes report. Within a test the steps build on each other:
 * pointer, hover and switched states carry over, so moving a step changes the checks after it.
 */
#include <gtest/gtest.h>
#include "frame/Visitor.h"
#include "graphics/Camera.h"
#include "graphics/Screen.h"
#include "input/Input.h"
#include "physics/Physics2D.h"
#include "resources/Template.h"
#include "ui/Graphic.h"
#include "ui/WindowManager.h"
#include "ui/widgets/BaseButton.h"
#include "ui/widgets/VokDragInput.h"
#include "util/VokTool.h"

namespace {

/// Things in the scene, seen from the front: a unit is 108 pixels, 0 the middle of the screen.
struct Touched : testing::Test {
    Touched() {
        Screen::SetSize(1920, 1080);
        Visitor::Window.Get();    // the interface is there, with a camera of its own
        auto eye = New<Entity>("eye");
        eye->tag = "MainCamera";
        eye->localPosition = {0, 0, -10};
        eye->AddComponent<Camera>()->isOrthographic = true;
    }
    static Ref<Entity> Flat(const string& name, float x) {
        auto made = New<Entity>(name);
        made->localPosition = {x, 0, 0};
        made->AddComponent<BoxCollider2D>();
        return made;
    }
    static void Point(InputKind kind, float x, int pointer = 0) {
        // The middle of a 1920 by 1080 screen is 960, 540, so x = 4 lands on pixel 1392. One frame
        // runs after each input, so it is handled before the next check.
        Input::Feed({.kind = kind, .pointer = pointer, .position = {960 + x * 108, 540}});
        Frame::Step();
    }
    static void Down(float x, int pointer = 0) { Point(InputKind::PointerDown, x, pointer); }
    static void Move(float x, int pointer = 0) { Point(InputKind::PointerMove, x, pointer); }
    static void Up(float x, int pointer = 0) { Point(InputKind::PointerUp, x, pointer); }
    // Keeps only the pointer to the text, so pass string literals, which outlive the listener.
    Action<> Tell(const char* what) {
        return {nullptr, [this, what] { told += string(what) + " "; }};
    }
    string Told() { return std::exchange(told, {}); }
    string told;
};

struct Toy : VokDragAndDrop {
    // `below` is null when the object is let go over nothing.
    void DragEnd(Ref<Entity> object, Ref<Entity> below) override {
        dropped = object->name + " on " + (below ? below->name : "nothing");
    }
    string dropped;
};
struct Dial : VokDragAround {
    void OnDragAngleMoveHandle(float angle, int count) override {
        turned = angle;
        rounds = count;
    }
    // A start other than 0 makes the checks fail if the turn were counted from 0 instead of from
    // here.
    float CurrentAngle() const override { return 40; }
    float turned = 0;
    int rounds = 0;
};

}    // namespace
DESCRIBE(Toy, VokDragAndDrop);
DESCRIBE(Dial, VokDragAround);

TEST_F(Touched, AButtonInTheSceneShowsItsState) {
    auto object = Flat("button", 0);
    object->AddComponent<VokButtonScale>();
    auto button = object->AddComponent<VokUIAdvanceButton>();
    const auto look = [&](const char* name) { return New<Entity>(name, object); };
    button->normalObject = look("normal");
    button->hoverObject = look("hover");
    button->pressObject = look("press");
    button->disableObject = look("off");
    // Joins the names of all visible children, so two objects shown at once would read as
    // "normalhover" and fail.
    const auto seen = [&] {
        string names;
        for (auto& child : object->Children())
            if (child->IsActive()) names += child->name;
        return names;
    };
    // The state is Normal from the beginning; force has the objects assigned just now switched
    // without a change of state.
    button->OnUpdateState(true, true);
    EXPECT_EQ(seen(), "normal");
    button->onClick += Tell("click");
    button->onPressDown += Tell("down");
    button->onPressUp += Tell("up");
    button->onHoverIn += Tell("in");
    button->onHoverOut += Tell("out");

    Move(0, -1);
    EXPECT_EQ(seen(), "hover");
    Down(0, -1);
    EXPECT_EQ(seen(), "press");
    // Longer than the 0.2 seconds the effect takes, so the scale has arrived at its pressed size.
    Frame::Run(0.3f);
    EXPECT_NEAR(object->localScale.x, 0.95f, 0.001f);
    Up(0, -1);
    EXPECT_EQ(Told(), "in down up click ");
    Down(0, -2);    // the other buttons of a mouse
    Up(0, -2);
    EXPECT_EQ(Told(), "");
    button->isEnabled(false);
    EXPECT_EQ(seen(), "off");
    Down(0, -1);
    Up(0, -1);
    // Empty also means that switching off told no onHoverOut, though the mouse was over the
    // button.
    EXPECT_EQ(Told(), "");
    button->isEnabled(true);
    // Switching on shows normal at once, even with the mouse resting there; the hover is back
    // after the frames run below.
    EXPECT_EQ(seen(), "normal");
    button->FakeDown();
    EXPECT_EQ(seen(), "press");
    Frame::Run(0.3f);
    EXPECT_EQ(seen(), "hover");    // the mouse has stayed there
}

TEST_F(Touched, AThingFollowsTheFingerToWhereItIsDropped) {
    Flat("basket", 4);
    auto apple = Flat("apple", 0)->AddComponent<Toy>(), pear = Flat("pear", -4)->AddComponent<Toy>();
    Down(0.25f);
    Move(1);
    Down(-4, 1);    // one at a time
    Move(-3, 1);
    Move(4.25f);
    // The distance is taken at the move to 1, not at the press: the apple stood at 0, so it stays
    // 1 behind, and 4.25 - 1 = 3.25.
    EXPECT_NEAR(apple->entity->Position().x, 3.25f, 0.01f);    // as far from the finger as when it was taken along
    Up(4.25f);
    Up(-3, 1);
    EXPECT_EQ(apple->dropped, "apple on basket");
    // The second finger moved from -4 to -3 while the apple was held, and the pear has not
    // followed.
    EXPECT_EQ(pear->entity->Position().x, -4);
    EXPECT_FALSE(VokDragInput::currentDrag());

    pear->cloneOnDrag = true;    // a copy goes, and ends there
    Down(-4);
    Move(-2);
    EXPECT_EQ(pear->entity->Position().x, -4);
    Up(-2);
    // Only the beginning is compared, as the copy may carry a longer name than the pear.
    EXPECT_TRUE(StartsWith(pear->dropped, "pear"));
    // Pixel 744 is x = -2, where the copy was let go: nothing is left to pick there.
    EXPECT_EQ(VokTool::PickObject2D({960 - 2 * 108, 540}), nullptr);
    pear->ControlEnable(false);
    Down(-4);
    Move(-2);
    EXPECT_FALSE(VokDragInput::currentDrag());
    Up(-2);
}

TEST_F(Touched, ADialGoesOnFromWhereItStands) {
    auto dial = Flat("dial", 0)->AddComponent<Dial>();
    // Wide enough for the press at 1, 0 to land on the dial and not on its edge.
    dial->GetComponent<BoxCollider2D>()->size = {4, 4};
    const auto at = [](InputKind kind, float x, float y) {
        Input::Feed({.kind = kind, .pointer = 0, .position = {960 + x * 108, 540 + y * 108}});
        Frame::Step();
    };
    at(InputKind::PointerDown, 1, 0);
    at(InputKind::PointerMove, 1, 0.2f);    // the drag begins
    at(InputKind::PointerMove, 0, 1);
    // The drag counts from 1, 0.2, which lies at 11.3 degrees, to 0, 1 at 90 degrees: 78.7 on top
    // of the 40 from CurrentAngle.
    EXPECT_NEAR(dial->turned, 40 + 78.7f, 0.1f);
    // Goes once round to 0, 1 again, at 180, 270, 315, 360 and 90 degrees. No step is wider than
    // 90 degrees, so the direction of the turn stays clear.
    for (auto [x, y] : {std::pair(-1.0f, 0.0f), {0.0f, -1.0f}, {1.0f, -1.0f}, {1.0f, 0.0f}, {0.0f, 1.0f}})
        at(InputKind::PointerMove, x, y);
    EXPECT_NEAR(dial->turned, 40 + 78.7f, 0.1f);
    // Turning this way past 0 counts down, while the angle comes back to what it was.
    EXPECT_EQ(dial->rounds, -1);    // once round, past 0
    at(InputKind::PointerUp, 0, 1);
}

TEST_F(Touched, ButtonsOfWindowsGiveWay) {
    auto place = Instantiate(
        TemplateFromText(
            "<ui><obj name=\"place\" size=\"400 200\">"
            "<obj name=\"plus\" size=\"100 100\"><Image/><CustomClickEffectsBtn isClickZoom=\"true\" isContinuousDown=\"true\" "
            "zoomTarget=\".\" thisImage=\".\"/></obj>"
            "<obj name=\"plain\" size=\"100 100\" left=\"300\"><TransparentButtonHelper/><NotChangeButton/></obj></obj></ui>"),
        Visitor::Window->GetContainer());
    Frame::Step();
    auto plus = place->FindComponent<CustomClickEffectsBtn>();
    auto plain = place->FindComponent<NotChangeButton>();
    // Stops the test here if the template gave no buttons, before they are used.
    ASSERT_TRUE(plus && plain);
    for (auto& button : List<Ref<BaseButton>>{plus, plain}) {
        button->onDownEvent += Tell("down");
        button->onUpEvent += Tell("up");
        button->onClickEvent += Tell("click");
    }
    plus->continuousDownEvent += Tell("more");
    // Holds the middle of the button for the given time, lets go and returns what was told
    // meanwhile.
    const auto press = [&](const Ref<Component>& button, float seconds) {
        const Vector2 middle = button->entity->rect->WorldRect().Center();
        Input::Feed({.kind = InputKind::PointerDown, .pointer = 0, .position = middle});
        Frame::Run(seconds);
        Input::Feed({.kind = InputKind::PointerUp, .pointer = 0, .position = middle});
        Frame::Step();
        return Told();
    };
    EXPECT_EQ(press(plain, 0.1f), "down up click ");
    // A full second of holding brings two repeats. This button tells of no "up", unlike the plain
    // one, yet the click still comes.
    EXPECT_EQ(press(plus, 1), "down more more click ");
    // Gives the click zoom time to end before the scale is compared.
    Frame::Run(0.3f);
    EXPECT_NEAR(plus->entity->localScale.x, 1, 0.001f);
    plus->InvalidState();
    EXPECT_EQ(press(plus, 0.1f), "");
    plus->ActiveState();
    // Active again, and 0.1 seconds is too short for a repeat.
    EXPECT_EQ(press(plus, 0.1f), "down click ");
    UIEventListener::Get(plus->entity)->onClick = {
        nullptr, [this](Ref<Entity> object, Ref<PointerEvent>) { told += object->name; }};
    // The listener adds to the button's own events and comes after them; it writes the bare name,
    // hence no space at the end.
    EXPECT_EQ(press(plus, 0.1f), "down click plus");
}

// The entry fills the content and so lies under the finger, yet the list has to scroll. The
// content is 900 high in a list of 300, which leaves 600 to move.
TEST_F(Touched, AnEntryHandsItsDragToItsList) {
    auto list =
        Instantiate(TemplateFromText("<ui><obj name=\"list\" size=\"400 300\"><ScrollView viewport=\"view\" "
                                     "content=\"parent\"/><obj name=\"view\" fill=\"0\"><Image/><Mask/>"
                                     "<obj name=\"parent\" left=\"0\" right=\"0\" top=\"0\" height=\"900\"><obj name=\"entry\" "
                                     "fill=\"0\"><Image/><VokDragScrollRect/></obj></obj></obj></obj></ui>"),
            Visitor::Window->GetContainer());
    Frame::Step();
    const Vector2 start = list->rect->WorldRect().Center();
    const float before = list->Find("parent")->rect->AnchoredPosition().y;
    // The first value is the press, the others are moves, 120 upwards in all.
    for (const float up : {0.0f, 20.0f, 60.0f, 120.0f}) {
        Input::Feed({.kind = up == 0 ? InputKind::PointerDown : InputKind::PointerMove,
            .pointer = 0,
            .position = start + Vector2(0, up)});
        Frame::Step();
    }
    // Between 95 and 125 passes, which leaves room for a part of the way being used up before the
    // scrolling begins.
    EXPECT_NEAR(list->Find("parent")->rect->AnchoredPosition().y - before, 110, 15);
}
