/*
 * Runs the window for saved town layouts and for landscaping designs. BlueprintUI switches between
 * the two pages by tag and keeps the last one for the next opening. Layouts lie in
 * SceneBuildModule under slot numbers; an item keeps only its number and reads the layout again
 * whenever it draws or acts. Publishing and searching by code go through
 * SceneBuildBlueprintModule, designs through LandscapingModule, and the events of both bring the
 * lists up to date. Answers come in coroutines, and several of them check after the wait whether
 * the thing they were started for is still there.
 */
#include "town/designs/BlueprintWindow.h"
#include "frame/Visitor.h"
#include "graphics/Sprite.h"
#include "localization/LocalizationManager.h"
#include "resources/Device.h"
#include "town/build/InputControlModule.h"
#include "town/designs/LandscapingDataDiskData.h"
#include "town/designs/LandscapingInfoWindow.h"
#include "town/designs/LandscapingModule.h"
#include "town/designs/SceneBuildBlueprintModule.h"
#include "town/map/BuildingSaveData.h"
#include "town/map/SceneBuildModule.h"
#include "ui/AlertWindow.h"
#include "ui/Controls.h"
#include "ui/InputTextWindow.h"
#include "ui/LocalizationId.h"
#include "ui/LocalizationLabel.h"
#include "ui/ShortLoadWindow.h"
#include "ui/TopMiddleMessage.h"
#include "ui/WindowManager.h"

DESCRIBE(BlueprintView, BaseObject, blueprintTag);
DESCRIBE(BlueprintTagSelectItemUI, PlaySelectItemUI);
DESCRIBE(BlueprintTagSelectUI, BaseGameSelectUIAT);
DESCRIBE(BlueprintUI, BaseObject, blueprintTagSelectUI, blueprintViewList, backButton, ClickBack);
DESCRIBE(BlueprintMapItemUI, BaseObject, blueprintNameLabel, blueprintImage, activeShare, (notActiveShare), hasBuildings,
    (emptyShow), ClickSave, ClickLoad, ClickShare);
DESCRIBE(BlueprintList, BlueprintView, blueprintMapItemUIs);
DESCRIBE(ShareBlueprintUI, BaseObject, codeLabel, publishLabel, blueprintNameLabel, showChild, shareShows, ClickCopy,
    ClickPublish, ClickStopPublish, ClickClose);
DESCRIBE(InputBlueprintCodeUI, BaseObject, Show);
DESCRIBE(LandscapingSelectItemUI, PlaySelectItemUI, emptyIcon);
DESCRIBE(LandscapingSelectUI, BaseScrollSelectUIAT);
DESCRIBE(LandscapingViewTypeSelectItemUI, PlaySelectItemUI);
DESCRIBE(LandscapingViewTypeSelectUI, BaseGameSelectUIAT);
DESCRIBE(LandscapingView, BlueprintView, landscapingSelectUI, (landscapingViewTypeSelectUI), (uidInputField), (searchUidButton),
    (uidSearchPanel), maxLandscapingCount);

static constexpr const char* NoConnection = "现在连不上，请稍后再试。";
// Only yes is given an action, so turning the question down changes nothing.
static void Ask(const string& question, const char* key, const Action<>& yes) {
    AlertWindow::Show(
        {.content = Localized(question, key), .buttonType = AlertButtonType::confirmAndCancel, .confirmAction = yes});
}

// The action has no owner and carries only the slot. It closes the windows before it loads, and
// the item that asked may be gone by then.
static void AskToPutUp(int slot) {
    Ask("当前地图摆放将会被覆盖，是否加载该蓝图？", LocalizationId::UI_LoadBlueprintTips, {nullptr, [slot] {
        Visitor::Window->CloseAll(true);
        ModuleControl::SceneBuildModule->LoadBuildingBlueprintData(slot);
    }});
}

// ---- its pages

