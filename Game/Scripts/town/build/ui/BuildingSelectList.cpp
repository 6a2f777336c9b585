/*
 * Runs the building menu: a row of kinds, the cards of the chosen kind, and the switches for
 * sorting, ground and size. Control goes from type to kind to buildings: UpdateTagList gathers the
 * kinds and opens their list, selecting one there calls OnChangedTagIndex, and that fills the
 * cards through UpdateShowList. Jumps from elsewhere set buildingTag and enter the same path. The
 * menu is shown and hidden through OnUpdateIsActive; OnShow starts it afresh, and OnClose marks
 * the new buildings it showed as viewed. Some of its state, such as being expanded, lives in
 * InputControlModule, where the cards read it too.
 */
#include "town/build/ui/BuildingSelectList.h"
#include "flow/BehaviorActionModule.h"
#include "graphics/Sprite.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "save/DataFactory.h"
#include "sound/AudioModule.h"
#include "town/build/InputControlModule.h"
#include "town/map/PlayerBuildingDiskData.h"
#include "town/map/SceneBuildModule.h"
#include "tweens/VokPlayTween.h"
#include "ui/Controls.h"
#include "ui/RedPointModule.h"
#include "ui/UIExtensionModule.h"
#include "ui/widgets/AdvancedDropdown.h"
#include "util/Glide.h"
#include "views/LevelSceneView.h"

DESCRIBE(BuildingTagSelectItemUI, PlaySelectItemUI, chosen, subTagName, tagIcon, canToSubTip, newTip);
DESCRIBE(BuildingTagSelectUI, BaseGameSelectUIAT);
DESCRIBE(BuildingObjectSelectUI, BaseGameSelectUIAT);
DESCRIBE(BuildingSelectList, BasePickHideUI, buildingTagSelectUI, buildingObjectSelectUI, dropdown, resetGroundBtn, subTagExitBtn,
    upperTagIcon, tagNameTween, tagNameLabel, sceneObjBuildTween, groundObjBuildTween, expandIcon, collapseIcon,
    targetRectTransform, (hideUIsInMultipleMode), ClickResetGround, ClickBlueprint, ShowSceneObjectSelectList,
    ShowGroundObjectSelectList, OnClickExitSubTag, CloseView, ExitBuildingMode, OnExpandButtonClick);

// The height of the strip with one row, and of the open grid.
constexpr float CollapsedHeight = 230, ExpandedHeight = 740;

static Ref<BuildingObject_TagVO> TagRow(const string& tag) { return BuildingObject_TagCfg::Instance()->GetData(tag); }

// ---- a kind

Ref<BuildingTagSelectData> BuildingTagSelectData::Of(BuildingType type, const string& parentTag, const string& buildingTag) {
    auto data = New<BuildingTagSelectData>();
    data->buildingType = NameOf(type);
    data->parentTag = parentTag;
    data->buildingTag = buildingTag;
    return data;
}

/// The story wants something of this kind.
static bool IsWanted(const string& tag) {
    if (tag.empty()) return false;
    const auto row = TagRow(tag);
    return RedPointModule::Instance()->HasRedPoint(Format(
        "{0}{1}/{2}{3}", RedPath::Building_SceneObject, row->BuildingType, row->IsSubTag() ? row->ParentTag + "/" : "", tag));
}
void BuildingTagSelectItemUI::OnLoadData() {
    PlaySelectItemUI::OnLoadData();
    const auto data = GetIData<BuildingTagSelectData>();
    const string& tag = data->buildingTag;
    // A new building inside a lower kind also lights the tip of the kind above, so the player can
    // follow it from the top.
    newTip->SetActive(IsWanted(tag) || BuildingObjectSceneInfoCfg::Instance()->ConfigList().Any([&](auto& building) {
        return (building->BuildingTag == tag || TagRow(building->BuildingTag)->ParentTag == tag) &&
               DataFactory::Instance()->BuildingFirstSeenDiskData->GetBuildingFirstSeen(building->BuildingId);
    }));
    if (tag.empty()) {
        LogError("IData.buildingTag is null");
        return subTagName->ChangeText("全部");
    }
    subTagName->ChangeText(TagRow(tag)->BuildingTagName);
    tagIcon->sprite = BuildingObject_TagCfg::GetTagIcon(tag);
    // Tells that choosing this kind leads to further kinds and not straight to buildings.
    canToSubTip->SetActive(!BuildingObject_TagCfg::Instance()->GetSubTags(tag).IsEmpty());
}
void BuildingTagSelectItemUI::OnClick() {
    PlaySelectItemUI::OnClick();
    AudioModule->PlayEffect(AudioKey::Button_NormalClick);
}

