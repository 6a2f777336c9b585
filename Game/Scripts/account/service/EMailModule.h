/*
 * Fetches mails and notices from the services a page at a time, and posts the id of a single mail
 * to a path of its own. A request travels as a form with pageIndex and pageSize through PostData.
 * The answer comes back as a response whose data is a page: the counters of PageData together with
 * the records. The overloads with plain arguments merely build the form and call the other
 * overload.
 */
#pragma once
#include "account/service/ServiceModule.h"

namespace WendleGameService {

/// One page of a list of the service.
struct PageData : Object {
    int total = 0, size = 0, current = 0, pages = 0;
    bool optimizeCountSql = false, searchCount = false;
    string countId, maxLimit;
};

struct EMailItemData : Object {
    string itemId;
    int count = 0;
};
struct EMailContentData : Object {
    string author, content;
    List<Ref<EMailItemData>> itemData;
};
/// One mail.
struct EmailData : Object {
    Ref<EMailContentData> GetContentData() const;
    string id, creatorId, title, content;
    int email_show = 0, email_cond = 0;
    double create_time = 0;
    bool ifRead = false;
};
/// A page of them.
struct EMailData : PageData {
    // The records sit beside the inherited counters in one object, so a callback reads
    // data->records and data->total from the same place. An empty list may just mean that this
    // page has none, whatever total says.
    List<Ref<EmailData>> records;
};
struct GetEMailSuccessResponse : SuccessResponse {
    Ref<EMailData> data;
};
struct EmailPostForm : BasePostForm {
    EmailPostForm() = default;
    EmailPostForm(int pageIndex, int pageSize) : pageIndex(pageIndex), pageSize(pageSize) {}
    int pageIndex = 0, pageSize = 0;
};
struct SetEmailAlreadyPostForm : BasePostForm {
    explicit SetEmailAlreadyPostForm(string emailId = {}) : emailId(std::move(emailId)) {}
    string emailId;
};

/// The service's own mail. The island's lies in rows.
struct EMailModule : BaseModule {
    static string EmailPath();
    static string EmailSetAlreadyPath();
    void GetEmail(int pageIndex, int pageSize, const Success<GetEMailSuccessResponse>& success = {}, const Fail& fail = {}) {
        GetEmail(New<EmailPostForm>(pageIndex, pageSize), success, fail);
    }
    void GetEmail(Ref<EmailPostForm> data, const Success<GetEMailSuccessResponse>& success = {}, const Fail& fail = {}) {
        PostData(EmailPath(), data, success, fail);
    }
    void SetEmailAlready(const string& emailId, const Success<SuccessResponse>& success = {}, const Fail& fail = {}) {
        SetEmailAlready(New<SetEmailAlreadyPostForm>(emailId), success, fail);
    }
    void SetEmailAlready(Ref<SetEmailAlreadyPostForm> data, const Success<SuccessResponse>& success = {}, const Fail& fail = {}) {
        PostData(EmailSetAlreadyPath(), data, success, fail);
    }
};

struct NoticeContentData : Object {
    string bannerPath, content;
};
struct NoticeRecordData : Object {
    Ref<NoticeContentData> GetContentData() const;
    string id, creatorId, title, content;
    int noticeShow = 0;
    double createTime = 0;
};
struct NoticeData : PageData {
    List<Ref<NoticeRecordData>> records;
};
struct NoticeSuccessResponse : SuccessResponse {
    Ref<NoticeData> data;
};
struct NoticePostForm : BasePostForm {
    NoticePostForm() = default;
    // Naming a page also sets noticeShow: NoticePostForm(2, 10) gives noticeShow 1, pageIndex 2
    // and pageSize 10, while the default constructor leaves all three at 0. Whoever fills a
    // default form by hand has to set noticeShow as well.
    NoticePostForm(int pageIndex, int pageSize) : noticeShow(1), pageIndex(pageIndex), pageSize(pageSize) {}
    // Both constructors leave it unset, which is not the same as an empty id.
    optional<string> id;
    int noticeShow = 0, pageIndex = 0, pageSize = 0;
};

/// The service's own notices.
struct NoticeModule : BaseModule {
    static string NoticePostName();
    // Differs from GetNotice in building the form itself, and so it asks with noticeShow 1.
    void GetZirnNotice(int pageIndex, int pageSize, const Success<NoticeSuccessResponse>& success = {}, const Fail& fail = {}) {
        GetNotice(New<NoticePostForm>(pageIndex, pageSize), success, fail);
    }
    void GetNotice(Ref<NoticePostForm> data, const Success<NoticeSuccessResponse>& success = {}, const Fail& fail = {}) {
        PostData(NoticePostName(), data, success, fail);
    }
};

}    // namespace WendleGameService
