/*
 * Drives keyboard navigation over a set of items: keys move the hover and press the hovered item,
 * which passes the press on as pointer events, so buttons react as they would to a pointer. A
 * separate component converts tagged text.
 */
#include "devtools/workbench/ExampleVokNav.h"
#include "input/Input.h"
#include "localization/RichTagManager.h"
#include "tweens/ShortcutExtensions.h"
#include "ui/LocalizationLabel.h"
#include "ui/widgets/BaseVokUIButton.h"

DESCRIBE(ExampleVokNav, Component, firstItem, messageText, ClickBtn);
DESCRIBE(SimpleNavItem, BaseNavItem, hoverItem, (btnScale));
DESCRIBE(ExampleRichTag, Component, textMesh, text, Test);

void ExampleVokNav::Start() { firstItem->HoverThis(); }
void ExampleVokNav::Update() {
    auto control = VokNavigationControl::Instance();
    static constexpr std::pair<Key, VokDirection> ways[] = {{Key::Left, VokDirection::left}, {Key::Right, VokDirection::right},
        {Key::Up, VokDirection::up}, {Key::Down, VokDirection::down}};
    for (auto& [key, way] : ways) {
        if (!Input::WentDown(key)) continue;
        // With nothing marked, the first item is marked and the move goes on from there in the
        // same frame.
        if (!control->CurrentHoverItem()) firstItem->HoverThis();
        control->Move(way);
        // One step a frame; if several keys went down together, the first in ways wins.
        break;
    }
    auto item = control->GetHoverItem<BaseNavItem>();
    if (item && Input::WentDown(Key::Space)) item->PressDown();
    if (item && Input::WentUp(Key::Space)) item->PressUp();
}

void ExampleVokNav::ClickBtn(int index) {
    // Without the stop, the older message would clear the newer one early: clicks at 0 and 0.3 s
    // would leave the second only 0.2 s.
    message.Stop();
    message = StartRoutine(Message(Format("点击了：{0}", index)));
}
Routine ExampleVokNav::Message(string text) {
    messageText->ChangeText(text);
    co_await Seconds(0.5f);
    messageText->ChangeText("");
}

void SimpleNavItem::OnHoverChangedHandle(bool justNow) {
    if (justNow) {
        hoverItem->SetActive(true);
        // A running tween would go on writing the scale, so it is stopped before the mark is set
        // to full size or shrunk to 0.
        ShortcutExtensions::TweenKill(hoverItem);
        if (IsHover()) {
            hoverItem->localScale = Vector3(1);
            ShortcutExtensions::TweenPunchScale(hoverItem, 0.3f, Vector3(1), Vector3(1.05f), 3, 1);
        } else TweenToShortCutExtensions::TweenScaleTo(hoverItem, 0.1f, Vector3(0));
    } else {
        if (IsHover()) ShortcutExtensions::TweenKill(hoverItem);
        hoverItem->SetActive(IsHover());
    }
    if (btnScale) btnScale->SetHover(IsHover());
}
void SimpleNavItem::OnPressDownHandle() {
    if (btnScale) btnScale->SetPress(true);
    auto event = New<PointerEvent>();
    EventSystem::Send(entity, PointerKind::Click, event);
    EventSystem::Send(entity, PointerKind::Down, event);
}
void SimpleNavItem::OnPressUpHandle() {
    if (btnScale) btnScale->SetPress(false);
    EventSystem::Send(entity, PointerKind::Up, New<PointerEvent>());
}

void ExampleRichTag::Test() { textMesh->ChangeText(RichTagManager::Instance()->CovertText(text)); }
