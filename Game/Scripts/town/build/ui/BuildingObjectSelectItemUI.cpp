/*
 * Shows one building of the menu as a card and turns a press on it into a building in the player's
 * hand. OnLoadData takes a BuildingOffer and derives price, rarity, unlock state and dimming from
 * it; the input handlers then rely on that same snapshot until the next load. A press adds up its
 * way in `critical`: far enough upwards takes the building out, far enough sideways is scrolling,
 * and a short one is a tap. Tap and drag meet in OnTriggerSceneObject, which decides between
 * placing, jumping to an upgrade, choosing a ground, and telling why not.
 */
#include "town/build/ui/BuildingObjectSelectItemUI.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "frame/TestDebugLog.h"
#include "graphics/Screen.h"
#include "graphics/Sprite.h"
#include "localization/LocalizationManager.h"
#include "player/LivabilityWindow.h"
#include "player/PlayerModule.h"
#include "save/DataFactory.h"
#include "scene/CameraModule.h"
#include "scene/TumbroSceneInput.h"
#include "town/build/BuildingPickUpTipsControl.h"
#include "town/build/InputControlModule.h"
#include "town/grid/GridSystem.h"
#include "town/map/PlayerBuildingDiskData.h"
#include "town/map/SceneBuildModule.h"
#include "tweens/VokTweener.h"
#include "ui/Controls.h"
#include "ui/TopMiddleMessage.h"
#include "ui/lists/ScrollingAids.h"
#include "views/LevelSceneView.h"

DESCRIBE(BuildingObjectSelectItemUI, BaseDragPlaySelectItemUI, countGo, countLabel, needCoinCountLabel, needCoinCountObj,
    unlockInfo, unlockInfoObj, unlockImage, buildingNameLabel, taskEventTips, bounceEffect, rarityImg, normalColor,
    whiteRarityColor, greenRarityColor, blueRarityColor, goldRarityColor, unlockLevelLabelColor, unlockLivLabelColor,
    unlockpreBuildingLabelColor, livabilityGo, livabilityLabel, canPlaceGroup, newTip, maxCriticalY, dragEffect);

/// So far sideways is scrolling, and so little is still a tap.
constexpr float ScrollWay = 200, TapWay = 50;

// Read through the card's data on each call, so it follows whatever the card was last loaded with.
Ref<BuildingObjectSceneInfoVO> BuildingObjectSelectItemUI::Building() const {
    return BuildingObjectSceneInfoCfg::Instance()->GetData(GetIData<BuildingObjectSelectData>()->buildingObjectId);
}

// ---- what it shows

void BuildingObjectSelectItemUI::OnLoadData() {
    BaseDragPlaySelectItemUI::OnLoadData();
    const auto building = Building();
    const string& id = building->BuildingId;
    offer = BuildingOffer::Of(id);
    newTip->SetActive(DataFactory::Instance()->BuildingFirstSeenDiskData->GetBuildingFirstSeen(id));
    // The arrow has two reasons: a jump to this building, or a task on show that asks for it.
    SetArrowTipActive(GetIData<BuildingObjectSelectData>()->isPointedAt || BuildingOffer::TaskIndex(id) >= 0);
    SetData(building->GetIcon());
    buildingNameLabel->ChangeText(building->BuildingName);
    countGo->SetActive(offer.owned > 0);
    countLabel->ChangeText(Format("{0}/{1}", offer.Placed(), offer.owned));
    const int livability = LivabilityWindow::LivabilityOf(id);
    livabilityGo->SetActive(livability > 0);
    livabilityLabel->ChangeText(livability > 0 ? Text(livability) : string());

    const bool isRuntime = GlobalSettingCfg::Instance()->GetGlobalSettingData()->IsRuntimeMode;
    // Outside runtime mode the allowance does not count, but a plan that is needed still does.
    isCanBuy = (offer.MayGetMore() || !isRuntime) && offer.hasPlan;
    // Spent means nothing is left to place and no more can be had. With an allowance of 2, both
    // owned and none stored, the card is dimmed; with one of them back in storage it is not. One
    // that was never owned is not dimmed either, as its unlock says enough. Being all placed also
    // overrules isCanBuy outside runtime mode.
    const bool isSpent = (offer.owned > 0 && !isCanBuy && offer.stored < 1) || offer.IsAllPlaced();
    if (isSpent) isCanBuy = false;
    canPlaceGroup->alpha = isSpent ? 0.5f : 1.0f;
    ShowPrice();
    ShowRarity();
    ShowUnlock();
    // A card loaded again in the middle of a press would otherwise keep the pose of the last one.
    for (auto& effect : {bounceEffect, dragEffect}) {
        effect->Stop();
        effect->SetupToBeginning();
    }
}

