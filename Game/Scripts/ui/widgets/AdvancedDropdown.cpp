/*
 * Unfolds a panel of text options from a button and reports the one that is picked. OpenOptions
 * builds a row for each option from a template, waits two frames, then sets a target height and
 * alpha that Update moves towards. Closing sets both targets to 0, and Update calls Closed when
 * the movement ends. The targets and ratios are shared by both directions, so a call that comes
 * during a movement is ignored. AutoSizeLayoutDropdown stacks rows and gives the panel its
 * measure.
 */
#include "ui/widgets/AdvancedDropdown.h"
#include "scene/EffectModule.h"
#include "sound/AudioModule.h"
#include "ui/Controls.h"

DESCRIBE(AdvancedOption, void, index, nameText);
DESCRIBE(AdvancedDropdown, BaseObject, targetText, blockerPrefab, optionsObject, optionsContent, dropdownAnimationType,
    optionsList, speedOfShrinking, speedOfFading, maximumDropdownHeight, (optionsDropdown), curveShrinking, defaultText,
    (backCanvasSorting), (optionsCanvasSorting), ChangeState, CloseOptions);
DESCRIBE(OptionScript, BaseObject, targetText, originalTextColor, selectedTextColor, (selector), ClickSelf);
DESCRIBE(AutoSizeLayoutDropdown, Component, dontTouchChildrenRect, topPad, bottomPad, spacing, isHaveMaxSize, maxSize);

void AdvancedDropdown::OnAwake() {
    BaseObject::OnAwake();
    optionCanvasGroup = optionsObject->GetOrAdd<Group>();
    if (!optionsCanvasSorting) optionsCanvasSorting = optionsObject->GetOrAdd<Canvas>();
    if (!optionsDropdown) optionsDropdown = optionsObject->FindComponent<AutoSizeLayoutDropdown>(true);
    // The first child is the template for the rows: it stays switched off and is only copied.
    firstObj = optionsContent->entity->Child(0);
    firstObj->SetActive(false);
    optionsObject->entity->SetActive(false);
}
void AdvancedDropdown::OnStart() {
    BaseObject::OnStart();
    Lift(false);
}
void AdvancedDropdown::OnDisable() {
    BaseObject::OnDisable();
    if (currentBlocker) currentBlocker->Destroy();    // it lies over the whole screen, not below this object
    // The exchange clears isOpened in any case. A panel that is still folding up has isOpened
    // false already but is still active, so both are asked.
    if (!optionsObject || !(std::exchange(isOpened, false) || optionsObject->entity->IsActive())) return;
    ratioShrinking = ratioFading = 0;
    SetHeight(0);
    Closed();
}
// Open, the options canvas sorts by itself at 30000; closed, both canvases go back to order 100
// without sorting of their own.
void AdvancedDropdown::Lift(bool isOn) {
    for (auto& canvas : {backCanvasSorting, optionsCanvasSorting})
        if (canvas) {
            canvas->overrideSorting = isOn && canvas == optionsCanvasSorting;
            canvas->order = canvas->overrideSorting ? 30000 : 100;
            canvas->layer = "UI";
        }
}
void AdvancedDropdown::SetHeight(float height) { optionsObject->Size({optionsObject->Size().x, height}); }

static bool IsHalfWay(float ratio) { return ratio > 0.01f && ratio < 0.99f; }
// A kind of movement that is not in use does not count. With both in use the panel is busy only
// while both are between 0.01 and 0.99, so it answers again as soon as one has arrived.
bool AdvancedDropdown::IsBusy() const {
    if (dropdownAnimationType == AnimationDropdownTypes::None) return false;
    return (!Shrinks() || IsHalfWay(ratioShrinking)) && (!Fades() || IsHalfWay(ratioFading));
}

// ---- open and close

void AdvancedDropdown::ChangeState() {
    if (isOpened) return CloseOptions();
    AudioModule->PlayEffect(AudioKey::AnimalEncyclopedia_Sort);
    OpenOptions();
}
void AdvancedDropdown::OpenOptions() {
    if (optionsList.IsEmpty() || IsBusy()) return;
    isOpened = true;
    // Rows can be left from an opening that was closed before its panel appeared.
    ClearSpawned();
    for (int i = 0; i < optionsList.Count(); ++i) {
        auto option = spawnedList.Add(::Instantiate(firstObj, optionsContent->entity)->GetComponent<OptionScript>());
        option->entity->SetActive(true);
        option->InitOption(this, i, optionsList[i].nameText);
    }
    if (optionsDropdown) optionsDropdown->UpdateAllRect();
    StartRoutine(WaitForSeveralFrames());
    auto canvas = EffectModule->FindCanvas();
    currentBlocker = ::Instantiate(blockerPrefab, canvas ? Ref<Entity>(canvas->entity) : entity->Root());
    RectTransform::Of(currentBlocker)->Fill();
    // The blocker lives outside this object, so it holds the dropdown only weakly.
    currentBlocker->GetComponent<Button>()->onClick += {Weak(this), &AdvancedDropdown::CloseOptions};
}
Routine AdvancedDropdown::WaitForSeveralFrames() {
    co_await EndOfFrame();
    co_await EndOfFrame();
    // Closed again during the two frames: the panel must not appear, as nothing would be open to
    // close it.
    if (!isOpened) co_return;
    optionsObject->entity->SetActive(true);
    Lift(true);
    ratioShrinking = ratioFading = 0;
    // The movement starts from the height the panel has now, not from a fixed one.
    startPos = optionsObject->Size().y;
    startFade = 0;
    targetPos = optionsObject->entity->Child(0)->rect->Size().y;
    targetFade = 1;
    // A movement that is not in use jumps to its end here; with None that is both, and the panel
    // is complete at once.
    if (!Shrinks()) SetHeight(targetPos);
    if (!Fades()) optionCanvasGroup->alpha = 1;
}
void AdvancedDropdown::CloseOptions() {
    if (!isOpened || IsBusy()) return;
    isOpened = false;
    ratioShrinking = ratioFading = 0;
    startPos = optionsObject->Size().y;
    startFade = 1;
    targetPos = targetFade = 0;
    // The blocker goes at the start of the folding, so touches beside the panel are free again
    // while it still moves.
    if (currentBlocker) currentBlocker->Destroy();
    // Without animation IsMoved is never true, so Update would not finish the closing; it is done
    // here.
    if (dropdownAnimationType != AnimationDropdownTypes::None) return;
    SetHeight(0);
    Closed();
}
void AdvancedDropdown::Closed() {
    Lift(false);
    optionsObject->entity->SetActive(false);
    ClearSpawned();
    // Fading alone leaves the panel at its full height, so it is folded here.
    if (Fades()) SetHeight(0);
}
void AdvancedDropdown::ClearSpawned() {
    for (auto& option : std::exchange(spawnedList, {}))
        if (option) Ref<Entity>(option->entity)->Destroy();
}

