/*
 * Turns a tap on a building into a window, a message or a plain selection. JumpToBuildingObject
 * lets CanJumpToBuilding find the view type and close what no longer fits, asks ShouldShowView
 * whether the tap goes on and whether a view is due, then runs ShowBuildingView and
 * UpdateSelectionState, at once or after the camera has moved. These two talk through hasView:
 * when set, something has taken the place of the panels; when unset, the building is selected.
 * Lasting view types are cached by uid, while building, clearing and rest are asked anew.
 */
#include "town/build/CellViewSystem.h"
#include "config/items/BannerCfg.h"
#include "config/items/ItemCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "fishing/FishingModule.h"
#include "guild/GuildDeed.h"
#include "guild/GuildModule.h"
#include "items/BuffModule.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "production/WishModule.h"
#include "progress/ObjectStateModule.h"
#include "scene/DayNightModule.h"
#include "scene/EveningPartyModule.h"
#include "sound/AudioModule.h"
#include "town/build/CleanObstacleWindow.h"
#include "town/build/InputControlModule.h"
#include "town/links/BaseSceneBuildLinkObject.h"
#include "town/links/SceneBuildLinkModule.h"
#include "town/map/SceneBuildModule.h"
#include "ui/TopMiddleMessage.h"
#include "ui/UIExtensionModule.h"
#include "units/SceneActionModule.h"

DESCRIBE(MapUnlockTips, BaseObject);

using ViewType = BuildingViewType;

static bool Shares(ViewType a, ViewType b) { return SceneBuildLinkModule::IsMatchBuilding(a, b); }
static void Tell(const string& message) { TopMiddleMessage::Show(message); }

// ---- which view

ViewType CellViewSystem::ViewTypeOf(const CellObject& object) const {
    // The order of the tests settles buildings that fit several. A store tagged JiaGong is still
    // Store, as `first` is searched before the tags; a fishing house whose row is an obstacle is
    // Obstacle, as `later` is searched after that test.
    static const std::pair<const char*, ViewType> first[] = {{BuildingObjectId::Store, ViewType::Store},
        {BuildingObjectId::Tent, ViewType::Tent}, {BuildingObjectId::Tent_Main, ViewType::Tent},
        {BuildingObjectId::Stadium, ViewType::Stadium}, {BuildingObjectId::Signboard, ViewType::Signboard},
        {BuildingObjectId::Order, ViewType::Order}};
    static const std::pair<const char*, ViewType> later[] = {{BuildingObjectId::Fishing, ViewType::Fishing},
        {BuildingObjectId::ExpeditionFlag, ViewType::ExpeditionFlag}, {BuildingObjectId::WishBoard, ViewType::WishBoard},
        {BuildingObjectId::FishingPool, ViewType::FishingPool}, {BuildingObjectId::Institute, ViewType::Institute},
        {BuildingObjectId::Guild, ViewType::Guild}, {BuildingObjectId::Campfire, ViewType::Campfire},
        {BuildingObjectId::Campfire_Main, ViewType::Campfire_Main}};
    const string& id = object.buildingObjectId;
    const auto row = object.ConfigData();
    if (BannerRewardsCfg::Instance()->GetVOByParameter(id)) return ViewType::GachaBuilding;
    if (const_cast<CellObject&>(object).HasNavSurface()) return ViewType::NavSurface;
    for (auto& [known, view] : first)
        if (id == known) return view;
    if (row->BuildingObjectType == BuildingObjectType::Farm) return ViewType::Farm;
    if (id == BuildingObjectId::Fountain) return ViewType::Fountain;
    if (row->BuildingTag == "JiaGong") return ViewType::Combine_Processing;
    if (row->BuildingTag == "XiaoFei") return ViewType::Combine_Produce;
    if (id == BuildingObjectId::Ships) return ViewType::Ships;
    if (row->IsObstacle()) return ViewType::Obstacle;
    for (auto& [known, view] : later)
        if (id == known) return view;
    // A window named in the row counts only for buildings that no test above has claimed.
    if (!row->LinkWindow.empty()) return ViewType::CustomWindow;
    return row->BuildingTag == "XinYuan" ? ViewType::WishBuilding : ViewType::Others;
}

ViewType CellViewSystem::CheckBuildingViewType(const Ref<CellObject>& object) {
    if (!object) return ViewType::None;
    const string uid = object->GetUId();
    // Building and clearing pass, so they are tested before the cache and not stored in it.
    // Cached, they would still be reported after the work is done.
    if (!PlayerModule->IsBuildingComplete(uid)) return ViewType::ConstructionSite;
    if (object->IsObstacle() && PlayerModule->IsCleanningObstacle(uid)) return ViewType::CleanObstacle;
    if (auto* known = viewTypeCache.Find(uid)) return *known;
    return viewTypeCache[uid] = ViewTypeOf(*object);
}

