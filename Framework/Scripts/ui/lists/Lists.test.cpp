/*
 * Drives real lists, built from markup text, through fed pointer events and stepped frames, and
 * compares what they tell and show. A record carries its number, and its entry shows that number
 * as text, so a string such as "0 7 1 2 " proves both which records are there and their order.
 * Most tests make a list, open it with numbered records, let frames pass and then act on it. A
 * shared counter of loads measures the work of endless lists.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "frame/Visitor.h"
#include "graphics/Sprite.h"
#include "input/Input.h"
#include "resources/Markup.h"
#include "resources/Template.h"
#include "ui/Controls.h"
#include "ui/lists/PageSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"
#include "ui/lists/ScrollSelectUIAT.h"
#include "ui/WindowManager.h"

namespace {

struct FishTestData : SelectItemData {
    int number = 0;
};
struct FishTestItem : PlaySelectItemUI {
    void OnLoadData() override {
        PlaySelectItemUI::OnLoadData();
        // Counts loads over all entries of this class, so a test sets it to zero before it
        // measures.
        ++filled;
        SetData(Text(GetIData<FishTestData>()->number));
    }
    static inline int filled = 0;
};
struct FishTestList : ScrollSelectUIAT<FishTestItem, FishTestData> {};
struct FishTestPages : PageSelectUIAT<FishTestItem, FishTestData> {};
struct FishTestTabs : GameSelectUIAT<FishTestItem, FishTestData> {};
// Fills over several frames, one entry a step, so that a test can interrupt it halfway.
struct FishTestSlowList : FishTestTabs {
    bool Asyn() const override { return true; }
    int AsynStep() const override { return 1; }
};
// The markup below names these classes as tags, so they have to be described before a template can
// use them.
DESCRIBE(FishTestItem, PlaySelectItemUI);
DESCRIBE(FishTestList, BaseScrollSelectUIAT);
DESCRIBE(FishTestPages, BasePageSelectUIAT);
DESCRIBE(FishTestTabs, BaseGameSelectUIAT);
DESCRIBE(FishTestSlowList, FishTestTabs);

List<Ref<FishTestData>> Fish(int count) {
    List<Ref<FishTestData>> all;
    // The number equals the place in the list, which lets tests tell records apart after they
    // move.
    for (int i = 0; i < count; ++i) all.Add(New<FishTestData>())->number = i;
    return all;
}
/// A list 520 wide and 400 high in the lower left corner: entries 100 high, 10 apart.
template <class T> Ref<T> Make(const string& fields, const string& layout = "kind=\"Column\" spacing=\"10\"") {
    // {0} becomes the tag of the list class, {1} its attributes and {2} those of the layout. The
    // list stands in the lower left corner, so pointer positions count from its own corner: the
    // first entry reaches from 400 down to 300, the second from 290 to 190.
    auto pattern =
        TemplateFromText(Format("<ui><obj name=\"list\" size=\"520 400\" left=\"0\" bottom=\"0\"><ScrollView viewport=\"view\" "
                                "content=\"parent\" bar=\"bar\"/><{0} {1}/>"
                                "<obj name=\"view\" fill=\"0\"><Image color=\"clear\"/><Mask/><obj name=\"parent\" left=\"0\" "
                                "right=\"0\" top=\"0\"><Layout {2}/><Fitter height=\"true\"/></obj></obj>"
                                "<obj name=\"bar\" width=\"8\" right=\"0\" top=\"0\" bottom=\"0\"><ScrollBar/></obj><proto><obj "
                                "name=\"template\" height=\"100\"><Image/><Button/><FishTestItem buttonUI=\".\" "
                                "needDragScrollRect=\"true\"/><body name=\"textUI\" fill=\"0\"/></obj></proto>"
                                "</obj></ui>",
            Class::NameOf(typeid(T)), fields, layout));
    auto list = Instantiate(pattern, Visitor::Window->GetContainer());
    Frame::Step();
    return list->GetComponent<T>();
}
void Pointer(InputKind kind, Vector2 at) {
    // Each event gets a frame of its own, so a press and its release are never handled together.
    Input::Feed({.kind = kind, .pointer = 0, .position = at});
    Frame::Step();
}
void Tap(Vector2 at) {
    Pointer(InputKind::PointerDown, at);
    Pointer(InputKind::PointerUp, at);
}
string Shown(const Ref<FishTestList>& list) {
    string all;
    // An endless list has only its visible entries here, so the text also tells where it is
    // scrolled to.
    for (auto& item : list->GetListAT()) all += item->textUI->CurrentText() + " ";
    return all;
}

}    // namespace

TEST(Lists, TouchesChooseAndConfirm) {
    const struct {
        const char* fields;
        const char* one;
        const char* two;
    } cases[] = {
        {"", "1 -1 ", "2 -1 "},                         // entering chooses, the tap confirms, leaving clears
        {"pointAutoIndex=\"false\"", "1 ", "1 1! "},    // a tab: the second tap confirms
        {"pointAutoIndex=\"false\" clickSelect=\"false\"", "1 ", ""},
        {"pointAutoIndex=\"false\" allowDeselectOnDoubleClick=\"true\"", "1 ", "-1 1? "},
    };
    for (auto& c : cases) {
        string told;
        auto list = Make<FishTestList>(c.fields);
        list->Open({nullptr, [&](Ref<FishTestItem> item) { told += Text(item->index) + "! "; }}, Fish(4));
        list->OnDeselect = {nullptr, [&](Ref<FishTestItem> item) { told += Text(item->index) + "? "; }};
        Frame::Run(0.3f);
        // Set only after the list has opened and settled, so index changes from opening stay out
        // of the log.
        list->OnChangedSelectHandle = {nullptr, [&](int index) { told += Text(index) + " "; }};
        // Height 240 is the middle of the second entry, index 1, which spans 190 to 290.
        Tap({100, 240});
        if (*c.fields) {
            // Emptying the log here lets the second tap be judged alone. In the last case it gives
            // "-1 1? ": the index is cleared first, then the entry that was left is told.
            EXPECT_EQ(std::exchange(told, ""), c.one) << c.fields;
            Tap({100, 240});
            EXPECT_EQ(told, c.two) << c.fields;
        } else EXPECT_EQ(told, "1 1 1! -1 ");
        // The next list stands in the same place, so this one has to be gone before the next tap.
        Ref<Entity>(list->entity)->DestroyNow();
    }
}

TEST(Lists, AChoiceIsToldThoughItHidesTheList) {
    const HeardLog log{"当前选中索引无效:2"};
    string told;
    auto list = Make<FishTestList>("");
    list->Open({nullptr, [&](Ref<FishTestItem> item) { told += item->textUI->CurrentText() + " "; }}, Fish(3));
    // The list is switched off in the middle of the choice, and the typed callback given to Open
    // must still hear it.
    list->OnSelectItem = {nullptr, [&](Ref<SelectItemUI>) { list->entity->SetActive(false); }};
    list->Select(2);
    EXPECT_EQ(told, "");    // nothing was chosen yet
    list->SelectIndex(2);
    list->Select();
    EXPECT_EQ(told, "2 ");
}

TEST(Lists, AnEntryBetweenOthers) {
    auto list = Make<FishTestList>("");
    list->Open(Fish(3));
    // The last of eight records has the number 7, which none of the three in the list has.
    list->Insert(1, Fish(8).Last());
    EXPECT_EQ(Shown(list), "0 7 1 2 ");
    for (int i = 0; i < 4; ++i) {
        list->SelectIndex(i);
        // After the insertion the indexes must have moved along: choosing i marks entry i and no
        // other.
        for (int j = 0; j < 4; ++j) EXPECT_EQ(list->GetItem(j)->IsSelect(), i == j) << i << " " << j;
    }
}

TEST(Lists, ADragScrollsAndChoosesNothing) {
    auto list = Make<FishTestList>("pointAutoIndex=\"false\"");
    list->Open(Fish(20));
    Frame::Run(0.3f);
    Pointer(InputKind::PointerDown, {100, 100});
    // Five moves of 20 carry the finger from 100 up to 200.
    for (int y = 120; y <= 200; y += 20) Pointer(InputKind::PointerMove, {100, float(y)});
    Pointer(InputKind::PointerUp, {100, 200});
    // A position of 1 is the top and 0 the end, so anything below 0.99 shows that the content has
    // moved.
    EXPECT_LT(list->ScrollRect()->VerticalPosition(), 0.99f);
    EXPECT_EQ(list->SelectIndex(), -1);
}

TEST(Lists, RoundAndRound) {
    HeardLog log;
    auto list = Make<FishTestList>("lineCount=\"3\"");
    EXPECT_EQ(list->LoopIndex(), -1);
    list->Select();
    EXPECT_EQ(log.Count("当前选中索引无效"), 1);
    auto fish = Fish(10);
    // The arrow keys still land on this one, as the first move shows; only SetInteractableIndex
    // passes it over.
    fish[9]->interactable = false;
    list->Open(fish);
    const struct {
        int from;
        bool left, right, up, down;
        int to;
    } moves[] = {{0, true, false, false, false, 9}, {9, false, true, false, false, 0}, {1, false, false, true, false, 8},
        {8, false, false, false, true, 2}, {4, false, false, false, true, 7}};
    // With ten entries in rows of three, up from 1 is -2, which wraps to 8. Down from 8 stays in
    // its column and arrives at 2, not at 11 - 10 = 1.
    for (auto& move : moves) {
        list->SelectIndex(move.from);
        list->OnAxisMoveHandle(move.left, move.right, move.up, move.down);
        EXPECT_EQ(list->SelectIndex(), move.to) << move.from;
    }
    list->isLoopIndex = false;
    list->SelectIndex(0);
    // Left has nowhere to go from 0, and the down pressed with it doesn't lead to 3 either.
    list->OnAxisMoveHandle(true, false, false, true);    // refused at once
    EXPECT_EQ(list->SelectIndex(), 0);
    list->SetInteractableIndex(-1);    // backwards past the one that can't be chosen
    EXPECT_EQ(list->SelectIndex(), 8);
}

// Scrolls a list of 100 and one of 10000 over the same way and expects the same number of loads
// and of objects, so the cost depends on the window and not on the records.
TEST(Lists, AnEndlessOneCostsAsMuchAsAShortOne) {
    int work[2], objects[2];
    for (int round = 0; round < 2; ++round) {
        auto list = Make<FishTestList>("InfiniteScroll=\"true\"");
        list->Open(Fish(round == 0 ? 100 : 10000));
        Frame::Run(0.3f);
        EXPECT_EQ(Shown(list), "0 1 2 3 ");
        // Loads made while opening don't count, only those caused by scrolling.
        FishTestItem::filled = 0;
        auto content = list->selectButtonUiContainer.parent->rect;
        for (int way = 0; way <= 3000; way += 50) {
            content->AnchoredPosition({0, float(way)});
            Frame::Step();
        }
        // The window covers 3000 to 3400 and entries start every 110: 27 begins at 2970 and is
        // still partly seen, 30 begins at 3300, and 31 would begin at 3410.
        EXPECT_EQ(Shown(list), "27 28 29 30 ");    // 2970 to 3400
        work[round] = FishTestItem::filled;
        objects[round] = list->FindComponents<RectTransform>(true).Count();
        if (round == 0) Ref<Entity>(list->entity)->DestroyNow();
        else {
            list->SelectIndex(9998);
            // The content is 10000 * 110 - 10 = 1099990 high, so at the end the window starts at
            // 1099590, within entry 9996.
            list->ScrollRect()->VerticalPosition(0);
            Frame::Step();
            EXPECT_EQ(Shown(list), "9996 9997 9998 9999 ");
            EXPECT_EQ(list->SelectItemAT()->textUI->CurrentText(), "9998");    // chosen before anybody saw it
            list->Open(Fish(0));
            EXPECT_EQ(Shown(list), "");
        }
    }
    EXPECT_EQ(work[0], work[1]);
    EXPECT_EQ(objects[0], objects[1]);
    EXPECT_LE(objects[1], 30);
}

TEST(Lists, AnEndlessGrid) {
    auto list = Make<FishTestList>(
        "InfiniteScroll=\"true\"", "kind=\"Grid\" columns=\"3\" cellWidth=\"100\" cellHeight=\"100\" spacing=\"10\"");
    list->Open(Fish(100));
    Frame::Run(0.3f);
    list->selectButtonUiContainer.parent->rect->AnchoredPosition({0, 230});
    Frame::Step();
    // Rows are 110 apart, so 230 lies in row 2, whose first index is 2 * 3 = 6. The window ends at
    // 630 in row 5, and the spare row 6 ends with index 20.
    EXPECT_EQ(list->GetListAT().First()->index, 6);
    EXPECT_EQ(list->GetListAT().Last()->index, 20);    // four rows and a spare one
    // Index 7 is row 2, column 1: 110 to the right and 2 * 110 down, where down is negative.
    EXPECT_EQ(list->GetItem(7)->RectTransform()->AnchoredPosition(), Vector2(110, -220));
}

TEST(Lists, PagesAndGaps) {
    auto pages = Make<FishTestPages>("lineCount=\"3\" pageLine=\"3\"");
    const auto numbers = [&] {
        return Join(pages->GetListAT().Select([](auto& item) { return item->textUI->CurrentText(); }), " ");
    };
    pages->Open(Fish(20));
    // Pages hold 3 * 3 = 9 records, so 20 of them need three pages, the last with two.
    EXPECT_EQ(pages->MaxPage(), 3);
    // Page -1 wraps to the last one, and the next page after that is the first again.
    pages->ChangePage(-1);
    EXPECT_EQ(numbers(), "18 19");
    pages->NextPage();
    EXPECT_EQ(numbers(), "0 1 2 3 4 5 6 7 8");
    pages->Open(Fish(0));
    EXPECT_EQ(numbers(), "");

    auto list = Make<FishTestList>("autoAddNullItem=\"true\"");
    // Gaps are filled up to one page of 9 and then to whole rows of 3, so 10 becomes 12. The
    // fillers can't be chosen, which keeps the interactable count at that of the records.
    for (auto [count, whole] : {std::pair(0, 9), {5, 9}, {10, 12}, {12, 12}}) {
        list->Open(Fish(count));
        EXPECT_EQ(list->Count(), whole);
        EXPECT_EQ(list->GetInteractableList().Count(), count);
    }
}

TEST(Lists, TheChosenTabLooksDifferent) {
    auto made =
        Instantiate(TemplateFromText("<ui><tabs name=\"list\" width=\"520\" height=\"96\"><FishTestTabs pointAutoIndex=\"0\"/>"
                                     "<proto><tab name=\"template\"><FishTestItem buttonUI=\".\"/></tab></proto></tabs></ui>"),
            Visitor::Window->GetContainer());
    auto tabs = made->GetComponent<FishTestTabs>();
    tabs->Open(Fish(2));
    // Choosing both in turn shows that a tab also gets its plain picture and text colour back.
    for (int chosen : {0, 1}) {
        tabs->SelectIndex(chosen);
        for (int i : {0, 1}) {
            auto tab = tabs->GetItem(i);
            EXPECT_EQ(tab->GetComponent<Image>()->sprite, Load<Sprite>(i == chosen ? "skin/tab_on" : "skin/tab_off"))
                << chosen << " " << i;
            EXPECT_EQ(tab->textUI->SdfText()->color, *PaletteColor(i == chosen ? "white" : "ink")) << chosen << " " << i;
        }
    }
}

TEST(Lists, AListHiddenWhileItFillsIsWholeWhenItIsSeenAgain) {
    auto list = Make<FishTestSlowList>("");
    list->Open(Fish(9));
    for (int i = 0; i < 3; ++i) Frame::Step();
    // Proves that the list is hidden in the middle of its filling; otherwise the rest would test
    // nothing.
    EXPECT_LT(list->Count(), 9);
    list->entity->SetActive(false);
    Frame::Run(0.5f);
    list->entity->SetActive(true);
    Frame::Run(0.5f);
    EXPECT_EQ(list->Count(), 9);
    EXPECT_EQ(list->GetListAT()[8]->textUI->CurrentText(), "8");
}
