/*
 * Turns XML written in the tests, and the example of the UI README, into object trees and checks
 * what arises: filled references, events, places and fault texts. Small components, made known
 * through DESCRIBE, take the place of the classes that the XML names. A test usually builds a
 * template with TemplateFromText, copies it with Instantiate and looks at the copy, because clicks
 * and later pages need an instance. The tests of faults pass a FaultList and compare its texts.
 * The README and the picture of the Bakery are read from the assets, so changes there can alter
 * results here.
 */
#include "graphics/Sprite.h"
#include "physics/Physics.h"
#include "resources/FieldReader.h"
#include "resources/Level.h"
#include "resources/Template.h"
#include "ui/BasicControls.h"
#include <gtest/gtest.h>

// Small stand-ins for what a friends window is made of.
namespace {

struct Pair {
    // XML and fault texts call the first field template, without the underscore that C++ needs
    // because the bare word is a keyword.
    Ref<Entity> template_, parent;
};
struct TestList : Component {
    Pair selectButtonUiContainer;
    // Starts at 1 so that a value that was read, 0 in the README example or 7 in the later page,
    // differs from an untouched field.
    int pointAutoIndex = 1;
};
struct TestTabs : TestList {};
struct TestTab : Component {
    Ref<Button> buttonUI;
    Ref<Component> textUI;
    Ref<Entity> redPoint;
};
struct TestItem : TestTab {
    Ref<Entity> child, listButton, requestButton, findButton, levelText;
    bool needDragScrollRect = false;
    void ClickDeleteFriend() { ++clicks; }
    void ClickWaterReward() {}
    void ClickCopyNumberId() {}
    void ClickRefuseFriendRequest() {}
    void ClickAcceptFriendRequest() {}
    void ClickAddFriend() {}
    int clicks = 0;
};
struct TestControl : Component {
    Ref<TestTabs> friendUITagSelectUI;
    Ref<TestList> friendUIViewSelectUI;
    Ref<InputField> findInputField;
    Ref<Entity> friendCountLabel, countDownLaber, nullTip1, nullTip2, FindActive, countDownObj, waterRewardClickBtn, missing;
    void OnClickFind() { said += "find "; }
    void OnClickRefresh() { said += "refresh "; }
    void GetWaterRewardTipClick() { said += "water "; }
    void Say(string text) { said += text + " "; }
    // Handlers append here, each with a trailing space, so one comparison shows which methods ran,
    // in which order and with what text.
    string said;
};

/// The example of Assets/UI/README.md, with the stand-ins for the game's own classes.
string FriendWindow() {
    string text = *LoadText("UI/README", ".md");
    // The front is cut off first, so that the search for the end begins inside the example; the 5
    // keeps the closing tag itself. Without an opening tag substr would throw.
    text = text.substr(text.find("<ui>"));
    text.resize(text.find("</ui>") + 5);
    // The names are replaced together with the opening bracket, so closing tags stay as they are.
    // The README example must therefore write these elements self-closed, or the tags would no
    // longer match.
    for (auto& [name, own] : {std::pair("<FriendUIControl", "<TestControl"), std::pair("<FriendUITagSelectUI", "<TestTabs"),
             std::pair("<FriendUIViewSelectUI", "<TestList"), std::pair("<FriendUITagSelectItemUI", "<TestTab"),
             std::pair("<FriendUIViewSelectItemUI", "<TestItem")})
        text = Replace(text, name, own);
    return text;
}

List<string> Texts(const FaultList& faults) {
    return faults.Select([](auto& fault) { return Format("{0} {1}", fault.line, fault.text); });
}

}    // namespace

DESCRIBE(Pair, void, template_, parent);
DESCRIBE(TestList, Component, selectButtonUiContainer, pointAutoIndex);
DESCRIBE(TestTabs, TestList);
// Brackets around a field make it optional: if nothing of that name is found it stays empty
// without a fault. A path written out in the XML must still lead somewhere, as the case with c/d
// shows.
DESCRIBE(TestTab, Component, buttonUI, textUI, (redPoint));
DESCRIBE(TestItem, TestTab, child, listButton, requestButton, findButton, levelText, needDragScrollRect, ClickDeleteFriend,
    ClickWaterReward, ClickCopyNumberId, ClickRefuseFriendRequest, ClickAcceptFriendRequest, ClickAddFriend);
