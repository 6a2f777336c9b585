/*
 * Answers the backdrop click and the back key for a window, and hands closing on to the view that
 * owns it.
 */
#include "ui/VokWindow.h"
#include "frame/Visitor.h"
#include "ui/LogicManager.h"
#include "ui/View.h"

DESCRIBE(VokView, VokScreen);
DESCRIBE(VokWindow, VokScreen);

Ref<VokLogic> Core::ScreenOf(const string& name, const string& path, Ref<Object> (*make)()) {
    return Visitor::Logic->Multiton(name, path, make);
}

void VokWindow::OnClickModalHandle() {
    if (CloseIfTouchOutside() && CanBackScreen()) Close(false);
}
void VokWindow::OnBack() {
    if (!CanBackScreen()) return;
    Close(UseEffectOnClose());
    OnBackScreenHandle();
}
// Without an owner, as when closing has already begun, this does nothing.
void VokWindow::Close(bool useEffect) {
    if (auto owner = _owner.Lock()) owner->Close(useEffect);
}
int VokWindow::Depth() const { return Asset() && Asset()->rect ? Asset()->SiblingIndex() : 0; }
void VokWindow::Depth(int value) {
    if (Asset() && Asset()->rect) Asset()->SiblingIndex(value);
}
