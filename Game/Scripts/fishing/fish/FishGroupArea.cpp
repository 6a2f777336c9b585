/*
 * Fills an area with fish of one kind, keeps the list of those still there, and puts them to sleep
 * while nobody can see them. OnStart builds the shoal, events take caught fish off the list, and
 * the end of a cast brings back those whose time has come. Building also registers the area with
 * FishingModule, and deleting takes it out again, so a rebuild has to delete first and create
 * afterwards. LateUpdate decides every few frames whether the fish are active.
 */
#include "fishing/fish/FishGroupArea.h"
#include "config/fishing/FishCfg.h"
#include "fishing/FishingEvents.h"
#include "fishing/FishingModule.h"
#include "fishing/fish/FishRandomPathController.h"
#include "figures/SkeletonAnimation.h"
#include "graphics/Camera.h"
#include "physics/Physics2D.h"
#include "resources/Resources.h"

DESCRIBE(FishGroupArea, BaseObject, fishUnitId, count, inRadius, outRadius, randomSpeed, usePointPath, strugglePointCount,
    struggleType, fishState, needShow, spineTimeScale, fishCreatedTrans);

// The method hides the type of the same name inside the class, hence the leading colons. The
// result may be null, which RandomPoint allows for.
Ref<::BoxCollider2D> FishGroupArea::BoxCollider2D() const { return GetComponent<::BoxCollider2D>(); }
Ref<::FishUnitVO> FishGroupArea::FishUnitVO() const { return FishUnitCfg::Instance()->GetData(fishUnitId); }

void FishGroupArea::OnEnable() {
    BaseObject::OnEnable();
    const auto& events = FishingModule->FishingEvent;
    Listen(events, FishingEventName::OnAddStorageFish, {this, &FishGroupArea::OnFishTaken});
    Listen(events, FishingEventName::OnChangeFishToBait, {this, &FishGroupArea::OnFishTaken});
    Listen(events, FishingEventName::OnEndFishing, {this, &FishGroupArea::OnEndFishing});
}
void FishGroupArea::OnStart() {
    BaseObject::OnStart();
    RefreshGroups();
    // At once, so that a distant shoal need not swim until its turn in LateUpdate comes.
    LookAround();
}
void FishGroupArea::OnDestroy() {
    BaseObject::OnDestroy();
    FishingModule->RemoveFishUnitArea(this);
}

// ---- its fish