// A price shows only when storage is empty and the allowance leaves room, for one in storage is
// placed first.
void BuildingObjectSelectItemUI::ShowPrice() {
    const auto building = Building();
    const bool isShown = offer.stored < 1 && offer.MayGetMore();
    needCoinCountObj->SetActive(isShown);
    // Set before the early return, so that a card loaded with another building does not keep an
    // old true.
    isJumpToLevelUp = isShown && offer.isUpgrade;
    if (!isShown) return;
    const int price = BuildingObject_DataCfg::Instance()->GetData(building->BuildingId)->NeedItem;
    needCoinCountLabel->ChangeText(price >= 1
                                       ? Format("{0:N0}", price)
                                       : LocalizationManager::Instance()->CheckLocalization("免费", "UI_BuildingSelect_Free"));
}

void BuildingObjectSelectItemUI::ShowRarity() {
    // Rarity is the index here: the order must follow its values, and they must stay within 0 to
    // 4. Only buildings of the RenGong kind use it; the rest get normalColor.
    const Color* colors[] = {&whiteRarityColor, &greenRarityColor, &blueRarityColor, &goldRarityColor, &normalColor};
    const auto building = Building();
    const bool isCollected = building->BuildingTag == BuildingTagId::RenGong;
    rarityImg->color =
        isCollected ? *colors[int(BuildingObject_DataCfg::Instance()->GetData(building->BuildingId)->Rarity)] : normalColor;
}

// WaitsForUnlock is true only if `missing` is set, so the lines after the early return may use it.
// The scene module hears the result either way, which also clears a lock that no longer holds.
void BuildingObjectSelectItemUI::ShowUnlock() {
    needUnlock = offer.WaitsForUnlock();
    SceneBuildModule->SetIsBuildingNeedUnlock(Building()->BuildingId, needUnlock);
    imageUI->entity->SetActive(!needUnlock);
    unlockInfoObj->SetActive(needUnlock);
    if (!needUnlock) return;
    livabilityGo->SetActive(false);    // what it waits for stands there
    unlockImage->sprite = imageUI->sprite;
    unlockInfo->ChangeText(offer.missing->GetUnlockNameLabel());
    // A condition with both a level and a livability gets the level's colour, since that is asked
    // first.
    if (offer.missing->CheckIsNeedLevel()) unlockInfo->ChangeColor(unlockLevelLabelColor);
    else if (offer.missing->CheckIsNeedLivability()) unlockInfo->ChangeColor(unlockLivLabelColor);
    else unlockInfo->ChangeColor(unlockpreBuildingLabelColor);
}

void BuildingObjectSelectItemUI::SetArrowTipActive(bool isShown) {
    isPointedAt = isShown;
    taskEventTips->SetActive(isShown);
}
void BuildingObjectSelectItemUI::OnEnable() {
    BaseDragPlaySelectItemUI::OnEnable();
    const auto view = FindComponentAbove<ScrollView>();
    list = view;
    // Without a scroll view above, nothing is listened to, so the handler does not run without a
    // list.
    if (view) Listen(view->onChange, {this, &BuildingObjectSelectItemUI::OnScrollValueChanged});
}
/// An arrow to half a card would point at its neighbour.
void BuildingObjectSelectItemUI::OnScrollValueChanged(Vector2) {
    // isPointedAt keeps the wish while the arrow itself is hidden, so scrolling back brings the
    // arrow up again.
    if (isPointedAt) taskEventTips->SetActive(!GetOrAdd<MaskVisibilityController>()->IsHalfOutside(list.Lock()->Viewport()));
}

// ---- a finger on it

void BuildingObjectSelectItemUI::OnPointerDown(Ref<PointerEvent> event) {
    BaseDragPlaySelectItemUI::OnPointerDown(event);
    // Each press starts anew: it may take out one building, and its way is counted from zero.
    triggeredOut = false;
    critical = Vector2(0);
    if (Building()->BuildingType() != BuildingType::GroundObject) bounceEffect->PlayForward();
}