void BlueprintTagSelectItemUI::OnLoadData() {
    PlaySelectItemUI::OnLoadData();
    SetData(IData->tagType == BlueprintTagType::BlueprintView ? Localized("布局", "UI_Blueprint_Layouts")
                                                              : Localized("布景", "UI_Design_Title"));
}

void BlueprintUI::Open() {
    if (auto panel = ShareBlueprintUI::Instance()) panel->ClickClose();    // from the last time
    // Has to be set before the first tag is selected at the end, because that selection is what
    // opens the first page.
    blueprintTagSelectUI->OnChangedIndex = {Weak(this), &BlueprintUI::OnSelectTag};
    // On a later opening the tags are already built. The page is only shown again, which also
    // refreshes it.
    if (currentView) {    // where he was: a design has just been made, or put up
        ShowBack();
        return currentView->OnViewShow();
    }
    blueprintTagSelectUI->OpenEach(List{BlueprintTagType::BlueprintView, BlueprintTagType::LandscapingView},
        [](auto tag, auto& entry) { entry->tagType = tag; });
    blueprintTagSelectUI->SetSelectIndex(0);
}
void BlueprintUI::OnSelectTag(Ref<BlueprintTagSelectItemUI> item) {
    if (item) SwitchToView(item->GetIData()->tagType);
}
void BlueprintUI::SwitchToView(BlueprintTagType tag) {
    Log("切换到视图: {0}", tag);
    // The old page is hidden before the new one is shown, even if they are the same. For the
    // designs this takes their listeners off before they are put on again.
    if (currentView) currentView->OnViewHide();
    const auto view = blueprintViewList.Find([=](auto& one) { return one->blueprintTag == tag; });
    if (!view) return;
    view->OnViewShow();
    // Set before ShowBack, which reads the tag of the current page.
    currentView = view;
    ShowBack();
}
void BlueprintUI::ShowBack() {
    // The button needs both the layouts page and something stored in the LayoutBefore slot.
    backButton->SetActive(
        currentView->blueprintTag == BlueprintTagType::BlueprintView &&
        SceneBuildModule->GetBuildingBlueprintData(::SceneBuildModule::LayoutBefore)->HasSaveBuildingSaveData());
}
// LayoutBefore is a slot like the others, so the same question and the same loading serve for it.
void BlueprintUI::ClickBack() { AskToPutUp(::SceneBuildModule::LayoutBefore); }

/// While it is open, houses stay where they are.
void BlueprintWindow::OnShowing(Ref<IUIParam> param) {
    WindowOf::OnShowing(param);
    InputControlModule->SetIsCanPickUp(false);
}
void BlueprintWindow::OnClosing() {    // what lies behind it can be pressed already
    WindowOf::OnClosing();
    InputControlModule->SetIsCanPickUp(true);
}

// ---- layouts

void BlueprintList::OnEnable() {
    BlueprintView::OnEnable();
    // Slots count from 1, so three items get 1, 2 and 3. In an item, 0 means that no slot has been
    // given yet.
    for (int i = 0; i < blueprintMapItemUIs.Count(); ++i) blueprintMapItemUIs[i]->SetData(i + 1);
}

