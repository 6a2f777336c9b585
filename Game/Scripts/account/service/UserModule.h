#pragma once
#include "account/service/ServiceModule.h"

namespace WendleGameService {

// ---- what is sent

struct TokenForm : BasePostForm {
    explicit TokenForm(string token = {}) : token(std::move(token)) {}
    string token;
};
struct AccountPasswordForm : BasePostForm {
    AccountPasswordForm() = default;
    AccountPasswordForm(string account, string password, int operateType)
        : operateType(operateType), account(std::move(account)), password(std::move(password)) {}
    int operateType = 0;    // 0 by account, 1 by phone
    string account, password;
};
/// Registration by a name of one's own.
struct AccountPasswordRegisterForm : AccountPasswordForm {
    AccountPasswordRegisterForm() = default;
    AccountPasswordRegisterForm(
        string account, string password, string nickName, optional<string> phone = {}, optional<string> captcha = {})
        : AccountPasswordForm(std::move(account), std::move(password), 0), nickName(std::move(nickName)), phone(std::move(phone)),
          captcha(std::move(captcha)) {}
    string nickName;
    optional<string> phone, captcha;
};
/// Registration by phone: its number is the account.
struct PhoneCaptchaRegisterForm : AccountPasswordForm {
    PhoneCaptchaRegisterForm() = default;
    PhoneCaptchaRegisterForm(string phone, string captcha, string password)
        : AccountPasswordForm(phone, std::move(password), 1), captcha(std::move(captcha)), phone(phone) {}
    string captcha, phone;
};
struct PhoneCaptchaForm : BasePostForm {
    PhoneCaptchaForm() = default;
    PhoneCaptchaForm(string phone, string captcha) : captcha(std::move(captcha)), phone(std::move(phone)) {}
    string captcha, phone;
};
struct PhoneForm : BasePostForm {
    explicit PhoneForm(string phone = {}) : phone(std::move(phone)) {}
    string phone;
};
struct ModifyUserInfoPostForm : BasePostForm {
    explicit ModifyUserInfoPostForm(string nickName = {}) : nickName(std::move(nickName)) {}
    string nickName;
};
struct ModifyUserPostForm : BasePostForm {
    ModifyUserPostForm() = default;
    ModifyUserPostForm(string captcha, string password, string phone)
        : captcha(std::move(captcha)), password(std::move(password)), phone(std::move(phone)) {}
    string captcha, password, phone;
};

/// The sign-in of another platform, as its own program hands it over.
struct PlatformData : Object {
    optional<string> kid, macKey, tokenType, macAlgorithm, clientId, c, a, v, accessToken, appId, uid;
};
struct AppThirdAuth : Object {
    string platform;
    Ref<PlatformData> data;
};
struct AccountAppThirdAuthForm : BasePostForm {
    explicit AccountAppThirdAuthForm(Ref<AppThirdAuth> appThirdAuth = nullptr) : appThirdAuth(std::move(appThirdAuth)) {}
    Ref<AppThirdAuth> appThirdAuth;
};
struct AccountBindingForm : AccountAppThirdAuthForm {
    AccountBindingForm() = default;
    AccountBindingForm(string phone, string captcha, Ref<AppThirdAuth> appThirdAuth)
        : AccountAppThirdAuthForm(std::move(appThirdAuth)), phone(std::move(phone)), captcha(std::move(captcha)) {}
    string phone, captcha;
};

// ---- what comes back

struct UserInfoData : Object {
    string nickName, userId, platformId;
    optional<string> identity;    // JSON, once the player's real name is known: {"Anti_BirthDay":"1990-01-01"}
};
struct LoginSuccessResponseData : Object {
    string token;
    Ref<UserInfoData> data;
};
struct LoginSuccessResponse : SuccessResponse {
    Ref<LoginSuccessResponseData> data;
};
struct UserData : Object {
    string birthday, createTime, platformId, userId, account, platform, token, identity;
    bool adult = false;
};
struct ThirdLoginResponseData : Object {
    Ref<UserData> data;
    bool bindStatus = false;    // an account belongs to it
    string token;
};
struct ThirdLoginSuccessResponse : SuccessResponse {
    Ref<ThirdLoginResponseData> data;
};
struct AccountInfoData : Object {
    string account, phone;
    bool phoneBindStatus = false;
};
struct AccountInfoResponse : SuccessResponse {
    Ref<AccountInfoData> data;
};

/// The player's account with the service: signing up, in and out.
struct UserModule : BaseModule {
    static constexpr const char *REGISTER_PATH = "register", *USER_REGISTER_PATH = "userRegister", *SEND_SMS_PATH = "sendSms",
                                *GET_USER_INFO_BY_TOKEN_PATH = "getUserInfoByToken", *PLAYER_LOGIN_PATH = "playerLogin",
                                *MODIFY_USER_INFO_PATH = "modifyUserInfo", *MODIFY_USER_PATH = "ModifyUser",
                                *THIRD_PART_LOGIN = "thirdPartLogin", *CHANGE_THIRD_ACCOUNT_BINDING = "changeThirdAccountBinding",
                                *BIND_THIRD_ACCOUNT = "bindThirdAccount", *LOGIN_BY_PHONE = "loginByPhone",
                                *GET_ACCOUNT_INFO_PATH = "user/getAccountInfo", *UPDATE_PHONE_PATH = "updatePhone",
                                *LOGOUT_PATH = "logout", *TOKEN_KEY = "WendleGame_Token";

