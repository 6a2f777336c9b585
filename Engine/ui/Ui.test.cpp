/*
 * Tests the interface from the outside: objects are built on a canvas, raw input is fed, frames
 * are stepped, and the outcome is read from rectangles, values or a string of what was told.
 * UiTest holds the canvas, the helpers for input and that string; ScrollTest adds a list of twenty
 * entries with its bar. Input takes effect in the frame stepped after it, so the helpers step by
 * themselves, while tests about the order within one frame feed several events first. Told()
 * empties the string, so each check sees what came since the last one.
 */
#include "graphics/Camera.h"
#include "graphics/Screen.h"
#include "input/Input.h"
#include "text/Label.h"
#include "ui/BarRoom.h"
#include "ui/CanvasPainter.h"
#include "ui/BasicControls.h"
#include "ui/ListHeight.h"
#include <gtest/gtest.h>

namespace {

/// A canvas on a screen of the design size, and a finger.
struct UiTest : testing::Test {
    // At this size the canvas has a scale factor of 1, so the numbers in the tests are canvas
    // units and pixels at once.
    void SetUp() override {
        Screen::SetSize(1920, 1080);
        root = New<Entity>("canvas");
        root->AddComponent<CanvasScaler>();
        root->AddComponent<Canvas>();
    }
    /// An object whose lower left corner stands at a place of the screen or of its parent.
    Ref<Entity> Make(const string& name, Rect place, Ref<Entity> parent = nullptr) {
        // Both anchors and the pivot are in the lower left corner, so place reads as x, y, width
        // and height, and a later change of the parent's size does not move or stretch the object.
        auto made = New<Entity>(name, parent ? parent : root);
        RectTransform::Of(made)->Place({.anchorMin = Vector2(0),
            .anchorMax = Vector2(0),
            .pivot = Vector2(0),
            .anchoredPosition = place.Min(),
            .sizeDelta = place.Size()});
        return made;
    }
    Ref<Button> MakeButton(const string& name, Rect place, Ref<Entity> parent = nullptr) {
        auto made = Make(name, place, parent);
        made->AddComponent<Image>();
        auto button = made->AddComponent<Button>();
        // The name is captured by value because the listener outlives this call. The blank after
        // it keeps several clicks apart in one string.
        button->onClick += {nullptr, [this, name] { told += name + " "; }};
        return button;
    }
    void Press(Vector2 at, int finger = 0) {
        Input::Feed({.kind = InputKind::PointerDown, .pointer = finger, .position = at});
        Frame::Step();
    }
    void Move(Vector2 at, int finger = 0) {
        Input::Feed({.kind = InputKind::PointerMove, .pointer = finger, .position = at});
        Frame::Step();
    }
    void Release(Vector2 at, int finger = 0) {
        Input::Feed({.kind = InputKind::PointerUp, .pointer = finger, .position = at});
        Frame::Step();
    }
    void Tap(Vector2 at) {
        Press(at);
        Release(at);
    }
    // The way is cut into four moves, each with a frame of its own: from 100 to 200 the finger is
    // seen at 125, 150, 175 and 200. The release adds no further distance.
    void Drag(Vector2 from, Vector2 to) {
        Press(from);
        for (int step = 1; step <= 4; ++step) Move(from + (to - from) * (float(step) / 4));
        Release(to);
    }
    void Type(const string& text) {
        Input::Feed({.kind = InputKind::Text, .text = text});
        Frame::Step();
    }
    void Hit(Key key) {
        Input::Feed({.kind = InputKind::KeyDown, .key = key});
        Input::Feed({.kind = InputKind::KeyUp, .key = key});
        Frame::Step();
    }
    string Told() { return std::exchange(told, ""); }
    Ref<Entity> root;
    string told;
};

// Writes down the events it receives, in their order. It claims nothing until kinds is filled, and
// told must point to a string before the first of those events arrives.
struct Hearer : Component, PointerHandler {
    bool Hears(PointerKind kind) const override { return kinds.contains(kind); }
    void OnPointerEnter(Ref<PointerEvent>) override { *told += "enter "; }
    void OnPointerExit(Ref<PointerEvent>) override { *told += "exit "; }
    void OnPointerDown(Ref<PointerEvent>) override { *told += "down "; }
    void OnPointerUp(Ref<PointerEvent>) override { *told += "up "; }
    void OnPointerClick(Ref<PointerEvent>) override { *told += "click "; }
    void OnInitializePotentialDrag(Ref<PointerEvent>) override { *told += "potential "; }
    void OnBeginDrag(Ref<PointerEvent>) override { *told += "begin "; }
    void OnDrag(Ref<PointerEvent>) override { *told += "drag "; }
    void OnEndDrag(Ref<PointerEvent>) override { *told += "end "; }
    void OnDrop(Ref<PointerEvent>) override { *told += "drop "; }
    std::set<PointerKind> kinds;
    string* told = nullptr;
};
// Lets pointers count only left of x = 300, so a tap at 400 passes through the object that carries
// it.
struct Sieve : Component, RaycastFilter {
    bool IsRaycastLocationValid(Vector2 point, Ref<Camera>) override { return point.x < 300; }
};

}    // namespace

