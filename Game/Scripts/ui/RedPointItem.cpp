#include "ui/RedPointItem.h"

DESCRIBE(RedPointItem, BaseObject, redPointPath, child);

static PerGame<std::set<string>> shown;

void RedPointItem::SetRedPointPath(const string& path) {
    redPointPath = path;
    CheckRedPoint();
}
void RedPointItem::SetIsShowRedPoint(bool isShow) {
    if (isShow) shown->insert(redPointPath);
    else shown->erase(redPointPath);
    CheckRedPoint();
}
bool RedPointItem::GetIsActive() const { return shown->contains(redPointPath); }
void RedPointItem::CheckRedPoint() { if (child) child->SetActive(GetIsActive()); }
void RedPointItem::OnEnable() {
    BaseObject::OnEnable();
    CheckRedPoint();
}
