/*
 * Ties a record to the entry that shows it and carries pointers between the entry, its listeners
 * and the scroll view around it. Init hands over the record and lets it fill the entry, and
 * OnStart connects the pointer events to the public actions and the virtual hooks. The choice
 * arrives as an index through OnChangeIndex, which redraws the entry when its chosen state
 * differs.
 */
#include "ui/lists/SelectItemUI.h"
#include "ui/Controls.h"
#include "ui/LocalizationLabel.h"
#include "ui/lists/ChosenLook.h"

DESCRIBE(SelectItemData, Object);
DESCRIBE(SelectItemUITrigger, EventTrigger);
DESCRIBE(SelectItemUI, TextUI, buttonUI, needDragScrollRect);

DESCRIBE(ChosenLook, Component, (chosen), (usual), chosenColor, usualColor, (textUI), (chosenFrame));

void ChosenLook::Show(bool isChosen) {
    if (chosen) GetComponent<Image>()->sprite = isChosen ? chosen : usual;
    if (chosenFrame) chosenFrame->SetActive(isChosen);
    if (textUI) textUI->ChangeColor(isChosen ? chosenColor : usualColor);
}

// The entry is stored first because OnInitUI passes it on to OnUpdateUIAct.
void SelectItemData::InitUI(Ref<SelectItemUI> entry) {
    ui = entry;
    OnInitUI();
}
void SelectItemData::OnInitUI() { OnUpdateUIAct(ui); }
void SelectItemData::OnSelect() { OnSelectAct(ui); }

// ---- pointers

void SelectItemUITrigger::DragControl_Open() {
    needDragScrollRect = true;
    scrollView = DragControl_FindScrollView();
}
void SelectItemUITrigger::OnInitializePotentialDrag(Ref<PointerEvent> event) {
    EventTrigger::OnInitializePotentialDrag(event);
    if (Passes()) scrollView->OnInitializePotentialDrag(event);
}
void SelectItemUITrigger::OnBeginDrag(Ref<PointerEvent> event) {
    EventTrigger::OnBeginDrag(event);
    if (!Passes()) return;
    event->mayClick = false;    // who scrolls does not choose
    scrollView->OnBeginDrag(event);
}
void SelectItemUITrigger::OnDrag(Ref<PointerEvent> event) {
    EventTrigger::OnDrag(event);
    if (Passes()) scrollView->OnDrag(event);
}
void SelectItemUITrigger::OnEndDrag(Ref<PointerEvent> event) {
    EventTrigger::OnEndDrag(event);
    if (Passes()) scrollView->OnEndDrag(event);
}
void SelectItemUITrigger::OnScroll(Ref<PointerEvent> event) {
    // Cleared first, so that the flag tells afterwards whether a listener of the entry itself took
    // this turn of the wheel.
    event->used = false;
    EventTrigger::OnScroll(event);
    if (Passes() && !event->used) scrollView->OnScroll(event);    // unless the list has turned itself
}

// ---- an entry

void SelectItemUI::Init(Ref<ISelectItemData> data) {
    Idata = data;
    // The entry may have shown another record before; this makes the next OnChangeIndex draw it
    // even if its chosen state is the same.
    oneChangeIndex = true;
    data->InitUI(this);
    OnInit(data);
    OnLoadData();
}
void SelectItemUI::LogWrongData(const std::type_info& wanted) const {
    Core::WriteLog(LogType::Error, Format("无法转换类型:{0} ====> {1}", Class::Of(*Idata.owner).name, Class::NameOf(wanted)),
        const_cast<SelectItemUI*>(this));
}
// An entry without a record logs an error and counts as not choosable; an inactive one is refused
// before its record is asked.
bool SelectItemUI::Interactable() const {
    if (!Idata) LogError("对象不存在绑定的数据：{0}", Name());
    return Idata && entity->IsActiveInScene() && Idata->Interactable();
}
void SelectItemUI::Interactable(bool value) {
    Idata->Interactable(value);
    OnInteractableChanged();
}
void SelectItemUI::OnChangeIndex(int i) {
    selectIndex = i;
    const bool isChosen = IsSelect();
    // The exchange stands left of && so that the flag is cleared on each call. For index 3, a
    // selectIndex going from 1 to 2 leaves the state false and returns here, while going on to 3
    // redraws.
    if (!std::exchange(oneChangeIndex, false) && isChosen == isSelect) return;
    isSelect = isChosen;
    if (auto look = GetComponent<ChosenLook>()) look->Show(isChosen);
    OnChangeSelectState(isChosen);
}

// Made on first use, on the button's target image. needDragScrollRect is read at that moment, so
// it has to be set before the first handler is added. With no trigger, button or image the result
// is null, and AddEventTrigger then adds nothing.
Ref<SelectItemUITrigger> SelectItemUI::Trigger() {
    if (eventTrigger || !buttonUI) return eventTrigger;
    auto image = buttonUI->TargetImage();
    if (!image) return nullptr;
    eventTrigger = image->GetOrAdd<SelectItemUITrigger>();
    if (needDragScrollRect) eventTrigger->DragControl_Open();
    return eventTrigger;
}
// The public action is told before the virtual hook of the subclass runs.
void SelectItemUI::AddHandler(PointerKind kind, Action<Ref<SelectItemUI>> SelectItemUI::* told, PointerHook hook) {
    AddEventTrigger(kind, {Weak(this), [this, told, hook](Ref<PointerEvent> event) {
        (this->*told)(this);
        (this->*hook)(event);
    }});
}
void SelectItemUI::OnStart() {
    TextUI::OnStart();
    AddEventTrigger(PointerKind::Scroll, {Weak(this), [this](Ref<PointerEvent> event) { OnMouseScrollAct(event); }});
    AddHandler(PointerKind::Enter, &SelectItemUI::OnPointEnterAct, &SelectItemUI::OnPointEnterHandle);
    AddHandler(PointerKind::Exit, &SelectItemUI::OnPointExitAct, &SelectItemUI::OnPointExitHandle);
    AddHandler(PointerKind::Down, &SelectItemUI::OnPointerDownAct, &SelectItemUI::OnPointerDownHandle);
    AddHandler(PointerKind::Up, &SelectItemUI::OnPointerUpAct, &SelectItemUI::OnPointerUpHandle);
    AddHandler(PointerKind::BeginDrag, &SelectItemUI::OnBeginDragAct, &SelectItemUI::OnBeginDragHandle);
    AddHandler(PointerKind::Drag, &SelectItemUI::OnDragAct, &SelectItemUI::OnDragHandle);
    AddHandler(PointerKind::EndDrag, &SelectItemUI::OnEndDragAct, &SelectItemUI::OnEndDragHandle);
    if (buttonUI) buttonUI->onClick += {Weak(this), &SelectItemUI::CheckOnClick};
}
void SelectItemUI::OnEnable() {
    TextUI::OnEnable();
    // Until the first index has arrived there is no chosen state to show.
    if (!oneChangeIndex) UpdateIsSelect();
}
Ref<ScrollView> SelectItemUITrigger::DragControl_FindScrollView() const { return FindComponentAbove<ScrollView>(true); }