// In the expanded grid an upward drag scrolls the list, so nothing is taken out there. For the
// rest, one must be in storage or to be bought.
bool BuildingObjectSelectItemUI::CanTakeOut() const {
    return !triggeredOut && !offer.IsAllPlaced() && !needUnlock && !InputControlModule->isBuildingSelectListExpanded &&
           (isCanBuy || offer.stored > 0);
}

// Sideways movement adds up without its sign, so 120 right and 90 left make 210 and count as
// scrolling; upwards keeps its sign, so going down again takes it back. isScrolling is read before
// this event is added: the event that crosses ScrollWay still gets through to put the card back,
// and later ones stop early. Height is tested before that, so an event that crosses both limits
// takes the building out.
void BuildingObjectSelectItemUI::OnDrag(Ref<PointerEvent> event) {
    BaseDragPlaySelectItemUI::OnDrag(event);
    const bool isScrolling = critical.x >= ScrollWay;
    const Vector2 way = event->delta / entity->Parent()->WorldScale().x;    // design pixels
    critical += Vector2(std::abs(way.x), way.y);
    if (!CanTakeOut() || isScrolling) return;
    if (critical.y > maxCriticalY) {
        EventSystem::HandOn(event->pointerId);
        return DragOut();
    }
    if (critical.x >= ScrollWay) return PutBack();
    // From here there is something to bring back, and the next PutBack will do it.
    isReverse = false;
    if (critical.y <= 0) return;
    // The tween follows the finger instead of time: with a maxCriticalY of 100, 25 upwards is a
    // quarter of it.
    dragEffect->SetupToFactor(Clamp01(critical.y / maxCriticalY));
    dragEffect->entity->localPosition = {0, critical.y, 0};
}
void BuildingObjectSelectItemUI::OnEndDrag(Ref<PointerEvent> event) {
    BaseDragPlaySelectItemUI::OnEndDrag(event);
    PutBack();
}
void BuildingObjectSelectItemUI::OnPointerUp(Ref<PointerEvent> event) {
    BaseDragPlaySelectItemUI::OnPointerUp(event);
    PutBack();
    InputControlModule->SetShowingBuildingId("");
    bounceEffect->PlayReverse();
}

// Called at the end of a drag, on release and on taking out, often more than once in a press.
// isReverse lets only the first call after a drag act, and a plain tap plays nothing.
void BuildingObjectSelectItemUI::PutBack() {
    if (std::exchange(isReverse, true)) return;
    dragEffect->entity->localPosition = Vector3(0);
    dragEffect->PlayReverse();
}

void BuildingObjectSelectItemUI::DragOut() {
    // Comes first, so that further drag events of this press do not take out a second one; the
    // next press clears it.
    triggeredOut = true;
    if (auto input = TumbroSceneInput::Instance()) input->isBuildingDragOut = true;
    PutBack();
    OnTriggerSceneObject(false);
    InputControlModule->SetShowingBuildingId("");
}

void BuildingObjectSelectItemUI::OnClick() {
    BaseDragPlaySelectItemUI::OnClick();
    // The whole way counts, not one axis: 30 sideways and 40 up make 50, which is no longer a tap.
    if (glm::length(critical) < TapWay) OnTriggerSceneObject(true);
}

// ---- into the hand

void BuildingObjectSelectItemUI::OnTriggerSceneObject(bool isClick) {
    const auto building = Building();
    const string& id = building->BuildingId;
    const bool isThere = offer.stored > 0 || isCanBuy;
    if (InputControlModule->HasPickUpCellObject())
        InputControlModule->CancelPickUpBuilding();    // another thumb may hold something
    if (offer.IsAllPlaced())
        return TopMiddleMessage::Show(Format(Localized("{0}最多只能放置{1}个"), building->BuildingName, offer.allowance));
    if (building->BuildingType() == BuildingType::GroundObject)
        return needUnlock ? ShowPlacedOne() : InputControlModule->SetUseingGroundId(id);
    if (InputControlModule->IsQuickPlaceMode() && !(isThere && isJumpToLevelUp)) {
        if (needUnlock) return TopMiddleMessage::Show("该建筑尚未解锁");
        if (!isThere) return TopMiddleMessage::Show("该建筑暂不可用");
        InputControlModule->SetQuickPlaceBuildingId(id);
        return Log("设置快速放置建筑ID: {0}", id);
    }
    isThere ? TakeIntoHand(isClick) : ShowPlacedOne();
}

