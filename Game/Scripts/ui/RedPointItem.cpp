/*
 * Shows or hides a dot, and its number if wanted, by the marks in RedPointModule and by what the
 * player has unlocked. Setters and events lead to CheckRedPoint, which works everything out anew
 * through GetIsActive, so the item keeps no state of its own that could grow stale.
 */
#include "ui/RedPointItem.h"
#include "config/progress/ObjectUnlockCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "player/PlayerModule.h"
#include "progress/ObjectStateModule.h"
#include "ui/LocalizationLabel.h"
#include "ui/RedPointModule.h"

DESCRIBE(RedPointItem, BaseObject, (redPointPath), (linkPath), (unlockPreId), (buildingPreId), child, isShowRedPointCount,
    (redPointCountLabel));

void RedPointItem::SetRedPointPath(const string& path) {
    redPointPath = path;
    CheckRedPoint();
}
void RedPointItem::SetIsShowRedPoint(bool isShow) {
    RedPointModule::Instance()->SetRedPointActive(redPointPath, isShow);
    CheckRedPoint();
}
void RedPointItem::CheckRedPointToTrueActive() {
    if (!RedPointModule::Instance()->GetRedPointActive(redPointPath)) SetIsShowRedPoint(true);
}

static bool IsUnlocked(const string& feature) {
    const auto rows = ObjectUnlockCfg::Instance();
    // An empty name needs no unlocking. A row in ObjectUnlockCfg goes before the state in
    // ObjectStateModule.
    return feature.empty() ||
           (rows->HasData(feature) ? rows->GetData(feature)->IsUnlocked() : ModuleControl::ObjectStateModule->IsUnlock(feature));
}
bool RedPointItem::IsOpen() const {
    using Modules = ModuleControl;
    if (!IsUnlocked(unlockPreId)) return false;
    if (buildingPreId.empty()) return true;
    const auto rows = BuildingObject_UnlockCfg::Instance()->GetUnlockListByBuildingObjectId(buildingPreId);
    // Without unlock rows, owning one such building is enough. With them, the level of the first
    // row must be reached and the building complete.
    if (rows.IsEmpty()) return Modules::PlayerModule->GetBuildingObjectCount(buildingPreId) > 0;
    return Modules::PlayerModule->GetLevel() >= rows[0]->UnlockLevel &&
           Modules::PlayerModule->IsBuildingCompleteById(buildingPreId);
}
bool RedPointItem::GetIsActive() const {
    const auto marks = RedPointModule::Instance();
    const auto shows = [&](const string& link) {
        // "FriendButton@Friend/FriendApplication/" needs a mark at the path after "@" and
        // FriendButton unlocked; without "@" the whole link is a path.
        const size_t at = link.find('@');
        return at == string::npos ? marks->HasRedPoint(link)
                                  : marks->HasRedPoint(link.substr(at + 1)) && IsUnlocked(link.substr(0, at));
    };
    return (marks->HasRedPoint(redPointPath) || linkPath.Any(shows)) && IsOpen();
}

void RedPointItem::CheckRedPoint() {
    const bool isShown = GetIsActive();
    if (child) child->SetActive(isShown);
    if (!redPointCountLabel) return;
    redPointCountLabel->entity->SetActive(isShowRedPointCount);
    if (!isShown || !isShowRedPointCount) return;
    // Counts redPointPath alone, so a dot lit just by a linkPath gets 0 and no number. A single
    // mark stays blank too; 2 to 99 are written out, and 100 gives "99+".
    const int count = RedPointModule::Instance()->GetRedPointCount(redPointPath);
    redPointCountLabel->ChangeText(count < 2 ? string() : count < 100 ? Text(count) : "99+");
}
void RedPointItem::OnEnable() {
    BaseObject::OnEnable();
    Listen(RedPointModule::Instance()->OnRedPointStateChanged, {this, &RedPointItem::OnChanged});
    Listen(ModuleControl::ObjectStateModule->OnChangedUnlockHandle, {this, [this](const string&, bool) { CheckRedPoint(); }});
    CheckRedPoint();
}
