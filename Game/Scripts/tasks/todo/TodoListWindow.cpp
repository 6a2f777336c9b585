/*
 * Runs the handbook window: its tabs, the pages behind them, the parts within a page and the
 * countdown to the daily refresh. A tab and its page share one index, and so do a part, its tab
 * and its unlock conditions, so these lists must keep the same order. A request from outside goes
 * through Open to SelectTagOutside, which picks the page and then, if asked, a part of it. Each
 * page remembers its shown part and covers it while its feature or building is still locked.
 */
#include "tasks/todo/TodoListWindow.h"
#include "config/progress/ObjectUnlockCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "progress/PeriodicRefreshModule.h"
#include "progress/TimeModule.h"
#include "scene/TumbroSceneInput.h"
#include "sound/AudioModule.h"
#include "ui/LocalizationLabel.h"
#include "util/FloatEx.h"

DESCRIBE(TodoListTagSelectItemUI, PlaySelectItemUI, todoListType);
DESCRIBE(TodoListTagSelectUI, BaseGameSelectUIAT);
DESCRIBE(TodoListViewSelectItemUI, BaseObject, (unlockId), (unlockLevelByBuilding), (unlockLevelLabel), (notCanUnlockShow));
DESCRIBE(TodoListPartsUI, TodoListViewSelectItemUI);
DESCRIBE(TodoListUI, BaseObject, tagSelectUI, pages);
DESCRIBE(TodoResetTime, BaseObject, resetTimeText);

// ---- the window

void TodoListWindow::OnShowing(Ref<IUIParam> param) {
    WindowOf::OnShowing(param);
    // The town's input is told that it has lost the focus while the window is up, and OnClosing
    // gives it back. The two calls must stay a pair. Outside the town there may be no instance,
    // hence the check.
    if (auto town = TumbroSceneInput::Instance()) town->OnApplicationFocus(false);
}
void TodoListWindow::OnClosing() {
    WindowOf::OnClosing();
    if (auto town = TumbroSceneInput::Instance()) town->OnApplicationFocus(true);
}
void TodoListWindow::CloseForJump() {
    if (Instance()->IsOpen()) Instance()->Close();
}

void TodoListUI::OnStart() {
    BaseObject::OnStart();
    Init();
}
void TodoListUI::Init() {
    // Both OnStart and Open call this, in either order. exchange returns the old flag, so the
    // second call leaves at once and the selected tab is not reset to 0.
    if (std::exchange(isInited, true)) return;
    tagSelectUI->Open(Action<int>());
    // Assigned before the first selection, so that OnChangedIndex is already in place when index 0
    // is chosen.
    tagSelectUI->OnChangedSelectHandle = {Weak(this), &TodoListUI::OnChangedIndex};
    tagSelectUI->SetSelectIndex(0);
}
void TodoListUI::Open(Ref<TodoWindowUIParam> param) {
    Init();
    // A param without a type leaves the present tab as it is.
    if (param->todoListType) SelectTagOutside(*param->todoListType, param->indexInDaily);
}
void TodoListUI::OnChangedIndex(int index) {
    if (index < 0 || index >= pages.Count()) return;
    // No sound for a selection made before the object has started, as when Open runs Init early.
    if (IsStarted()) AudioModule->PlayEffect(AudioKey::TodoList_SwitchTags);
    for (int i = 0; i < pages.Count(); ++i) pages[i]->SetActive(i == index);
}
void TodoListUI::SelectTagOutside(TodoListType type, int indexInView) {
    const int index = tagSelectUI->GetListAT().FindIndex([type](auto& tab) { return tab->todoListType == type; });
    if (index < 0 || index >= pages.Count()) return;
    tagSelectUI->SetSelectIndex(index);
    // The default of -1 for indexInDaily ends here: the page opens with the part it already had.
    if (auto page = pages[index]->FindComponent<TodoListViewSelectItemUI>(true); page && indexInView >= 0)
        page->SelectTagByIndex(indexInView);
}

// ---- a page

void TodoListViewSelectItemUI::OnEnable() {
    BaseObject::OnEnable();
    // Level and buildings may have changed while the page was hidden, so the lock is worked out
    // anew. -1 means that no part has been chosen yet.
    if (selectingIndex != -1) CheckIndexUnlock(selectingIndex);
}
void TodoListViewSelectItemUI::SetLevelUnlockDesc(int level) {
    unlockLevelLabel->ChangeText(Format(Localized("小岛等级{0}解锁此功能"), level));
}
void TodoListViewSelectItemUI::SetBuildingUnlockDesc(const string& buildingName) {
    unlockLevelLabel->ChangeText(Format(Localized("建造{0}解锁此功能"), buildingName));
}

