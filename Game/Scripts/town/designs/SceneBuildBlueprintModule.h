#pragma once
#include "events/EventCenter.h"
#include "modules/BaseModule.h"
#include "online/BaseVokLCObject.h"

struct BuildingSaveData;
struct SLGDiskData;

/// A whole layout that its owner shares: one row for each of his slots.
struct LCBuildBlueprint : BaseVokLCObject {
    LCBuildBlueprint() : BaseVokLCObject(LCClassName::BuildBlueprint) {}
    COLUMNS(string, WendleGameSystemUserId, UserName);
    COLUMNS(string, Code);    // what others type in; it never changes
    COLUMNS(int, ShowIndex);
    void SetSLGDiskData(const Ref<::SLGDiskData>& record);
    Ref<::BuildingSaveData> BuildingSaveData() const;
    void BuildingSaveData(const Ref<::BuildingSaveData>& layout);
    COLUMNS(bool, IsShare);
};

/// Each tells the slot.
struct SceneBuildBlueprintEventName {
    static constexpr Event<int> PublishBlueprint = "PublishBlueprint";
    static constexpr Event<int> StopPublishBlueprint = "StopPublishBlueprint";
};

/// Shares the player's layouts by code. Both throw when the services don't take it: nothing has changed then.
struct SceneBuildBlueprintModule : BaseModule {
    Task<> PublishBlueprint(int slot);
    Task<> StopPublishBlueprint(int slot);
    Task<Ref<::BuildingSaveData>> FindShared(string code);    // empty: nobody shares one under that code
    static string MakeCode(int number, const string& userId, int slot);
    Ref<EventCenter> SceneBuildBlueprintEvent = New<EventCenter>();
};
