/*
 * Shows one design and carries out what the player does with it. Open turns the id into a design
 * through LandscapingModule and keeps it; UpdateUI then fills the picture, texts and buttons, and
 * ShowBuildings lists the needed buildings through the chosen filter. Changing the share status
 * and deleting both wait for an answer, with the dropdown's interactable flag as their common
 * lock. During such a wait the window may go away or turn to another design, so both look again
 * before they touch it.
 */
#include "town/designs/LandscapingInfoWindow.h"
#include "config/town/BuildingObjectCfg.h"
#include "flow/BehaviorActionModule.h"
#include "graphics/Sprite.h"
#include "items/DetailItemWindow.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "resources/Device.h"
#include "town/build/InputControlModule.h"
#include "town/designs/LandscapingDataDiskData.h"
#include "town/designs/LandscapingModule.h"
#include "ui/AlertWindow.h"
#include "ui/Controls.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"

DESCRIBE(LandscapingBuildingListItemUI, PlaySelectItemUI, buildingIcon, countLabel);
DESCRIBE(LandscapingBuildingListUI, BaseScrollSelectUIAT);
DESCRIBE(LandscapingBuildingTagItemUI, PlaySelectItemUI);
DESCRIBE(LandscapingBuildingTagUI, BaseGameSelectUIAT);
DESCRIBE(LandscapingInfoUI, BaseObject, screenshotImage, landscapingNameText, uidText, playerNameText, shareTimeText,
    copyUidButton, placeButton, deleteButton, unfavoriteButton, favoriteButton, shareStatusDropdown, buildingTagSelectUI,
    buildingListSelectUI, OnPlaceButtonClick, OnDeleteButtonClick, OnUnfavoriteButtonClick, OnFavoriteButtonClick,
    OnCopyUidButtonClick);

void LandscapingBuildingListItemUI::OnLoadData() {
    PlaySelectItemUI::OnLoadData();
    // Stock against need: 2 held of 5 needed gives a red "2/5", 5 of 5 a plain "5/5". The test is
    // the same as that of the Missing filter in ShowBuildings, so a red entry is one that the
    // filter keeps.
    const int held = PlayerModule->GetStorageBuildingObjectCount(IData->buildingId), needed = IData->requiredCount;
    auto buildings = BuildingObjectSceneInfoCfg::Instance();
    // A design may name a kind that the configuration lacks. HasData is asked first, and such an
    // entry keeps its count but hides its icon.
    buildingIcon->sprite = buildings->HasData(IData->buildingId) ? buildings->GetData(IData->buildingId)->GetIcon() : nullptr;
    buildingIcon->entity->SetActive(bool(buildingIcon->sprite));
    countLabel->ChangeText(Format(held < needed ? "<color=red>{0}/{1}</color>" : "{0}/{1}", held, needed));
}
void LandscapingBuildingTagItemUI::OnLoadData() {
    PlaySelectItemUI::OnLoadData();
    SetData(IData->filterType == BuildingFilterType::All ? Localized("全部", "UI_Design_All")
                                                         : Localized("还缺", "UI_Design_Missing"));
}

void LandscapingInfoUI::OnStart() {
    BaseObject::OnStart();
    // The order is fixed: index 0 means shared, 1 means not shared. OnShareStatusChanged and both
    // SetWithoutNotice calls rely on it.
    shareStatusDropdown->Options({Localized("公开分享"), Localized("停止分享")});
    shareStatusDropdown->onChange += {Weak(this), &LandscapingInfoUI::OnShareStatusChanged};
    buildingTagSelectUI->OnChangedIndex = {Weak(this), &LandscapingInfoUI::OnBuildingTagChanged};
    buildingTagSelectUI->OpenEach(
        List{BuildingFilterType::All, BuildingFilterType::Missing}, [](auto type, auto& entry) { entry->filterType = type; });
    // Picks the All tag, which is also the initial filter, so OnBuildingTagChanged returns at once
    // and no list is built here.
    buildingTagSelectUI->SetSelectIndex(0);
    // Does nothing while there is no design yet, so it doesn't matter whether OnStart or Open
    // comes first.
    UpdateUI();
}

