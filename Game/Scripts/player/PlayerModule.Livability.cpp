/*
 * Works out the town's livability from its fish and unlocked buildings and shares it with others
 * through the player's row. The sum is cached, and it is counted anew after a change or when the
 * building data belong to another player. CheckLivability registers a building, which marks the
 * sum as stale, posts an event and starts a delayed upload.
 */
#include "config/town/BuildingObjectCfg.h"
#include "fishing/FishingModule.h"
#include "minigames/MiniGameModule.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "player/PlayerModule.h"
#include "town/map/PlayerBuildingDiskData.h"
#include "town/map/SceneBuildModule.h"

void PlayerModule::CheckWhoseBuildings() {
    // Compares the data object itself: a different one means that both caches were counted from
    // other buildings.
    if (countedFor == PlayerBuildingDiskData()) return;
    countedFor = PlayerBuildingDiskData();
    livabilityChangedDirty = true;
    buildCountByTagCache.Clear();
}

int PlayerModule::GetLivability() {
    CheckWhoseBuildings();
    // The flag is cleared before counting, so a change reported meanwhile leads to another count
    // next time.
    if (std::exchange(livabilityChangedDirty, false)) {
        int sum = FishingModule->GetFishLivability();
        for (auto& [uid, counts] : GetUnlockLivabilityBuildings()) {
            // Entries set to false get an empty id and add nothing, as do uids without a building.
            const string buildingId = counts ? GetLinkBuildingId(uid) : string();
            if (buildingId == BuildingObjectId::Museum) sum += MiniGameModule->GetLivability();
            else if (!buildingId.empty()) sum += BuildingObject_DataCfg::Instance()->GetData(buildingId)->Livability;
        }
        // The floor applies to the counted sum alone. Fish 5 and buildings 10 and -20 make -5,
        // kept as 0; an extra of 3 is then added on return.
        _livability = std::max(0, sum);
    }
    return _livability + addLivabilityCache;
}

const Dictionary<string, bool>& PlayerModule::GetUnlockLivabilityBuildings() const {
    return PlayerBuildingDiskData()->GetUnlockLivabilityBuildings();
}

void PlayerModule::CheckLivability(const string& uid) {
    const string buildingId = GetLinkBuildingId(uid);
    if (buildingId.empty() || BuildingObject_DataCfg::Instance()->GetData(buildingId)->Livability < 1) return;
    // A building already registered causes no second event or upload.
    if (PlayerBuildingDiskData()->IsUnlockLivabilityBuilding(uid)) return;
    PlayerBuildingDiskData()->SetUnlockLivabilityBuilding(uid, true);
    if (!SceneBuildModule->IsLoadingMap()) OnLivabilityChanged();
}

Task<> PlayerModule::OnLivabilityChanged() {
    // Set before the event, so listeners asking for the livability get the new sum.
    livabilityChangedDirty = true;
    PlayerEvent->PostEvent(PlayerEventName::LivabilityChange);
    co_await CheckUploadLivability();
}

/// Others see it there. What a second brings goes together: a new island alone completes dozens of buildings.
Task<> PlayerModule::CheckUploadLivability() {
    if (std::exchange(isUploadWaiting, true)) co_return;
    co_await RealSeconds(1);
    // Lowered before the upload, so a change during it starts a wait of its own.
    isUploadWaiting = false;
    try {
        auto user = co_await NetModule->GetPlayerLC();
        // Read after the wait, so one upload covers the changes of that second, and an equal value
        // is not written.
        if (!user || user->Livability() == GetLivability()) co_return;
        user->Livability(GetLivability());
        co_await user->Save();
    } catch (const std::exception& error) { LogException(error); }
}
