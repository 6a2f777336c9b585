#include "frame/PlayerLeft.h"
#include "flow/BehaviorActionModule.h"
#include "frame/TumbroFrameWork.h"
#include "frame/TumbroLevelManager.h"
#include "frame/Visitor.h"
#include "modules/BaseModule.h"
#include "online/NetModule.h"
#include "outings/Outing.h"
#include "town/build/InputControlModule.h"
#include "ui/RedPointModule.h"
#include "ui/ViewManager.h"
#include "ui/WindowManager.h"
#include "util/CheckActionList.h"
#include "views/MainMenuView.h"

static PerGame<bool> isLeaving;

/// One that closes brings back those that it has hidden.
static void CloseWindows() {
    Visitor::Window->ForgetWaiting();
    for (int rounds = 0; Visitor::Window->HasShowWindow() && rounds < 10; ++rounds) Visitor::Window->CloseAll(false);
}

bool PlayerLeft::IsLeaving() { return *isLeaving; }
void PlayerLeft::Leave() {
    if (!Visitor::IsReady() || std::exchange(*isLeaving, true)) return;    // a window that closes may lead here once more
    Guard(&CheckActionList::Clear);
    Guard([] { BehaviorActionModule::Instance()->StopAll(); });
    Guard([] { ModuleControl::InputControlModule->EmptyHand(); });
    Outing::Forget();    // a window that closes now does not lead home
    Guard(&CloseWindows);
    Guard([] {
        if (TumbroFrameWork::NeedBackToMenu()) Visitor::View->ChangeView(MainMenuView::Instance());
    });
    Guard([] {
        if (auto levels = As<TumbroLevelManager>(Visitor::Level())) levels->LeaveLevel();
    });
    Guard([] { RedPointModule::Instance()->ClearAll(); });
    for (auto* slot = SlotsOf<ModuleControl>.first; slot; slot = slot->next)
        if (auto module = As<BaseModule>(slot->Content())) Guard([&] { module->OnPlayerLeft(); });
    Guard([] { Visitor::Window->ForgetClosed(); });
    Guard([] {
        if (!ModuleControl::NetModule->IsInited()) Visitor::View->ForgetClosed();
    });    // who only goes to the menu finds his tags and lists again
    *isLeaving = false;
}