// The later rule wins: in friend mode a building that can't be clicked is Others even while the
// town rests. Null gives None from the first step.
ViewType CellViewSystem::GetCellViewType(const Ref<CellObject>& object) {
    ViewType view = CheckBuildingViewType(object);
    if (EveningPartyModule->GetIsInRestState() && Shares(view, ViewType::IsInRest)) view = ViewType::IsInRest;
    if (object && SceneBuildModule->isFriendMode && !object->ConfigData()->CanFriendModeClick) view = ViewType::Others;
    return view;
}

// ---- a tap

bool CellViewSystem::JumpToBuildingObject(
    const Ref<CellObject>& object, JumpingType jumpingType, bool isJumpTo, Action<> onJumpComplete, bool useScreenEffect) {
    string buildingUId;
    ViewType viewType;
    if (!CanJumpToBuilding(object, jumpingType, buildingUId, viewType)) return false;
    // Reset only after the check above, because Close, which may run in it, still needs to know
    // whether the last tap opened something.
    hasView = false;
    bool shouldJump = true;
    const bool needShowView = ShouldShowView(object, viewType, shouldJump);
    if (!shouldJump) return false;
    // Everything is captured by value, since this may run only when the camera has arrived.
    const auto show = [this, object, viewType, buildingUId, needShowView] {
        if (needShowView) ShowBuildingView(object, viewType, buildingUId);
        UpdateSelectionState(object, viewType, buildingUId);
    };
    // Without a camera move the view opens at once and onJumpComplete is not called.
    if (!isJumpTo) return show(), true;
    InputControlModule->FocusToObject(object,
        {this,
            [show, onJumpComplete] {
        show();
        onJumpComplete();
    }},
        useScreenEffect);
    return true;
}

bool CellViewSystem::CanJumpToBuilding(
    const Ref<CellObject>& object, JumpingType jumpingType, string& buildingUId, ViewType& viewType) {
    buildingUId = object->GetUId();
    // Asked again and not taken from the last tap, as a building may have been finished or the
    // rest may have begun since. With nothing chosen it is None.
    lastViewType = GetCellViewType(selectingCellObject_UI);
    viewType = GetCellViewType(object);
    // A tap on another type of view closes the old one. With CheckCloseJump the tap ends there;
    // other jumping types go on to the new building. Two buildings of the same type switch without
    // closing.
    if (jumpingType != JumpingType::None && lastViewType != ViewType::None && lastViewType != viewType) {
        Close();
        if (jumpingType == JumpingType::CheckCloseJump) return false;
    }
    if (object->isCanClicked) return true;
    Log("CellViewSystem: 点击不可选中建筑 {0} buildingObjectId: {1} buildingUId: {2}", object->Name(), object->buildingObjectId,
        buildingUId);
    Close();
    return false;
}

// Gives two answers: the result says whether ShowBuildingView is due, shouldJump whether the tap
// goes on at all. False with shouldJump true selects the building without opening anything, as for
// a fountain.
bool CellViewSystem::ShouldShowView(const Ref<CellObject>& object, ViewType viewType, bool& shouldJump) {
    shouldJump = true;
    if (object->ConfigData()->IsLockByVersion) {
        Tell("当前版本暂未开放，敬请期待！");
        shouldJump = false;
        return false;
    }
    switch (viewType) {
    case ViewType::Obstacle: return CheckObstacleCanShow(object, shouldJump);
    // The assignment yields false for both answers, so the tap ends without a message.
    case ViewType::NavSurface: return shouldJump = false;
    case ViewType::Farm:
        // A crop from a newer game can't be handled here, so the tap ends with the text of the
        // wrapped item. Other farms go on to a plain selection.
        if (const auto crop = SLGModule->GetFarmData(object->GetUId());
            crop && crop->IsOfNewerGame() && !SceneBuildModule->isFriendMode) {
            Tell(ItemCfg::Wrapped()->Desc);
            shouldJump = false;
        }
        return false;
    case ViewType::None:
    case ViewType::Combine_Produce:
    case ViewType::Combine_Processing:
    case ViewType::Others:
    case ViewType::Fountain: return false;
    default: return true;
    }
}

