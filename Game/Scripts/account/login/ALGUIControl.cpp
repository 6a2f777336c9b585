/*
 * Builds the canvas of the sign-in screens and keeps their message boxes. The canvas is made once,
 * outlives level changes and has one layer for windows and one on top. A message box is loaded
 * when its name is first used, then kept and shown again until it is cleaned away.
 */
#include "account/login/ALGUIControl.h"
#include "account/login/InputTextItem.h"
#include "frame/BackManager.h"
#include "graphics/Screen.h"
#include "ui/Controls.h"

namespace WendleGameService::UserLogin {

DESCRIBE(ALWindow, KitWindow);
DESCRIBE(ALMessageBox, KitPanel, boxInfo, (messageInfo));
DESCRIBE(ALDarkModal, KitBackdrop);

// ---- the canvas

void ALCanvas::CreateCanvas(bool isLandscape) {
    // A later call changes nothing, not even the scaling; for a turned screen call Adjust, which
    // needs the canvas to exist.
    if (canvas) return;
    canvas = Instantiate(LoadTemplate("ALCanvas"));
    Adjust(isLandscape);
    canvas->SurviveLevels();
    windowLayer = canvas->Child("Window");
    topLayer = canvas->Child("Top");
}
void ALCanvas::Adjust(bool isLandscape) {
    const Vector2 size = Screen::Size();
    const bool isLong = std::max(size.x, size.y) / std::min(size.x, size.y) > 1.86f;
    auto scaler = canvas->GetComponent<CanvasScaler>();
    scaler->reference = size.x > size.y ? Vector2(1920, 1080) : Vector2(1080, 1920);
    // Fits the side that is scarce, so nothing is cut off. 2400x1080 is long (2.22) and landscape,
    // so height counts; 2048x1536 is landscape but not long, so width does. Upright it is the
    // other way round.
    scaler->match = isLong == isLandscape;    // 1: by height
}

// The kit is asked for only when the handler runs, not while this static is built.
static const BackTaker signingIn(20, [] { return ALGUIControl::Kit().Back(); });

void ALGUIControl::Prepare(ScreenKit& kit) {
    kit.dress = [](const Ref<Entity>& made) {
        // Hidden texts are included, as they may be shown later; one that has a LoginText already
        // gets no second.
        for (auto& text : made->FindComponents<SdfText>(true)) text->GetOrAdd<LoginText>();
    };
}

// ---- messages

static Dictionary<string, Ref<ALMessageBox>>& MessageBoxes() {
    static PerGame<Dictionary<string, Ref<ALMessageBox>>> all;
    return all;
}
// Gives null if the set-up fails, the prefab is not found or it has no ALMessageBox. Such a
// failure is not remembered, so the next call tries again.
Ref<ALMessageBox> ALGUIControl::GetMessageBox(const string& name) {
    if (!CheckInit()) return nullptr;
    if (auto known = MessageBoxes().Get(name)) return known;
    auto made = Kit().LoadInstancePrefab("MessageBox/" + name);
    auto box = made ? made->GetComponent<ALMessageBox>() : nullptr;
    if (!box) return nullptr;
    box->boxName = name;
    return MessageBoxes()[name] = box;
}
void ALGUIControl::ChangeMessageBox(const string& name, bool show, Ref<Object> arg) {
    auto box = name.empty() ? nullptr : GetMessageBox(name);
    if (!box) return;
    if (!show) return box->SetMessageBoxClose();
    // Moved behind its siblings in order before it is shown, so the box called last lies over the
    // others.
    box->entity->SetLast();
    box->SetMessageBoxShow(arg);
}
// Both steps belong together: a box that is only destroyed would still be found by name, one that
// is only removed would stay on the canvas.
void ALGUIControl::CleanMessageBox(const string& name) {
    if (auto box = MessageBoxes().Get(name)) box->entity->Destroy();
    MessageBoxes().Remove(name);
}
void ALGUIControl::CleanMessageBoxCache() {
    // CleanMessageBox removes entries during this loop, so Keys() has to be a list of its own.
    // Boxes that are still open are kept.
    for (auto& name : MessageBoxes().Keys())
        if (MessageBoxes()[name] && MessageBoxes()[name]->IsClosed()) CleanMessageBox(name);
}

}    // namespace WendleGameService::UserLogin
