#include "outings/Outing.h"
#include "frame/Visitor.h"
#include "modules/ModuleControl.h"
#include "scene/TumbroSceneInput.h"
#include "sound/AudioModule.h"
#include "ui/BaseGamePopupWindow.h"
#include "ui/WindowManager.h"
#include "units/PlayModule.h"
#include "views/LevelSceneView.h"

static PerGame<Outing> here;    // empty: at home

bool Outing::IsAway() { return bool(here->scene); }
const string& Outing::Music() { return here->music; }
void Outing::GoHome() { GoTo({}); }
void Outing::Forget() { *here = {}; }

static void OnScreenClosed(Ref<VokScreen> screen) {
    if (screen == here->window) Outing::GoHome();
}

void Outing::GoTo(Outing place) {
    const Event<Ref<VokScreen>> close(EventName::CLOSE);
    Visitor::Window->RemoveListener(close, &OnScreenClosed);
    Visitor::Window->AddListener(close, &OnScreenClosed);

    const Outing last = std::exchange(*here, std::move(place));
    Visitor::Window->CloseAll(false);
    if (last.scene) {
        last.scene->SetActive(false);    // at once, or its camera would look at the town
        last.scene->Destroy();
    }
    if (here->scene) here->scene->SetActive(true);
    if (auto town = TumbroSceneInput::Instance(); town && town->GetMainSceneIsActive() == IsAway())
        town->SetMainSceneActive(!IsAway());
    if (last.view != here->view) Visitor::View->ChangeView(here->view ? here->view : LevelSceneView::Instance());
    if (here->window) here->window->Show(here->param);
    ModuleControl::PlayModule->PlayEventCenter->PostEvent(PlayEventName::OutingChanged);
    last.onLeft();
    // Last: by now the panels of the town are back, with their own. On a neighbour's island the town's goes on
    if (last.music != here->music) ModuleControl::AudioModule->CheckBGM();
}