void AdvancedDropdown::Update() {
    // Copied each frame, also while closed, so a new maximum set from outside reaches the layout.
    if (optionsDropdown) optionsDropdown->maxSize = maximumDropdownHeight;
    if (!optionsObject->entity->IsActive()) return;
    if (Shrinks()) {
        // The curve says how fast it is; one that begins at rest would never begin
        ratioShrinking = Clamp01(
            ratioShrinking + std::max(0.05f, curveShrinking.Evaluate(ratioShrinking)) * speedOfShrinking * Frame::deltaTime);
        // With the default speed of 70 and the least curve value of 0.05 the ratio grows by 3.5 a
        // second, so the whole way takes about 0.29 seconds.
        SetHeight(Lerp(startPos, targetPos, ratioShrinking));
    }
    if (Fades()) {
        ratioFading = Clamp01(ratioFading + speedOfFading * Frame::deltaTime);
        optionCanvasGroup->alpha = Lerp(startFade, targetFade, ratioFading);
    }
    // While opening, targetPos is the height of the content; 0 stands for closing, so only that
    // ends here.
    if (targetPos == 0 && IsMoved()) Closed();
}
bool AdvancedDropdown::IsMoved() const {
    return dropdownAnimationType != AnimationDropdownTypes::None && (!Shrinks() || ratioShrinking > 0.99f) &&
           (!Fades() || ratioFading > 0.99f);
}

// ---- the choice

void AdvancedDropdown::SelectOption(int id) {
    value = id;
    targetText->ChangeText(optionsList[id].nameText);
    for (int i = 0; i < spawnedList.Count(); ++i) spawnedList[i]->SetSelectState(i == value);
    CloseOptions();
    onChangedValue();
}
void AdvancedDropdown::SetDefaultText() {
    // No row has place -1, so none is marked at the next opening. Listeners are not told.
    value = -1;
    targetText->ChangeText(defaultText);
}
// Needs a chosen option, so not after SetDefaultText. The suffix is only shown, not stored: the
// next choice replaces it.
void AdvancedDropdown::SetTargetTextOrder(const string& suffix) { targetText->ChangeText(optionsList[value].nameText + suffix); }

void OptionScript::InitOption(Ref<AdvancedDropdown> owner, int place, const string& name) {
    mainScript = owner;
    id = place;
    text = name;
    targetText->ChangeText(name);
    // Rows are new at each opening, so the earlier choice is marked again from the owner's value.
    SetSelectState(id == owner->value);
}
void OptionScript::SetSelectState(bool isSelected) {
    if (selector) selector->SetActive(isSelected);
    targetText->ChangeColor(isSelected ? selectedTextColor : originalTextColor);
}
void OptionScript::ClickSelf() {
    AudioModule->PlayEffect(AudioKey::Button_NormalClick);
    mainScript->SelectOption(id);
}

// Example: topPad 10, spacing 5, bottomPad 10 and two children of height 40. The first lies at
// -10, the second at -55, y ends at 100, and the height is 100 - 5 + 10 = 105.
void AutoSizeLayoutDropdown::UpdateAllRect() {
    float y = topPad;
    for (auto& child : entity->Children()) {
        if (!child->IsActive() || !child->rect) continue;
        // Nested stacks go first, as their height is read below.
        if (auto inner = child->GetComponent<AutoSizeLayoutDropdown>()) inner->UpdateAllRect();
        // With the pivot at the top edge, a child's position is where it begins, whatever its
        // height.
        child->rect->Pivot({child->rect->Pivot().x, 1});
        if (!dontTouchChildrenRect) child->rect->AnchoredPosition({child->rect->AnchoredPosition().x, -y});
        y += spacing + child->rect->Size().y * child->localScale.y;
    }
    // Each child added a spacing after itself; the last one has no neighbour, so its spacing is
    // taken off.
    const float height = y - spacing + bottomPad;
    auto own = RectTransform::Of(entity);
    own->Size({own->Size().x, isHaveMaxSize ? std::min(height, maxSize) : height});
}