void LandscapingInfoUI::Open(Ref<LandscapingInfoWindowParam> shown) {
    // Set before UpdateUI runs, which reads the view type from it.
    param = shown;
    if (param->landscapingId.empty()) return LogError("LandscapingInfoUI: 无效的布景ID");
    const auto design = LandscapingModule->GetLandscapingData(param->landscapingId);
    if (!design) return LogError("LandscapingInfoUI: 未找到布景数据，ID={0}", param->landscapingId);
    currentLandscapingData = design;
    Log("加载布景数据: {0}", param->landscapingId);
    UpdateUI();
}
bool LandscapingInfoUI::IsRemoteTemporaryData() const {
    // Compares the design's own id with those of the kept ones; a design that the module can find
    // but doesn't have in this list was only looked up. Without a design the answer is false.
    return currentLandscapingData && !LandscapingModule->GetAllLandscapingData().Any([&](auto& design) {
        return design->landscapingUId == currentLandscapingData->landscapingUId;
    });
}

void LandscapingInfoUI::UpdateUI() {
    const auto& design = currentLandscapingData;
    if (!design) return;
    const auto picture = design->GetScreenshotSprite();
    screenshotImage->sprite = picture;
    screenshotImage->entity->SetActive(bool(picture));
    landscapingNameText->ChangeText(design->landscapingName);
    uidText->ChangeText(Localized("布景编号: ") + "\n" + design->SharedUId());
    // Exactly one of the three buttons below shows: delete for the player's own design, unfavorite
    // for a kept one of somebody else, favorite for one not kept yet. The share dropdown goes with
    // delete.
    const bool isMine = param->viewType == LandscapingViewType::MyLandscaping, isRemote = IsRemoteTemporaryData();
    shareStatusDropdown->entity->SetActive(isMine);
    // Set without notice, so that showing the state isn't taken for a choice by the player.
    shareStatusDropdown->SetWithoutNotice(design->isPublicShare ? 0 : 1);
    deleteButton->entity->SetActive(isMine);
    unfavoriteButton->entity->SetActive(!isMine && !isRemote);
    favoriteButton->entity->SetActive(!isMine && isRemote);
    ShowBuildings();
    playerNameText->ChangeText(isMine ? Localized("我", "Player_Me") : Localized("其他玩家"));
    shareTimeText->ChangeText(Localized("分享时间: ") + design->createTime.ToText("yyyy-MM-dd"));
}

void LandscapingInfoUI::ShowBuildings() {
    List<Ref<LandscapingBuildingListData>> entries;
    for (auto& [id, count] : currentLandscapingData->NeededBuildings()) {
        // With 4 in stock of 5 needed the entry stays in the Missing list; with 5 it drops out.
        if (currentFilterType == BuildingFilterType::Missing && PlayerModule->GetStorageBuildingObjectCount(id) >= count)
            continue;
        auto entry = entries.Add(New<LandscapingBuildingListData>());
        entry->buildingId = id;
        entry->requiredCount = count;
    }
    buildingListSelectUI->Open({nullptr,
                                   [](Ref<LandscapingBuildingListItemUI> item) {
        // An empty icon is how OnLoadData leaves a kind without configuration, so this also keeps
        // GetData below from being asked for an unknown id.
        if (!item->buildingIcon->sprite) return;
        auto param = New<DetailItemUIParam>();
        param->needPropId = BuildingObjectSceneInfoCfg::Instance()->GetData(item->GetIData()->buildingId)->BuildingIcon;
        DetailItemWindow::Instance()->Show(param);
    }},
        entries);
    Log("更新建筑物列表: {0}个建筑物 (筛选类型: {1})", entries.Count(), currentFilterType);
}
void LandscapingInfoUI::OnBuildingTagChanged(Ref<LandscapingBuildingTagItemUI> item) {
    // Choosing the filter that is already on changes nothing, so the list isn't rebuilt.
    if (!item || item->GetIData()->filterType == currentFilterType) return;
    currentFilterType = item->GetIData()->filterType;
    Log("切换建筑物筛选类型: {0}", currentFilterType);
    if (currentLandscapingData) ShowBuildings();
}