// Both answers are the same here: a ruin either opens its view or ignores the tap. A uid without a
// row, or one already being removed, is refused silently; otherwise the first failed condition
// gives the message. Area 2 is reported as closed whatever the level.
bool CellViewSystem::CheckObstacleCanShow(const Ref<CellObject>& object, bool& shouldJump) {
    const string uid = object->GetUId();
    shouldJump = false;
    if (!BuildingObject_CleanObstacleCfg::Instance()->HasData(uid) || PlayerModule->IsRemovingObstacle(uid)) return false;
    auto row = BuildingObject_CleanObstacleCfg::Instance()->GetData(uid);
    if (row->AreaIndex != 1) Tell("该区域暂未开放，敬请期待！");
    else if (PlayerModule->GetLevel() < row->CleanNeedLevel)
        Tell(Format(Localized("该地块需要小岛达到{0}级"), row->CleanNeedLevel));
    else if (!SLGModule->IsCanRemove(object) && !row->HasUnlockBuilding()) Tell("请先清除相邻障碍物！");
    else shouldJump = true;
    return shouldJump;
}

void CellViewSystem::Open(const char* windowName) {
    UIExtensionModule->ShowWindow(windowName);
    hasView = true;
}

// Cases that neither pass through Open nor set hasView leave it false, and UpdateSelectionState
// then selects the building as usual. The fishing pool is one of these.
void CellViewSystem::ShowBuildingView(const Ref<CellObject>& object, ViewType viewType, const string& buildingUId) {
    switch (viewType) {
    case ViewType::Store: return Open("StoreWindow");
    case ViewType::Order: return Open("OrderWindow");
    case ViewType::Stadium: return Open("AnimalSportsWindow");
    case ViewType::Institute: return Open("BuffInstituteWindow");
    case ViewType::Campfire_Main: return Open("RestAndPartyWindow");
    case ViewType::Guild:
        GuildDeed(GuildModule->ShwoGuildPanel());
        hasView = true;
        return;
    case ViewType::FishingPool: return FishingModule->ShowFishingPool(true);
    case ViewType::Tent:
        // Either feature is enough to open the shelter; with both locked the tent is merely
        // selected.
        if (::EveningPartyModule::IsUnlocked(UnlockId::RestToDay) ||
            ::EveningPartyModule::IsUnlocked(UnlockId::EveningPartyWindow))
            Open("ShelterWindow");
        return;
    case ViewType::Fishing:
        if (CheckFishingUnlock(buildingUId)) Open(object->ConfigData()->Window().c_str());
        return;
    case ViewType::WishBoard:
        if (!WishModule->HasWishSceneUnit()) return Open("LivabilityTaskWindow");
        return SceneActionModule->PlayWishPerformance(WishModule->GetWishWaitSceneUnitId());
    case ViewType::Campfire: return Open("EveningPartyWindow");    // also after work: who has no tent sleeps here
    case ViewType::ExpeditionFlag:
    case ViewType::CustomWindow:
        if (object->buildingObjectId == BuildingObjectId::Lamp && DayNightModule->IsDay()) {
            // Only a message appears, but it counts as a view, so no panels open for a lamp by
            // day.
            hasView = true;
            return Tell(Localized("天黑了再来点灯。", "UI_Lamp_Wait"));
        }
        return Open(object->ConfigData()->Window().c_str());
    case ViewType::Signboard:
        InputControlModule->ShowRenameInput();
        hasView = true;
        return;
    case ViewType::Obstacle:
        CheckRemoveObstacle(buildingUId);
        hasView = true;
        return;
    case ViewType::ConstructionSite: return CheckConstructionSite(buildingUId);
    case ViewType::CleanObstacle: return CheckCleanObstacleSite(buildingUId);
    case ViewType::WishBuilding:
    case ViewType::GachaBuilding: return WishModule->OnClickWishBuilding(object);
    case ViewType::IsInRest:
        hasView = true;    // there is nothing to choose
        return Tell("已经下班休息啦，明天再来吧！");
    default: return;
    }
}

void CellViewSystem::CheckConstructionSite(const string& buildingUId) {
    // While the time still runs nothing opens, and the site is selected like any other building.
    if (!PlayerModule->IsBuildingTimeEnd(buildingUId)) return;
    ClearViewTypeCache(buildingUId);
    InputControlModule->ClipBuilding(buildingUId);
    // Close runs while hasView is still false, so the building chosen before can play its closing
    // sound. Set afterwards, hasView keeps the panels away in UpdateSelectionState.
    Close();
    hasView = true;
}

void CellViewSystem::CheckCleanObstacleSite(const string& buildingUId) {
    if (!PlayerModule->IsCleanObstacleTimeEnd(buildingUId)) return;
    if (SceneBuildModule->IsLoadingMap()) return Tell("小岛正在加载中");
    Log("移除废墟 ： CheckCleanObstacleSite");
    // The type cached while the ruin stood must go before the ruin does, or the uid would still be
    // read as an obstacle.
    ClearViewTypeCache(buildingUId);
    PlayerModule->RemoveObstacle(buildingUId);
    Close();
}

