#pragma once
#include "events/EventCenter.h"
#include "modules/BaseModule.h"
#include "online/BaseVokLCObject.h"

struct BuildingSaveData; struct SLGDiskData;

/// A whole layout that its owner shares: one row for each of his slots.
struct LCBuildBlueprint : BaseVokLCObject {
    LCBuildBlueprint() : BaseVokLCObject(LCClassName::BuildBlueprint) {}
    string WendleGameSystemUserId() const { return GetString("WendleGameSystemUserId"); }
    void WendleGameSystemUserId(const string& value) { SetString("WendleGameSystemUserId", value); }
    string Code() const { return GetString("Code"); }        // what others type in; it never changes
    void Code(const string& value) { SetString("Code", value); }
    string UserName() const { return GetString("UserName"); }
    void UserName(const string& value) { SetString("UserName", value); }
    int ShowIndex() const { return GetInt("ShowIndex"); }
    void ShowIndex(int value) { Set("ShowIndex", value); }
    void SetSLGDiskData(const Ref<::SLGDiskData>& record);
    Ref<::BuildingSaveData> BuildingSaveData() const;
    void BuildingSaveData(const Ref<::BuildingSaveData>& layout);
    bool IsShare() const { return GetBool("IsShare"); }
    void IsShare(bool value) { Set("IsShare", value); }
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
    Task<Ref<::BuildingSaveData>> FindShared(string code);   // empty: nobody shares one under that code
    static string MakeCode(int number, const string& userId, int slot);
    Ref<EventCenter> SceneBuildBlueprintEvent = New<EventCenter>();
};
