/*
 * Finds the avatar and frame to show for a player, and changes and publishes the player's own.
 * Without user data the getters mean the local player and read his disk data. The setters write to
 * disk first and then copy the result to his online row through Publish.
 */
#include "animals/AnimalModule.h"
#include "config/progress/AvatarFrameCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "graphics/Sprite.h"
#include "items/ItemModule.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "player/PlayerDiskData.h"
#include "player/PlayerModule.h"

string PlayerModule::GetDefaultAvatarId() const { return GlobalSettingCfg::Instance()->GetGlobalSettingData()->DefaultAvatar; }
string PlayerModule::GetDefaultAvatarFrameId() const {
    const auto& frames = AvatarFrameCfg::Instance()->ConfigList();
    // The first row of the table serves as the default; an empty table gives an empty id.
    return frames.IsEmpty() ? string() : frames[0]->FrameId;
}

string PlayerModule::GetPlayerAvatarId(const Ref<LCUserData>& userData) const {
    const string own = userData ? userData->PlayerAvatarId() : PlayerDiskData()->GetPlayerAvatarId();
    // An empty id falls back to the default for other players too.
    return own.empty() ? GetDefaultAvatarId() : own;
}
Ref<Sprite> PlayerModule::GetPlayerAvatar(const Ref<LCUserData>& userData) const {
    return AnimalModule->GetAvatarByAvatarId(GetPlayerAvatarId(userData));
}

string PlayerModule::GetPlayerAvatarFrameId(const Ref<LCUserData>& userData) const {
    // Another player's frame id is returned as it stands, even if empty. For the player himself
    // the disk data decides, also when his own online row was passed in.
    if (userData && userData->WendleGameSystemId() != NetModule->SystemId()) return userData->PlayerAvatarFrameId();
    // A missing frame is not just replaced in the answer but written to the record.
    if (PlayerDiskData()->GetPlayerAvatarFrameId().empty()) PlayerDiskData()->SetPlayerAvatarFrameId(GetDefaultAvatarFrameId());
    return PlayerDiskData()->GetPlayerAvatarFrameId();
}
Ref<Sprite> PlayerModule::GetAvatarFrame(const Ref<LCUserData>& userData) const {
    return GetAvatarFrame(userData ? userData->PlayerAvatarFrameId() : PlayerDiskData()->GetPlayerAvatarFrameId());
}
Ref<Sprite> PlayerModule::GetAvatarFrame(const string& frameId) const {
    auto frames = AvatarFrameCfg::Instance();
    // Null when the id is empty or no longer in the table.
    return !frameId.empty() && frames->HasData(frameId) ? frames->GetData(frameId)->GetFrameImage() : nullptr;
}
bool PlayerModule::HasAvatarFrame(const string& frameId) const {
    // The default frame counts as owned although it need not be among the items.
    return frameId == GetDefaultAvatarFrameId() || ItemModule->HasItem(frameId);
}
void PlayerModule::AddAvatarFrame(const string& frameId) {
    // The test keeps an owned frame from being added twice and the default one from becoming an
    // item.
    if (!HasAvatarFrame(frameId)) ItemModule->AddItem(frameId, 1, CurrencySourceType::ActivityReward, "");
}

/// What others see of him.
static Task<> Publish(void (*show)(LCUserData&)) {
    try {
        const auto row = co_await ModuleControl::NetModule->GetPlayerLC();
        show(*row);
        co_await row->Save();
    } catch (const std::exception& problem) {
        LogError("{0}", problem.what());
        // Logged here and thrown on, so the awaiting caller learns of the failure. The disk data
        // already holds the new value by then.
        throw;
    }
}
Task<> PlayerModule::SetPlayerAvatarId(string avatarId) {
    PlayerDiskData()->SetPlayerAvatarId(avatarId);
    // Publish takes a plain function pointer, so the lambda captures nothing and reads the id back
    // from the module. An empty id is thereby published as the default avatar.
    co_await Publish([](LCUserData& row) { row.PlayerAvatarId(ModuleControl::PlayerModule->GetPlayerAvatarId()); });
}
Task<> PlayerModule::SetPlayerAvatarFrameId(string avatarFrameId) {
    PlayerDiskData()->SetPlayerAvatarFrameId(avatarFrameId);
    co_await Publish([](LCUserData& row) { row.PlayerAvatarFrameId(ModuleControl::PlayerModule->GetPlayerAvatarFrameId()); });
}
