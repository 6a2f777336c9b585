/*
 * Ties three kinds of online rows, player cards, board messages and early testers, to their
 * classes and converts the fields that are not plain columns.
 */
#include "player/LCPlayerCustomization.h"
#include "animals/AnimalModule.h"
#include "player/PlayerDiskData.h"

static const LCRow<LCPlayerCustomization> cards(LCClassName::PlayerCustomization);
static const LCRow<LCPlayerMessage> messages(LCClassName::PlayerMessage);
static const LCRow<LCLastTestUserData> testers(LCClassName::LastTestUser);

Ref<PlayerPortraitData> LCPlayerCustomization::PortraitData() const {
    // Without a stored portrait a new default is built on every call. It is not saved, so changes
    // to it are lost unless passed to the setter.
    if (auto own = GetJsonObject<Ref<PlayerPortraitData>>(PlayerCustomizationKey::PortraitData)) return own;
    auto usual = New<PlayerPortraitData>();
    usual->portraitId = ModuleControl::AnimalModule->GetDefaultAnimal();
    usual->skinName = "default";
    usual->scale = 1;
    return usual;
}
void LCPlayerCustomization::PortraitData(const Ref<PlayerPortraitData>& value) {
    SetJsonObject(PlayerCustomizationKey::PortraitData, value);
}
List<Ref<PlayerStickerData>> LCPlayerCustomization::Stickers() const {
    return GetJsonObject<List<Ref<PlayerStickerData>>>(PlayerCustomizationKey::Stickers);
}
void LCPlayerCustomization::Stickers(const List<Ref<PlayerStickerData>>& value) {
    SetJsonObject(PlayerCustomizationKey::Stickers, value);
}

DateTime LCPlayerMessage::SendTime() const {
    const auto time = Get<DateTime>("SendTime");
    // Stored in UTC by the setter, shown in local time. Zero ticks mean no time was set, and
    // shifting them would make that look like a real one.
    return time.ticks ? time.ToLocal() : time;
}

void LCLastTestUserData::LoadData(const Ref<LocalLastTestUserData>& data) {
    // Without data the row keeps its values.
    if (!data) return;
    PlatformId(data->platformId);
    Platform(data->platform);
}
Ref<LocalLastTestUserData> LCLastTestUserData::CasTestUserData() const {
    auto data = New<LocalLastTestUserData>();
    data->platformId = PlatformId();
    data->platform = Platform();
    return data;
}