// ---- pointers

TEST_F(UiTest, APressReachesWhatLiesOnTop) {
    // The lower button covers x 100 to 500 and y 100 to 300, the panel x 300 to 700 and y 50 to
    // 350. The upper button hangs in the panel, so it lies at x 350 to 450 and y 100 to 200.
    MakeButton("low", {100, 100, 400, 200});
    auto panel = Make("panel", {300, 50, 400, 300});
    panel->AddComponent<Image>()->color.a = 0;    // nothing is seen, but it catches
    auto high = MakeButton("high", {50, 50, 100, 100}, panel);
    Tap({200, 200});
    Tap({350, 350});    // beside both
    Tap({480, 200});    // the panel covers the lower button
    Tap({400, 150});
    EXPECT_EQ(Told(), "low high ");

    // A click needs press and release on the same object: neither the button that was pressed nor
    // the one under the release tells anything.
    Press({400, 150});
    Release({200, 200});    // let go elsewhere
    EXPECT_EQ(Told(), "");

    auto group = panel->AddComponent<Group>();
    // The group speaks for the panel and the button in it, so the tap at a place all three share
    // reaches the lowest.
    group->blocksRaycasts = false;
    Tap({400, 150});
    EXPECT_EQ(Told(), "low ");
    group->blocksRaycasts = true;
    group->interactable = false;    // it rests, but still covers what is below
    Tap({400, 150});
    EXPECT_EQ(Told(), "");
    group->interactable = true;
    panel->AddComponent<Sieve>();
    Tap({400, 150});
    EXPECT_EQ(Told(), "low ");
    // The filter is switched off first, or it would go on turning the tap away and the mask would
    // not be what is tested.
    panel->GetComponent<Sieve>()->Enabled(false);
    panel->AddComponent<Mask>();
    // The mask now ends at x = 380. The tap at 420 is still on the upper button's rectangle but
    // outside the mask, so it goes to the button below.
    panel->rect->Size({80, 300});    // cuts the upper button off
    Tap({420, 150});
    EXPECT_EQ(Told(), "low ");
    // As first child the panel lies beneath its sibling. Back at full size it would catch the tap
    // if it were still on top.
    panel->SetFirst();
    panel->rect->Size({400, 300});
    Tap({400, 150});
    EXPECT_EQ(Told(), "low ");
    high->entity->localRotation.z = 45;
}

TEST_F(UiTest, EventsOfADragComeInTheirOrder) {
    auto item = Make("item", {100, 100, 100, 100});
    item->AddComponent<Image>();
    auto hearer = item->AddComponent<Hearer>();
    hearer->told = &told;
    hearer->kinds = {PointerKind::Enter, PointerKind::Exit, PointerKind::Down, PointerKind::Up, PointerKind::Click,
        PointerKind::PotentialDrag, PointerKind::BeginDrag, PointerKind::Drag, PointerKind::EndDrag, PointerKind::Drop};
    // The first move is 5 pixels from the press and starts nothing, the second is 20 and begins
    // the drag. The item is dragged and dropped upon at once, so the click, the drop and the end
    // all arrive in one release.
    Press({150, 150});
    EXPECT_TRUE(EventSystem::IsOverUI(0));
    Move({155, 150});    // not far enough
    EXPECT_EQ(Told(), "enter down potential ");
    Move({170, 150});
    Release({170, 150});
    EXPECT_EQ(Told(), "begin drag up click drop end exit ");
    Frame::Step();
    EXPECT_FALSE(EventSystem::IsOverUI(0));
    // Pointer -1 hovers without a press. When the item is switched off under it, no exit is told,
    // not even after 0.3 seconds.
    Input::Feed({.kind = InputKind::PointerMove, .pointer = -1, .position = {150, 150}});
    Frame::Step();
    item->SetActive(false);
    Frame::Run(0.3f);
    EXPECT_EQ(Told(), "enter ");
}

TEST_F(UiTest, APressBelongsToWhereItBegan) {
    Make("item", {100, 100, 100, 100})->AddComponent<Image>();
    // Seen from the scene: true when the press does not belong to the interface.
    const auto isOurs = [] { return !EventSystem::OwnsPress(0); };
    Press({150, 150});
    Press({500, 500}, 1);
    // The two fingers change places: the one that began on the item goes to empty ground, the
    // other onto the item. Ownership must not follow them.
    Move({600, 600});
    Move({150, 150}, 1);
    EXPECT_TRUE(EventSystem::OwnsPress(0) && !EventSystem::OwnsPress(1));
    Release({600, 600});
    EXPECT_FALSE(isOurs());    // the scene must not hear its end
    Press({500, 500});
    EXPECT_TRUE(isOurs());
    Release({500, 500});
    // A press that lands on the item while the events are off still belongs to the interface once
    // they are on again, until HandOn gives it to the scene.
    EventSystem::IsOn(false);
    Press({150, 150});
    EventSystem::IsOn(true);
    Move({600, 600});
    EXPECT_FALSE(isOurs());
    EventSystem::HandOn(0);
    EXPECT_TRUE(isOurs());
}