void BlueprintMapItemUI::OnEnable() {
    BaseObject::OnEnable();
    const auto news = SceneBuildBlueprintModule->SceneBuildBlueprintEvent;
    // Publishing and its end both change the share marks, so both lead to the same method.
    for (auto name : {SceneBuildBlueprintEventName::PublishBlueprint, SceneBuildBlueprintEventName::StopPublishBlueprint})
        Listen(news, name, {Weak(this), &BlueprintMapItemUI::OnChanged});
}
void BlueprintMapItemUI::SetData(int slot) {
    index = slot;
    UpdateShowData();
}
static string NameOfLayout(const BuildingSaveData& layout, int slot) {
    // A layout without a name in slot 2 is shown as the localized word followed by 2.
    return layout.buildingName.empty() ? Localized("布局", LocalizationId::UI_Blueprint_ShowShareUI) + Text(slot)
                                       : layout.buildingName;
}
void BlueprintMapItemUI::UpdateShowData() {
    // Nothing can be drawn before SetData has given the slot.
    if (index == 0) return;
    // An empty slot is expected to yield an object too; whether anything is stored in it is asked
    // separately.
    const auto layout = SceneBuildModule->GetBuildingBlueprintData(index);
    const bool isFull = layout->HasSaveBuildingSaveData();
    for (auto& part : hasBuildings) part->SetActive(isFull);
    if (emptyShow) emptyShow->SetActive(!isFull);
    blueprintNameLabel->ChangeText(NameOfLayout(*layout, index));
    activeShare->SetActive(layout->IsShare());
    if (notActiveShare) notActiveShare->SetActive(!layout->IsShare());
    // Not waited for: names and marks are there at once, and the picture follows when it has
    // loaded.
    ShowPicture();
}
Task<> BlueprintMapItemUI::ShowPicture() {
    const auto layout = SceneBuildModule->GetBuildingBlueprintData(index);
    // The id is remembered to recognise the picture after the wait. If the slot has been saved
    // anew meanwhile, its id differs and the old picture is dropped. The image is tested as well,
    // since the item may have gone.
    const string id = layout->imageSaveTextureId;
    const auto picture = co_await layout->LoadBlueprintSpriteAsync();
    if (!blueprintImage || SceneBuildModule->GetBuildingBlueprintData(index)->imageSaveTextureId != id)
        co_return;    // a newer one comes
    blueprintImage->sprite = picture;
    // Without a picture the image is switched off, so no blank area is left in the item.
    blueprintImage->entity->SetActive(bool(picture));
}

Task<> BlueprintMapItemUI::Save() {
    // The notice lives as long as this object, that is until the saving has ended, by success or
    // by an exception.
    const ShortLoadJob waiting(ShortLoadKey::SaveBuildingBlueprintData, Localized("保存蓝图中..."));
    co_await SceneBuildModule->SaveBuildingBlueprintData(index, {this, &BlueprintMapItemUI::UpdateShowData});
}
void BlueprintMapItemUI::ClickSave() {
    // Saving writes over what the slot holds, so the player is asked even when the slot is empty.
    Ask("是否保存到该蓝图？", LocalizationId::UI_SaveBlueprintTips, {this, [this] { Save(); }});
}
void BlueprintMapItemUI::ClickLoad() {
    // An empty slot does nothing when pressed; loading it would only clear the map.
    if (SceneBuildModule->GetBuildingBlueprintData(index)->HasSaveBuildingSaveData()) AskToPutUp(index);
}
void BlueprintMapItemUI::ClickShare() {
    if (auto panel = ShareBlueprintUI::Instance()) panel->ShowShareUI(index);
}

// ---- shared by code

static PerGame<Weak<ShareBlueprintUI>> sharePanel;
// The reference is weak, so this gives null before a panel has been enabled and after it has gone.
// Callers have to test it.
Ref<ShareBlueprintUI> ShareBlueprintUI::Instance() { return sharePanel.Get().Lock(); }
void ShareBlueprintUI::OnAwake() {
    BaseObject::OnAwake();
    // Only the child is hidden. The panel itself stays enabled, and its OnEnable is what lets
    // Instance find it.
    showChild->SetActive(false);
}
void ShareBlueprintUI::OnEnable() {
    BaseObject::OnEnable();
    sharePanel = Weak<ShareBlueprintUI>(this);
}
void ShareBlueprintUI::ShowShareUI(int slot) {
    // Kept for the publish buttons, which work on the slot shown last.
    showIndex = slot;
    showChild->SetActive(true);
    const auto layout = SceneBuildModule->GetBuildingBlueprintData(slot);
    const bool isShared = layout->IsShare();
    for (auto& part : shareShows) part->SetActive(isShared);
    // This is the text that ClickCopy puts on the clipboard. It is taken only from a shared
    // layout; the dashes go to the label alone.
    if (isShared) code = layout->GetCode();
    codeLabel->ChangeText(isShared ? code : "-----------");
    publishLabel->ChangeText(Localized(isShared ? "更新分享" : "发布分享"));
    blueprintNameLabel->ChangeText(NameOfLayout(*layout, slot));
}
void ShareBlueprintUI::ClickCopy() {
    Device::Clipboard(code);
    TopMiddleMessage::Show(Localized("复制成功！", LocalizationId::UI_Blueprint_ClickCopy));
}

