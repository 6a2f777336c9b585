/*
 * Names the events of the player module and fixes by type what each one carries: nothing, an
 * AddExpData or a string. Poster and listener use the same constant, so they agree on name and
 * payload.
 */
#pragma once
#include "events/EventCenter.h"

/// Experience just gained; 0 when only its display has caught up.
struct AddExpData {
    int exp = 0;
};
/// The news of PlayerModule->PlayerEvent. The texts are ids: of a building's copy, an obstacle, a sticker.
struct PlayerEventName {
    // These carry no value, so a listener has to ask for the new state itself.
    static constexpr Event<> LevelUp = "LevelUp", LivabilityChange = "LivabilityChange", SetLevel = "SetLevel",
                             OnPlayerNameChanged = "OnPlayerNameChanged", OnSignatureChanged = "OnSignatureChanged",
                             OnChangeAvatar = "OnChangeAvatar", OnChangeAvatarFrame = "OnChangeAvatarFrame",
                             ExitUnlockNewNPCBuilding = "ExitUnlockNewNPCBuilding", AddLikes = "AddLikes",
                             DisplayingStickerChanged = "DisplayingStickerChanged",
                             OnPlayerCustomizationSaved = "OnPlayerCustomizationSaved", OnMessageReceived = "OnMessageReceived",
                             OnMessageDeleted = "OnMessageDeleted", OnBackgroundChanged = "OnBackgroundChanged",
                             OnPortraitChanged = "OnPortraitChanged", OnPlayerInfoChanged = "OnPlayerInfoChanged";
    static constexpr Event<AddExpData> AddExp = "AddExp";
    // The string says which thing changed. SetIsPlaced, for one, posts PlaceBuildingChange with
    // the uid of the copy, not with the id of its building.
    static constexpr Event<string> PlaceBuildingChange = "PlaceBuildingChange", CompleteBuilding = "CompleteBuilding",
                                   JumpBuildRemainTime = "JumpBuildRemainTime", RemoveObstacle = "RemoveObstacle",
                                   OnSelectSticker = "OnSelectSticker";
};
