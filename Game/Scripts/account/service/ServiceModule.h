#pragma once
#include "account/service/RequestManager.h"

namespace WendleGameService {

/// Called with the reply, or with what went wrong. Either may be left out.
template <class T> using Success = Action<Ref<T>>;
using Fail = Action<Ref<FailResponse>>;

/// The base of the account service's modules: each call is one of them asking for something.
struct BaseModule : Object {
    virtual void OnInit() {}
    void Created() override { OnInit(); }

    static string ToJson(const Ref<Object>& data) { return JsonUtils::ToJson(data); }
    template <class T> static T FromJson(const string& json) { return JsonUtils::FromJson<T>(json); }

    template <class T> static void PostData(
        const string& method, const Ref<BasePostForm>& data, const Success<T>& success = {}, const Fail& fail = {}) {
        RequestManager::JsonPostWithCfgUrl<T>(method, ToJson(data), success, fail);
    }
    template <class T> static void PostData(
        const string& method, const Ref<BaseRequest>& request, const Success<T>& success = {}, const Fail& fail = {}) {
        RequestManager::PostWithCfgUrl<T>(method, request, success, fail);
    }
    template <class T> static void PostData(const string& url, const string& method, const Ref<BasePostForm>& data,
        const Success<T>& success = {}, const Fail& fail = {}) {
        RequestManager::JsonPost<T>(url, method, ToJson(data), success, fail);
    }
    template <class T> static void PostData(const string& url, const string& method, const Ref<BaseRequest>& request,
        const Success<T>& success = {}, const Fail& fail = {}) {
        RequestManager::Post<T>(url, method, request, success, fail);
    }
};

/// Every server's certificate is checked by the network layer itself, and nothing can switch that off.
struct SSLVertification : Object {};

}    // namespace WendleGameService
