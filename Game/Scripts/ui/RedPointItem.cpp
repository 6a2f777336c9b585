#include "ui/RedPointItem.h"
#include "progress/ObjectStateModule.h"
#include "ui/RedPointModule.h"

DESCRIBE(RedPointItem, BaseObject, (redPointPath), (linkPath), (unlockPreId), child);

void RedPointItem::SetRedPointPath(const string& path) {
    redPointPath = path;
    CheckRedPoint();
}
void RedPointItem::SetIsShowRedPoint(bool isShow) {
    RedPointModule::Instance()->SetRedPointActive(redPointPath, isShow);
    CheckRedPoint();
}
bool RedPointItem::GetIsActive() const {
    if (!unlockPreId.empty() && !ModuleControl::ObjectStateModule->IsUnlock(unlockPreId)) return false;
    const auto marks = RedPointModule::Instance();
    return marks->GetRedPointActive(redPointPath) || linkPath.Any([&](auto& path) { return marks->GetRedPointActive(path); });
}
void RedPointItem::CheckRedPoint() { if (child) child->SetActive(GetIsActive()); }
void RedPointItem::OnEnable() {
    BaseObject::OnEnable();
    Listen(RedPointModule::Instance()->OnRedPointStateChanged, {this, &RedPointItem::OnChanged});
    CheckRedPoint();
}
