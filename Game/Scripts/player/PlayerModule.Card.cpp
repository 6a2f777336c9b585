/*
 * Keeps a player's card, that is stickers, portrait and background, both in his own disk record
 * and in a server row that can be looked up by player id. The player's own look is read from the
 * record, another's from the row. SaveCard writes the row first and the record after it, then
 * posts an event. Ownership of stickers and backgrounds rests on the items, apart from the free
 * first ones.
 */
#include "account/service/NetDataModule.h"
#include "config/progress/PlayerInfoCfg.h"
#include "items/ItemModule.h"
#include "online/NetModule.h"
#include "online/VokLCQuery.h"
#include "player/LCPlayerCustomization.h"
#include "player/PlayerModule.h"
#include "player/card/CardLook.h"

// The first sticker and the first background are everybody's
bool PlayerModule::HasSticker(const string& stickerId) const {
    return stickerId == PlayerInfoStickerCfg::Instance()->ConfigList()[0]->StickerId || ItemModule->HasItem(stickerId);
}
void PlayerModule::AddSticker(const string& stickerId) {
    // The check keeps a repeated gift from adding the same item again.
    if (!HasSticker(stickerId)) ItemModule->AddItem(stickerId, 1, CurrencySourceType::ActivityReward, "");
}
bool PlayerModule::HasPlayerInfoBackground(const string& backgroundId) const {
    return backgroundId == CardLook::Usual().backgroundId || ItemModule->HasItem(backgroundId);
}
void PlayerModule::AddPlayerInfoBackground(string backgroundId) {
    if (HasPlayerInfoBackground(backgroundId)) return;
    ItemModule->AddItem(backgroundId, 1, CurrencySourceType::ActivityReward, "");
    PlayerDiskData()->AddPlayerInfoBackground(backgroundId);
}

CardLook PlayerModule::GetCardLook() const {
    const auto record = PlayerDiskData();
    return CardLook{record->GetStickers(), record->GetPlayerPortrait(), record->GetPlayerInfoBackground()}.Sound();
}

// Looks rows up by the id that SaveCard puts into SystemUserName; null means that none matches.
static Task<Ref<LCPlayerCustomization>> FindCard(string playerId) {
    return New<VokLCQuery<LCPlayerCustomization>>(LCClassName::PlayerCustomization)
        ->WhereEqualTo(PlayerCustomizationKey::SystemUserName, playerId)
        ->First();
}
/// Who has never designed his card has no row, and looking at it makes none.
Task<CardLook> PlayerModule::FindCardLook(string playerId) {
    const auto row = co_await FindCard(playerId);
    co_return row ? CardLook::Of(*row) : CardLook::Usual();
}

Task<bool> PlayerModule::SaveCard(CardLook look) {
    look = look.Sound();
    const auto record = PlayerDiskData();
    const string playerId = NetModule->SystemId();
    try {
        // The first save makes the row and later ones find and overwrite it, so saving again adds
        // no second row.
        auto row = co_await FindCard(playerId);
        if (!row) {
            row = New<LCPlayerCustomization>();
            row->SystemUserName(playerId);
        }
        row->BackgroundId(look.backgroundId);
        row->PortraitData(look.portrait);
        row->Stickers(look.stickers);
        // Perhaps only the answer was lost: then the row tells
        if (!co_await row->TrySave() && ToJson(co_await FindCardLook(playerId)) != ToJson(look)) co_return false;
    } catch (const WendleGameService::NoAnswer& silence) {
        LogWarning("{0}", silence.what());
        co_return false;
    }
    if (record != PlayerDiskData()) co_return false;    // another player has signed in meanwhile
    // The record follows only once the row is known to hold the look, so a save that returned
    // false above leaves the record as it was.
    record->UpdateStickers(look.stickers);
    record->SetPlayerPortrait(look.portrait);
    record->SetPlayerInfoBackground(look.backgroundId);
    co_await NetModule->Keep();
    PlayerEvent->PostEvent(PlayerEventName::OnPlayerCustomizationSaved);
    co_return true;
}
