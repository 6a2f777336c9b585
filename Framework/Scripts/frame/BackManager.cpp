/*
 * Offers the back key to the registered takers by rising turn, then to the game's interface; if
 * nobody takes it, CUSTOM_BACK goes out.
 */
#include "frame/BackManager.h"
#include "frame/DriverManager.h"
#include "frame/GameCenter.h"
#include "frame/Visitor.h"
#include "input/Input.h"

static std::multimap<int, bool (*)()>& Takers() {
    // Built on first use, because static BackTakers elsewhere may register before this file's own
    // statics exist.
    static std::multimap<int, bool (*)()> takers;
    return takers;
}
BackTaker::BackTaker(int turn, bool (*take)()) { Takers().emplace(turn, take); }

void BaseBackManager::OnInit() {
    if (auto driver = Visitor::Driver()) driver->AddFrameUpdate({this, &BaseBackManager::OnUpdate});
}
void BaseBackManager::Back() {
    for (auto& [turn, take] : Takers())
        if (take()) return;
    if (!Visitor::GameCenter->UIBack()) DispatchEvent(EventName::CUSTOM_BACK);
}
void ExampleBackManager::OnUpdate() {
    if (Input::WentDown(Key::Escape)) Back();
}