// The unlock row is looked up by the linked building, not by the tapped one. A missing row is
// logged and counts as locked; reaching the level exactly is enough.
bool CellViewSystem::CheckFishingUnlock(const string& buildingUId) {
    const string linked = PlayerModule->GetLinkBuildingId(buildingUId);
    auto row =
        BuildingObject_UnlockCfg::Instance()->ConfigList().Find([&](auto& unlock) { return unlock->UnlockBuildingId == linked; });
    if (!row) return LogError("未找到{0} 的unlockCfg信息", buildingUId), false;
    if (PlayerModule->GetLevel() >= row->UnlockLevel) return true;
    Tell(LocalizationManager::Instance()->CheckLocalizationReplace(
        "该功能将在{unlockLevel}级解锁", "UI_TopMiddle_UnlockByLevel", "{unlockLevel}", Format("{0}", row->UnlockLevel)));
    return false;
}

// Only fills and opens the window; clearing starts when the player confirms. On the way from a
// tap, CheckObstacleCanShow has already refused uids without a row, so the row is read here
// without asking.
void CellViewSystem::CheckRemoveObstacle(const string& buildingUId) {
    auto row = BuildingObject_CleanObstacleCfg::Instance()->GetData(buildingUId);
    auto param = New<CleanObstacleParam>();
    param->itemCounts = row->CleanNeedProp;
    // Coins join the materials as one more entry; a price of 0 adds none.
    if (row->CleanNeedGold > 0) param->itemCounts.Add(ItemCount::Of(ItemId::Coin, row->CleanNeedGold));
    param->title = LocalizationManager::Instance()->CheckLocalization("移除废墟", "UI_CheckRemoveObstacle_Title");
    param->content = LocalizationManager::Instance()->CheckLocalization("消耗以下材料移除废墟", "UI_CheckRemoveObstacle_Content");
    param->needLevel = row->CleanNeedLevel;
    param->needLivability = row->CleanNeedLivability;
    param->isClean = true;
    // The window gets the time after buffs, not the plain CleanTime of the row.
    param->needTime = BuffModule->GetBuffValueByType(BuffType::Accelerate_Obstacle, row->CleanTime);
    param->rewards = row->Rewards;
    param->confirmAction = {nullptr, [buildingUId] { ModuleControl::PlayerModule->StartRemoveObstacle(buildingUId); }};
    AudioModule->PlayEffect("RemoveObstacles");
    CleanObstacleWindow::Instance()->ShowAddWindow(param);
}

// ---- what is chosen

void CellViewSystem::UpdateSelectionState(const Ref<CellObject>& object, ViewType viewType, const string& buildingUId) {
    // Two references are kept because Close empties only selectingCellObject_UI. After a window
    // opens, selectingCellObject_Select still names the building.
    selectingCellObject_Select = selectingCellObject_UI = object;
    InputControlModule->RemoveLastBuildingObject(object->buildingObjectId);    // he has found back to it by himself
    lastViewType = viewType;
    if (hasView) Close();    // the window takes the place of the panels
    else {
        InputControlModule->OnCellViewChanged(object->buildingObjectId);
        InputControlModule->SelectCellObject(object);
    }
    PlayOpenViewAudio(object, buildingUId);
}

void CellViewSystem::PlayOpenViewAudio(const Ref<CellObject>& object, const string& buildingUId) {
    const string sound = object->ConfigData()->OpenViewAudioId;
    if (sound.empty() || !PlayerModule->IsBuildingComplete(buildingUId)) return;
    // Compares the type before the rest rule is applied, since GetCellViewType would already have
    // replaced it by IsInRest.
    if (EveningPartyModule->GetIsInRestState() && Shares(CheckBuildingViewType(object), ViewType::IsInRest)) return;
    AudioModule->PlayEffect(sound);
}

void CellViewSystem::Close() {
    // Emptied before anyone is told, so OnCellViewChanged finds nothing chosen and a second Close
    // has no sound to play.
    auto object = std::exchange(selectingCellObject_UI, nullptr);
    // Silent after a view that replaced the panels, and for Others. The type comes from
    // lastViewType, so that has to belong to the object being closed.
    if (object && !hasView && lastViewType != ViewType::Others)
        if (const string sound = object->ConfigData()->CloseViewAudioId; !sound.empty()) AudioModule->PlayEffect(sound);
    // Told even when nothing was chosen, with an empty id.
    InputControlModule->OnCellViewChanged(object ? object->buildingObjectId : string());
}

void MapUnlockTips::ClickMapUnlockTips() { Tell("还没有船去那座岛。"); }