void BuildingTagSelectItemUI::OnChangeSelectState(bool isSelected) {
    PlaySelectItemUI::OnChangeSelectState(isSelected);
    chosen->SetActive(isSelected);
}

// ---- the menu

static PerGame<Weak<BuildingSelectList>> currentSelectList;
// Held weakly, so this is null before a menu has awoken and after it has gone.
Ref<BuildingSelectList> BuildingSelectList::Instance() { return currentSelectList.Get().Lock(); }

// The order of the options must be that of SelectBuildingSortingType, since OnChangedValue turns
// the chosen index straight into one.
static void NameSorts(const Ref<AdvancedDropdown>& dropdown) {
    auto texts = LocalizationManager::Instance();
    dropdown->optionsList.Clear();
    dropdown->AddOptions(List<string>{texts->CheckLocalization("默认排序", "UI_BuildingSort_Default"),
        texts->CheckLocalization("数量排序", "UI_BuildingSort_Count"),
        texts->CheckLocalization("价格排序", "UI_BuildingSort_Price"),
        texts->CheckLocalization("占地排序", "UI_BuildingSort_Size")});
    dropdown->defaultText = dropdown->optionsList[0].nameText;
    // A value below 0 means nothing has been chosen yet; a choice made earlier keeps its text.
    if (dropdown->value < 0) dropdown->SetDefaultText();
}
void BuildingSelectList::OnAwake() {
    BasePickHideUI::OnAwake();
    currentSelectList = Weak<BuildingSelectList>(this);
    dropdown->onChangedValue = {this, &BuildingSelectList::OnChangedValue};
    // Selecting a kind from code goes through this as well, and that is how the buildings get
    // filled in.
    buildingTagSelectUI->OnChangedIndex = {this, &BuildingSelectList::OnChangedTagIndex};
}
void BuildingSelectList::OnEnable() {
    BasePickHideUI::OnEnable();
    auto town = LevelSceneView::Instance();
    Listen(town->OnBuildingModeStateChanged, {this, &BuildingSelectList::UpdateIsActive});
    Listen(town->OnJumpToBuildingUIByTag, {this, &BuildingSelectList::OnJumpToBuildingUIByTag});
    Listen(town->OnJumpToBuildingUI, {this, &BuildingSelectList::OnJumpToBuildingUI});
    Listen(town->OnMultipleSelectModeStateChanged, {this, &BuildingSelectList::OnMultipleSelectModeStateChanged});
    // A ground in use hides the menu, so a change of it must have the menu decide again.
    Listen(InputControlModule->InputControlEvent, InputControlEventName::ChangedUseingGroundId,
        {this, &BuildingSelectList::UpdateIsActive});
}
void BuildingSelectList::OnDisable() {
    BasePickHideUI::OnDisable();
    auto town = LevelSceneView::Instance();
}
// Every condition must hold: the base agrees, building mode is on, no ground is in use and not
// several things are being selected.
bool BuildingSelectList::OnUpdateIsActive(bool isActive) {
    return BasePickHideUI::OnUpdateIsActive(isActive) && InputControlModule->IsBuildingMode() &&
           !InputControlModule->HasUseingGroundObject() && !InputControlModule->IsMultipleSelectMode();
}

