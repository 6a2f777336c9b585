/*
 * Shows item counts in a bar that belongs to one window. PropCurrencyList fills its container with
 * item ids, each PropCurrency reads its icon and count, and a PropChanged event lets the number
 * glide to the new stock. The bar hides by switching the container's parent, not itself, so its
 * own listeners stay enabled. It is visible while the linked window is on top and the last
 * reported tutorial is not running.
 */
#include "views/hud/PropCurrencyList.h"
#include "config/items/ItemCfg.h"
#include "frame/Visitor.h"
#include "graphics/Sprite.h"
#include "items/ItemModule.h"
#include "outings/BuiltInGameModule.h"
#include "progress/TutorialModule.h"
#include "ui/Controls.h"
#include "ui/WindowManager.h"
#include "util/Glide.h"
#include "views/hud/VITUI.h"

DESCRIBE(PropCurrency, BaseObject, (itemId), iconImage, countLabel, forbidClick, OnClickAdd);
DESCRIBE(PropCurrencyContainer, BaseContainer);
DESCRIBE(PropCurrencyList, BaseObject, propCurrencyContainer, hasExitBtn, anchorPosX, addCurrencyList, addVITList, (vitUIPrefab));

void PropCurrency::OnEnable() {
    BaseObject::OnEnable();
    Listen(ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, &PropCurrency::OnPropChanged});
    // An instance may be enabled before SetData has given it an id; SetData then does the update.
    if (!itemId.empty()) UpdateShowData();
}
void PropCurrency::UpdateShowData() {
    iconImage->sprite = ItemCfg::Instance()->GetData(itemId)->GetIcon();
    // A glide still running would write its old numbers over this count.
    Glide::KillAll(countLabel);
    ShowCount(ItemModule->GetItemCount(itemId));
}
// The number on the label is remembered in shown, so the next glide can start from it.
void PropCurrency::ShowCount(int count) { countLabel->ChangeText(Format("{0:N0}", shown = count)); }
void PropCurrency::OnPropChanged(const string& changedId) {
    if (changedId != itemId) return;
    // The start is what the label shows, not the former stock. With 100 shown and 150 owned, way
    // is 50 and half the share gives 125; if the stock becomes 200 then, the next glide runs from
    // 125 with way 75. The product is taken in double because a float cannot hold every int above
    // 16777216.
    const int from = shown, way = ItemModule->GetItemCount(itemId) - from;
    Glide::KillAll(countLabel);
    Glide::Start(countLabel, 0, 1, 0.4f,
        {Weak(this), [this, from, way](float share) { ShowCount(from + ToInt(double(way) * share)); }},
        {Weak(this), &PropCurrency::UpdateShowData}, {.ease = GlideEase::OutCubic});
}
void PropCurrency::SetData(const string& id) {
    itemId = id;
    UpdateShowData();
}

void PropCurrencyList::OnAwake() {
    BaseObject::OnAwake();
    // UpdateIsActive switches this parent. If it were the list's own entity, hiding would disable
    // the list that has to show it again.
    if (propCurrencyContainer.parent == entity) throw Error("{0} would switch itself off for good", entity->Path());
    InitLinkWindow();
}
void PropCurrencyList::OnStart() {
    BaseObject::OnStart();
    // Whoever called SetDatas or AddDatas before the start keeps those items.
    if (propCurrencyContainer.Count() == 0) InitDatas();
}
void PropCurrencyList::OnEnable() {
    BaseObject::OnEnable();
    Listen(Visitor::Window->_eventCenter, EventName::CHANGED, {this, &PropCurrencyList::UpdateIsActive});
    Listen(TutorialModule->TutorialEvent, TutorialEventName::TutorialChanged, {this, &PropCurrencyList::OnTutorialChanged});
    UpdateIsActive();
}
void PropCurrencyList::OnTutorialChanged(const string& id) {
    tutorialId = id;
    UpdateIsActive();
}
void PropCurrencyList::InitLinkWindow(Ref<VokWindow> window) {
    // Without a given window the one on top at this moment becomes the link, so the time of the
    // call matters.
    linkWindow = window ? window : As<VokWindow>(Visitor::Window->TopWindow());
}
void PropCurrencyList::UpdateIsActive() {
    // The link is weak; once the window is gone the bar keeps its last state.
    if (!linkWindow || !propCurrencyContainer.parent) return;
    propCurrencyContainer.parent->SetActive(
        Visitor::Window->IsTopWindow(linkWindow) && (tutorialId.empty() || !TutorialModule->IsInTutorial(tutorialId)));
}
void PropCurrencyList::SetInitPos() {
    auto rect = RectTransform::Of(propCurrencyContainer.parent);
    // Only x is set here; y stays as laid out.
    rect->AnchoredPosition({hasExitBtn ? anchorPosX : 0, rect->AnchoredPosition().y});
}
void PropCurrencyList::SetDatas(const List<string>& itemIds, Ref<VokWindow> window) {
    InitLinkWindow(window);
    SetInitPos();
    propCurrencyContainer.SetDatas(itemIds);
    UpdateIsActive();
}
void PropCurrencyList::AddDatas(const List<string>& itemIds) {
    SetInitPos();
    // The given items come first, then the bar's own; the container is given the whole list at
    // once.
    auto all = itemIds;
    all.AddRange(addCurrencyList);
    propCurrencyContainer.SetDatas(all);
    UpdateIsActive();
}
void PropCurrencyList::InitDatas() {
    SetInitPos();
    AddCurrencyLabel();
    UpdateIsActive();
}
void PropCurrencyList::AddCurrencyLabel() { propCurrencyContainer.SetDatas(addCurrencyList); }
void PropCurrencyList::UpdateCurrencyLabel() {
    propCurrencyContainer.Clear();
    AddCurrencyLabel();
}
void PropCurrencyList::AddVITLabel() {
    for (auto& id : addVITList)
        if (vitUIPrefab) ::Instantiate(vitUIPrefab, propCurrencyContainer.parent)->GetComponent<VITUI>()->CheckShow(id);
}
