/*
 * Tests the layout components on real entities, mostly by stepping frames and comparing positions.
 * Most expected values follow from small round sizes, so a change of rounding, pivot or wrapping
 * shows up as a different number.
 */
#include "ui/layout/DrawLine.h"
#include "ui/layout/FullSizeFitter.h"
#include "ui/layout/InstanceList.h"
#include "ui/layout/VokGrid.h"
#include "ui/layout/VokWrapContent.h"
#include "ui/widgets/VokNavigation.h"
#include <gtest/gtest.h>
#include "frame/AdaptionModule.h"
#include "frame/Visitor.h"
#include "graphics/Lines.h"
#include "graphics/Screen.h"
#include "ui/Canvas.h"

// Names each child by its index, so an item can still be told apart after it has moved.
static List<Ref<Entity>> Fill(const Ref<Entity>& place, int count) {
    List<Ref<Entity>> items;
    for (int i = 0; i < count; ++i) items.Add(New<Entity>(Text(i), place));
    return items;
}

TEST(VokGrid, PutsRowsAroundItsPivot) {
    auto place = New<Entity>("grid");
    auto grid = place->AddComponent<VokGrid>();
    grid->maxPerLine = 3;
    grid->cellWidth = 10;
    grid->cellHeight = 20;
    grid->pivot = VokPivot::Center;
    auto items = Fill(place, 7);
    Frame::Step();
    // Seven items at three per line reach column 2 and row 2. Centring shifts them by half of
    // that, (-10, 20), so item 5 goes from (20, -20) to (10, 0).
    EXPECT_EQ(items[0]->localPosition, Vector3(-10, 20, 0));
    EXPECT_EQ(items[5]->localPosition, Vector3(10, 0, 0));
    EXPECT_EQ(items[6]->localPosition, Vector3(-10, -20, 0));
    EXPECT_FALSE(grid->Enabled());

    EXPECT_FALSE(grid->RemoveChild(New<Entity>("stranger")));
    grid->pivot = VokPivot::TopLeft;
    // Removing lays out only the other items, and item 1 takes the first place. Item 0 is still a
    // child, so the next full pass sends item 1 back to x = 10.
    EXPECT_TRUE(grid->RemoveChild(items[0]));
    EXPECT_EQ(items[1]->localPosition, Vector3(0));

    grid->animateSmoothly = true;    // they glide there
    grid->repositionNow(true);
    // The grid was only enabled, so its next update starts the glide; after this short run item 1
    // must be between both places.
    Frame::Run(0.05f);
    EXPECT_GT(items[1]->localPosition.x, 0);
    EXPECT_LT(items[1]->localPosition.x, 10);
    Frame::Run(3);
    EXPECT_EQ(items[1]->localPosition, Vector3(10, 0, 0));

    grid->animateSmoothly = false;
    grid->arrangement = VokGrid::Arrangement::CellSnap;
    // Halves go to the even cell: 1.5 and 2.5 cells both become 2, so 15 and 25 both land on 20.
    items[1]->localPosition.x = 15;
    items[2]->localPosition.x = 25;
    grid->Reposition();
    EXPECT_EQ(items[1]->localPosition.x, 20);
    EXPECT_EQ(items[2]->localPosition.x, 20);
}

TEST(VokWrapContent, ItemsComeInAtTheOtherEnd) {
    auto place = New<Entity>("view");
    auto view = place->AddComponent<VokWrapView>();
    view->clipSize = {300, 100};
    // The rectangle seen runs from x = 50 to 350, while the items lie at 0 to 400.
    view->clipCenter = {200, 0};
    auto strip = New<Entity>("strip", place);
    auto items = Fill(strip, 5);
    auto content = strip->AddComponent<VokWrapContent>();
    content->itemSize = 100;
    content->isHorizontal = true;
    Frame::Step();
    string told;
    // Set after the first frame, so the reports made at the start are not in the text and only
    // wrapped items are told.
    content->onInitializeItem = {
        nullptr, [&](const Ref<Entity>& item, int, int index) { told += Format("{0}:{1} ", item->name, index); }};
    // The view now sees 300 to 600 of the strip, with centre 450. Five items of 100 reach 250 to
    // each side, so those at 0 and 100 jump by 500, while the one at 200 is exactly on the limit
    // and stays.
    view->LocalPosition({-250, 0, 0});
    EXPECT_EQ(told, "0:5 1:6 ");
    EXPECT_EQ(items[2]->localPosition.x, 200);
    EXPECT_EQ(items[0]->localPosition.x, 500);
    EXPECT_TRUE(items[4]->IsActive());
    EXPECT_EQ(view->WorldCorners()[0], Vector3(50, -50, 0));    // what is seen stays where it was
}

