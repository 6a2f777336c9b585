/*
 * Publishes a slot's layout under a code, withdraws it and finds other people's layouts by code.
 * The services are written first; the local share flag, the save and the event follow after that
 * has worked. Each wait may outlast the player's stay, so the record held at the start is compared
 * with the current one before local data is touched.
 */
#include "town/designs/SceneBuildBlueprintModule.h"
#include "localization/LocalizationManager.h"
#include "online/NetWorkToolModule.h"
#include "online/VokLCQuery.h"
#include "player/PlayerModule.h"
#include "production/SLGDiskData.h"
#include "save/DataFactory.h"
#include "town/build/InputControlModule.h"
#include "town/designs/SharedLayout.h"
#include "town/map/BuildingDiskData.h"
#include "ui/ShortLoadWindow.h"

SUPPLY(SceneBuildBlueprintModule);
static const LCRow<LCBuildBlueprint> blueprints(LCClassName::BuildBlueprint);

void LCBuildBlueprint::SetSLGDiskData(const Ref<::SLGDiskData>& record) { SetJsonObject("SLGDiskData", record); }
Ref<::BuildingSaveData> LCBuildBlueprint::BuildingSaveData() const {
    return GetJsonObject<Ref<::BuildingSaveData>>("BuildingSaveData");
}
void LCBuildBlueprint::BuildingSaveData(const Ref<::BuildingSaveData>& layout) { SetJsonObject("BuildingSaveData", layout); }

// Eight hex digits, the last character of the user id and the slot: number 255, an id ending in 7
// and slot 2 give 000000FF72. The user id must not be empty, or substr throws.
string SceneBuildBlueprintModule::MakeCode(int number, const string& userId, int slot) {
    char digits[12];
    std::snprintf(digits, sizeof digits, "%08X", unsigned(number));
    return digits + userId.substr(userId.size() - 1) + Text(slot);
}

static Task<Ref<LCBuildBlueprint>> OwnRow(int slot) {
    co_return co_await New<VokLCQuery<LCBuildBlueprint>>(LCClassName::BuildBlueprint)
        ->WhereEqualTo("WendleGameSystemUserId", ModuleControl::PlayerModule->GetWendleGameUserId())
        ->WhereEqualTo("ShowIndex", slot)
        ->First();
}
// Turns a refused save into an exception, so the callers stop before they change anything locally.
static Task<> SaveRow(Ref<LCBuildBlueprint> shared) {
    if (!co_await shared->TrySave()) throw Error("the blueprint has not arrived");
}

Task<> SceneBuildBlueprintModule::PublishBlueprint(int slot) {
    const ShortLoadJob waiting(ShortLoadKey::PublishBlueprint, Localized("发布中..."));
    const string userId = PlayerModule->GetWendleGameUserId();
    const auto record = BuildingDiskData();    // what he sees now is what he shows
    // Copied before the first wait, so building that goes on meanwhile doesn't get into what is
    // published.
    auto copy = record->GetBuildingSaveData(slot)->Copy();
    auto shared = co_await OwnRow(slot);
    // A number is fetched for the first publishing only. Later the row is found again, even after
    // a withdrawal, and keeps its code.
    if (!shared) {
        const int number = co_await NetWorkToolModule->BuildUID(NetWorkUIDKey::BlueprintCode);
        shared = New<LCBuildBlueprint>();
        shared->UserName(userId);
        shared->WendleGameSystemUserId(userId);
        shared->ShowIndex(slot);
        shared->Code(MakeCode(number, userId, slot));
    }
    if (record != BuildingDiskData()) co_return;    // somebody else plays by now
    copy->SetIsShare(true);
    copy->SetCode(shared->Code());
    // Read after the check above, so it belongs to the same player as the layout.
    shared->SetSLGDiskData(SLGDiskData());
    shared->BuildingSaveData(copy);
    shared->IsShare(true);
    co_await SaveRow(shared);
    // The row has arrived, but the lines below would mark the slot of whoever plays now.
    if (record != BuildingDiskData()) co_return;

    BuildingDiskData()->GetBuildingSaveData(slot)->SetCode(shared->Code());
    BuildingDiskData()->SetBuildingDataIsShare(slot, true);
    InputControlModule->SaveWhatStands();
    SceneBuildBlueprintEvent->PostEvent(SceneBuildBlueprintEventName::PublishBlueprint, slot);
}

Task<> SceneBuildBlueprintModule::StopPublishBlueprint(int slot) {
    const auto record = BuildingDiskData();
    // Without a row there is nothing to withdraw, and just the local flag is cleared.
    if (auto shared = co_await OwnRow(slot)) {
        shared->IsShare(false);
        co_await SaveRow(shared);
    }
    if (record != BuildingDiskData()) co_return;
    BuildingDiskData()->SetBuildingDataIsShare(slot, false);
    InputControlModule->SaveWhatStands();
    SceneBuildBlueprintEvent->PostEvent(SceneBuildBlueprintEventName::StopPublishBlueprint, slot);
}

Task<Ref<::BuildingSaveData>> SceneBuildBlueprintModule::FindShared(string code) {
    if (code.empty()) co_return nullptr;
    const auto shared = co_await New<VokLCQuery<LCBuildBlueprint>>(LCClassName::BuildBlueprint)
                            ->WhereEqualTo("Code", code)
                            ->WhereEqualTo("IsShare", true)
                            ->First();
    // The found layout is not handed out as it came: CopyWhatFits rebuilds it from records that
    // pass its checks. If no movable object is left, the answer is the same as for an unknown
    // code.
    const auto layout = shared ? shared->BuildingSaveData() : nullptr;
    const auto sound = layout ? SharedLayout::CopyWhatFits(*layout) : nullptr;
    co_return sound && !sound->dynamicCellObjectSaveDatas.IsEmpty() ? sound : nullptr;
}