DESCRIBE(TestControl, Component, friendUITagSelectUI, friendUIViewSelectUI, findInputField, friendCountLabel, countDownLaber,
    nullTip1, nullTip2, FindActive, countDownObj, waterRewardClickBtn, (missing), OnClickFind, OnClickRefresh,
    GetWaterRewardTipClick, Say);

TEST(Template, AWindowFindsItsPartsByTheirNames) {
    FaultList faults("");
    auto made = TemplateFromText(FriendWindow(), "FriendWindow", &faults);
    faults.RemoveWhere([](auto& fault) { return !fault.missingClass.empty(); });    // the frame brings more than is tested here
    EXPECT_EQ(faults.ToText(), "");
    auto window = Instantiate(made);
    auto control = window->GetComponent<TestControl>();
    EXPECT_EQ(window->name, "FriendWindow");
    EXPECT_EQ(control->FindActive, window->Find("FindActive"));
    EXPECT_FALSE(control->FindActive->IsActive());
    EXPECT_EQ(control->friendUITagSelectUI->pointAutoIndex, 0);
    EXPECT_FALSE(control->missing);

    auto list = control->friendUIViewSelectUI;
    auto item = list->selectButtonUiContainer.template_;
    EXPECT_EQ(list->selectButtonUiContainer.parent, window->Find("friendUIViewSelectUI/parent"));
    // Both lists look for an object called template, and each must get the one that belongs to it,
    // not the first in the window.
    EXPECT_NE(item, control->friendUITagSelectUI->selectButtonUiContainer.template_);
    // The template is outside the scene but itself switched on, so a copy of it shows without a
    // further SetActive.
    EXPECT_FALSE(item->IsLive());
    EXPECT_TRUE(item->IsActive());
    EXPECT_FALSE(window->Find("template"));    // kept aside

    auto entry = Instantiate(item, list->selectButtonUiContainer.parent)->GetComponent<TestItem>();
    EXPECT_TRUE(entry->needDragScrollRect);
    EXPECT_EQ(entry->buttonUI->entity.Get(), entry->entity.Get());
    EXPECT_EQ(entry->listButton, entry->Find("listButton"));
    entry->listButton->FindComponent<Button>(true)->onClick();
    EXPECT_EQ(entry->clicks, 1);
    // The object is inactive, so the search has to include inactive ones; index 1 is its second
    // button, the one that refreshes.
    control->FindActive->FindComponents<Button>(true)[1]->onClick();
    control->waterRewardClickBtn->GetComponent<Button>()->onClick();
    EXPECT_EQ(control->said, "refresh water ");
}

TEST(Template, EventsFindTheirMethodAroundTheButton) {
    // A semicolon inside the brackets belongs to the argument, one outside separates two calls.
    // The first click thus runs Say with "a;b" and then OnClickFind, and the copied button adds
    // "hello".
    auto window = Instantiate(TemplateFromText(
        R"xml(<ui><obj><TestControl friendUITagSelectUI="none" friendUIViewSelectUI="none" findInputField="none" friendCountLabel="none"
        countDownLaber="none" nullTip1="none" nullTip2="none" FindActive="none" countDownObj="none" waterRewardClickBtn="none"/>
        <button name="here" onClick="Say(a;b);OnClickFind"/><TestList/><obj name="parent"/><proto><button name="template" onClick="Say(hello)"/></proto></obj></ui>)xml"));
    auto list = window->GetComponent<TestList>()->selectButtonUiContainer;
    window->Find("here")->GetComponent<Button>()->onClick();
    Instantiate(list.template_, list.parent)->GetComponent<Button>()->onClick();    // kept aside, it finds the window it hangs in
    EXPECT_EQ(window->GetComponent<TestControl>()->said, "a;b find hello ");
}

TEST(Template, APageIsBuiltWhenItIsFirstShown) {
    const string_view xml = R"(<ui><obj size="800 600"><TestTab buttonUI="none" textUI="none" redPoint="page"/>
        <obj name="page" fill="10" active="false" later="true"><TestList pointAutoIndex="7"/><obj name="parent"/><proto><obj name="template"/></proto></obj></obj></ui>)";
    const auto made = TemplateFromText(xml);
    // Two copies of one template show that building the page in the first leaves it still to be
    // built in the second.
    for (int copy = 0; copy < 2; ++copy) {
        const auto window = Instantiate(made), page = window->GetComponent<TestTab>()->redPoint;
        EXPECT_FALSE(window->FindComponent<TestList>(true));
        // Showing, hiding and showing again must build the content once; a second build would give
        // two lists below.
        for (const bool isShown : {true, false, true}) page->SetActive(isShown);
        const auto lists = window->FindComponents<TestList>();
        ASSERT_EQ(lists.Count(), 1);
        EXPECT_EQ(lists[0]->pointAutoIndex, 7);
        EXPECT_EQ(lists[0]->selectButtonUiContainer.parent, page->Find("parent"));
        EXPECT_TRUE(lists[0]->selectButtonUiContainer.template_);
        // A fill of 10 takes 10 from each side: 800 - 20 = 780 and 600 - 20 = 580.
        EXPECT_EQ(lists[0]->entity->rect->Size(), Vector2(780, 580));
    }
    FaultList faults("");
    // The object called parent lies inside the page that is not built yet, so a reference from
    // outside cannot reach it and is reported.
    TemplateFromText(Replace(string(xml), "\"page\"/>", "\"parent\"/>"), "text", &faults);
    EXPECT_EQ(Texts(faults), List<string>{"1 redPoint: there is no object parent"});
}