void FishGroupArea::CreateFishGroup(int newCount) {
    constexpr const char* Path = "Prefabs/Scene/Fishing/FishUnit";
    constexpr int First = 6000, Leader = 800,
                  Size = 1000;    // of the order in which they are drawn: small ones swim before large ones
    const int others = FishingModule->GetFishesSumCount();
    FishingModule->AddFishUnitArea(this);
    const auto pattern = Load<Entity>(Path);
    if (!pattern) return LogError("未找到{0}路径下对应的鱼类预制", Path);
    for (int i = 0; i < newCount; ++i) {
        const auto fish = Instantiate(pattern, fishCreatedTrans)->GetComponent<FishUnit>();    // still asleep
        fish->fishUnitId = fishUnitId;
        fish->ownArea = this;
        fish->fishState = fishState;
        fish->spineTimeScale = spineTimeScale;
        fish->entity->name = fishUnitId + "_" + fish->FishUnitVO()->FishUnitName;
        fish->entity->localPosition = {SelectRandomPointInArea(), 0};
        const auto figure = fish->FindComponent<SkeletonAnimation>(true);
        const bool isInTank = fishState == FishState::Aquarium;    // between its plants
        figure->sortingLayer = isInTank ? SortingLayer::Default : SortingLayer::FishUnit;
        // Count is read before the fish is added, so the first gets 0. The third of a shoal, with
        // 20 others and a FishType of value 1, gets 6000 + 2 + 20 - 1000 = 5022, as a leader 5822.
        // Leader is smaller than Size, so a leader passes its own size but stays behind the next
        // smaller one while the counts stay below 200.
        figure->sortingOrder = isInTank ? 0
                                        : First + fishUnits.Count() + (fish->FishUnitVO()->IsLeader ? Leader : 0) + others -
                                              Size * int(fish->FishType());
        const auto path = fish->PathController();
        path->fishUnit = fish.Get();
        path->inRadius = float(inRadius);
        path->outRadius = float(outRadius);
        path->randomSpeed = randomSpeed;
        path->InitPath();
        fishUnits.Add(fish);
        // Last, because the fish begins to live here: its kind, area, path and drawing order have
        // to be set by then.
        fish->entity->SetActive(true);
    }
}
void FishGroupArea::DeleteAllFish() {
    // Goes through a copy, since destroying may change the children. It takes the children and not
    // fishUnits, so fish already off the list are removed too.
    for (auto& fish : List(fishCreatedTrans->Children())) fish->Destroy();
    fishUnits.Clear();
    FishingModule->RemoveFishUnitArea(this);
}
void FishGroupArea::RefreshGroups() {
    DeleteAllFish();
    CreateFishGroup();
}
void FishGroupArea::RefreshFishAreas() {
    // A shoal with 4 of 5 is replaced by five new fish. A rare one stays as it is, even when
    // empty.
    if (fishUnits.Count() < count && !FishUnitVO()->IsRare()) RefreshGroups();
}
/// Some have only broken the line, and are here already.
void FishGroupArea::OnEndFishing() {
    const int due = FishingModule->CheckNeedRefreshFish(this), missing = count - fishUnits.Count();
    // The smaller number counts: with two due and one missing, one comes, and the shoal never
    // grows beyond count.
    if (due > 0 && missing > 0) CreateFishGroup(std::min(due, missing));
}
void FishGroupArea::Rename() {
    entity->name = Format("【{0}】{1} ({2})", NameOf(FishUnitVO()->FishType), FishUnitVO()->FishUnitName, fishUnitId);
}

Vector2 FishGroupArea::SelectRandomPointInArea() const { return staticLocalPos ? Vector2(0) : RandomPoint(); }
Vector2 FishGroupArea::RandomPoint() const {
    const auto box = BoxCollider2D();
    // With an offset of 2 and a width of 10, x lies between -3 and 7. Without a box it is the
    // origin.
    return box ? box->offset + Vector2(Random(-0.5f, 0.5f), Random(-0.5f, 0.5f)) * box->size : Vector2(0);
}

// ---- who is seen

/// Also on a wide screen, and those who visit others.
bool FishGroupArea::IsInSight() const {
    constexpr float HalfView = 45;
    const auto camera = Camera::Main();
    // Fish in a tank are never put to sleep, and without a camera nothing can be judged.
    if (!camera || fishState == FishState::Aquarium) return true;
    auto isNear = [x = camera->entity->Position().x](
                      const Ref<Entity>& place) { return std::abs(x - place->Position().x) < HalfView; };
    // A hooked fish counts wherever it is, or it would fall asleep in the middle of the fight.
    return isNear(entity) || fishUnits.Any([&](auto& fish) { return fish->isHooked || isNear(fish->unitTransform); });
}
void FishGroupArea::LateUpdate() {
    constexpr int Pause = 8;    // frames. They take turns
    // The Id shifts the turn: an area with Id 3 looks at frames 5, 13 and 21.
    if ((Frame::count + Id()) % Pause == 0) LookAround();
}
void FishGroupArea::LookAround() {
    // This must not be the area's own entity: its LateUpdate would stop as well, and nothing would
    // wake the shoal again.
    fishCreatedTrans->SetActive(IsInSight());    // shoals out of sight rest
    if (!fishCreatedTrans->IsActive()) return;
    const bool showsRange = FishingModule->GetSkillStatus(FishingFuncItemId::FishRangeDisplayer);
    // The exchange stands first so that the new state is stored in any case. While the device
    // works, the ranges are shown at each look, then hidden once, and after that the fish are left
    // alone.
    if (std::exchange(wasShowingRange, showsRange) || showsRange)
        for (auto& fish : fishUnits) fish->ShowRange(showsRange);
}
