/*
 * Supplies the one skip button window through the logic manager, on the layer UIServices names as
 * topmost.
 */
#include "ui/SkipBtnWindow.h"
#include "frame/Visitor.h"
#include "ui/LogicManager.h"
#include "ui/UIServices.h"

DESCRIBE(SkipBtnUIControl, BaseObject, OnClickSkip);

Ref<SkipBtnWindow> SkipBtnWindow::Instance() {
    return Visitor::Logic->Singleton<SkipBtnWindow>(PathOf("SkipBtnWindow"), false, Visitor::UI()->GetTopWindowLayer());
}