Task<> ShareBlueprintUI::Change(bool isShared) {
    // Taken before the wait, because showIndex changes when the panel is opened for another slot.
    const int slot = showIndex;
    const ShortLoadJob waiting(
        ShortLoadKey::ClickPublish, isShared ? Localized("发布中……", LocalizationId::UI_Blueprint_ClickPublish)
                                             : Localized("停止公开中……", LocalizationId::UI_Blueprint_OnStopPublish));
    string told;
    try {
        if (isShared) co_await SceneBuildBlueprintModule->PublishBlueprint(slot);
        else co_await SceneBuildBlueprintModule->StopPublishBlueprint(slot);
        told = isShared ? Localized("发布成功！复制分享码即可分享！", LocalizationId::UI_Blueprint_PublishSuccess)
                        : Localized("已停止公开。", LocalizationId::UI_Blueprint_StopPublish);
    } catch (const std::exception& error) {
        // A failure of either request ends here and becomes the message about the connection, so
        // success and failure share the lines below.
        LogWarning("分享蓝图失败：{0}", error.what());
        told = Localized(NoConnection);
    }
    TopMiddleMessage::Show(told);
    // Drawn again to bring in the new code and the right words on the button, but only if the
    // panel has not been closed during the wait.
    if (showChild && showChild->IsActive()) ShowShareUI(slot);
}

void InputBlueprintCodeUI::Show() {
    auto question = New<InputTextParam>();
    question->inputType = InputTextWindowType::Blueprint;
    question->closeWordFiltering = true;    // letters and digits, exactly as they are
    question->confirmAction = {this, &InputBlueprintCodeUI::ClickConfirm};
    InputTextWindow::Instance()->Show(question);
}
Task<> InputBlueprintCodeUI::Find(string code) {
    code = Trim(code);    // a pasted one often brings a blank
    // An optional, so that the notice can be ended before the function is; otherwise it would
    // still be up when the answer is shown.
    optional<ShortLoadJob> waiting;
    waiting.emplace(ShortLoadKey::BlueprintFinding, Localized("查找蓝图中……", LocalizationId::UI_Blueprint_Searching));
    Ref<BuildingSaveData> layout;
    // A wrong code and a failed request both leave the layout null. This flag tells them apart:
    // answered with nothing means the code is wrong, an exception means there was no connection.
    bool isAnswered = true;
    try {
        layout = co_await SceneBuildBlueprintModule->FindShared(code);
    } catch (const std::exception& error) {
        LogWarning("查找蓝图失败：{0}", error.what());
        isAnswered = false;
    }
    waiting.reset();
    if (!layout) {
        const string told =
            isAnswered ? Localized("蓝图分享码错误！", LocalizationId::UI_BlueprintCode_WrongCode) : Localized(NoConnection);
        AlertWindow::Tell(told);
        co_return;
    }
    // The action holds its own reference to the layout, which has to outlive this coroutine until
    // the player answers. Like AskToPutUp it needs nothing from the window it closes.
    Ask("当前地图摆放将会被覆盖，是否加载该蓝图？", LocalizationId::UI_BlueprintCode_Overwrite, {nullptr, [layout] {
        Visitor::Window->CloseAll(true);
        ModuleControl::SceneBuildModule->LoadNetWorkBlueprint(layout);
    }});
}

// ---- designs

