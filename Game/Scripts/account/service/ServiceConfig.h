#pragma once
#include "resources/Resources.h"

namespace WendleGameService {

struct ServiceURL {
    string name, url;
};

/// Where the account service is, and how it is asked: ServiceConfig.asset.
struct ServiceConfig : SettingsAsset {
    static Ref<ServiceConfig> Instance();    // none when there is no such asset

    string url;    // empty: those that this user has started on his own computer
    string projectName = "wendle";
    string responseCode_Success = "200";
    List<string> ignoreTokenMethods;    // asked without the token
    bool showLog = false;               // writes down every exchange
    string codePostName = "sendSms";
    string emilPostName = "getEmail";
    string emilAlreadyPostName = "postEmailAlready";
    string noticePostName = "getZirnNotice";

    bool testModeInEditor = true;    // carried by the asset, not read
    string testUrl, privateKey, publicKey;
    List<ServiceURL> urls;
};

/// What players may type: ServiceFormatConfig.asset.
struct ServiceFormatConfig : SettingsAsset {
    static Ref<ServiceFormatConfig> Instance();
    /// Whether the pattern is found; one that must fit the whole text has anchors.
    static bool IsMatch(const string& text, const string& pattern);

    bool CheckMatchForPhone(const string& text) const { return IsMatch(text, phoneRegex); }
    bool CheckMatchForCaptcha(const string& text) const { return IsMatch(text, captchaRegex); }
    bool CheckMatchForMail(const string& text) const { return IsMatch(text, mailRegex); }
    bool CheckMatchForIdCard(const string& text) const { return IsMatch(text, idCardRegex); }
    bool CheckMatchForPostal(const string& text) const { return IsMatch(text, postalRegex); }
    bool CheckMatchForAccount(const string& text) const { return IsMatch(text, accountRegex); }
    bool CheckMatchForPassWord(const string& text) const { return IsMatch(text, passwordRegex); }

    string phoneRegex = R"(^1(3[0-9]|4[01456879]|5[0-35-9]|6[2567]|7[0-8]|8[0-9]|9[0-35-9])\d{8}$)";
    string captchaRegex = R"(\d{6})";
    string mailRegex = R"(^\w+([-+.]\w+)*@\w+([-.]\w+)*\.\w+([-.]\w+)*$)";
    string idCardRegex = R"((^\d{15}$)|(^\d{18}$)|(^\d{17}(\d|X|x)$))";
    string postalRegex = R"(^[0-9]\d{5}$)";
    string accountRegex = R"(^[a-zA-Z0-9_]{5,15}$)";
    string passwordRegex = R"(^[a-zA-Z0-9_]{8,15}$)";
};

/// The services of this run, and the keys that they made when they first started.
struct ServicePlace {
    static ServicePlace Here();
    string url;    // empty: none
    string appId, appKey, masterKey;
};

}    // namespace WendleGameService
