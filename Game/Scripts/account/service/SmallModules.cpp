/*
 * Lists the fields of the forms and replies that the mail, notice, text message, word filter and
 * tracking calls exchange, and gives a few small modules their method bodies. The logic lies in
 * tracking: PostStatistics and PostEvent both end in PostTracking, which turns the form into JSON
 * and sends it as a TrackingJsonRequest. That request adds the stored client tag as a header. The
 * tag comes from a reply to PostEvent and stays in Preferences, so one call leaves it for the
 * next.
 */
#include "account/service/CaptchaModule.h"
#include "account/service/EMailModule.h"
#include "account/service/ServiceConfig.h"
#include "account/service/TrackingPointModule.h"
#include "frame/Visitor.h"
#include "resources/Preferences.h"

DESCRIBE(WendleGameService::SendSms_Phone_PostForm, WendleGameService::BasePostForm, phone);
DESCRIBE(WendleGameService::SendSms_Account_PostForm, WendleGameService::BasePostForm, account);
DESCRIBE(WendleGameService::SendSmsSuccessResponse, WendleGameService::SuccessResponse, data);
DESCRIBE(WendleGameService::SensitiveWordPostForm, WendleGameService::BasePostForm, content);
DESCRIBE(WendleGameService::CheckSensitiveResponseData, Object, isDirty);
DESCRIBE(WendleGameService::CheckSensitiveResponse, WendleGameService::BaseResponse, data);
DESCRIBE(WendleGameService::ReplaceSensitiveResponseData, Object, isDirty, content);
DESCRIBE(WendleGameService::ReplaceSensitiveResponse, WendleGameService::BaseResponse, data);

DESCRIBE(WendleGameService::PageData, Object, total, size, current, optimizeCountSql, searchCount, countId, maxLimit, pages);
DESCRIBE(WendleGameService::EMailItemData, Object, itemId, count);
DESCRIBE(WendleGameService::EMailContentData, Object, author, content, itemData);
// EmailData is a single mail, while EMailData below extends PageData with records. The two names
// differ by one capital letter.
DESCRIBE(WendleGameService::EmailData, Object, id, creatorId, title, content, email_show, email_cond, create_time, ifRead);
DESCRIBE(WendleGameService::EMailData, WendleGameService::PageData, records);
DESCRIBE(WendleGameService::GetEMailSuccessResponse, WendleGameService::SuccessResponse, data);
DESCRIBE(WendleGameService::EmailPostForm, WendleGameService::BasePostForm, pageIndex, pageSize);
DESCRIBE(WendleGameService::SetEmailAlreadyPostForm, WendleGameService::BasePostForm, emailId);
DESCRIBE(WendleGameService::NoticeContentData, Object, bannerPath, content);
DESCRIBE(WendleGameService::NoticeRecordData, Object, id, creatorId, title, content, noticeShow, createTime);
DESCRIBE(WendleGameService::NoticeData, WendleGameService::PageData, records);
DESCRIBE(WendleGameService::NoticeSuccessResponse, WendleGameService::SuccessResponse, data);
DESCRIBE(WendleGameService::NoticePostForm, WendleGameService::BasePostForm, id, noticeShow, pageIndex, pageSize);

DESCRIBE(WendleGameService::FieldTypeInfo, Object, type, description);
DESCRIBE(WendleGameService::BaseEventParm, Object);
DESCRIBE(WendleGameService::EventParam, WendleGameService::BaseEventParm, channelName, projectName, userUID, startGameTime);
DESCRIBE(WendleGameService::EventGold, WendleGameService::BaseEventParm);
DESCRIBE(WendleGameService::TrackingPointData, WendleGameService::BasePostForm, eventParams, projectName, eventId, fieldType);
DESCRIBE(WendleGameService::TrackingPointResponseData, Object, clientTag);
DESCRIBE(WendleGameService::TrackingPointResponse, WendleGameService::SuccessResponse, data);

