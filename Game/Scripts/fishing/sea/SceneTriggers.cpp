/*
 * Turns contacts in the sea scene into game actions. Hook and boat are recognised by the tag on
 * their entity; water, ground, deck and dock pass the contact straight on to FishingModule. A
 * chest first asks the scene controller whether the player may keep it, and only then plays its
 * tween, destroys itself and may send an icon to the chest display. The house opens the equipment
 * window.
 */
#include "fishing/sea/SceneTriggers.h"
#include "fishing/FishingEvents.h"
#include "fishing/FishingModule.h"
#include "fishing/rod/FishingRod.h"
#include "fishing/sea/FishingSceneController.h"
#include "fishing/windows/FishingEquipmentWindow.h"
#include "flow/BehaviorActionModule.h"
#include "graphics/Renderer.h"
#include "resources/Resources.h"
#include "tweens/VokPlayTween.h"
#include "ui/Canvas.h"
#include "ui/Graphic.h"
#include "ui/RectTransform.h"
#include "ui/TipsModule.h"

DESCRIBE(FishingHook, Component);
DESCRIBE(FishingWater, BaseObject, fishingWaterTag);
DESCRIBE(FishingGround, BaseObject);
DESCRIBE(FishingShipStorage, BaseObject);
DESCRIBE(FishingDockingTrigger, BaseObject);
DESCRIBE(FishingChest, BaseObject, (chestId), getTween, picture);
DESCRIBE(FishingHouse, SceneObjCollider2D);

static bool IsHook(const Ref<Collider2D>& other) { return other->entity->tag == FishingTriggerTags::FishingHook; }
static bool IsBoat(const Ref<Collider2D>& other) { return other->entity->tag == FishingTriggerTags::FishingShip; }

void FishingWater::OnTriggerEnter2D(Ref<Collider2D> other) {
    if (!IsHook(other)) return;
    // Any tag other than Surface is treated as the deep water.
    if (fishingWaterTag == FishingWaterTag::Surface) FishingModule->TouchWaterGround();
    else FishingModule->TouchWaterSinkGround();
}
void FishingGround::OnCollisionEnter2D(Ref<Collider2D> other) {
    if (IsHook(other)) FishingModule->TouchGround();
}
void FishingShipStorage::OnCollisionEnter2D(Ref<Collider2D> other) {
    if (IsHook(other)) FishingModule->TouchDeck();
}
void FishingDockingTrigger::OnTriggerEnter2D(Ref<Collider2D> other) {
    // Not the only source of this report: the boat itself sends it on reaching place 0, so
    // listeners must cope with hearing it twice.
    if (IsBoat(other)) FishingModule->OnShipEnterPort();
}
void FishingDockingTrigger::OnTriggerExit2D(Ref<Collider2D> other) {
    if (IsBoat(other)) FishingModule->OnShipLeavePort();
}

// ---- chests

void FishingChest::SetChest(const string& id) {
    chestId = id;
    picture->sprite = Load<Sprite>("Icon/Fishing/" + chestId);
}
void FishingChest::OnEnable() {
    BaseObject::OnEnable();
    // Room may have been made, so a boat still lying on the chest may ask again through
    // OnTriggerStay2D.
    Listen(FishingModule->FishingEvent, FishingEventName::OnChestChanged, {this, [this](bool) { isTouchedShip = false; }});
}
bool FishingChest::IsTaken() {
    // Set before asking, so that after a refusal a boat resting on the chest doesn't ask again,
    // and show the message, at each physics step.
    isTouchedShip = true;
    const auto sea = FishingSceneController::Instance();
    if (!sea || !sea->GetChest(this)) return false;
    // The chest remains visible until the tween ends. Without its collider it can't be touched a
    // second time in the meantime.
    GetComponent<Collider2D>()->Enabled(false);
    getTween->SetOnFinished({this, [this] { entity->Destroy(); }});
    getTween->PlayForward();
    return true;
}
void FishingChest::OnTriggerEnter2D(Ref<Collider2D> other) {
    // A new contact asks again whatever isTouchedShip says, so a hook or boat that comes back gets
    // another try.
    if ((IsHook(other) || IsBoat(other)) && IsTaken()) FlyToHud();
}
void FishingChest::OnTriggerStay2D(Ref<Collider2D> other) {
    if (IsBoat(other) && !isTouchedShip) IsTaken();
}

/// Into the place of the newest one, which is there in the next frame.
void FishingChest::FlyToHud() {
    ::BehaviorActionModule::Instance()->NextFrame(
        {nullptr, [from = Vector2(CameraModule->WorldToScreenPoint(entity->Position())), icon = picture->sprite] {
        // Position and sprite were copied at the moment of the touch, and the callback has no
        // owner. Nothing here reads the chest, which may be gone by now.
        auto flight = New<ShowGetItemTipsData_UI>();
        // The path ends in the number of chests owned: with two, counting the new one, the icon
        // flies to the place numbered 2.
        flight->targetUIPath = ShowGetItemTips_UIPath::Fishing_ChestUI + Text(FishingModule->GetChestCount());
        // Without a registered target there is no flight; the chest has been credited already.
        if (!TipsModule->tipUIMap.Get(flight->targetUIPath)) return;
        flight->selfUI = New<Entity>("ChestUI", CameraModule->GetCanvas()->entity);
        flight->selfUI->AddComponent<Image>()->sprite = icon;
        RectTransform::Of(flight->selfUI)->SizeDelta(Vector2(100));
        flight->selfUI->Position(CameraModule->ScreenToUIPoint(from));
        // The icon clears itself away after a second, whatever becomes of the flight.
        flight->selfUI->Destroy(1);
        TipsModule->ShowGetItemTips_UI(flight, EaseMethod::easeInQuad);
    }});
}

/// Like the buttons it waits while the hook is out.
void FishingHouse::OnMouseDownHandler() {
    if (FishingSceneController::Instance()->fishingRod->IsReady()) FishingEquipmentWindow::Instance()->ShowAnimal();
}
