/*
 * Lets the player leaf through sets of explaining pages, one set in a window or several beside a
 * list of their names. TutorialTipsBtn decides which sets to open and asks TutorialModule for the
 * window. The leafing control loads a set once, keeps it in viewsCache and switches between the
 * kept ones; the list drives the same control by handing it the id of the chosen set.
 * TutorialModule remembers which sets have been seen, and loading one marks it too.
 */
#include "progress/tutorial/TutorialPages.h"
#include "config/progress/TutorialCfg.h"
#include "progress/TimeModule.h"
#include "progress/TutorialModule.h"
#include "sound/AudioModule.h"
#include "ui/Controls.h"
#include "ui/widgets/PageIndexSelectUI.h"

DESCRIBE(TutorialPageParam, Object, tutorialId);
DESCRIBE(TutorialPageValue, Object, tutorialId, description);
DESCRIBE(TutorialPageSummaryUIParam, Object, tutorials);
DESCRIBE(TutorialPageViewControl, BaseObject, tutorialId, description);
DESCRIBE(TutorialPageUIControl, BaseObject, pagesTrans, nextBtn, preBtn, (exitBtn), bottomPanel, (pageLabel), tutorialPageIndexUI,
    OnClickNext, OnClickPrevious, OnClickConfirm);
DESCRIBE(TutorialPageSummarySelectData, SelectItemData);
DESCRIBE(TutorialPageSummarySelectItemUI, PlaySelectItemUI);
DESCRIBE(TutorialPageSummarySelectUI, BaseGameSelectUIAT);
DESCRIBE(TutorialPageSummaryUIControl, BaseObject, tutorialPageUIControl, tutorialPageSummarySelectUI, ClickClose);
DESCRIBE(TutorialTipsBtn, BaseObject, showTutorials, autoUnlock, startAutoShow, pauseGameOnClick, OnClick);

static string PathOf(const string& pageId) { return string("TutorialPages/") + TutorialModule::PageWindowPrefix + pageId; }

// ---- one set

void TutorialPageUIControl::Show(const Ref<TutorialPageParam>& param) {
    if (CheckSubTutorialActive(param->tutorialId)) return;
    GetTutorialPrefabs(param->tutorialId);
    CheckSubTutorialActive(param->tutorialId);
}
void TutorialPageUIControl::GetTutorialPrefabs(const string& pageId) {
    const auto pattern = Load<TutorialPageViewControl>(PathOf(pageId));
    if (pattern) view = Instantiate(pattern, pagesTrans);
    else {    // an empty one: the window can still be closed
        auto place = New<Entity>(TutorialModule::PageWindowPrefix + pageId, pagesTrans);
        RectTransform::Of(place)->Fill();
        view = place->AddComponent<TutorialPageViewControl>();
    }
    // By this id CheckSubTutorialActive finds the view again. The table needs a row for the id as
    // well: the empty place above stands in for a missing template only.
    view->tutorialId = pageId;
    view->description = TutorialPageCfg::Instance()->GetData(pageId)->Description;
    viewsCache.Add(view);
    TutorialModule->UnlockPageWindow(pageId);
}
bool TutorialPageUIControl::CheckSubTutorialActive(const string& pageId) {
    const auto known = viewsCache.Find([&](auto& one) { return one->tutorialId == pageId; });
    // With an unknown id this hides every kept set, so that no old one stays visible beside the
    // one about to be loaded.
    for (auto& one : viewsCache) one->entity->SetActive(one == known);
    if (!known) return false;
    view = known;
    pages = view->GetPages();
    bottomPanel->SetActive(pages.Count() > 1);
    tutorialPageIndexUI->entity->SetActive(pages.Count() > 1);
    tutorialPageIndexUI->pointAutoIndex = tutorialPageIndexUI->autoOutIndex = false;    // only a touch turns the page
    if (pages.Count() > 1) tutorialPageIndexUI->OpenPages(pages.Count(), {Weak(this), &TutorialPageUIControl::OnChangePageIndex});
    ShowPage(0);
    return true;
}
void TutorialPageUIControl::ShowPage(int page) {
    // Set before SelectIndex below: if the dots report the change back, OnChangePageIndex finds
    // the page already current and stops there.
    index = page;
    for (int i = 0; i < pages.Count(); ++i) pages[i]->SetActive(i == page);
    // Of three pages, page 2 is the last (2 >= 2): next goes, exit comes and the label says 3/3. A
    // set without pages also counts as being at its last (0 >= -1), so the exit is still offered.
    const bool isLast = page >= pages.Count() - 1;
    nextBtn->SetActive(!isLast);
    preBtn->SetActive(page > 0);
    if (exitBtn) exitBtn->SetActive(isLast);
    if (pageLabel) pageLabel->ChangeText(Format("{0}/{1}", page + 1, pages.Count()));
    if (pages.Count() > 1) tutorialPageIndexUI->SelectIndex(page);
}
void TutorialPageUIControl::OnChangePageIndex(int page) {
    if (page >= 0 && page != index) ShowPage(page);
}
void TutorialPageUIControl::OnClickNext() {
    AudioModule->PlayEffect(AudioKey::Effect_Jumping);
    if (index < pages.Count() - 1) ShowPage(index + 1);
}
void TutorialPageUIControl::OnClickPrevious() {
    AudioModule->PlayEffect(AudioKey::Effect_Jumping);
    if (index > 0) ShowPage(index - 1);
}
void TutorialPageUIControl::OnClickConfirm() { TutorialPageWindow::Instance()->Close(); }
// Ids already kept are passed over, so that a set has one view. Those loaded here count as seen at
// once.
void TutorialPageUIControl::OnInitShow(const List<Ref<TutorialPageValue>>& values) {
    for (auto& value : values)
        if (!viewsCache.Any([&](auto& one) { return one->tutorialId == value->tutorialId; }))
            GetTutorialPrefabs(value->tutorialId);
}
void TutorialPageUIControl::CloseAll() {
    // The list is emptied before the views are destroyed, so nothing finds a dying view in it; a
    // later Show loads afresh.
    for (auto& one : std::exchange(viewsCache, {})) Ref<Entity>(one->entity)->Destroy();
}
void TutorialPageUIControl::OnDisable() {
    BaseObject::OnDisable();
    for (auto& one : viewsCache)
        if (one) one->entity->SetActive(false);
}