void LandscapingSelectItemUI::OnLoadData() {
    PlaySelectItemUI::OnLoadData();
    emptyIcon->SetActive(IData->isCreate);
    // The entry for a new design has no id, so nothing is looked up for it. A missing design and
    // one without a name are both shown as unknown.
    const auto design = IData->isCreate ? nullptr : LandscapingModule->GetLandscapingData(IData->landscapingId);
    SetData(IData->isCreate                              ? Localized("新建布景")
            : design && !design->landscapingName.empty() ? design->landscapingName
                                                         : Localized("未知布景"));
    const auto picture = design ? design->GetScreenshotSprite() : nullptr;
    SetData(picture);
    // Without a screenshot the image is hidden, so the entry for a new design shows its own icon
    // alone.
    imageUI->entity->SetActive(bool(picture));
}
void LandscapingViewTypeSelectItemUI::OnLoadData() {
    PlaySelectItemUI::OnLoadData();
    SetData(IData->viewType == LandscapingViewType::MyLandscaping ? Localized("我的", "UI_Design_Mine")
                                                                  : Localized("收藏", "UI_Design_Kept"));
}

/// After each of them the list is another one.
static const Event<string> changes[] = {LandscapingEventName::DeleteLandscaping, LandscapingEventName::UnfavoriteLandscaping,
    LandscapingEventName::CreateLandscaping, LandscapingEventName::FavoriteLandscaping};

void LandscapingView::OnViewShow() {
    BlueprintView::OnViewShow();
    landscapingSelectUI->OnSelect = {Weak(this), &LandscapingView::OnSelectLandscaping};
    const auto news = LandscapingModule->LandscapingEvent;
    const Action<string> changed{Weak(this), &LandscapingView::OnDesignsChanged};
    for (auto& name : changes) {
        // The page can be shown twice without being hidden between, as BlueprintUI::Open does with
        // the current one. Removing first keeps one listener for each event, and the list is not
        // rebuilt twice for one change.
        news->RemoveListener(name, changed);
        news->AddListener(name, changed);
    }
    // Set before the switch selects its first entry. OnSelectViewType then finds the type
    // unchanged and returns, and the list is built once, at the end.
    currentViewType = LandscapingViewType::MyLandscaping;
    if (landscapingViewTypeSelectUI) {
        landscapingViewTypeSelectUI->OnChangedIndex = {Weak(this), &LandscapingView::OnSelectViewType};
        landscapingViewTypeSelectUI->OpenEach(List{LandscapingViewType::MyLandscaping, LandscapingViewType::FavoriteLandscaping},
            [](auto type, auto& entry) { entry->viewType = type; });
        landscapingViewTypeSelectUI->SetSelectIndex(0);
    }
    // The search is set up only if all three parts are there. Its panel starts hidden, because the
    // page opens with the player's own designs.
    if (uidInputField && searchUidButton && uidSearchPanel) {
        const Action<> search{Weak(this), &LandscapingView::OnSearchUidButtonClick};
        searchUidButton->onClick -= search;
        searchUidButton->onClick += search;
        uidSearchPanel->SetActive(false);
    }
    RefreshLandscapingList();
}
void LandscapingView::OnViewHide() {
    BlueprintView::OnViewHide();
    landscapingSelectUI->OnSelect = {};
    const auto news = LandscapingModule->LandscapingEvent;
    // The action is built from the same object and method as in OnViewShow, which is what makes it
    // match.
    for (auto& name : changes) news->RemoveListener(name, {Weak(this), &LandscapingView::OnDesignsChanged});
}

void LandscapingView::RefreshLandscapingList() {
    const bool isMine = currentViewType == LandscapingViewType::MyLandscaping;
    List<Ref<LandscapingSelectData>> entries;
    for (auto& design : isMine ? LandscapingModule->GetMyLandscapingData() : LandscapingModule->GetFavoriteLandscapingData())
        entries.Add(New<LandscapingSelectData>())->landscapingId = design->landscapingUId;
    // The entry for a new design is offered only among the player's own and only below the limit.
    // With a limit of 5, four designs give five entries, the last one for making another; five
    // designs give five entries and no such offer.
    if (isMine && entries.Count() < maxLandscapingCount) entries.Add(New<LandscapingSelectData>())->isCreate = true;
    Log("构建了 {0} 个布景选择项 (类型: {1})", entries.Count(), currentViewType);
    landscapingSelectUI->Open(entries);
}
void LandscapingView::OnSelectViewType(Ref<LandscapingViewTypeSelectItemUI> item) {
    // Pressing the type already shown does not rebuild the list.
    if (!item || item->GetIData()->viewType == currentViewType) return;
    currentViewType = item->GetIData()->viewType;
    Log("切换到视图类型: {0}", currentViewType);
    // Searching by id belongs to the kept designs, so its panel comes and goes with that type.
    if (uidSearchPanel) uidSearchPanel->SetActive(currentViewType == LandscapingViewType::FavoriteLandscaping);
    RefreshLandscapingList();
}

