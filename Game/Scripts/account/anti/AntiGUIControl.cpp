/*
 * Gives a family of windows their fonts and shows a title with a few words in one of them. Prepare
 * has the kit put AntiText on the texts of what it makes, and AntiText takes the font from the
 * settings. For a message, Open packs both strings into one Message, and OnShowIng copies them to
 * the labels.
 */
#include "account/anti/AntiGUIControl.h"
#include "account/anti/AntiSetting.h"
#include "frame/BackManager.h"
#include "graphics/Screen.h"
#include "text/Label.h"
#include "ui/Controls.h"

DESCRIBE(AntiWindow, KitWindow);
DESCRIBE(AntiDarkModal, KitBackdrop);
DESCRIBE(AntiCanvas, Component, windowLayer, topLayer);
DESCRIBE(AntiMessageBoxWindow, AntiWindow, title, infomation, ClickClose);
DESCRIBE(AntiText, Component);

static const AntiGUIControl::OnLoad messageWindow({AntiMessageBoxWindow::WINDOW_NAME, AntiMessageBoxWindow::WINDOW_NAME});

static const BackTaker notices(10, [] { return AntiGUIControl::Kit().Back(); });    // they lie above all else

void AntiGUIControl::Prepare(ScreenKit& kit) {
    kit.notReady = "The anti addiction system is not initialized";
    kit.dress = [](const Ref<Entity>& made) {
        for (auto& text : made->FindComponents<SdfText>(true)) text->GetOrAdd<AntiText>();
    };
}

static Routine ScrollToTop(Ref<ScrollView> view) {
    co_await EndOfFrame();    // by then the text has its height
    view->NormalizedPosition({0, 1});
}
Ref<ScrollView> AntiWindow::Scroll() const { return entity->FindComponent<ScrollView>(true); }
void AntiWindow::ShowText(const Ref<SdfText>& label, const string& text) {
    label->text = text;
    // Without a scroll view the text is simply set. Otherwise the routine waits, since the new
    // text has no height yet.
    if (auto view = Scroll()) StartRoutine(ScrollToTop(view));
}

void AntiCanvas::Adjust(float devWidth, float devHeight) {
    auto scaler = GetComponent<CanvasScaler>();
    scaler->reference = {devWidth, devHeight};
    // A portrait or square screen takes the ratio of the design size: Adjust(1920, 1080) gives
    // 1080 / 1920 = 0.5625.
    scaler->match = Screen::Width() > Screen::Height() ? 1 : devHeight / devWidth;
}

namespace {
struct Message : Object {
    Message(string title, string infomation) : title(std::move(title)), infomation(std::move(infomation)) {}
    string title, infomation;
};
}    // namespace
void AntiMessageBoxWindow::Open(const string& title, const string& infomation) {
    AntiGUIControl::OpenWindow(WINDOW_NAME, false, New<Message>(title, infomation));
}
void AntiMessageBoxWindow::OnShowIng(Ref<Object> arg) {
    auto message = As<Message>(arg);
    // Opened with no argument or one of another kind, the labels keep what they had.
    if (!message) return;
    title->text = message->title;
    infomation->text = message->infomation;
}

void AntiText::UpdateFont() {
    auto settings = AntiSetting::Instance();
    auto text = GetComponent<SdfText>();
    if (!settings || !text) return;
    const string& font = As<PlainText>(text) ? settings->textFont : settings->fontAssetUI;
    // An empty font name in the settings leaves the text's own font alone.
    if (!font.empty()) text->font = font;
}
