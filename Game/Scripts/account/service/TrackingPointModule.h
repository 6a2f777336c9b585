#pragma once
#include "account/service/ServiceModule.h"

namespace WendleGameService {

struct TrackingConfig {
    static constexpr const char* CHANNEL_STATISTICS = "channel_statistics";
};

/// What a field of an event means.
struct FieldTypeInfo : Object {
    string type, description;
};
struct BaseEventParm : Object {};
/// The base of what an event tells. Each kind adds its own fields.
struct EventParam : BaseEventParm {
    optional<string> channelName, projectName;
    Value userUID, startGameTime;
};
struct EventGold : BaseEventParm {};
struct TrackingPointData : BasePostForm {
    Ref<EventParam> eventParams;
    optional<string> projectName;
    string eventId;
    optional<Dictionary<string, Ref<FieldTypeInfo>>> fieldType;
};
struct TrackingPointResponseData : Object {
    string clientTag;
};
struct TrackingPointResponse : SuccessResponse {
    Ref<TrackingPointResponseData> data;
};

/// Tells the service which copy of the game asks: by the tag that its first event has got.
struct TrackingJsonRequest : JsonRequest {
    using JsonRequest::JsonRequest;
    static string ClientTag();
    static void ClientTag(const string& value);
    void OnSetHeader(Dictionary<string, string>& headers) override;
};

/// Counts how the game is used. What gets no answer is lost.
struct TrackingPointModule : BaseModule {
    void PostChannel(const string& channelName, const Success<TrackingPointResponse>& success = {}, const Fail& fail = {}) {
        PostStatistics(channelName, commonProjectName, success, fail);
    }
    void PostXXX(const string& channelName, const Success<TrackingPointResponse>& success = {}, const Fail& fail = {}) {
        PostStatistics(channelName, GetProjectName(), success, fail);
    }
    void PostEvent(Ref<TrackingPointData> data, const Success<TrackingPointResponse>& success = {}, const Fail& fail = {});
    void PostTracking(
        const string& method, Ref<BasePostForm> data, const Success<TrackingPointResponse>& success = {}, const Fail& fail = {});
    void SetProjectName(const string& value) { projectName = value; }
    optional<string> GetProjectName() const;

    string method = "plat/track/data/submitTrackData";
    string commonProjectName = "WENDLEGAME_SERVICE";
    string projectName;
private:
    void PostStatistics(const string& channelName, const optional<string>& project, const Success<TrackingPointResponse>& success,
        const Fail& fail);
};

}    // namespace WendleGameService