TEST(Template, ANameGivenToAWidgetIsTheUsers) {
    // The bar itself takes the name health, while filling names a part inside it, and the field
    // finds that part by its own name.
    const auto window = Instantiate(TemplateFromText(
        R"(<ui><obj><TestTab buttonUI="none" textUI="none"/><bar name="health" filling="redPoint"/></obj></ui>)"));
    ASSERT_TRUE(window->GetComponent<TestTab>()->redPoint);
    EXPECT_EQ(window->GetComponent<TestTab>()->redPoint->Parent(), window->Find("health"));
}

TEST(Template, TellsAllFaultsWithTheirLines) {
    const struct {
        string_view xml;
        List<string> faults;
    } cases[] = {
        {"<ui>\n<obj>\n<TestItm/>\n<obj widht=\"3\"/><buton/></obj></ui>",
            {"4 obj has no attribute widht (did you mean width?)", "4 there is no widget buton (did you mean button?)",
                "3 there is no component TestItm (did you mean TestItem?)"}},
        {"<ui><obj><TestList pointAutoIndx=\"1\" pointAutoIndex=\"x\"><selectButtonUiContainer template=\"none\" "
         "parent=\"none\"/></TestList></obj></ui>",
            {"1 TestList has no field pointAutoIndx (did you mean pointAutoIndex?)",
                "1 TestList.pointAutoIndex: \"x\" is no int"}},
        {"<ui><obj>\n<TestList/></obj></ui>",
            {"2 TestList.template: no object below is called template", "2 TestList.parent: no object below is called parent"}},
        {"<ui><obj>\n<TestList/><obj name=\"template\"/><obj name=\"parent\"/><obj name=\"parent\"/></obj></ui>",
            {"2 TestList.parent: two objects called parent are equally near"}},
        {"<ui><obj><Button onClick=\"Nothing\"/><obj><Image color=\"grean\" sprite=\"skin/nothing\"/></obj></obj></ui>",
            {"1 Image.color: there is no colour grean (did you mean green?)", "1 Image.sprite: there is no Sprite skin/nothing",
                "1 onClick: nothing around it has a method Nothing"}},
        {"<ui><obj name=\"a\"><TestTab buttonUI=\"b\" textUI=\".\" redPoint=\"c/d\"/><obj name=\"b\"/></obj></ui>",
            {"1 buttonUI: b has no Button", "1 redPoint: there is no object c"}},
        {"<ui>\n<obj>\n</ui>", {"3 this is no XML: start-end tags mismatch"}},
        {"<scene><obj pos=\"a b\"/></scene>", {"1 pos=\"a b\" wants 2 to 3 numbers"}},
    };
    for (auto& [xml, expected] : cases) {
        FaultList faults("");
        TemplateFromText(xml, "text", &faults);
        EXPECT_EQ(Texts(faults), expected) << xml << "\n" << faults.ToText();
    }
}