    /// Kept in the protected store from one run to the next; without such a store for this run.
    const string& Token();
    void Token(const string& value);

    void SetUserData(Ref<UserInfoData> userInfoData) { CurrentUserInfo = userInfoData; }
    string UserId() const { return CurrentUserInfo ? CurrentUserInfo->userId : string(); }
    string NickName() const { return CurrentUserInfo ? CurrentUserInfo->nickName : string(); }
    string PlatformId() const { return CurrentUserInfo ? CurrentUserInfo->platformId : string(); }
    bool IsUserRegistration() const { return CurrentUserInfo && CurrentUserInfo->identity; }
    string BirthDay() const;    // "1990-01-01"; empty when it is not known
    bool IsLoginOnline() const { return _isLoginOnline; }
    void IsLoginOnline(bool value);

    void Login(
        const string& account, const string& password, const Success<LoginSuccessResponse>& success = {}, const Fail& fail = {});
    void Login(Ref<AccountPasswordForm> data, const Success<LoginSuccessResponse>& success = {}, const Fail& fail = {});
    void PhoneCaptchaLogin(
        const string& phone, const string& captcha, const Success<LoginSuccessResponse>& success = {}, const Fail& fail = {});
    void Login(Ref<PhoneCaptchaForm> data, const Success<LoginSuccessResponse>& success = {}, const Fail& fail = {});
    /// A refused token is forgotten. One that got no answer stays: the next try may go well.
    void LoginWithToken(const string& token, const Success<LoginSuccessResponse>& success = {}, const Fail& fail = {});
    void Logout();
    void EndToken();    // for the services, too: who has it can't use it any more

    void Register(Ref<AccountPasswordRegisterForm> data, const Success<SuccessResponse>& success = {}, const Fail& fail = {}) {
        PostData(REGISTER_PATH, data, success, fail);
    }
    void Register(Ref<PhoneCaptchaRegisterForm> data, const Success<SuccessResponse>& success = {}, const Fail& fail = {}) {
        PostData(USER_REGISTER_PATH, data, success, fail);
    }
    void SendSms(Ref<PhoneForm> data, const Success<SuccessResponse>& success = {}, const Fail& fail = {}) {
        PostData(SEND_SMS_PATH, data, success, fail);
    }
    void ThriderLogin(
        Ref<AccountAppThirdAuthForm> data, const Success<ThirdLoginSuccessResponse>& success = {}, const Fail& fail = {}) {
        PostData(THIRD_PART_LOGIN, data, success, fail);
    }
    void ThriderBindingAccount(
        Ref<AccountBindingForm> data, const Success<ThirdLoginSuccessResponse>& success = {}, const Fail& fail = {}) {
        PostData(BIND_THIRD_ACCOUNT, data, success, fail);
    }
    void ChangeThirdAccountBindingLogin(
        Ref<AccountAppThirdAuthForm> data, const Success<ThirdLoginSuccessResponse>& success = {}, const Fail& fail = {}) {
        PostData(CHANGE_THIRD_ACCOUNT_BINDING, data, success, fail);
    }
    void ModifyUserInfo(Ref<ModifyUserInfoPostForm> data, const Success<SuccessResponse>& success = {}, const Fail& fail = {}) {
        PostData(MODIFY_USER_INFO_PATH, data, success, fail);
    }
    void ModifyUser(Ref<ModifyUserPostForm> data, const Success<SuccessResponse>& success = {}, const Fail& fail = {}) {
        PostData(MODIFY_USER_PATH, data, success, fail);
    }
    void UpdatePhone(
        const string& phone, const string& captcha, const Success<SuccessResponse>& success = {}, const Fail& fail = {});
    void GetAccountInfo(const Success<AccountInfoResponse>& success = {}, const Fail& fail = {});
    Task<string> AskBirthDay();    // as the services have it now; without an answer as it was

    /// What the sign-in window fills in next time, and what signs in at the next start.
    void SaveAccountAndPassWord(const string& account, const string& password);
    void ClearAccountAndPassWord() { SaveAccountAndPassWord({}, {}); }
    void LoginSuccess(const Ref<LoginSuccessResponse>& response, const Success<LoginSuccessResponse>& success);
    /// Of a flat object whose values hold no "," and no ":".
    static Dictionary<string, string> JsonToDictionary(const string& json);
    /// The service says that this sign-in has ended: expired, or signed in elsewhere.
    static bool IsRefused(const string& code) { return code == "720" || code == "450"; }

    Ref<UserInfoData> CurrentUserInfo;    // none: nobody is signed in
    Action<> OnLoginSuccess, OnLoginOut;
private:
    void SignIn(
        const char* method, const Ref<BasePostForm>& data, const Success<LoginSuccessResponse>& success, const Fail& fail);
    Success<LoginSuccessResponse> Completing(const Success<LoginSuccessResponse>& success, const Fail& fail);
    /// What an answer may still do: nothing, once another try to sign in has begun, or the player has signed out.
    template <class T> Action<Ref<T>> OfThisTry(const Action<Ref<T>>& answer) {
        return {this, [this, answer, asked = tries](const Ref<T>& reply) {
            if (asked == tries) answer(reply);
        }};
    }
    int tries = 0;
    optional<string> token;    // as the store has it
    bool _isLoginOnline = false;
};

}    // namespace WendleGameService