namespace WendleGameService {

SUPPLY(SensitiveModule);
SUPPLY(SSLVertification);
SUPPLY(EMailModule);
SUPPLY(NoticeModule);
SUPPLY(CaptchaModule);
SUPPLY(TrackingPointModule);

// These paths are read from ServiceConfig at the call and not kept in the module, so a changed
// setting counts from the next call on.
string CaptchaModule::CodePath() { return ServiceConfig::Instance()->codePostName; }
string EMailModule::EmailPath() { return ServiceConfig::Instance()->emilPostName; }
string EMailModule::EmailSetAlreadyPath() { return ServiceConfig::Instance()->emilAlreadyPostName; }
string NoticeModule::NoticePostName() { return ServiceConfig::Instance()->noticePostName; }

// The content is a string that itself holds JSON, so it takes a parse of its own after the reply
// has been read. The parse runs again at each call.
Ref<EMailContentData> EmailData::GetContentData() const { return JsonUtil::FromJson<Ref<EMailContentData>>(content); }
Ref<NoticeContentData> NoticeRecordData::GetContentData() const { return JsonUtil::FromJson<Ref<NoticeContentData>>(content); }

// ---- tracking

static constexpr const char* ClientTagKey = "WendleGame_ClientTag";
string TrackingJsonRequest::ClientTag() { return Preferences::Get(ClientTagKey); }
void TrackingJsonRequest::ClientTag(const string& value) {
    Preferences::Set(ClientTagKey, value);
    Preferences::Flush();
}
void TrackingJsonRequest::OnSetHeader(Dictionary<string, string>& headers) {
    // While no tag is known the header is left out, not sent empty.
    if (const string tag = ClientTag(); !tag.empty()) headers["Client-Tag"] = tag;
}

// Without a name the result is an empty optional and an error in the log; PostStatistics still
// sends its event.
optional<string> TrackingPointModule::GetProjectName() const {
    if (!projectName.empty()) return projectName;
    LogError("项目名称没有设置");
    return {};
}
void TrackingPointModule::PostStatistics(
    const string& channelName, const optional<string>& project, const Success<TrackingPointResponse>& success, const Fail& fail) {
    auto data = New<TrackingPointData>();
    data->eventId = TrackingConfig::CHANNEL_STATISTICS;
    // The two project names may differ: PostChannel passes commonProjectName for the form, while
    // eventParams takes the module's own projectName. PostXXX puts the same name in both.
    data->projectName = project;
    data->eventParams = New<EventParam>();
    data->eventParams->channelName = channelName;
    data->eventParams->projectName = GetProjectName();
    PostTracking(method, data, success, fail);
}
void TrackingPointModule::PostTracking(
    const string& method, Ref<BasePostForm> data, const Success<TrackingPointResponse>& success, const Fail& fail) {
    // The form becomes text here, so later changes to data don't reach the request. The request
    // type matters: its OnSetHeader is what adds the tag.
    PostData(RequestManager::ServerUrl(), method, Ref<BaseRequest>(New<TrackingJsonRequest>(ToJson(data))), success, fail);
}
void TrackingPointModule::PostEvent(
    Ref<TrackingPointData> data, const Success<TrackingPointResponse>& success, const Fail& fail) {
    PostTracking(method, data,
        {this,
            [success](const Ref<TrackingPointResponse>& reply) {
        Log("baseResponse:{0}", reply->message);
        // The first tag stays. With "a1" stored, a reply that brings "b2" changes nothing. A reply
        // without data or with an empty tag is passed over.
        if (TrackingJsonRequest::ClientTag().empty() && reply->data && !reply->data->clientTag.empty())
            TrackingJsonRequest::ClientTag(reply->data->clientTag);
        // Called after the tag is stored, so an event posted from within success already carries
        // it.
        success(reply);
    }},
        {this, [fail](const Ref<FailResponse>& failure) {
        Log("failHandle:{0}", failure->message);
        fail(failure);
    }});
}

}    // namespace WendleGameService