TEST_F(UiTest, WhatIsHeldIsLetGoWhenNoPointerCounts) {
    auto item = Make("item", {100, 100, 100, 100});
    item->AddComponent<Image>();
    auto hearer = item->AddComponent<Hearer>();
    hearer->told = &told;
    hearer->kinds = {
        PointerKind::Up, PointerKind::Click, PointerKind::BeginDrag, PointerKind::Drag, PointerKind::EndDrag, PointerKind::Drop};
    Press({150, 150}, -1);
    Move({180, 150}, -1);
    EXPECT_EQ(Told(), "begin drag ");
    // Switching the events off ends the press and the drag with up and end, but without click or
    // drop, though the pointer is lifted on the item. Once they are on again, a move must not
    // revive the drag.
    EventSystem::IsOn(false);
    Release({190, 150}, -1);
    EXPECT_EQ(Told(), "up end ");
    EventSystem::IsOn(true);
    Move({120, 150}, -1);
    EXPECT_EQ(Told(), "");
}

TEST_F(UiTest, ACanvasInTheSceneIsSeenByItsCamera) {
    auto eye = New<Entity>("eye");
    eye->tag = "MainCamera";
    eye->localPosition = {0, 0, -10};
    auto camera = eye->AddComponent<Camera>();
    camera->isOrthographic = true;    // 10 units high: 108 pixels for one
    auto bubble = New<Entity>("bubble");
    bubble->localPosition = {2, 1, 0};
    bubble->localScale = Vector3(0.01f);
    bubble->AddComponent<Canvas>()->mode = CanvasMode::World;
    auto button = New<Entity>("button", bubble);
    button->AddComponent<Image>();
    button->AddComponent<Button>()->onClick += {nullptr, [this] { told += "bubble "; }};
    Frame::Step();
    // The bubble is 2 units right of and 1 above the middle of the view, at 108 pixels each: 216
    // and 108 from the middle of the screen.
    const Vector2 middle(960 + 216, 540 + 108);
    // 50 pixels are 46.3 canvas units and hit the button, 60 pixels are 55.6 and miss it, so its
    // edge lies between. The conversion below gives 54 / 1.08 = 50.
    Tap(middle + Vector2(50, 50));    // a unit of the canvas is 1.08 pixels
    Tap(middle + Vector2(60, 0));
    EXPECT_EQ(Told(), "bubble ");
    EXPECT_NEAR(RectTool::ToLocal(button->rect, middle + Vector2(54, 0))->x, 50, 0.01f);
    auto cover = Make("cover", {0, 0, 1920, 1080});
    cover->AddComponent<SdfText>();    // texts let pointers through
    Tap(middle);
    cover->AddComponent<Image>();
    Tap(middle);    // the interface lies over the scene
    EXPECT_EQ(Told(), "bubble ");

    cover->SetActive(false);
    // A frame has to be drawn before the screen is captured, or the pixel would show the state
    // before the change.
    const auto look = [&] {
        Frame::Step();
        return Screen::Capture().At(int(middle.x), int(middle.y));
    };
    EXPECT_EQ(look(), Pixel(255, 255, 255));
    Screen::SceneBlur(1);    // behind a window it goes with the scene
    EXPECT_NE(look(), Pixel(255, 255, 255));
}

TEST_F(UiTest, ALabelBesideTheCameraIsNoLargerThanTheScreen) {
    auto eye = New<Entity>("eye");
    eye->tag = "MainCamera";
    eye->AddComponent<Camera>();
    auto label = New<Entity>("label");
    label->localScale = Vector3(0.02f);
    label->AddComponent<Canvas>()->mode = CanvasMode::World;
    RectTransform::Of(New<Entity>("text", label))->entity->AddComponent<SdfText>()->text = "面包";
    int shown = 0;
    // The label goes from 20 units ahead to a thousandth of one, in the middle and at three
    // distances aside. So close to the camera its projected size grows without bound, and glyphs
    // drawn at that size must still stay within 1920 pixels of a page.
    for (float aside : {0.0f, 0.3f, 2.0f, 8.0f})
        for (float ahead : {20.0f, 1.0f, 0.3f, 0.02f, 0.001f}) {
            label->localPosition = {aside, 0, ahead};
            Frame::Step();
            DrawList list;
            CanvasPainter::Draw(list);
            for (auto& [corners] : list.quads)
                EXPECT_LE((corners[2].uv.y - corners[0].uv.y) * Pages::Size, 1920) << aside << " aside, " << ahead << " ahead";
            shown += int(list.quads.size());
        }
    // Two signs at four places aside, seen from 20 units. Without this a painter that draws
    // nothing would pass the loop.
    EXPECT_GE(shown, 2 * 4);    // from afar it is there
}

