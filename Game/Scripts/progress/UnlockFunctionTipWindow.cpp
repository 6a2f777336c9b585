/*
 * Shows the name, description and icon of a new feature, plays a tween if there is one, and closes
 * by itself. Open fills the window and starts CloseSoon, which waits for the time to run out or
 * for a finger to be lifted.
 */
#include "progress/UnlockFunctionTipWindow.h"
#include "input/Input.h"
#include "tweens/VokPlayTween.h"
#include "ui/Controls.h"

DESCRIBE(UnlockFunctionTipUIControl, BaseObject, nameLabel, descLabel, iconImage, (playTween));

void UnlockFunctionTipUIControl::Open(Ref<UnlockFunctionTipUIParam> param) {
    nameLabel->ChangeText(param->funcName);
    descLabel->ChangeText(param->funcDesc);
    iconImage->sprite = param->icon;
    // Without an icon the picture is hidden altogether.
    iconImage->entity->SetActive(bool(param->icon));
    if (playTween) playTween->PlayForward();
    StartRoutine(CloseSoon());
}
/// A touch will do, too: several features may come with one level.
Routine UnlockFunctionTipUIControl::CloseSoon() {
    static constexpr float Longest = 3, Shortest = 0.5f;
    bool isTouched = false;
    for (const double start = Frame::time; Frame::time - start < Longest && !isTouched;) {
        co_await NextFrame();
        // A release after 0.4 seconds is ignored and one after 0.6 closes the window, so a tap
        // made just before the tip appeared does not sweep it away.
        isTouched = Frame::time - start > Shortest &&
                    std::ranges::any_of(Input::Events(), [](auto& event) { return event.kind == InputKind::PointerUp; });
    }
    UnlockFunctionTipWindow::Instance()->Close(true);
}
