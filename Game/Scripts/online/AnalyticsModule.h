#pragma once
#include "account/service/TrackingPointModule.h"
#include "modules/BaseModule.h"

struct AnalyticsDiskData;

NAMES(AnalyticsEventName, LevelUp);
NAMES(FieldTypeInfoTypeName, (Number, "number"), (String, "string"));

/// Tells the services how the game is played: by the number of the account, never by a name.
struct AnalyticsModule : BaseModule {
    using EventParam = WendleGameService::EventParam;
    using FieldTypeInfo = WendleGameService::FieldTypeInfo;
    using Descriptions = Dictionary<string, Ref<FieldTypeInfo>>;
    static Ref<FieldTypeInfo> Describe(const string& type, const string& description);

    /// Who it is, since when he plays and on what is added here.
    void TriggerEvent(const string& eventName, Ref<EventParam> eventParam, Descriptions fieldType = {});
    void RecordDeviceLogin();
    List<string> GetLastLoginDevices() const;
    string GetLastLoginDevice() const;
protected:
    virtual void Send(Ref<WendleGameService::TrackingPointData> data);
};