// ---- what can be done with it

Task<> LandscapingInfoUI::ChangeShareStatus(bool isPublic) {
    // Held in a local, because Open may put another design into currentLandscapingData during the
    // wait below.
    const auto design = currentLandscapingData;
    if (!design || param->viewType != LandscapingViewType::MyLandscaping || design->isPublicShare == isPublic) co_return;
    // Blocks a second choice while this one is under way, and makes Delete refuse as well.
    shareStatusDropdown->interactable = false;
    TopMiddleMessage::Show("正在更新分享状态...");
    const bool isDone = co_await LandscapingModule->SetLandscapingShareStatus(design->landscapingUId, isPublic);
    TopMiddleMessage::Show(!isDone ? "更新失败，请稍后重试" : isPublic ? "已设为公开分享" : "已停止分享");
    // The UI can be destroyed during the wait; then there is no control left to set.
    if (!shareStatusDropdown) co_return;
    // Goes back to what the design itself says, so after a failure the dropdown drops the player's
    // choice. If another design is open by now, UpdateUI has already set the dropdown for that
    // one.
    if (currentLandscapingData == design) shareStatusDropdown->SetWithoutNotice(design->isPublicShare ? 0 : 1);
    shareStatusDropdown->interactable = true;
}

static void CloseIt() { LandscapingInfoWindow::Instance()->Close(); }

void LandscapingInfoUI::OnPlaceButtonClick() {
    if (!currentLandscapingData) return;
    Log("开始摆放布景");
    // The window closes first and placement starts a frame later. The callback carries the id by
    // value and needs nothing of this window by then.
    CloseIt();
    ::BehaviorActionModule::Instance()->NextFrame({nullptr,
        [id = currentLandscapingData->landscapingUId] { ModuleControl::InputControlModule->EnterLandscapingPlacementMode(id); }});
}
void LandscapingInfoUI::OnDeleteButtonClick() {
    AlertWindow::Show({.content = Localized("删掉的布景找不回来了，要删吗？"),
        .buttonType = AlertButtonType::confirmAndCancel,
        .confirmAction = {Weak(this), [this] { Delete(param->landscapingId); }}});
}
Task<> LandscapingInfoUI::Delete(string id) {
    // The dropdown is locked while a share update or another deletion runs, and only one of these
    // may be under way at a time.
    if (!shareStatusDropdown->interactable) co_return TopMiddleMessage::Show("正在更新分享状态...");
    shareStatusDropdown->interactable = false;
    const bool isGone = co_await LandscapingModule->DeleteLandscaping(id);
    if (!shareStatusDropdown) co_return;
    shareStatusDropdown->interactable = true;
    // On success the window closes only if it still shows the deleted design; one opened in the
    // meantime stays.
    if (!isGone) TopMiddleMessage::Show("更新失败，请稍后重试");
    else if (param->landscapingId == id) CloseIt();
}
void LandscapingInfoUI::OnUnfavoriteButtonClick() {
    // The window stays open when the module reports that nothing was removed.
    if (LandscapingModule->UnfavoriteLandscaping(param->landscapingId)) CloseIt();
}
void LandscapingInfoUI::OnFavoriteButtonClick() {
    const bool isKept = LandscapingModule->FavoriteLandscaping(currentLandscapingData);
    TopMiddleMessage::Show(isKept ? "收藏成功" : "收藏失败");
    if (isKept) CloseIt();
}
void LandscapingInfoUI::OnCopyUidButtonClick() {
    if (!currentLandscapingData) return LogWarning("复制UID失败：无效的UID");
    // The same number that UpdateUI displays: for a copy that of the original, not the local id.
    Device::Clipboard(currentLandscapingData->SharedUId());
    TopMiddleMessage::Show("复制成功");
}
