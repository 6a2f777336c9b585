/*
 * Puts one localized sentence into the top message and ignores the parameter it gets.
 */
#include "ui/ComingWindows.h"
#include "frame/Visitor.h"
#include "localization/LocalizationManager.h"
#include "ui/TopMiddleMessage.h"

void ComingWindow::Show(Ref<IUIParam>) {
    TopMiddleMessage::Show(Visitor::Localization()->CheckLocalization("这里还在布置，过些天再来看看吧！", "UI_ComingSoon"));
}
