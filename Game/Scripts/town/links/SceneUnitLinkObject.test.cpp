/*
 * These tests build a link under a bare building, drive it by direct calls or posted events, and
 * read back the animation names or flags that result. LinkAt does the setup in the order the links
 * need: figures first, then Init with the building, then InitUnit. After that a test lets time
 * pass with Frame::Run, because the follow-up motions start from callbacks and delays.
 */
#include "Tests/HeardLog.h"
#include "figures/SkeletonAnimation.h"
#include "production/SLGModule.h"
#include "town/grid/CellObject.h"
#include "town/links/SceneUnitLinkPangGouXiong.h"
#include "town/links/SceneUnitLinkShipSkAnim.h"

namespace {
/// A building whose friends nobody has moved in yet.
template <class T> Ref<T> LinkAt(const string& buildingId, const Ref<Entity>& made) {
    auto building = New<Entity>("building")->AddComponent<CellObject>();
    building->buildingObjectId = buildingId;
    building->buildingUId = "7";
    made->SetParent(building->entity, false);
    auto link = made->GetComponent<T>();
    // A figure that comes with skeleton data keeps it. The others get a friend's id before
    // InitSkRes, as InitUnit would do, since the empty id list passed below gives them none.
    for (auto& work : link->workAnimations)
        if (!work->skAnimation->skeletonData) {
            work->unitId = "MaiTun";
            work->InitSkRes();
        }
    link->Init(building);
    link->InitUnit({}, {});
    Frame::Run(1);    // it has seen that there is no work
    link->ShowChild()->SetActive(true);
    return link;
}
string Shown(const SceneUnitLinkObject& link, int number) {
    // A track that has run empty has no entry, which reads as an empty name rather than a crash.
    auto entry = link.workAnimations[number]->skAnimation->state->Current(0);
    return entry ? entry->animation->name : "";
}
}    // namespace

TEST(SceneUnitLinkObject, AllMustAgreeThatTheFriendsShow) {
    auto link = New<Entity>("link")->AddComponent<SceneUnitLinkObject>();
    link->sceneUnitsParent = New<Entity>("friends");
    link->SetUnitsParentActive(UnitsParentActiveKey::AllActive, true);
    EXPECT_TRUE(link->sceneUnitsParent->IsActive());
    // One vote against is enough: with IsWork false and AllActive true the friends stay hidden,
    // until IsWork itself turns true.
    link->SetUnitsParentActive(UnitsParentActiveKey::IsWork, false);
    link->SetUnitsParentActive(UnitsParentActiveKey::AllActive, true);
    EXPECT_FALSE(link->sceneUnitsParent->IsActive());
    link->SetUnitsParentActive(UnitsParentActiveKey::IsWork, true);
    EXPECT_TRUE(link->sceneUnitsParent->IsActive());
}

TEST(SceneUnitLinkShipSkAnim, TheGullSitsOnTheShipThatCameHomeLast) {
    auto link = LinkAt<SceneUnitLinkShipSkAnim>("3003", Instantiate(LoadTemplate("Prefabs/Scene/SceneUnitLinkObjectShip")));
    auto& events = *ModuleControl::SLGModule->SLGEventCenter;
    const auto ship = [](int number) {
        auto data = New<ShipDataChangedEvent>();
        data->shipIndex = number;
        return data;
    };
    EXPECT_EQ(link->currnetShipIndex, -1);
    // The gull is still on its perch, so each homecoming overwrites its target: first 0, then 2.
    // That is why the signal for ship 0 is ignored and the one for ship 2 sends it off.
    events.PostEvent(SLGEventName::Ship_EndTrade, ship(0));
    events.PostEvent(SLGEventName::Ship_EndTrade, ship(2));
    events.PostEvent(SLGEventName::Ship_SeagullAnimStart, 0);
    EXPECT_FALSE(link->isOnShip);
    events.PostEvent(SLGEventName::Ship_SeagullAnimStart, 2);
    EXPECT_EQ(Shown(*link, 1), "normal_fly3");
    Frame::Run(1.5f);
    EXPECT_EQ(Shown(*link, 1), "normal_idle3");
    events.PostEvent(SLGEventName::Ship_StartTrade, ship(1));    // another one leaves
    EXPECT_TRUE(link->isOnShip);
    // Ship 2 is the one beneath the gull, so it flies back and ends in the idle of its perch,
    // which has no number.
    events.PostEvent(SLGEventName::Ship_StartTrade, ship(2));
    Frame::Run(1.5f);
    EXPECT_EQ(Shown(*link, 1), "normal_idle");
}

TEST(SceneUnitLinkPangGouXiong, BringsSomethingElseEachTime) {
    auto made = New<Entity>("bear");
    auto figure = New<Entity>("figure", New<Entity>("showChild", made));
    figure->AddComponent<SkeletonAnimation>();
    figure->AddComponent<WorkAnimation>();
    made->AddComponent<SceneUnitLinkPangGouXiong>();
    auto link = LinkAt<SceneUnitLinkPangGouXiong>("2021", made);
    // The choice is random among three, so a single round could pass by luck; twenty make a repeat
    // show up.
    for (int i = 0; i < 20; ++i) {
        const int last = link->animIndex;
        link->ChooseNoRepeatingIndex();
        EXPECT_NE(link->animIndex, last);
    }
    const auto hands = [&] { return link->bear->skAnimation->state->Current(1)->animation->name; };
    link->PlayStartWorkSkAnim();
    EXPECT_EQ(hands(), "normal_walkin");    // he comes home first
    // Four seconds cover the walk in and the three seconds of rest, so by now he is on his way out
    // with something in his hands.
    Frame::Run(4);
    EXPECT_TRUE(link->takeAnims.Contains(hands()));
    EXPECT_FALSE(link->isFadeIn);
    Frame::Run(1);
    EXPECT_TRUE(link->showAnims.Contains(hands()));
}
