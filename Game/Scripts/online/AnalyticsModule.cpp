/*
 * Completes game events and passes them to the tracking service, and keeps the list of machines
 * last played on. TriggerEvent() adds channel, account and start date to the caller's figures,
 * wraps them with their descriptions and leaves the posting to Send(), which a test can override.
 */
#include "online/AnalyticsModule.h"
#include "account/login/AccountLoginSettings.h"
#include "frame/Visitor.h"
#include "online/AnalyticsDiskData.h"
#include "player/PlayerModule.h"
#include "progress/TimeModule.h"
#include "resources/Device.h"

DESCRIBE(AnalyticsDiskData, BaseDiskData, lastLoginDevices);

SUPPLY(AnalyticsModule);

using WendleGameService::TrackingPointData;

// Taking the device out before putting it in front keeps each one single: B added to D, C, B gives
// B, D, C. An empty name changes nothing and leaves the record clean.
void AnalyticsDiskData::AddLoginDevice(const string& device) {
    constexpr int Most = 3;
    if (device.empty()) return;
    lastLoginDevices.Remove(device);
    lastLoginDevices.Insert(0, device);
    while (lastLoginDevices.Count() > Most) lastLoginDevices.RemoveAt(lastLoginDevices.Count() - 1);
    SetDirty();
}

Ref<AnalyticsModule::FieldTypeInfo> AnalyticsModule::Describe(const string& type, const string& description) {
    auto info = New<FieldTypeInfo>();
    info->type = type;
    info->description = description;
    return info;
}

// The common fields are written into the caller's own object, so eventParam must not be null.
void AnalyticsModule::TriggerEvent(const string& eventName, Ref<EventParam> eventParam, Descriptions fieldType) {
    const string channel = Device::Platform(), player = PlayerModule->GetWendleGameUserId(),
                 start = TimeModule->GetStartGameDate().ToText();
    eventParam->channelName = channel;
    eventParam->userUID = player;
    eventParam->startGameTime = start;
    fieldType["channelName"] = Describe(FieldTypeInfoTypeName::String, "渠道名称");
    fieldType["userUID"] = Describe(FieldTypeInfoTypeName::String, "用户Id");
    fieldType["startGameTime"] = Describe(FieldTypeInfoTypeName::String, "开始游戏时间");

    auto data = New<TrackingPointData>();
    data->eventId = eventName;
    data->eventParams = eventParam;
    data->fieldType = fieldType;
    data->projectName = WendleGameService::AccountLoginSettings::Instance()->projectName;
    // All the parameters are written to the log as well, so a figure that named the player would
    // stand there too.
    Log("发送埋点数据: {0}  {1}  {2}  {3}  项目名称: {4}  埋点参数: {5}", eventName, channel, player, start, *data->projectName,
        ToJson(eventParam));
    Send(data);
}
// The outcome reaches only the log: the caller isn't told of a failure, and nothing here sends
// again.
void AnalyticsModule::Send(Ref<TrackingPointData> data) {
    Visitor::TrackingPointModule->PostEvent(
        data, {nullptr, [](const auto&) { Log("发送成功"); }}, {nullptr, [](const auto&) { Log("发送失败"); }});
}

/// The machine's own name often is that of its owner.
void AnalyticsModule::RecordDeviceLogin() { AnalyticsDiskData()->AddLoginDevice(Device::Model()); }
List<string> AnalyticsModule::GetLastLoginDevices() const { return AnalyticsDiskData()->GetLastLoginDevices(); }
string AnalyticsModule::GetLastLoginDevice() const { return AnalyticsDiskData()->GetLastLoginDevice(); }
