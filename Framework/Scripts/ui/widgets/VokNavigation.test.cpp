/*
 * Walks the mark over items on a plane and checks the search, a named neighbour and who is told
 * when the marked item goes away.
 */
#include "ui/widgets/VokNavigation.h"
#include <gtest/gtest.h>

namespace {
struct Stop : BaseNavItem {
    void OnHoverChangedHandle(bool justNow) override {
        // Refreshes from OnStart and OnEnable pass false and are not counted.
        if (justNow) ++changes;
    }
    int changes = 0;
};
// The default here is None, as a search passes over Explicit items.
Ref<Stop> Put(const char* name, Vector3 place, NavigationConstraint constraint = NavigationConstraint::None) {
    auto object = New<Entity>(name);
    object->localPosition = place;
    auto stop = object->AddComponent<Stop>();
    stop->constraint = constraint;
    return stop;
}
}
DESCRIBE(Stop, BaseNavItem);

TEST(Navigation, TheMarkGoesToTheNearestThatWay) {
    auto first = Put("first", {0, 0, 0}), middle = Put("middle", {10, 0, 0}), last = Put("last", {20, 0, 0}),
         above = Put("above", {5, 9, 0});
    auto other = Put("other", {3, 0, 0});
    // It lies nearer to first than middle does, 3 against 10, but in another group.
    other->group = 1;
    auto mark = VokNavigationControl::Instance();
    mark->MoveRight();    // nothing is marked yet
    EXPECT_FALSE(mark->CurrentHoverItem());
    first->HoverThis();
    mark->MoveRight();
    EXPECT_EQ(mark->CurrentHoverItem(), middle);
    mark->Move(false, true, true, false);    // the first wish counts
    EXPECT_EQ(mark->CurrentHoverItem(), last);
    mark->MoveRight();
    EXPECT_TRUE(last->IsHover());
    EXPECT_EQ(first->GetUp(), above);    // 29 degrees aside
    EXPECT_FALSE(last->GetUp());         // 59
    last->up = first;
    EXPECT_EQ(last->GetUp(), first);
    last->constraint = NavigationConstraint::Horizontal;
    first->Enabled(false);
    // first is disabled and Horizontal forbids a search upwards, so nothing is left.
    EXPECT_FALSE(last->GetUp());

    int news = 0;
    mark->OnNavigationChanged += {nullptr, [&] { ++news; }};
    const int changes = last->changes;
    last->entity->SetActive(false);
    EXPECT_FALSE(mark->CurrentHoverItem());
    // ExitItem calls the listeners once; SetHover would have called them twice.
    EXPECT_EQ(news, 1);
    EXPECT_EQ(last->changes, changes);    // it is not told
}