// ---- lists

struct ScrollTest : UiTest {
    void SetUp() override {
        UiTest::SetUp();
        auto frame = Make("list", {100, 100, 400, 400});
        frame->AddComponent<Image>();
        auto view = Make("view", {0, 0, 400, 400}, frame);
        view->AddComponent<Mask>();
        content = New<Entity>("parent", view);
        // The content spans the width of the view and hangs from its top, 20 below the edge. The
        // first entry therefore covers y 380 to 480 on the screen, each further one the 100 below.
        RectTransform::Of(content)->Place(
            {.anchorMin = {0, 1}, .anchorMax = {1, 1}, .pivot = {0.5f, 1}, .anchoredPosition = {0, -20}});
        auto layout = content->AddComponent<Layout>();
        layout->kind = LayoutKind::Column;
        content->AddComponent<Fitter>()->height = true;
        for (int i = 0; i < 20; ++i) {
            auto entry = MakeButton(Text(i), {0, 0, 400, 100}, content);
            entry->AddComponent<LayoutItem>()->height = 100;
        }
        bar = Make("bar", {380, 0, 20, 400}, frame)->AddComponent<ScrollBar>();
        bar->onChange += {nullptr, [this](float value) { values.push_back(value); }};
        scroll = New<ScrollView>();
        // The object is off while the view gets its parts, so that it does not wake with an empty
        // content.
        frame->SetActive(false);
        scroll = frame->AddComponent<ScrollView>();
        scroll->viewport = view->rect;
        scroll->content = content->rect;
        scroll->bar = bar;
        scroll->VerticalPosition(1);    // as lists do that fill themselves before it wakes
        frame->SetActive(true);
        Frame::Step();
        Frame::Step();
    }
    Ref<Entity> content;
    Ref<ScrollBar> bar;
    Ref<ScrollView> scroll;
    std::vector<float> values;
};

TEST_F(ScrollTest, AListSwallowsThePressThatPullsIt) {
    Tap({200, 430});
    EXPECT_EQ(Told(), "0 ");
    EXPECT_FLOAT_EQ(bar->Value(), 1);
    // The finger drags the content below its start, where the place is negative. The normalized
    // value is 1 - place / range and so goes above 1 until the spring has brought it back.
    Drag({200, 400}, {200, 200});    // down: there is nothing above
    EXPECT_EQ(Told(), "");
    EXPECT_GT(bar->Value(), 1);
    Frame::Run(1);
    EXPECT_FLOAT_EQ(bar->Value(), 1);
    values.clear();
    Drag({200, 150}, {200, 450});
    const float released = bar->Value();
    Frame::Run(2);
    // Twenty entries of 100 with 20 at both ends in a view of 400 leave a range of 1640. At least
    // 250 of the 300 pixels dragged must have reached the content.
    EXPECT_LT(released, 1 - 250 / 1640.0f);
    EXPECT_LT(bar->Value(), released);    // it glides on
    EXPECT_GT(bar->Value(), 0);
    EXPECT_GT(values.size(), 20u);    // every move is told

    scroll->VerticalPosition(0);
    Frame::Step();
    EXPECT_EQ(Told(), "");
    // At the end the last entry covers y 120 to 220. The tap at 130 hits it, the one at 110 falls
    // into the margin of 20 below it.
    Tap({200, 130});    // the last one keeps the distance of the first
    EXPECT_EQ(Told(), "19 ");
    Tap({200, 110});
    EXPECT_EQ(Told(), "");
    bar->Value(0.5f);
    // Half of the range is 820 further up than the start at -20, which makes 800. The turn of the
    // wheel then adds 100.
    EXPECT_NEAR(content->rect->AnchoredPosition().y, -20 + 1640 / 2, 1);
    Input::Feed({.kind = InputKind::Wheel, .pointer = -1, .position = {200, 300}, .amount = -1});
    Frame::Run(1);
    EXPECT_NEAR(content->rect->AnchoredPosition().y, -20 + 1640 / 2 + 100, 1);
}

TEST_F(ScrollTest, AnEntryMayKeepTheDragForItself) {
    auto hearer = content->Child(1)->AddComponent<Hearer>();
    hearer->told = &told;
    hearer->kinds = {PointerKind::BeginDrag, PointerKind::Drag, PointerKind::EndDrag};
    const float before = content->rect->AnchoredPosition().y;
    // The finger is seen at 335, 340, 345 and 350. Five pixels are too few for a drag, ten begin
    // it, which leaves three drag events. The entry under the finger is still the pressed one, so
    // its click comes too.
    Drag({200, 330}, {200, 350});
    EXPECT_EQ(Told(), "begin drag drag drag 1 end ");    // the click comes while the drag is still open
    EXPECT_EQ(content->rect->AnchoredPosition().y, before);
}

