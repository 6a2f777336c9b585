#pragma once

struct BaseVokLCObject;

/// The tables of the services.
NAMES(LCClassName, UserData, HelpItems, HelpItems_Ship, UIDTable, BuildBlueprint, ParticipateAnimal, ReportPlayer, GameSaveData,
    AntiData, FriendData, FishingRankingData, AnimalSportRankingData, FriendShipWateringData, LCGuildData, ProductionRankingData,
    IMConversation, IMMessage, LCEmailData, ItemName, Announcement, LandscapingData, LCPeriodicRefreshData, PlayerBugSaveData,
    LastTestUser, TextureData, PlayerMessage, PlayerCustomization);

/// Knows which class stands for a row of which table. Each row's class enters itself beside its code:
///   static const LCRow<LCUserData> row(LCClassName::UserData);
struct VokLCObjectUtil {
    using Factory = Ref<BaseVokLCObject> (*)();
    static Factory CreateVokLCObjectFunc(const string& className);    // none when nobody has entered the table
    static void RegisterSubclass(const string& className, Factory factory);
};
template <class T> struct LCRow {
    explicit LCRow(const char* className) {
        VokLCObjectUtil::RegisterSubclass(className, [] { return Ref<BaseVokLCObject>(New<T>()); });
    }
};