void TodoListViewSelectItemUI::CheckIndexUnlock(int index) {
    selectingIndex = index;
    const bool isUnlocked = IsUnlocked(index);
    if (notCanUnlockShow) notCanUnlockShow->SetActive(!isUnlocked);
}
bool TodoListViewSelectItemUI::IsUnlocked(int index) {
    // The lists may be shorter than the number of parts. An index outside them yields an empty id,
    // which means that this condition does not apply.
    const auto wanted = [index](const List<string>& ids) { return index >= 0 && index < ids.Count() ? ids[index] : string(); };
    const int level = PlayerModule->GetLevel();
    const auto names = BuildingObjectSceneInfoCfg::Instance();
    // A feature id takes precedence: when there is one, the building list is not consulted for
    // this part.
    if (const string feature = wanted(unlockId); !feature.empty()) {
        const auto row = ObjectUnlockCfg::Instance()->GetData(feature);
        if (row->IsUnlocked()) return true;
        // The label names the first thing still lacking. At level 5 with an unlock level of 8 it
        // names level 8; from level 8 on it names the linked building, or a plain "not yet
        // unlocked" if none is linked.
        if (level < row->UnlockLevel) SetLevelUnlockDesc(row->UnlockLevel);
        else if (row->LinkBuilding.empty()) unlockLevelLabel->ChangeText(Localized("暂未解锁"));
        else SetBuildingUnlockDesc(names->GetData(row->LinkBuilding)->BuildingName);
        return false;
    }
    const string building = wanted(unlockLevelByBuilding);
    if (building.empty()) return true;
    const auto rows = BuildingObject_UnlockCfg::Instance()->GetUnlockListByBuildingObjectId(building);
    // The level is compared with the first unlock row, and is asked for before the building
    // itself.
    if (!rows.IsEmpty() && level < rows[0]->UnlockLevel) {
        SetLevelUnlockDesc(rows[0]->UnlockLevel);
        return false;
    }
    // A building without unlock rows needs a count above zero; one with rows must be complete.
    if (rows.IsEmpty() ? PlayerModule->GetBuildingObjectCount(building) > 0 : PlayerModule->IsBuildingCompleteById(building))
        return true;
    SetBuildingUnlockDesc(names->GetData(building)->BuildingName);
    return false;
}

// ---- its parts

void TodoListPartsUI::OnEnable() {
    // On the first enabling the base call usually finds selectingIndex at -1 and checks nothing;
    // Init then does the check for part 0.
    TodoListViewSelectItemUI::OnEnable();
    Init();
}
void TodoListPartsUI::Init() {
    if (std::exchange(isInited, true)) return;
    Tabs()->Open(Action<int>());
    Tabs()->SetSelectIndex(0);
    CheckIndexUnlock(0);
    Tabs()->OnChangedSelectHandle = {Weak(this), [this](int index) {
        AudioModule->PlayEffect(AudioKey::Button_NormalClick);
        ShowPart(index);
    }};
}
void TodoListPartsUI::ShowPart(int index) {
    for (int i = 0; i < Parts().Count(); ++i) Parts()[i]->SetActive(i == index);
    CheckIndexUnlock(index);
}
void TodoListPartsUI::SelectTagByIndex(int index) {
    // A jump from outside may arrive before OnEnable. Without this the handler would be missing,
    // and a later Init would select part 0 again.
    Init();
    if (index >= 0 && index < Parts().Count()) Tabs()->SetSelectIndex(index);
}

// ---- the end of the day

void TodoResetTime::OnEnable() {
    BaseObject::OnEnable();
    Listen(TimeModule->TimeEvent, TimeEventName::OrderTimeCountdown, {this, &TodoResetTime::OnTick});
    // Fills the label at once instead of leaving the old text until the next countdown event.
    OnTick();
}
void TodoResetTime::OnTick() {
    if (!PeriodicRefreshModule->RefreshTime().Contains(PeriodicID::RefreshDailyLogin))
        return resetTimeText->ChangeText("");    // no town yet
    // A refresh time that has already passed shows as zero, not as a negative time.
    const float left = std::max(0.0f, PeriodicRefreshModule->GetDetailedRefreshTimeToFloat(PeriodicID::RefreshDailyLogin));
    resetTimeText->ChangeText(Format(Localized("将在{0}后刷新"), FloatEx::ShortTime(left)));
}