TEST_F(ScrollTest, ASecondFingerTakesTheListOver) {
    const auto place = [&] { return content->rect->AnchoredPosition().y; };
    Press({200, 200}, 0);
    for (float y : {220.0f, 240.0f, 300.0f}) Move({200, y}, 0);
    // The second finger's drag replaces the holder. Moves and the release of the first are then
    // ignored, since the view compares the event with the one it holds.
    Press({200, 450}, 1);
    for (float y : {465.0f, 480.0f}) Move({200, y}, 1);
    const float before = place();
    Move({200, 303}, 0);    // this one rests, as well as fingers can
    EXPECT_EQ(place(), before);
    Release({200, 303}, 0);
    Move({200, 490}, 1);
    // Within the range the content follows one to one: the finger goes from 480 to 490, the list
    // by the same 10.
    EXPECT_FLOAT_EQ(place(), before + 10);
    Release({200, 490}, 1);
}

/// It may be filled anew under the finger.
TEST_F(ScrollTest, AListFollowsTheFingerWhenTheEntryHasGone) {
    // An entry that takes the drag itself and hands each event on to the list, so the list hears
    // of the finger only through it.
    struct Passes : Component, PointerHandler {    // as the entries of most lists do
        bool Hears(PointerKind kind) const override {
            return kind == PointerKind::BeginDrag || kind == PointerKind::Drag || kind == PointerKind::EndDrag;
        }
        void OnBeginDrag(Ref<PointerEvent> event) override { list->OnBeginDrag(event); }
        void OnDrag(Ref<PointerEvent> event) override { list->OnDrag(event); }
        void OnEndDrag(Ref<PointerEvent> event) override { list->OnEndDrag(event); }
        Ref<ScrollView> list;
    };
    content->Child(0)->AddComponent<Passes>()->list = scroll;
    Press({200, 430});
    for (float y : {400.0f, 350.0f}) Move({200, y});
    // From here no event comes through the entry. The list goes on by asking the held event itself
    // in LateUpdate, and lets go there as well once that is no longer dragging.
    content->Child(0)->SetActive(false);
    const float pulled = bar->Value();
    Move({200, 250});
    EXPECT_GT(bar->Value(), pulled);
    Release({200, 250});
    Frame::Run(1);
    EXPECT_FLOAT_EQ(bar->Value(), 1);
}

TEST_F(ScrollTest, EntriesTakeTheRoomOfABarThatIsNotNeeded) {
    scroll->entity->AddComponent<BarRoom>();
    const auto width = [&] { return content->Child(0)->rect->Size().x; };
    const auto show = [&](bool isLong) {
        // Two entries with the margins need 240 of the 400, so nothing is left to scroll. All
        // twenty need 2040.
        for (int i = 2; i < 20; ++i) content->Child(i)->SetActive(isLong);
        Frame::Run(0.5f);
    };
    show(true);
    EXPECT_EQ(width(), 400);
    show(false);
    EXPECT_EQ(width(), 440);
    show(true);
    EXPECT_EQ(width(), 400);
}

TEST_F(ScrollTest, AListMayBeAsHighAsItsEntries) {
    scroll->entity->AddComponent<ListHeight>()->most = 400;
    const auto height = [&](int entries) {
        for (int i = 0; i < 20; ++i) content->Child(i)->SetActive(i < entries);
        return LayoutTool::PreferredSize(scroll->entity).y;
    };
    // Entries are equally high, so the step from one to two is the height of a single entry. One
    // alone must come out higher than that, as the room around the entries counts as well.
    const float one = height(1), entry = height(2) - one;
    EXPECT_GT(one, entry);
    EXPECT_GT(entry, 0);
    // Twenty entries would need more than 2000, so the result is the limit. Going back to one
    // shows that nothing of it sticks.
    EXPECT_EQ(height(20), 400);
    EXPECT_EQ(height(1), one);
}

// ---- controls

TEST_F(UiTest, ADraggedSliderTellsRealChanges) {
    auto object = Make("slider", {100, 100, 200, 40});
    object->AddComponent<Image>();
    auto slider = object->AddComponent<Slider>();
    slider->maximum = 10;
    slider->wholeNumbers = true;
    slider->handle = Make("handle", {0, 0, 40, 40}, object)->rect;
    slider->onChange += {nullptr, [this](float value) { told += Text(value) + " "; }};
    // The quarter steps over a width of 200 are 1.25, 2.5, 3.75 and 5 of 10, told as the whole
    // numbers 1, 2, 4 and 5. The press at the left end is 0, no change from the start, and is not
    // told.
    Drag({100, 120}, {200, 120});
    EXPECT_EQ(Told(), "1 2 4 5 ");
    EXPECT_FLOAT_EQ(slider->handle->WorldCorners()[0].x, 200);
    // 99 is cut to 10 and told. 12 is cut to 10 as well, which changes nothing, so it stays silent
    // like the last call.
    slider->Value(99);
    slider->Value(12);
    slider->SetWithoutNotice(2);
    EXPECT_EQ(Told(), "10 ");
}

