#include "ui/SkipBtnWindow.h"
#include "frame/Visitor.h"
#include "ui/LogicManager.h"
#include "ui/UIServices.h"

DESCRIBE(SkipBtnUIControl, BaseObject, OnClickSkip);
DESCRIBE(SkipBtnWindow, BaseGamePopupWindow);
DESCRIBE(ForbidClickingOnPerformancingUIControl, BaseObject);
DESCRIBE(ForbidClickingOnPerformancingWindow, BaseGamePopupWindow);

Ref<SkipBtnWindow> SkipBtnWindow::Instance() { return Visitor::Logic->Singleton<SkipBtnWindow>(PathOf("SkipBtnWindow"), false, Visitor::UI()->GetTopWindowLayer()); }
void SkipBtnWindow::OnShowing(Ref<IUIParam> param) {
    BaseGamePopupWindow::OnShowing(param);
    GetComponent<SkipBtnUIControl>()->Show(As<SkipBtnUIParam>(param));
}