void BuildingSelectList::OnShow() {
    BasePickHideUI::OnShow();
    NameSorts(dropdown);    // in the language of now
    Log("显示建造列表");
    // If the menu last closed for a thing in the hand, this opening is quiet for now, and the flag
    // is used up.
    isHeard = !std::exchange(hasMadeRoom, false);    // after one thing the next may be in the hand at once
    if (isHeard) AudioModule->PlayEffect(AudioKey::Effect_Open_Building);
    firstSeenBuildingsCache.Clear();
    // Each opening starts with the single row. The state is set before UpdateLayoutMode, which
    // reads it.
    IsExpanded(false);
    UpdateLayoutMode();
    BehaviorActionModule::Instance()->WaitForEndOfFrame({Weak(this), [this] {
        // Still open at the end of the frame means no next thing was picked up, so the sound is
        // made up for. The exchange keeps it from sounding twice. If the menu has closed
        // meanwhile, isHeard stays false and the closing was quiet too.
        if (isOpen && !std::exchange(isHeard, true)) AudioModule->PlayEffect(AudioKey::Effect_Open_Building);
        if (IsActiveAndEnabled()) UpdateTagList();
    }});    // what was just placed counts by then
    ShowTypeButtons();
}
void BuildingSelectList::OnClose() {
    BasePickHideUI::OnClose();
    // A closing is heard only if the opening was, so the two sounds come in pairs.
    if (isHeard) AudioModule->PlayEffect(AudioKey::Effect_Close_Building);
    // Remembered for the next OnShow, which may follow within the same frame.
    hasMadeRoom = InputControlModule->HasPickUpCellObject();
    MarkSeenAsViewed();
}
// The cache is emptied before the marks are set, so a second call, as when leaving the mode closes
// the menu as well, finds nothing left to do.
void BuildingSelectList::MarkSeenAsViewed() {
    for (auto& id : std::exchange(firstSeenBuildingsCache, {}))
        DataFactory::Instance()->BuildingFirstSeenDiskData->MarkAsViewed(id);
}
void BuildingSelectList::ExitBuildingMode() {
    MarkSeenAsViewed();
    LevelSceneView::Instance()->ExitBuildingMode();
}
void BuildingSelectList::CloseView() {
    LevelSceneView::Instance()->ExitBuildingMode();
    UpdateIsActive();
}
void BuildingSelectList::ClickResetGround() { InputControlModule->SetUseingGroundId("Ground_Default"); }
void BuildingSelectList::ClickBlueprint() { UIExtensionModule->ShowWindow("BlueprintWindow"); }

// ---- kinds

void BuildingSelectList::UpdateTagList() {
    buildingTagSelectDatasCache.Clear();
    subTagMap.Clear();
    for (auto& row : BuildingObject_TagCfg::Instance()->GetDatasByType(buildingType)) {
        if (!PlayerModule->GetIsBuildingObjectCanDisplayByTag(buildingType, row->BuildingTag)) continue;
        const string& upper = row->IsSubTag() ? row->ParentTag : row->BuildingTag;
        if (row->IsSubTag()) subTagMap[upper].Add(BuildingTagSelectData::Of(buildingType, upper, row->BuildingTag));
        if (!buildingTagSelectDatasCache.Any([&](auto& data) { return data->buildingTag == upper; }))
            buildingTagSelectDatasCache.Add(BuildingTagSelectData::Of(buildingType, "", upper));
    }
    resetGroundBtn->SetActive(buildingType == ::BuildingType::GroundObject);
    // The first time, or after a change of type without a remembered kind, the first one is taken.
    if (buildingTag.empty() && !buildingTagSelectDatasCache.IsEmpty()) buildingTag = buildingTagSelectDatasCache[0]->buildingTag;
    // Buildings are listed by their exact tag, so a kind that holds others gives way to the first
    // of them: ShengChan becomes YuanLiao.
    if (auto* inside = subTagMap.Find(buildingTag))
        buildingTag = inside->First()->buildingTag;    // a kind of kinds shows its first one
    if (IsSubTag(buildingTag)) ShowSubTags(TagRow(buildingTag)->ParentTag, buildingTag);
    else ShowUpperTags(buildingTag);
}

// The list is opened before the selection, as the index is looked up among the items it has just
// made.
void BuildingSelectList::ShowUpperTags(const string& tag) {
    subTagExitBtn->SetActive(false);
    buildingTagSelectUI->Open(buildingTagSelectDatasCache);
    SetSelectIndexByTagId(tag);
}
void BuildingSelectList::ShowSubTags(const string& parentTag, const string& tag) {
    subTagExitBtn->SetActive(true);
    upperTagIcon->sprite = BuildingObject_TagCfg::GetTagIcon(parentTag);
    buildingTagSelectUI->Open(subTagMap.Get(parentTag));
    SetSelectIndexByTagId(tag);
}
// A tag that is not in the list falls back to the first item, and an empty list selects nothing.
// The selection is what leads on to OnChangedTagIndex.
void BuildingSelectList::SetSelectIndexByTagId(const string& tag) {
    const auto items = buildingTagSelectUI->GetInteractableListAT();
    const auto item = items.Find([&](auto& one) { return one->template GetIData<BuildingTagSelectData>()->buildingTag == tag; });
    if (!items.IsEmpty()) buildingTagSelectUI->SetSelectIndex(item ? item->index : 0);
}
bool BuildingSelectList::IsSubTag(const string& tag) const { return !tag.empty() && TagRow(tag)->IsSubTag(); }

void BuildingSelectList::OnClickExitSubTag() {
    AudioModule->PlayEffect(AudioKey::CloseWindow);
    if (buildingTagSelectDatasCache.IsEmpty()) return;
    // The kinds show again; the buildings stay until the player picks another one
    isShowingUpperTags = true;
    // buildingTag still names the lower kind, so its parent is the one to select. The flag around
    // this call keeps OnChangedTagIndex from taking that selection for the player's choice, which
    // would lead straight back inside.
    ShowUpperTags(TagRow(buildingTag)->ParentTag);
    isShowingUpperTags = false;
}

