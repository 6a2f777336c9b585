/*
 * Posts forms to the services in two matters: having a code sent, and looking through a text for
 * rude words. The overloads that take plain text wrap it in a form and hand it to the overload
 * that takes the form, which passes it to PostData with a path and both callbacks. Neither module
 * declares fields of its own, so a caller learns the outcome through success or fail.
 */
#pragma once
#include "account/service/ServiceModule.h"

namespace WendleGameService {

struct SendSms_Phone_PostForm : BasePostForm {
    explicit SendSms_Phone_PostForm(string phone = {}) : phone(std::move(phone)) {}
    string phone;
};
struct SendSms_Account_PostForm : BasePostForm {
    explicit SendSms_Account_PostForm(string account = {}) : account(std::move(account)) {}
    string account;
};
struct SendSmsSuccessResponse : SuccessResponse {
    string data;    // the code itself, where the service can send no messages
};

/// Has a code sent to a phone.
struct CaptchaModule : BaseModule {
    static string CodePath();
    void SendSmsByPhone(const string& phone, const Success<SendSmsSuccessResponse>& success = {}, const Fail& fail = {}) {
        SendSmsByPhone(New<SendSms_Phone_PostForm>(phone), success, fail);
    }
    // Phone and account requests share CodePath; what tells them apart is the form, with its field
    // phone here and account in the other pair. Renaming a field therefore touches the request and
    // not just this code.
    void SendSmsByPhone(
        Ref<SendSms_Phone_PostForm> data, const Success<SendSmsSuccessResponse>& success = {}, const Fail& fail = {}) {
        PostData(CodePath(), data, success, fail);
    }
    void SendSmsByAccount(const string& account, const Success<SendSmsSuccessResponse>& success = {}, const Fail& fail = {}) {
        SendSmsByAccount(New<SendSms_Account_PostForm>(account), success, fail);
    }
    void SendSmsByAccount(
        Ref<SendSms_Account_PostForm> data, const Success<SendSmsSuccessResponse>& success = {}, const Fail& fail = {}) {
        PostData(CodePath(), data, success, fail);
    }
};

struct SensitiveWordPostForm : BasePostForm {
    explicit SensitiveWordPostForm(string content = {}) : content(std::move(content)) {}
    string content;
};
struct CheckSensitiveResponseData : Object {
    bool isDirty = false;
};
struct CheckSensitiveResponse : BaseResponse {
    // Null until a reply fills it, so a callback has to look before it reads isDirty.
    Ref<CheckSensitiveResponseData> data;
};
struct ReplaceSensitiveResponseData : Object {
    bool isDirty = false;
    string content;    // with stars for what nobody wants to read
};
struct ReplaceSensitiveResponse : BaseResponse {
    Ref<ReplaceSensitiveResponseData> data;
};

/// Looks for rude words.
struct SensitiveModule : BaseModule {
    void CheckSensitiveWords(
        Ref<SensitiveWordPostForm> data, const Success<CheckSensitiveResponse>& success = {}, const Fail& fail = {}) {
        PostData("checkSensitiveWords", data, success, fail);
    }
    void ReplaceSensitiveWords(
        Ref<SensitiveWordPostForm> data, const Success<ReplaceSensitiveResponse>& success = {}, const Fail& fail = {}) {
        PostData("replaceSensitiveWords", data, success, fail);
    }
};

}    // namespace WendleGameService