TEST_F(UiTest, AFieldTakesChineseText) {
    auto object = Make("field", {100, 100, 300, 96});
    object->AddComponent<Image>();
    object->SetActive(false);
    auto field = object->AddComponent<InputField>();
    auto inner = Make("typed", {20, 0, 260, 96}, object), hint = Make("hint", {20, 0, 260, 96}, object);
    field->label = inner->AddComponent<SdfText>();
    field->hint = hint->AddComponent<SdfText>();
    field->limit = 6;
    // Zero drops the sign that was typed, any other result is what gets entered.
    field->validator = {nullptr, [](string, int, char32_t typed) { return typed == '!' ? char32_t(0) : typed; }};
    field->onChange += {nullptr, [this](string text) { told += text + " "; }};
    object->SetActive(true);
    // No field has the focus yet, so these signs must not turn up in what is told later.
    Type("没有人听");
    Tap({200, 150});
    EXPECT_TRUE(field->IsFocused());
    ASSERT_TRUE(Input::TextArea());
    Input::Feed({.kind = InputKind::TextEditing, .text = "xiao mai"});
    Frame::Step();
    EXPECT_TRUE(field->IsComposing());
    EXPECT_EQ(field->Text(), "");    // only what is chosen counts
    EXPECT_FALSE(field->hint->Enabled());
    Type("小麦");
    Type("!<b>");
    EXPECT_EQ(Told(), "小麦 小麦<b> ");
    EXPECT_EQ(field->label->text, "小麦<b>");
    EXPECT_EQ(field->label->CharacterCount(), 5);    // typed tags are letters
    // Backspace takes the > at the end, Home goes to the front and Delete takes the first sign,
    // which leaves 麦<b with the caret before it.
    Hit(Key::Backspace);
    Hit(Key::Home);
    Hit(Key::Delete);
    Type("大𝄞!\x7F");    // pasted; no text may hold such signs
    EXPECT_EQ(field->Text(), "大𝄞麦<b");
    // The limit counts UTF-16 units: 𝄞 takes two and the other four signs one each, so six are
    // used and the next sign is refused.
    Type("多");
    EXPECT_EQ(field->Text(), "大𝄞麦<b");    // six units are full
    Tap({900, 900});
    EXPECT_FALSE(field->IsFocused());
    EXPECT_FALSE(Input::TextArea());
    field->Text("");
    EXPECT_TRUE(field->hint->Enabled());
    Tap({200, 150});
    Input::Feed({.kind = InputKind::TextEditing, .text = "面包"});
    Frame::Step();
    // Leaving the field turns what was still being composed into text, so nothing visible is lost.
    Tap({900, 900});    // a button that sends the line
    EXPECT_EQ(field->Text(), "面包");
    EXPECT_TRUE(Input::HasLeftComposing());
    Tap({200, 150});
    Input::Feed({.kind = InputKind::TextEditing, .text = "和茶"});
    Screen::HasFocus(false);    // another window comes in front: the input method forgets what it composed
    Input::Feed({.kind = InputKind::TextEditing});
    Frame::Step();
    EXPECT_EQ(field->Text(), "面包和茶");
    Input::Feed({.kind = InputKind::TextEditing, .text = "吧"});
    Frame::Step();
    Input::Feed({.kind = InputKind::TextEditing});    // some forget it just before the press
    Tap({900, 900});
    EXPECT_EQ(field->Text(), "面包和茶吧");
    // Letters alone lose the blanks that the input method put between syllables. Once a Chinese
    // sign stands among them, the blanks are kept.
    for (auto& [composed, left] : {std::pair{"a co rn", "acorn"}, {"去 a b", "去 a b"}}) {    // some keep whole sentences
        Tap({200, 150});
        field->Text("");
        Input::Feed({.kind = InputKind::TextEditing, .text = composed});
        Frame::Step();
        Tap({900, 900});
        EXPECT_EQ(field->Text(), left);
    }
}

TEST_F(UiTest, WhatStandsInAFieldStaysOnItsLine) {
    auto object = Make("field", {100, 100, 300, 200});
    object->SetActive(false);
    auto field = object->AddComponent<InputField>();
    field->lineLimit = 0;
    // Eight signs of 32 fill the width exactly. The eighth must stay on the first line both as the
    // last sign and when a ninth follows, which alone goes to the next.
    field->label = Make("typed", {20, 0, 8 * 32, 200}, object)->AddComponent<SdfText>();
    object->SetActive(true);
    field->Text("把小小的云种在地");
    EXPECT_EQ(field->label->Characters()[7].line, 0);
    field->Text("把小小的云种在地里");
    EXPECT_EQ(field->label->Characters()[7].line, 0);
    EXPECT_EQ(field->label->Characters()[8].line, 1);
}