TEST(FullSizeFitter, FollowsTheScreen) {
    auto object = New<Entity>("cover", Visitor::Window->GetContainer());
    object->AddComponent<FullSizeFitter>()->expandX = 10;
    // The fitter works in each update by default, so a new screen size needs no call. The canvas
    // itself gives the expected size, with 10 added to the width alone.
    for (Vector2 size : {Vector2(1920, 1080), Vector2(2400, 1080)}) {
        Screen::SetSize(int(size.x), int(size.y));
        Frame::Run(0.1f);
        EXPECT_EQ(RectTransform::Of(object)->Size(),
            RectTransform::Of(Visitor::Adaption->RootCanvas()->entity)->Size() + Vector2(10, 0));
    }
}

TEST(DrawLine, UsesLinesAgain) {
    auto pattern = New<Entity>("line"), place = New<Entity>("lines");
    pattern->AddComponent<LineRenderer>();
    auto pen = place->AddComponent<DrawLine>();
    pen->lineInstance = pattern;
    pen->parent = place;
    // The second round must take the two lines that the first one left; without reuse there would
    // be four children.
    for (int round = 0; round < 2; ++round) {
        pen->Clean();
        pen->DrawByPoints({{.to = {1, 0, 0}}, {.to = {2, 0, 0}}});
    }
    EXPECT_EQ(place->ChildCount(), 2);
    EXPECT_EQ(place->Child(1)->GetComponent<LineRenderer>()->points, (List<Vector3>{{0, 0, 0}, {2, 0, 0}}));
}

TEST(InstanceList, FillsColumnsAndRows) {
    auto place = New<Entity>("grid"), pattern = New<Entity>("cell");
    auto grid = place->AddComponent<InstanceList>();
    grid->hCount = 3;
    grid->vCount = 2;
    grid->prefab = pattern;
    // The second round starts with six old copies, so the count stays at 6 only if they are
    // cleared first.
    for (int round = 0; round < 2; ++round) {
        grid->UpdateNow = true;
        Frame::Step();
        EXPECT_EQ(place->ChildCount(), 6);
        EXPECT_EQ(grid->GetCellObject(2, 1)->name, "2_1");
        EXPECT_LT(glm::distance(grid->GetCellObject(2, 1)->localPosition, Vector3(2.2f, -1.1f, 0)), 0.001f);
        // A column outside gives null rather than a slot of another row.
        EXPECT_FALSE(grid->GetCellObject(-1, 0));
    }
}

TEST(InstanceList, FindsCellsByTheirPlaces) {
    auto canvas = New<Entity>("canvas");    // scaled, as those of screens are
    canvas->localScale = Vector3(2);
    auto grid = New<Entity>("grid", canvas)->AddComponent<InstanceList>();
    grid->entity->localPosition = Vector3(0);
    grid->hCount = 3;
    grid->vCount = 2;
    const auto is = [](Vector2 a, Vector2 b) { return glm::distance(a, b) < 0.001f; };
    // Cell {5,-2} is clamped to {2,0}, while the second call keeps it and multiplies by the step
    // of 1.1.
    EXPECT_TRUE(is(Vector2(grid->GetLocalPosition({5, -2})), {2.2f, 0}));
    EXPECT_TRUE(is(Vector2(grid->GetLocalPosition({5, -2}, false)), {5.5f, 2.2f}));
    // The canvas doubles the step of 1.1 to 2.2 in the world. So (2, -9) is (1, -4.5) in the grid,
    // which gives column 0 and row 4; the nearest row is 1.
    const struct {
        Vector2 place;
        VokPoint2 cell, nearest;
    } places[] = {{{-0.1f, 0}, {-1, 0}, {0, 0}}, {{4.5f, -2.3f}, {2, 1}, {2, 1}}, {{2, -9}, {0, 4}, {0, 1}}};
    for (auto& [place, cell, nearest] : places) {
        EXPECT_EQ(grid->GetIndexByPosition(Vector3(place, 0), false), cell);
        EXPECT_EQ(grid->GetIndexByPosition(Vector3(place, 0)), nearest);
    }
    // A step from the top row is not stopped at the edge, so the caller must check or fix the
    // result.
    const auto above = grid->GetPointByDirection({1, 0}, VokDirection::up);
    EXPECT_EQ(above, VokPoint2(1, -1));
    EXPECT_TRUE(grid->CheckOutSide(above) && !grid->CheckOutSide(grid->FixIndex(above)));
}