void TutorialPageWindow::OnShowing(Ref<IUIParam> param) {
    ModuleControl::AudioModule->PlayEffect(AudioKey::Effect_ClickUIHelp);
    WindowOf::OnShowing(param);
}

// ---- several sets

void TutorialPageSummarySelectItemUI::OnLoadData() {
    PlaySelectItemUI::OnLoadData();
    SetData(GetIData<TutorialPageSummarySelectData>()->description);
}
void TutorialPageSummarySelectItemUI::OnClick() {
    PlaySelectItemUI::OnClick();
    AudioModule->PlayEffect(AudioKey::Effect_Open_Building);
}
void TutorialPageSummaryUIControl::Open(Ref<TutorialPageSummaryUIParam> param) {
    tutorialPageSummarySelectUI->OnChangedIndex = {Weak(this), &TutorialPageSummaryUIControl::OnChangedIndex};
    tutorialPageSummarySelectUI->OpenEach(param->tutorials, [](auto& value, auto& entry) {
        entry->tutorialId = value->tutorialId;
        entry->description = value->description;
    });
    if (param->tutorials.IsEmpty()) return;
    tutorialPageSummarySelectUI->SelectIndex(0);
    // If SelectIndex has already reported the choice, this second Show finds the set in the cache
    // and merely returns to its first page.
    OnChangedIndex(tutorialPageSummarySelectUI->GetListAT()[0]);    // also when it was chosen before
}
void TutorialPageSummaryUIControl::OnChangedIndex(Ref<TutorialPageSummarySelectItemUI> item) {
    if (!item) return;
    auto param = New<TutorialPageParam>();
    param->tutorialId = item->GetIData<TutorialPageSummarySelectData>()->tutorialId;
    tutorialPageUIControl->Show(param);
}
void TutorialPageSummaryUIControl::ClickClose() { TutorialPageSummaryWindow::Instance()->Close(); }

// ---- the way to them

void TutorialTipsBtn::OnStart() {
    BaseObject::OnStart();
    // A set is listed before it is unlocked, since afterwards it no longer passes for new. With
    // Fishing unlocked, Rest not, and startAutoShow on, this holds Rest alone and the single
    // window opens. autoUnlock by itself marks the sets and opens nothing.
    List<string> unseen;
    for (auto& id : showTutorials)
        if (!TutorialModule->IsPageWindowUnlocked(id)) {
            if (startAutoShow) unseen.Add(id);
            if (startAutoShow || autoUnlock) TutorialModule->UnlockPageWindow(id);
        }
    OpenTutorialWindow(unseen);
}
void TutorialTipsBtn::OnClick() {
    AudioModule->PlayEffect(AudioKey::Effect_ClickUIHelp);
    // All templates are checked before a window opens: if one is missing, an error is logged and
    // none of the sets is shown.
    for (auto& id : showTutorials)
        if (!Load<Entity>(PathOf(id))) return LogError("不存在翻页教程预制 => Resources/{0}, 请检查", PathOf(id));
    OpenTutorialWindows();
}
void TutorialTipsBtn::OpenTutorialWindow(const List<string>& pageIds) {
    if (pageIds.IsEmpty()) return;
    Action<> onShow, onClose;
    // Holds for the automatic opening as well as for a touch on the button.
    if (pauseGameOnClick) {
        onShow = {this, [this] { PauseGame(true); }};
        onClose = {this, [this] { PauseGame(false); }};
    }
    if (pageIds.Count() > 1) TutorialModule->OpenTutorialPageSummaryWindow(pageIds, onClose, onShow);
    else TutorialModule->OpenTutorialPageWindow(pageIds[0], onClose, onShow);
}
void TutorialTipsBtn::OpenOnFirstUnlock() {
    // One unlocked set is enough to make this do nothing; only if all are new are they marked and
    // opened together.
    if (showTutorials.Any([&](auto& id) { return TutorialModule->IsPageWindowUnlocked(id); })) return;
    for (auto& id : showTutorials) TutorialModule->UnlockPageWindow(id);
    OpenTutorialWindows();
}
// Closing sets the scale to 1, whatever it was before the window opened.
void TutorialTipsBtn::PauseGame(bool isPause) { TimeModule->SetTimeScale(isPause ? 0.0f : 1.0f); }