void LandscapingView::OnSelectLandscaping(Ref<LandscapingSelectItemUI> item) {
    // This entry carries no id, so it must turn off before the information window is asked for
    // one.
    if (item->GetIData()->isCreate) return CreateNewLandscaping();
    ShowLandscapingInfo(item->GetIData()->landscapingId, currentViewType);
}
void LandscapingView::CreateNewLandscaping() {
    // The limit is tested again although the list hides the offer once it is reached, since
    // designs may have been added after the list was built.
    if (LandscapingModule->GetMyLandscapingData().Count() >= maxLandscapingCount) {
        LogWarning("已达到布景数量上限");
        return TopMiddleMessage::Show(Format(Localized("最多只能创建{0}个布景"), maxLandscapingCount));
    }
    InputControlModule->EnterLandscapingSelectionMode();
    Log("进入框选布景模式，请框选想要保存为布景的区域");
    TopMiddleMessage::Show("请框选想要保存为布景的区域");
}
void LandscapingView::ShowLandscapingInfo(const string& uid, LandscapingViewType type) {
    auto param = New<LandscapingInfoWindowParam>();
    param->landscapingId = uid;
    param->viewType = type;
    LandscapingInfoWindow::Instance()->Show(param);
}

void LandscapingView::OnSearchUidButtonClick() {
    if (!uidInputField) return;
    // The greatest length that is still refused: 9 characters are too few, 10 are searched for.
    // Blanks at the ends are cut off before counting.
    constexpr size_t TooShort = 9;
    const string uid = Trim(uidInputField->Text());
    if (uid.empty()) return TopMiddleMessage::Show("请输入布景UID");
    if (uid.size() <= TooShort) return TopMiddleMessage::Show("UID格式不正确");
    Log("开始搜索布景UID: {0}", uid);
    FindLandscapingByUI(uid);
}
// The id is taken by value, so the coroutine has its own copy after the caller has returned.
Task<> LandscapingView::FindLandscapingByUI(string uid) {
    // A design already known is shown at once, without a request, and is marked as the player's
    // own or as a kept one.
    if (const auto known = LandscapingModule->GetLandscapingData(uid)) {
        ShowLandscapingInfo(known->landscapingUId,
            LandscapingModule->IsMine(uid) ? LandscapingViewType::MyLandscaping : LandscapingViewType::FavoriteLandscaping);
        co_return;
    }
    TopMiddleMessage::Show("正在搜索布景...");
    try {
        if (const auto design = co_await LandscapingModule->FindLandscapingByUId(uid)) {
            // If the page is no longer to be seen when the answer comes, the information window
            // must not open over whatever has taken its place.
            if (!entity->IsActiveInScene()) co_return;
            ShowLandscapingInfo(design->landscapingUId, LandscapingViewType::FavoriteLandscaping);
            if (Trim(uidInputField->Text()) == uid) uidInputField->Text("");    // he may look for the next one already
        } else TopMiddleMessage::Show("未找到该布景，请检查UID是否正确");
    } catch (const std::exception& error) {
        // A failed request is told apart from an id that was searched for and not found, which has
        // its own message above.
        LogWarning("搜索布景时发生异常: {0}", error.what());
        TopMiddleMessage::Show("搜索失败，请稍后重试");
    }
}
