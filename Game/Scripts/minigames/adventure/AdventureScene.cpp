/*
 * Shows the fork itself: signs for what waits, a friend who walks to the chosen one and back, and
 * a camera that follows. UpdateAdventureItemInfo lays out the places that AdventureModule has
 * drawn. Selecting one hides the others, moves the camera near and reports on arrival; ending the
 * event hides them all and takes friend and camera back.
 */
#include "minigames/adventure/AdventureScene.h"
#include "graphics/Renderer.h"
#include "graphics/VirtualCamera.h"
#include "minigames/MiniGameModule.h"
#include "minigames/adventure/AdventureDiskData.h"
#include "minigames/adventure/AdventureModule.h"
#include "tweens/Tweeners.h"
#include "units/SceneUnit.h"
#include "util/Glide.h"

DESCRIBE(AdventureEventItem, BaseObject, icon, pop);
DESCRIBE(AdventureScene, BaseObject, adventureEventItems, animal, startPos, focus, wood, woodSize, view, moveTargetTime,
    cameraBackTime);

constexpr float Near = 12;    // the view's distance from who is looked at

void AdventureEventItem::Show(const AdventureEventItemData& event) {
    icon->sprite = BaseAdventureInfoCfg::Instance()->GetIcon(string(NameOf(event.adventureType)));
    SetShown(true);
}
void AdventureEventItem::Hide() { SetShown(false); }
void AdventureEventItem::SetShown(bool isOn) {
    // Plays the pop only when the state changes, so hiding a hidden sign shows nothing.
    if (std::exchange(isShown, isOn) != isOn) pop->Play(isOn);
}

static PerGame<Ref<AdventureScene>> theFork;
Ref<AdventureScene> AdventureScene::Instance() { return theFork; }
void AdventureScene::OnEnable() {
    BaseObject::OnEnable();
    theFork = this;
    // Remembers the distance the scene was set up with before LookAt changes it; EndAdventureEvent
    // returns to it.
    farthest = view->distance;
    const auto& team = MiniGameModule->GetMatchThreeAnimalList();
    // The id has to be there before Init. Without a team, XiaoHu goes.
    animal->sceneUnitId = team.IsEmpty() ? string("XiaoHu") : team[0];
    animal->Init(false);
}

/// Two stand further apart.
void AdventureScene::UpdateAdventureItemInfo() {
    // RandomEvent puts active places first, so with two of them the idle one is the third and its
    // 0 is not seen.
    static constexpr float Three[]{-7, 0, 7}, Two[]{-6, 6, 0};
    const auto& events = AdventureModule->GetAdventureEventItemDatas();
    const bool isFull = events.All([](auto& event) { return event->isActiveAdventureEvent; });
    for (int i = 0; i < adventureEventItems.Count(); i++) {
        adventureEventItems[i]->entity->localPosition.x = (isFull ? Three : Two)[i];
        if (events[i]->isActiveAdventureEvent) adventureEventItems[i]->Show(*events[i]);
        else adventureEventItems[i]->Hide();
    }
}
void AdventureScene::SelectAdventureItem(int place, const Action<>& onReached) {
    for (int i = 0; i < adventureEventItems.Count(); i++)
        if (i != place) adventureEventItems[i]->Hide();
    const Vector3 there = adventureEventItems[place]->entity->Position(), from = animal->Position();
    // He stops 2 short of the sign on the side he comes from: from 0 to a sign at 7 he goes to 5,
    // to one at -7 he goes to -5. His own depth stays.
    const Vector3 beside(there.x + (there.x < from.x ? 2.0f : -2.0f), there.y - 0.5f, from.z);
    LookAt({(there.x + beside.x) / 2, -5, 0}, Near, moveTargetTime);
    StartRoutine(Walk(beside, moveTargetTime, onReached));
}
void AdventureScene::EndAdventureEvent(const Action<>& onBack) {
    for (auto& item : adventureEventItems) item->Hide();
    LookAt(Vector3(0), farthest, cameraBackTime);
    StartRoutine(Walk(startPos->Position(), cameraBackTime, onBack));
}
// The goal and the action are taken by value, because the routine goes on after its caller has
// returned.
Routine AdventureScene::Walk(Vector3 goal, float seconds, Action<> onEnd) {
    animal->animCtl->SetAction(AvatarActionType::Move);
    // The speed follows from the time: 6 units in 2 seconds make 3 per second, so near and far
    // signs take equally long.
    co_await animal->GlideTo(goal, glm::distance(goal, animal->Position()) / seconds);
    animal->animCtl->SetAction(AvatarActionType::Idle);
    onEnd();
}
/// No edge of the wood shows. What is looked at stands above the card.
void AdventureScene::LookAt(Vector3 point, float distance, float seconds) {
    const Vector3 from = focus->Position();
    const float before = view->distance;
    Glide::Start(this, 0, 1, seconds, {Weak(this), [=, this](float share) {
        // The distance is set first, since HalfView in the next line depends on it.
        view->distance = Lerp(before, distance, share);
        // How far the focus may move from the middle. A wood 40 wide with half a view of 12 leaves
        // 20 - 12 = 8 to each side; if the view is wider than the wood, it is 0 and the focus
        // stays in the middle.
        const Vector2 room = glm::max(woodSize / 2.0f - view->HalfView(wood->Position().z), Vector2(0));
        focus->Position(Vector3(glm::clamp(Vector2(Lerp(from, point, share)), -room, room), 0));
    }});
}