TEST_F(UiTest, KeysAndClicksOfOneFrameKeepTheirOrder) {
    auto field = [this](const string& name, Rect place) {
        auto object = Make(name, place);
        object->AddComponent<Image>();
        return object->AddComponent<InputField>();
    };
    auto account = field("account", {100, 100, 300, 96}), password = field("password", {100, 300, 300, 96});
    // Unlike Tap and Type of the fixture these only feed and do not step, so that everything falls
    // into the same frame.
    const auto tap = [](Vector2 place) {
        for (auto kind : {InputKind::PointerDown, InputKind::PointerUp}) Input::Feed({.kind = kind, .position = place});
    };
    const auto type = [](const string& text) { Input::Feed({.kind = InputKind::Text, .text = text}); };
    const auto key = [](Key key, InputKind kind) { Input::Feed({.kind = kind, .key = key}); };
    Tap({200, 150});
    type("rus");
    type("set");
    // The tap stands between two texts of one frame. What comes before it must go to the first
    // field, what comes after to the second.
    tap({200, 350});
    type("secret");
    Frame::Step();
    Frame::Step();    // the finger lifts in a frame of its own
    EXPECT_EQ(account->Text() + " " + password->Text(), "russet secret");
    // Control is up again before the frame is stepped. Judged by the keys at the end of the frame,
    // A would not select all, and the b would be added to the old text instead of replacing it.
    key(Key::LeftControl, InputKind::KeyDown);
    key(Key::A, InputKind::KeyDown);
    key(Key::A, InputKind::KeyUp);
    key(Key::LeftControl, InputKind::KeyUp);
    type("b");
    Frame::Step();
    EXPECT_EQ(password->Text(), "b");    // control was held at that moment

    auto covered = field("covered", {100, 500, 300, 96});
    Make("cover", {0, 480, 1920, 200})->AddComponent<Image>();
    // From the password field the next one is covered by an image, so Tab passes over it and comes
    // round to the first.
    Hit(Key::Tab);
    EXPECT_TRUE(account->IsFocused());    // round again, past what no finger reaches
    Hit(Key::Tab);
    EXPECT_TRUE(password->IsFocused());
}

TEST_F(UiTest, ADropdownHangsAboveAllElse) {
    auto dropdown = MakeButton("unused", {100, 500, 300, 96})->entity->AddComponent<Dropdown>();
    dropdown->Options({"春", "夏", "秋"});
    dropdown->onChange += {nullptr, [this](int value) { told += Text(value) + " "; }};
    // Made after the dropdown, this image lies over the place below it where the list opens. The
    // choice arrives only if the open list is above both.
    auto cover = Make("cover", {0, 0, 1920, 480});
    cover->AddComponent<Image>();
    dropdown->Open();
    Frame::Step();
    // Counted down from the lower edge at 500: 20 of space, the first entry with 104, then 50 into
    // the second. That is y = 326 and index 1.
    Tap({200, 500 - 8 - 12 - 104 - 50});
    EXPECT_EQ(Told(), "1 ");
    EXPECT_FALSE(dropdown->IsOpen());
    dropdown->Open();
    Tap({1800, 100});
    EXPECT_FALSE(dropdown->IsOpen());
}

TEST_F(UiTest, TemplateListenersCanBeSwitchedOff) {
    auto button = MakeButton("code", {0, 0, 10, 10});
    auto inner = MakeButton("inner", {0, 0, 10, 10});
    button->onClick.Bind({inner, Class::Of<Button>().Method("Click")});
    button->Click();
    // The bound listener runs before the one added in code, though it was bound later.
    EXPECT_EQ(Told(), "inner code ");
    button->onClick.SwitchBound(0, false);
    // With the code's listeners taken out and the bound one switched off, a click has nobody to
    // tell. Putting them back must not wake the bound one.
    const auto kept = std::exchange(button->onClick.listeners, {});
    button->Click();
    EXPECT_EQ(Told(), "");
    button->onClick += kept;
    button->Click();
    EXPECT_EQ(Told(), "code ");
}

// ---- places

TEST_F(UiTest, RectanglesAreLive) {
    auto parent = Make("parent", {100, 100, 400, 200});
    auto child = New<Entity>("child", parent);
    auto rect = RectTransform::Of(child);
    rect->Fill();
    rect->OffsetMin({10, 20});
    // Fill ties the child to all four edges and OffsetMin moves in the lower left corner: 400 - 10
    // wide and 200 - 20 high. The wider parent then stretches it to 490.
    EXPECT_EQ(rect->WorldRect(), (Rect{110, 120, 390, 180}));
    parent->rect->Size({500, 200});
    EXPECT_EQ(rect->Size(), Vector2(490, 180));
    child->Position(child->Position() + Vector3(5, 0, 0));    // a tween moves the object itself
    EXPECT_EQ(rect->WorldRect().x, 115);
    // The object moved by 5 without changing its size, so its right edge now stands 5 beyond the
    // parent's.
    EXPECT_EQ(rect->OffsetMax().x, 5);
    auto other = Make("other", {1000, 500, 100, 100});
    rect->Place({.anchorMin = Vector2(0), .anchorMax = Vector2(0), .sizeDelta = Vector2(50)});
    const auto before = child->Position();
    // With the world position kept, the anchored one has to change. With false it is the other way
    // round: the anchored numbers stay and the object goes along to the new parent.
    child->SetParent(other);    // it stays where it is seen
    Frame::Step();
    EXPECT_EQ(child->Position(), before);
    child->SetParent(parent, false);    // it keeps its numbers
    const Vector2 anchored = rect->AnchoredPosition();
    child->SetParent(other, false);
    EXPECT_EQ(rect->AnchoredPosition(), anchored);
    EXPECT_EQ(RectTool::ToLocal(parent->rect, {150, 150}), Vector2(50, 50));
}

