/*
 * Opens a window whose pages play as tweens, the end of one starting the next, until the last
 * reports back and the window closes itself. OnShowing keeps the caller's data and OnShowed starts
 * the pages from it, so OnShowing has to run first.
 */
#include "ui/InGameTipsWindow.h"
#include "frame/Visitor.h"
#include "resources/Preferences.h"
#include "tweens/VokPlayTween.h"
#include "ui/ReferenceCollector.h"
#include "ui/WindowManager.h"

DESCRIBE(InGameTipsUI, BaseObject, playingTweens, PlayAllEnd);
DESCRIBE(InGameTipsWindow, VokWindow);

static constexpr const char* Read = "InGameTips_IsRead";
static constexpr float Glance = 0.5f;    // seconds of a page that the player knows

void InGameTipsUI::Show(const Ref<InGameTipsOpenData>& data) {
    onClose = data->onClose;
    const bool isKnown = Preferences::Get(Read, 0);
    for (auto& page : playingTweens) {
        if (isKnown) page->SetTweenDuration(Glance);
        page->SetupToBeginning();
        page->entity->SetActive(false);
    }
    // PlayNext takes its pages from the front of this list: with three pages, its fourth call
    // finds the list empty and ends the show.
    needPlayTweens = playingTweens;
    showPlayTween = nullptr;
    PlayNext();
}
void InGameTipsUI::PlayNext() {
    if (showPlayTween) {
        // A page that is done must not call PlayNext again, or a page would be skipped.
        showPlayTween->RemoveAllOnFinished();
        showPlayTween->entity->SetActive(false);
    }
    if (needPlayTweens.IsEmpty()) return PlayAllEnd();
    showPlayTween = needPlayTweens.TakeAt(0);
    showPlayTween->entity->SetActive(true);
    showPlayTween->SetOnFinished({Weak(this), &InGameTipsUI::PlayNext});
    showPlayTween->PlayForward();
}

void InGameTipsUI::PlayAllEnd() {
    Preferences::Set(Read, 1);
    // Emptied before the call, so that a handler which calls Show again does not lose its new
    // onClose.
    std::exchange(onClose, {})();
}

void InGameTipsWindow::Show(Ref<InGameTipsOpenData> data) { Visitor::Window->Open(Instance(), nullptr, data); }
void InGameTipsWindow::OnInitialize() {
    VokWindow::OnInitialize();
    inGameTipsUI = GetComponent<ReferenceCollector>()->Get<InGameTipsUI>("InGameTipsUI");
}
void InGameTipsWindow::OnShowing(Ref<IUIParam> param) {
    VokWindow::OnShowing(param);
    data = As<InGameTipsOpenData>(param);
}
void InGameTipsWindow::OnShowed() {
    VokWindow::OnShowed();
    if (!data) return;
    auto pages = New<InGameTipsOpenData>();
    pages->onClose = {Weak(this), [this, told = data->onClose] {
        told();
        Close(false);
    }};
    inGameTipsUI->Show(pages);
}