TEST(Template, PlacesAreWrittenAsEdgesAndSizes) {
    // Two edges give the size: left 10 and right 20 leave 400 - 30 = 370. One edge with a size
    // gives the place: top 30 and height 40 put the lower edge at 200 - 70 = 130. A single width
    // or left overrides what size or fill says, and pos counts from the middle.
    const struct {
        string_view attributes;
        Rect place;
    } cases[] = {
        // in a parent of 400 x 200, from its lower left corner
        {"", {0, 0, 400, 200}},
        {"fill=\"24\"", {24, 24, 352, 152}},
        {"fill=\"24\" left=\"0\"", {0, 24, 376, 152}},
        {"size=\"100 50\"", {150, 75, 100, 50}},
        {"size=\"100 50\" width=\"200\"", {100, 75, 200, 50}},
        {"left=\"10\" right=\"20\" top=\"30\" height=\"40\"", {10, 130, 370, 40}},
        {"right=\"-8\" bottom=\"4\" size=\"40 40\"", {368, 4, 40, 40}},
        {"pos=\"10 -20\" size=\"40 40\"", {190, 60, 40, 40}},
        {"top=\"-44\" pos=\"0 0\" size=\"100 104\"", {150, 140, 100, 104}},
    };
    for (auto& [attributes, expected] : cases) {
        auto made =
            Instantiate(TemplateFromText(Format("<ui><obj size=\"400 200\"><obj name=\"part\" {0}/></obj></ui>", attributes)));
        auto rect = made->Child("part")->rect;
        const Rect own = rect->Rect();
        const Vector3 place = made->Child("part")->localPosition;
        // The local position counts from the middle of the parent and the own rectangle from the
        // part's pivot; adding 200 and 100, half the parent, moves the origin to its lower left
        // corner.
        const Rect found{place.x + own.x + 200, place.y + own.y + 100, own.width, own.height};
        EXPECT_TRUE(glm::length(found.Min() - expected.Min()) < 0.01f && glm::length(found.Size() - expected.Size()) < 0.01f)
            << attributes << ": " << ToJson(found) << " instead of " << ToJson(expected);
    }
}

TEST(Template, SceneObjectsStandOnTheirFoot) {
    auto house = TemplateFromText(R"(<scene><obj name="House" size="3 2">
        <obj name="wall"><obj name="window" on="50 -100" rot="10"/><obj name="sign" at="1 2 1" scale=".5"/></obj>
        <obj name="door" at="0 -.5" mirror="true" rot="0 0 30"/></obj></scene>)");
    auto expect = [&](const char* path, Vector3 position, Vector3 scale, Vector3 turn) {
        auto part = house->Find(path);
        EXPECT_LT(glm::length(part->localPosition - position), 0.001f) << path << ToText(part->localPosition);
        EXPECT_EQ(part->localScale, scale) << path;
        EXPECT_EQ(part->localRotation, turn) << path;
    };
    expect("wall", {0, -2 * 2.56f * 2 / 3, 0}, {2, 2, 2}, {0, 0, 0});    // a third of a cell behind the front edge
    // The wall stands at about -3.41; at="0 -.5" moves the door half a cell, doubled like the
    // scale, so 2.56 further to about -5.97. The mirror turns only the x scale negative.
    expect("door", {0, -2 * 2.56f * (2.0f / 3 + 0.5f), 0}, {-2, 2, 2}, {0, 0, 30});
    // Values of on are divided by 100 with y turned round, so 50 -100 becomes 0.5 and 1. A single
    // number in rot turns about x.
    expect("window", {0.5f, 1, 0}, {1, 1, 1}, {10, 0, 0});
    // Below the wall, at counts in cells of 2.56 without the doubling, and its third number goes
    // towards negative z.
    expect("sign", {2.56f, 5.12f, -2.56f}, {0.5f, 0.5f, 0.5f}, {0, 0, 0});

    auto made = TemplateFromText("<scene><building name=\"Bakery\" size=\"3 2\"/></scene>");
    auto box = made->Child("input")->GetComponent<BoxCollider>();    // as wide as the floor, as high as the picture leans
    const auto picture = Load<Sprite>("building/Bakery");
    // The part of the picture above its pivot, at 100 pixels to a unit, shortened by the sine of
    // 60 degrees. With a pivot at 0.25 and 400 pixels that would be 3 * 0.866, about 2.6.
    const float height = (1 - picture->pivot.y) * picture->size.y / 100 * std::sin(glm::radians(60.0f));
    EXPECT_EQ(made->Child("input")->localPosition, Vector3(0));
    EXPECT_LT(glm::length(box->size - Vector3(3 * 2.56f, 2 * 2.56f, height)), 0.001f) << ToText(box->size);
    // The box reaches from the floor at z = 0 to -height, so its centre lies half the height
    // towards negative z.
    EXPECT_LT(glm::length(box->center - Vector3(0, 0, -height / 2)), 0.001f) << ToText(box->center);
}