TEST_F(UiTest, TheCanvasFitsEveryScreen) {
    struct Case {
        int width, height;
        float factor;
    };
    // A screen wider than the design keeps the factor of its height, so the canvas gains width
    // instead of size. On 1440 x 1080 the width alone would give 0.75 and the height 1; the factor
    // lies between, nearer to the width.
    for (auto [width, height, factor] : {Case{1920, 1080, 1}, {2400, 1080, 1}, {1280, 720, 0.6667f}, {1440, 1080, 0.7944f},
             {1080, 1920, 0.6429f}, {1, 1, 0.00058f}}) {
        Screen::SetSize(width, height);
        Frame::Step();
        EXPECT_NEAR(root->GetComponent<Canvas>()->ScaleFactor(), factor, 0.0005f) << width;
        // Whatever the factor, the canvas is as wide as the screen in pixels.
        EXPECT_NEAR(root->rect->WorldRect().width, float(width), 0.01f);
    }
}

TEST_F(UiTest, RowsShareTheirRoom) {
    auto row = Make("row", {0, 0, 1000, 100});
    auto layout = row->AddComponent<Layout>();
    layout->kind = LayoutKind::Row;
    layout->spacing = 10;
    layout->padding = "20 30 0 0";
    auto child = [&](const string& name, float width, float grow) {
        auto made = New<Entity>(name, row);
        RectTransform::Of(made);
        auto item = made->AddComponent<LayoutItem>();
        item->width = width;
        // -1 leaves a measure to the layout: the growing children take the full 100 of the row's
        // height, the others ask for 40.
        item->height = grow > 0 ? -1.0f : 40.0f;
        item->grow = grow;
        return made;
    };
    auto a = child("a", 100, -1), b = child("b", -1, 1), c = child("c", -1, 3), d = child("d", 100, -1);
    Frame::Step();
    auto place = [](const Ref<Entity>& object) { return object->rect->WorldRect(); };
    EXPECT_EQ(place(a), (Rect{20, 30, 100, 40}));    // as high as it wants, in the middle
    // Of 1000, padding takes 50, three gaps 30 and the fixed children 200. The remaining 720 are
    // shared 1 to 3, so b gets 180 and c 540, and d starts at 130 + 180 + 10 + 540 + 10 = 870.
    EXPECT_EQ(place(b), (Rect{130, 0, 180, 100}));
    EXPECT_EQ(place(d).x, 870);
    c->SetActive(false);    // it gives up its room
    Frame::Step();
    // Two gaps are left, so b has all of 950 - 20 - 200 = 730.
    EXPECT_EQ(place(b).width, 730);
    a->localPosition.y += 7;    // a motion under way is left alone
    d->Find("");
    Frame::Step();
    EXPECT_EQ(place(a).y, 37);
    b->GetComponent<LayoutItem>()->ignore = true;
    layout->align = LayoutAlign::End;
    LayoutTool::Rebuild(row);    // sizes can be read at once
    // Only a and d still count. From the right edge, 1000 - 30 - 100 - 10 - 100 = 760.
    EXPECT_EQ(place(a).x, 760);
}

TEST_F(UiTest, AFrameGrowsWithItsText) {
    auto box = Make("box", {100, 100, 10, 10});
    box->rect->Pivot({0, 1});
    box->AddComponent<Layout>()->padding = "16";
    box->AddComponent<Fitter>()->height = true;
    // Between the paddings there is room for ten signs of 32. The first text has nine and fits on
    // a line, the second has sixteen and needs two.
    box->rect->Size({16 + 10 * 32 + 16, 10});
    auto text = New<Entity>("text", box)->AddComponent<SdfText>();
    text->text = "清晨最容易钓到的鱼";
    Frame::Step();
    const float oneLine = box->rect->Size().y;
    EXPECT_EQ(oneLine, 32 + 45);    // 32 x 1.4, upwards
    text->text = "清晨最容易钓到的鱼，烤着吃很香。";
    Frame::Step();
    // Two lines of 44.8 make 89.6, rounded up to 90, and the padding above and below adds 32.
    EXPECT_EQ(box->rect->Size().y, 32 + 90);
}
