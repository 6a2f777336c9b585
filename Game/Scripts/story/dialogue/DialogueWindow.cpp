#include "story/dialogue/DialogueWindow.h"
#include "frame/PlayerLeft.h"
#include "frame/Visitor.h"
#include "input/Input.h"
#include "progress/TutorialModule.h"
#include "scene/CameraModule.h"
#include "scene/TumbroSceneInput.h"
#include "story/DialogueData.h"
#include "story/dialogue/DialogueUI.h"
#include "town/build/BuildEvents.h"
#include "town/build/CellViewSystem.h"
#include "town/map/SceneBuildModule.h"
#include "ui/LoadingWindow.h"
#include "ui/ReferenceCollector.h"
#include "ui/SkipBtnWindow.h"
#include "ui/View.h"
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

float OpenDialogueData::SecondsToTell() const { return DialogueCfg::Instance()->SecondsToTell(dialogueData->dialogueId); }

/// Something else comes first: the island while it loads, another island, rewards, a new level, a lesson, whatever the
/// player has in hand. A show has its talks at once.
static bool IsBusy() {
    if (LoadingWindow::Instance()->IsShowLoading() || ModuleControl::SceneBuildModule->IsFriendMode()) return true;
    if (ModuleControl::PlayModule->IsPlayCGMode() || DialogueWindow::Instance()->IsReading()) return false;
    if (!Input::Touches().IsEmpty() || Input::MouseIsDown(0) || Input::MouseWentUp(0))
        return true;    // a touch ends where it began
    const bool hasWindow = Visitor::Window->ShowWindowList().Any([](auto& view) {
        return !As<SkipBtnWindow>(view->UI());
    });    // a show that has its button there waits for this very talk
    return hasWindow || Visitor::Window->HasWaiting() || ModuleControl::CameraModule->IsFocusing() ||
           BuildingNow::HasCellView() || BuildingNow::IsBuildingMode() || BuildingNow::HasPickUpCellObject() ||
           ModuleControl::TutorialModule->IsTeaching();
}
/// Friends who come together speak together, as long as it stays short. Else the player has his hands free for a while
/// before the next one.
static Routine ShowInCalm(Ref<OpenDialogueData> data) {
    static constexpr int QuietFrames = 6;             // what a touch or another window leads to takes some,
    static constexpr float QuietTime = 0.22f;         // and the next window waits until the last one has faded
    static constexpr float Break = 6, Calm = 1.5f;    // at its end he rests by himself
    const bool isArrival = LoadingWindow::Instance()->IsShowLoading();
    const auto window = DialogueWindow::Instance();
    bool isSurprise = false;
    float free = window->HasTimeFor(*data) ? Break : 0;
    double busyAt = Frame::unscaledTime;
    for (int quiet = 0; quiet < QuietFrames || Frame::unscaledTime - busyAt < QuietTime;) {
        co_await NextFrame();
        if (ModuleControl::PlayModule->IsPlayCGMode()) free = Break;
        else if (window->IsReading()) free = window->HasTimeFor(*data) ? Break : 0;
        else if (free < Break) free = IsBusy() ? std::min(free + Frame::deltaTime, Break - Calm) : free + Frame::deltaTime;
        if (free >= Break) window->comingIn = Frame::count;
        else isSurprise = true;
        quiet = free < Break || IsBusy() ? 0 : quiet + 1;
        if (quiet == 0) busyAt = Frame::unscaledTime;
    }
    if (!isArrival) {
        DialogueWindow::ShowNow(data);
        if (isSurprise) window->dialogueUI->deafUntil = Frame::time + 0.5f;
    } else
        CheckActionList::AddAction(CheckActionKey::OpenList, {nullptr, [data](CheckActionEnd end) {    // the clouds part first
            auto talk = New<OpenDialogueData>(*data);    // a copy: `end` knows this callback, and with it `data`
            talk->closeAction += end;
            DialogueWindow::Show(talk);
        }});
}

void DialogueWindow::Show(const Ref<OpenDialogueData>& data) {
    auto town = TumbroSceneInput::Instance();
    const bool comesAtOnce =
        ModuleControl::PlayModule->IsPlayCGMode() ? !IsBusy() : Instance()->IsReading() && Instance()->HasTimeFor(*data);
    if (town && town->IsActiveAndEnabled() && !comesAtOnce) town->StartRoutine(ShowInCalm(data));
    else ShowNow(data);
}
void DialogueWindow::ShowNow(const Ref<OpenDialogueData>& data) {
    auto window = Instance();
    if (window->IsReading()) window->Read(data);
    else Visitor::Window->Open(window, nullptr, data);
}
bool DialogueWindow::IsReading() const { return IsOpen() && dialogueUI; }
bool DialogueWindow::IsComing() const { return Frame::count - comingIn <= 2; }
bool DialogueWindow::HasTimeFor(const OpenDialogueData& another) const {
    static constexpr float Longest = 10, Pause = 1;
    const bool isAnother = IsReading() || Frame::time - readUntil < Pause;
    return !isAnother || readUntil - openedAt + another.SecondsToTell() <= Longest;
}

void DialogueWindow::OnInitialize() {
    VokWindow::OnInitialize();
    modalAlpha = 0;    // the town stays in view
    dialogueUI = GetComponent<ReferenceCollector>()->Get<DialogueUI>("DialogueUI");
}
void DialogueWindow::OnShowing(Ref<IUIParam> param) {
    VokWindow::OnShowing(param);
    openedAt = readUntil = Frame::time;
    Read(Cast<OpenDialogueData>(param));
    ModuleControl::SceneActionModule->SetSkipBtnWindowSibling();
}
void DialogueWindow::Read(const Ref<OpenDialogueData>& data) {
    readUntil = std::max(readUntil, Frame::time) + data->SecondsToTell();
    dialogueUI->Show(data->dialogueData, {Weak(this), [this, data] {
        readUntil = Frame::time;
        data->closeAction();
        if (!dialogueUI->IsDialogueEnd() || !IsOpen()) return;    // the story has gone on with another talk
        isEnding = true;
        Close(false);
        isEnding = false;
    }});
}

/// Something else may close it: a story begins or ends and clears the screen. What is unread comes again right after.
void DialogueWindow::OnClosing() {
    VokWindow::OnClosing();
    Log("关闭窗口");
    readUntil = Frame::time;
    if (!isEnding) {
        auto rest = New<OpenDialogueData>();
        rest->dialogueData = dialogueUI->TakeUnread(rest->closeAction);
        if (PlayerLeft::IsLeaving()) Log("the player leaves in the middle of a talk");
        else if (rest->dialogueData) Show(rest);
        else rest->closeAction();
    }
    dialogueUI->OnClosing();
}
