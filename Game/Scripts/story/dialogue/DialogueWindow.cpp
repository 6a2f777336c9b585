#include "story/dialogue/DialogueWindow.h"
#include "frame/PlayerLeft.h"
#include "frame/Visitor.h"
#include "input/Input.h"
#include "scene/CameraModule.h"
#include "scene/TumbroSceneInput.h"
#include "story/DialogueData.h"
#include "story/dialogue/DialogueUI.h"
#include "town/build/CellViewSystem.h"
#include "town/build/InputControlModule.h"
#include "ui/LoadingWindow.h"
#include "ui/ReferenceCollector.h"
#include "ui/WindowManager.h"
#include "units/PlayModule.h"
#include "units/SceneActionModule.h"
#include "util/CheckActionList.h"

DESCRIBE(DialogueWindow, VokWindow);

Ref<OpenDialogueData> OpenDialogueData::Of(const string& dialogueId, const Action<>& closeAction) {
    auto data = New<OpenDialogueData>();
    data->dialogueData = New<DialogueData>();
    data->dialogueData->LoadDialogueId(dialogueId);
    data->closeAction = closeAction;
    return data;
}

/// Something else comes first: the island while it loads, rewards, a new level, whatever the player has in hand. A show has its talks at once.
static bool IsBusy() {
    if (LoadingWindow::Instance()->IsShowLoading()) return true;
    if (ModuleControl::PlayModule->IsPlayCGMode() || DialogueWindow::Instance()->IsReading()) return false;
    if (!Input::Touches().IsEmpty() || Input::MouseIsDown(0) || Input::MouseWentUp(0)) return true;      // a touch ends where it began
    auto& input = ModuleControl::InputControlModule;
    auto panels = input->GetCellViewSystem();
    return Visitor::Window->HasShowWindow() || ModuleControl::CameraModule->IsFocusing() || (panels && panels->HasCellView()) || input->IsBuildingMode() || input->HasPickUpCellObject();
}
static Routine ShowInCalm(Ref<OpenDialogueData> data) {
    static constexpr int QuietFrames = 6;            // what a touch or another window leads to takes some
    const bool isArrival = LoadingWindow::Instance()->IsShowLoading();
    for (int quiet = 0; quiet < QuietFrames; quiet = IsBusy() ? 0 : quiet + 1) co_await NextFrame();
    if (!isArrival) DialogueWindow::ShowNow(data);
    else CheckActionList::AddAction(CheckActionKey::OpenList, {nullptr, [data](CheckActionEnd end) {         // the clouds part first
        auto talk = New<OpenDialogueData>(*data);        // a copy: `end` knows this callback, and with it `data`
        talk->closeAction += end;
        DialogueWindow::Show(talk);
    }});
}

void DialogueWindow::Show(const Ref<OpenDialogueData>& data) {
    auto town = TumbroSceneInput::Instance();
    const bool comesAtOnce = Instance()->IsReading() || (ModuleControl::PlayModule->IsPlayCGMode() && !IsBusy());
    if (town && town->IsActiveAndEnabled() && !comesAtOnce) town->StartRoutine(ShowInCalm(data));
    else ShowNow(data);
}
void DialogueWindow::ShowNow(const Ref<OpenDialogueData>& data) {
    auto window = Instance();
    if (window->IsReading()) window->Read(data);
    else Visitor::Window->Open(window, nullptr, data);
}
bool DialogueWindow::IsReading() const { return IsOpen() && dialogueUI; }

void DialogueWindow::OnInitialize() {
    VokWindow::OnInitialize();
    modalAlpha = 0;                                  // the town stays in view
    dialogueUI = GetComponent<ReferenceCollector>()->Get<DialogueUI>("DialogueUI");
}
void DialogueWindow::OnShowing(Ref<IUIParam> param) {
    VokWindow::OnShowing(param);
    Read(Cast<OpenDialogueData>(param));
    ModuleControl::SceneActionModule->SetSkipBtnWindowSibling();
}
void DialogueWindow::Read(const Ref<OpenDialogueData>& data) {
    dialogueUI->Show(data->dialogueData, {Weak(this), [this, data] {
        data->closeAction();
        if (!dialogueUI->IsDialogueEnd() || !IsOpen()) return;   // the story has gone on with another talk
        isEnding = true;
        Close(false);
        isEnding = false;
    }});
}

/// Something else may close it: a story begins or ends and clears the screen. What is unread comes again right after.
void DialogueWindow::OnClosing() {
    VokWindow::OnClosing();
    Log("关闭窗口");
    if (!isEnding) {
        auto rest = New<OpenDialogueData>();
        rest->dialogueData = dialogueUI->TakeUnread(rest->closeAction);
        if (PlayerLeft::IsLeaving()) Log("the player leaves in the middle of a talk");
        else if (rest->dialogueData) Show(rest);
        else rest->closeAction();
    }
    dialogueUI->OnClosing();
}