void BuildingSelectList::OnChangedTagIndex(Ref<BuildingTagSelectItemUI> item) {
    if (!item || isShowingUpperTags) return;
    // Copied, because the item may be gone or hold other data once the list has been opened again.
    const string tag = item->GetIData<BuildingTagSelectData>()->buildingTag;
    // A kind with others inside opens them at the end of the frame. Tag and first are captured as
    // copies, so they hold even if subTagMap is rebuilt before then. ShowSubTags then selects the
    // first, which comes back here and fills in the buildings.
    if (auto* inside = subTagMap.Find(tag)) {    // the list may not change while it tells of its choice
        const string first = inside->First()->buildingTag;
        return BehaviorActionModule::Instance()->WaitForEndOfFrame({Weak(this), [this, tag, first] { ShowSubTags(tag, first); }});
    }
    buildingTag = tag;
    UpdateShowList(sortingOrder);
}

// Remembers the kind shown for the old type and goes back to the one last seen for the new type;
// if that is empty, UpdateTagList picks the first.
void BuildingSelectList::ChangeType(::BuildingType type) {
    if (buildingType == type) return;
    buildingTypeTagMap[buildingType] = buildingTag;
    buildingTag = buildingTypeTagMap.Get(type);
    ChangShowList(type);
}
// Jumps call this directly after setting buildingTag: ChangeType would replace that tag with the
// remembered one, or do nothing if the type is the same.
void BuildingSelectList::ChangShowList(::BuildingType type) {
    buildingType = type;
    UpdateTagList();
    ShowTypeButtons();
}
void BuildingSelectList::ShowTypeButtons() {
    const bool isGround = buildingType == ::BuildingType::GroundObject;
    sceneObjBuildTween->Play(!isGround);
    groundObjBuildTween->Play(isGround);
}

// ---- their buildings

void BuildingSelectList::UpdateShowList(bool order) {
    sortingOrder = order;
    Rows rows = BuildingObjectSceneInfoCfg::Instance()->GetDatasByType(buildingType).Where([this](auto& row) {
        return row->BuildingTag == buildingTag && PlayerModule->IsCanShowBuilding(row->BuildingId, buildingTag);
    });
    // Done here for each row, not only by the cards, because cards are made just for what is in
    // view.
    for (auto& row : rows)
        SceneBuildModule->SetIsBuildingNeedUnlock(row->BuildingId, BuildingOffer::Of(row->BuildingId).WaitsForUnlock());
    Sort(rows);
    const auto seen = DataFactory::Instance()->BuildingFirstSeenDiskData;
    // Collected over all kinds visited while the menu is open, and marked as viewed only when it
    // closes. Until then they stay marked as new and keep their place at the front.
    for (auto& row : rows)
        if (seen->GetBuildingFirstSeen(row->BuildingId)) firstSeenBuildingsCache.AddOnce(row->BuildingId);
    shownBuildings = rows.Select([this](auto& row) {
        auto data = New<BuildingObjectSelectData>();
        data->buildingType = NameOf(buildingType);
        data->parentTag = TagRow(buildingTag)->ParentTag;
        data->buildingTag = buildingTag;
        data->buildingObjectId = row->BuildingId;
        return data;
    });
    buildingObjectSelectUI->Open(shownBuildings);
    SetTagName();
}

void BuildingSelectList::SetTagName() {
    tagNameLabel->ChangeText(TagRow(buildingTag)->BuildingTagName);
    // The name plays in and, once finished, out again. The callback is removed before the reverse
    // starts, or the end of the reverse would call it again.
    tagNameTween->SetOnFinished({this, [this] {
        tagNameTween->RemoveAllOnFinished();
        tagNameTween->PlayReverse();
    }});
    tagNameTween->PlayForward(true);
}

void BuildingSelectList::OnChangedValue() {
    const auto next = SelectBuildingSortingType(dropdown->value);
    // Choosing the current sorting again turns its direction, and another one starts with true:
    // Price, then Price again, then Area gives true, false, true.
    sortOrder[next] = next == sortingType ? !sortOrder.Get(next) : true;
    sortingType = next;
    UpdateShowList(sortOrder[next]);
}

// ---- led to a kind or a building from elsewhere