void BuildingObjectSelectItemUI::TakeIntoHand(bool isClick) {
    const auto building = Building();
    // An upgrade is not put up anew: the player is led to the building of the level before, which
    // becomes this one.
    if (isJumpToLevelUp) {
        LevelSceneView::Instance()->ExitBuildingMode();
        InputControlModule->JumpToBuildingObject(building->LastLevelBuilding);
        return;
    }
    // Create mode is on before the building is made and must be taken back if the hand stays
    // empty.
    InputControlModule->SetCreateMode(true);
    const auto object = SceneBuildModule->CreateBuildingObjectAndPickUpMove(
        building->BuildingId, PlayerModule->GetStorageBuildingObjectUId(building->BuildingId), !isClick);
    if (!InputControlModule->HasPickUpCellObject()) {    // some must stay where they are put, and this one is nowhere yet
        if (object) object->entity->Destroy();
        return InputControlModule->SetCreateMode(false);
    }
    // A tap gives no place, so the middle of the screen is used; a dragged one stays with the
    // finger.
    if (isClick) AutoMoveToCenterPoint(object);
    InputControlModule->SetEditingFromBuildingList(true);
}

// Looks at each cell of the footprint, starting from the building's own cell: a size of 2 by 3
// asks about six cells, and one on a road is enough.
static bool IsOnRoad(const CellObject& building) {
    const auto layout = GridSystem::Layout(BuildingType::SceneObject);
    const Vector2 size = building.Size();
    for (int y = 0; float(y) < size.y; ++y)
        for (int x = 0; float(x) < size.x; ++x)
            if (layout->IsRoad(building.X() + x, building.Y() + y)) return true;
    return false;
}
/// Where it can't stand, or stands in the way, it goes to the nearest place that has room.
static void MoveToFreePlace(const Ref<CellObject>& building) {
    using Modules = ModuleControl;
    // Judges the building where it is now, so the search has to move it before each test.
    const auto fits = [&] { return Modules::SceneBuildModule->IsCanPlaceBuilding(building) && !IsOnRoad(*building); };
    if (fits()) return;
    // Up to 48 cells each way, 97 by 97, which makes 9409 places at most.
    constexpr int Farthest = 48;
    const Point2D middle = building->Point();
    List<Point2D> ways;
    for (int y = -Farthest; y <= Farthest; ++y)
        for (int x = -Farthest; x <= Farthest; ++x) ways.Add({x, y});
    // Squared distance gives the same order as the distance: one step aslant (2) comes before two
    // steps straight (4).
    ways.SortBy([](auto& way) { return way.x * way.x + way.y * way.y; });
    for (auto& way : ways) {
        building->Point(middle + way);
        if (fits()) break;
        // Steps back after each failure, so that without any free place the building is left in
        // the middle.
        building->Point(middle);
    }
    building->UpdateToPosition();
}
// The building goes to the middle at its own height first, because the search for room starts from
// its cell. The tips and the camera come last, as they need the final place.
void BuildingObjectSelectItemUI::AutoMoveToCenterPoint(const Ref<CellObject>& building) {
    const Vector2 screen = Screen::Size();
    const Vector3 middle = CameraModule->ScreenToWorldPoint(Vector3(std::floor(screen.x / 2), std::floor(screen.y / 2), 0));
    building->entity->Position({middle.x, building->entity->Position().y, middle.z});
    SceneBuildModule->UpdatePickUpBuilding(building);
    MoveToFreePlace(building);
    BuildingPickUpTipsControl::ShowPlace(building);
    InputControlModule->FocusToObject(building);
}

/// None can be had: the player sees one that stands, or hears what it waits for.
void BuildingObjectSelectItemUI::ShowPlacedOne() {
    const auto building = Building();
    const auto placed = InputControlModule->FocusToObject(building->BuildingId);
    if (placed) {
        // One with an obstacle is only looked at, not picked up.
        if (!placed->HasObstacleObject()) SceneBuildModule->TriggerPickUpCellObjectAndStartMove(placed);
    } else if (needUnlock)
        TopMiddleMessage::Show(
            Format(Localized("{0}还没有解锁：{1}"), building->BuildingName, offer.missing->GetUnlockNameLabel()));
    else TestDebugLog::EditorLog(building->BuildingId, offer.unlocks.IsEmpty() ? " 暂未配置Unlock表字段，不可建造" : " 不可建造");
}
