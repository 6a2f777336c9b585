#include "ui/ComingWindows.h"
#include "frame/Visitor.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "ui/TopMiddleMessage.h"

void ComingWindow::Show(Ref<IUIParam>) { TopMiddleMessage::Show(Visitor::Localization()->CheckLocalization("这里还在布置，过些天再来看看吧！", "UI_ComingSoon")); }

void PlayerInfoWindow::Show(Ref<PlayerInfoUIParam> card) {
    if (!card || card->wendleGameSystemId == ModuleControl::PlayerModule->GetWendleGameUserId()) return ComingWindow::Show();
    TopMiddleMessage::Show("他的小岛还在打扫，过些天就能去做客啦！");
}