void BuildingSelectList::OnJumpToBuildingUIByTag(string tag) {
    if (!IsOpen()) {
        LevelSceneView::Instance()->OpenBuildingMode();
        return BehaviorActionModule::Instance()->NextFrame(
            {nullptr, [tag] { LevelSceneView::Instance()->JumpToBuildingUIByTag(tag); }});
    }
    buildingTag = tag;
    ChangShowList(TagRow(tag)->BuildingType);
}
void BuildingSelectList::OnJumpToBuildingUI(string buildingId) {
    if (!IsOpen()) {
        LevelSceneView::Instance()->OpenBuildingMode();
        return BehaviorActionModule::Instance()->NextFrame(
            {nullptr, [buildingId] { LevelSceneView::Instance()->JumpToBuildingUI(buildingId); }});
    }
    // The kind is taken from the building, so the list that opens is the one that holds it.
    buildingTag = BuildingObjectSceneInfoCfg::Instance()->GetData(buildingId)->BuildingTag;
    ChangShowList(TagRow(buildingTag)->BuildingType);
    // The arrow waits a frame for the list just opened, and is dropped if the menu has gone by
    // then.
    BehaviorActionModule::Instance()->NextFrame({Weak(this), [this, buildingId] { PointAt(buildingId); }});
}
void BuildingSelectList::PointAt(const string& buildingId) {
    const int index = shownBuildings.FindIndex([&](auto& data) { return data->buildingObjectId == buildingId; });
    if (index < 0) return LogError("未找到{0}对应的建造栏，无法设置提示箭头", buildingId);
    // Set in the data as well, so that a card made only when it scrolls into view loads with its
    // arrow.
    shownBuildings[index]->isPointedAt = true;
    buildingObjectSelectUI->SetSelectIndex(index);
    // The place along the list from 0 to 1: index 3 of 7 gives 3/6, one half. The max keeps a
    // single building from dividing by zero.
    const float share = float(index) / float(std::max(1, shownBuildings.Count() - 1));
    const auto view = buildingObjectSelectUI->ScrollRect();
    // Upright, 1 is the top and 0 the end, so the share is turned round for y; the view uses the
    // direction it scrolls in.
    const Vector2 from = view->NormalizedPosition(), to(share, 1 - share);
    Glide::Start(view, 0, 1, 0.2f,
        {view, [view = view.pointer, from, to](float way) { view->NormalizedPosition(from + (to - from) * way); }});
    // A card that already exists has loaded its data before, so it is told directly; for one not
    // made yet this is null.
    if (auto card = As<BuildingObjectSelectItemUI>(buildingObjectSelectUI->GetItem(index))) card->SetArrowTipActive(true);
}

// ---- one row, or all of them

bool BuildingSelectList::IsExpanded() const { return InputControlModule->isBuildingSelectListExpanded; }
void BuildingSelectList::IsExpanded(bool value) { InputControlModule->isBuildingSelectListExpanded = value; }
// The layout changes first, then the list works out anew which cards it needs, and last it goes to
// its start: left for the strip, top for the grid.
void BuildingSelectList::OnExpandButtonClick() {
    IsExpanded(!IsExpanded());
    UpdateLayoutMode();
    buildingObjectSelectUI->RefreshInfiniteScroll();
    buildingObjectSelectUI->ScrollRect()->NormalizedPosition({0, 1});
}
// Fixes the columns for the grid or the single row for the strip, and leaves the other count at 0.
// Only one direction scrolls at a time: in the strip an upward drag is thus free for taking a
// building out, and in the grid the cards refuse it.
void BuildingSelectList::UpdateLayoutMode() {
    const bool isGrid = IsExpanded();
    targetRectTransform->Size({targetRectTransform->Size().x, isGrid ? ExpandedHeight : CollapsedHeight});
    auto grid = buildingObjectSelectUI->selectButtonUiContainer.parent->GetComponent<Layout>();
    grid->columns = isGrid ? buildingObjectSelectUI->GetCLCount() : 0;
    grid->rows = isGrid ? 0 : 1;
    grid->startAxis = isGrid ? LayoutKind::Column : LayoutKind::Row;
    const auto view = buildingObjectSelectUI->ScrollRect();
    view->vertical = isGrid;
    view->horizontal = !isGrid;
    expandIcon->SetActive(!isGrid);
    collapseIcon->SetActive(isGrid);
}

void BuildingSelectList::OnMultipleSelectModeStateChanged() {
    UpdateIsActive();
    // These are switched apart from the menu's own state, and come back when the mode ends.
    for (auto& one : hideUIsInMultipleMode) one->SetActive(!InputControlModule->IsMultipleSelectMode());
}
