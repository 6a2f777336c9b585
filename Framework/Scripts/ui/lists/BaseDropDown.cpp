/*
 * Runs a drop-down: its button folds a panel of options out and in, and a second, optional button
 * turns the sorting order round. Both choosing an option and turning the order end in
 * onSortChange, with the current option's data and the direction. Options have to be set before
 * Init, which reads the one at its index, and AddListeners is undone by RemoveListeners with the
 * same callback.
 */
#include "ui/lists/BaseDropDown.h"
#include "tweens/VokPlayTween.h"
#include "ui/Controls.h"
#include "ui/widgets/PointDownOutArea.h"

DESCRIBE(BaseDropDownItem, BaseObject, selectedTips, (tweener), descriptionLabel, OnClick);
DESCRIBE(
    BaseDropDown, BaseContainer, folderTween, currentLabel, (sortingBtn), (sortingBtnTween), dropDownBtn, (pointDownOutArea));

string BaseDropDownItem::GetDesc() const { return descriptionLabel->CurrentText(); }
void BaseDropDownItem::SetDesc(const string& text) { descriptionLabel->ChangeText(text); }
void BaseDropDownItem::UpdateEffect(int currentIndex) {
    const bool isCurrent = index == currentIndex;
    if (tweener) isCurrent ? tweener->PlayForward(true) : tweener->PlayReverse(true);
    for (auto& tip : selectedTips) tip->SetActive(isCurrent);
}

void BaseDropDown::OnSetData(Ref<BaseDropDownItem> item, Ref<BaseDropDownData> data, int index) {
    item->SetData(data, index);
    item->Init({Weak(folderTween), [this](Ref<BaseDropDownItem> item) { OnItemClicked(item); }});
}

void BaseDropDown::AddListeners(const SortCallback& sorted) {
    const Weak target(folderTween);    // it lives as long as this value
    // Kept as members so that RemoveListeners takes off the very actions that were added here.
    clicked = {target, [this] { OnClick(); }};
    sortClicked = {target, [this] { OnClickSorting(); }};
    pressedOutside = {target, [this] { OnPointDownOutArea(); }};
    onSortChange += sorted;
    dropDownBtn->onClick += clicked;
    if (sortingBtn) sortingBtn->onClick += sortClicked;
    if (!pointDownOutArea) return;
    pointDownOutArea->onPointDownTrigger += pressedOutside;
    // Otherwise a press on the button would fold the panel as a press outside, and the click that
    // follows would toggle it open again.
    pointDownOutArea->includingAreas.AddOnce(dropDownBtn->entity);    // it closes the panel by itself
}
void BaseDropDown::RemoveListeners(const SortCallback& sorted) {
    onSortChange -= sorted;
    dropDownBtn->onClick -= clicked;
    if (sortingBtn) sortingBtn->onClick -= sortClicked;
    if (pointDownOutArea) pointDownOutArea->onPointDownTrigger -= pressedOutside;
}

void BaseDropDown::Init(int index, bool isOpen) {
    currentIndex = index;
    // Has to come before ChangeSelectState below, which only flips the value: from false, isOpen
    // leads to an open panel.
    isSelected = false;    // it may have been open when its window closed
    folderTween->SetupToBeginning();
    // A folded panel must not catch clicks meant for what lies behind it.
    FolderCanvasGroup()->blocksRaycasts = false;
    if (pointDownOutArea) pointDownOutArea->Enabled(false);
    UpdateEffects();
    if (isOpen) ChangeSelectState();
    SetLabel(objects[index]->GetDesc());
}
void BaseDropDown::OnClick() {
    ChangeSelectState();
    if (pointDownOutArea) pointDownOutArea->Enabled(true);
}
void BaseDropDown::ChangeSelectState() {
    isSelected = !isSelected;
    UpdatePointDownOutArea();
    UpdateFolderEffect();
}
void BaseDropDown::UpdatePointDownOutArea() {
    if (pointDownOutArea) pointDownOutArea->SetActive(isSelected);
}
void BaseDropDown::UpdateFolderEffect() {
    isSelected ? folderTween->PlayForward(true) : folderTween->PlayReverse(true);
    FolderCanvasGroup()->blocksRaycasts = isSelected;
}
Ref<Group> BaseDropDown::FolderCanvasGroup() const { return folderTween->GetOrAdd<Group>(); }

void BaseDropDown::OnItemClicked(Ref<BaseDropDownItem> item) {
    // Set first, since UpdateEffects compares each option with it. The listeners are told last,
    // when panel and label already show the new choice; choosing the current option again tells
    // them too.
    currentIndex = item->index;
    UpdateEffects();
    ChangeSelectState();
    SetLabel(item->GetDesc());
    onSortChange(item->IData, soringAscend);
}
void BaseDropDown::OnClickSorting() {
    soringAscend = !soringAscend;
    if (sortingBtnTween) soringAscend ? sortingBtnTween->PlayReverse(true) : sortingBtnTween->PlayForward(true);
    onSortChange(objects[currentIndex]->IData, soringAscend);
}
void BaseDropDown::OnPointDownOutArea() {
    // Set, not flipped: a press outside must never open a folded panel.
    isSelected = false;
    UpdatePointDownOutArea();
    UpdateFolderEffect();
}
void BaseDropDown::SetLabel(const string& text) { currentLabel->ChangeText(text); }
