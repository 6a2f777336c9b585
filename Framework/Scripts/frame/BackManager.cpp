#include "frame/BackManager.h"
#include "frame/DriverManager.h"
#include "frame/GameCenter.h"
#include "frame/Visitor.h"
#include "input/Input.h"

void BaseBackManager::OnInit() { if (auto driver = Visitor::Driver()) driver->AddFrameUpdate({this, &BaseBackManager::OnUpdate}); }
void BaseBackManager::Back() { if (!Visitor::GameCenter->UIBack()) DispatchEvent(EventName::CUSTOM_BACK); }
void ExampleBackManager::OnUpdate() { if (Input::WentDown(Key::Escape)) Back(); }
