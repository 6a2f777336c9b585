/*
 * Signs the player in and out and keeps the token and CurrentUserInfo in step with that. Login by
 * password or phone goes through SignIn, and LoginWithToken posts a token it is given; both wrap
 * their answers in Completing and OfThisTry and end in LoginSuccess. The counter tries ties an
 * answer to its attempt: a new attempt or Logout raises it, and older answers are dropped. Asker
 * uses the token in a similar way, to tell whether the player who began something is still the one
 * signed in.
 */
#include "account/service/UserModule.h"
#include "account/login/AccountSystemSaveSystem.h"
#include "account/service/Asker.h"
#include "core/GivenUp.h"
#include "frame/Visitor.h"
#include "resources/Credentials.h"
#include "resources/Preferences.h"

DESCRIBE(WendleGameService::TokenForm, WendleGameService::BasePostForm, token);
DESCRIBE(WendleGameService::AccountPasswordForm, WendleGameService::BasePostForm, operateType, account, password);
DESCRIBE(WendleGameService::AccountPasswordRegisterForm, WendleGameService::AccountPasswordForm, nickName, phone, captcha);
DESCRIBE(WendleGameService::PhoneCaptchaRegisterForm, WendleGameService::AccountPasswordForm, captcha, phone);
DESCRIBE(WendleGameService::PhoneCaptchaForm, WendleGameService::BasePostForm, captcha, phone);
DESCRIBE(WendleGameService::PhoneForm, WendleGameService::BasePostForm, phone);
DESCRIBE(WendleGameService::ModifyUserInfoPostForm, WendleGameService::BasePostForm, nickName);
DESCRIBE(WendleGameService::ModifyUserPostForm, WendleGameService::BasePostForm, captcha, password, phone);
DESCRIBE(
    WendleGameService::PlatformData, Object, kid, macKey, tokenType, macAlgorithm, clientId, c, a, v, accessToken, appId, uid);
DESCRIBE(WendleGameService::AppThirdAuth, Object, platform, data);
DESCRIBE(WendleGameService::AccountAppThirdAuthForm, WendleGameService::BasePostForm, appThirdAuth);
DESCRIBE(WendleGameService::AccountBindingForm, WendleGameService::AccountAppThirdAuthForm, phone, captcha);
DESCRIBE(WendleGameService::UserInfoData, Object, nickName, userId, platformId, identity);
DESCRIBE(WendleGameService::LoginSuccessResponseData, Object, token, data);
DESCRIBE(WendleGameService::LoginSuccessResponse, WendleGameService::SuccessResponse, data);
DESCRIBE(
    WendleGameService::UserData, Object, birthday, createTime, platformId, userId, account, platform, token, identity, adult);
DESCRIBE(WendleGameService::ThirdLoginResponseData, Object, data, bindStatus, token);
DESCRIBE(WendleGameService::ThirdLoginSuccessResponse, WendleGameService::SuccessResponse, data);
DESCRIBE(WendleGameService::AccountInfoData, Object, account, phone, phoneBindStatus);
DESCRIBE(WendleGameService::AccountInfoResponse, WendleGameService::SuccessResponse, data);

namespace WendleGameService {

SUPPLY(UserModule);

const string& UserModule::Token() {
    // An optional without a value means the store has not been read yet; an empty string means
    // that there is no token. The store is therefore read once, at first use.
    if (!token) token = Credentials::Read(TOKEN_KEY);
    return *token;
}
void UserModule::Token(const string& value) {
    // An optional without a value equals no string, so the first write reaches the store even when
    // value is empty and nothing was read before.
    if (token == value) return;
    token = value;
    Credentials::Store(TOKEN_KEY, value, true);
    // Removes a token kept under the same key in the plain Preferences, so that the one in
    // Credentials is the only copy.
    Preferences::Delete(TOKEN_KEY);
}

Asker::Asker() : token(Visitor::user->Token()) {}
// Work begun while nobody was signed in stays valid after a sign-in. Work begun with "T1" ends as
// soon as the token is "" or "T2", and SignIn already empties it before it posts.
bool Asker::IsHere() const { return token.empty() || token == Visitor::user->Token(); }
void Asker::MustBeHere() const {
    if (!IsHere()) throw GivenUp();
}

string UserModule::BirthDay() const {
    // IsUserRegistration checks both CurrentUserInfo and identity, so the dereference is reached
    // only when both are there.
    return IsUserRegistration() ? JsonToDictionary(*CurrentUserInfo->identity).Get("Anti_BirthDay") : string();
}
void UserModule::IsLoginOnline(bool value) {
    _isLoginOnline = value;
    Log("登录状态改变：{0}", value ? "<color=#00ff00>在线</color>" : "<color=#ff0000>离线</color>");
}

// ---- signing in

void UserModule::Login(
    const string& account, const string& password, const Success<LoginSuccessResponse>& success, const Fail& fail) {
    Login(New<AccountPasswordForm>(account, password, 0), success, fail);
}
void UserModule::Login(Ref<AccountPasswordForm> data, const Success<LoginSuccessResponse>& success, const Fail& fail) {
    SignIn(PLAYER_LOGIN_PATH, data, success, fail);
}
void UserModule::PhoneCaptchaLogin(
    const string& phone, const string& captcha, const Success<LoginSuccessResponse>& success, const Fail& fail) {
    Login(New<PhoneCaptchaForm>(phone, captcha), success, fail);
}
void UserModule::Login(Ref<PhoneCaptchaForm> data, const Success<LoginSuccessResponse>& success, const Fail& fail) {
    SignIn(LOGIN_BY_PHONE, data, success, fail);
}

void UserModule::SignIn(
    const char* method, const Ref<BasePostForm>& data, const Success<LoginSuccessResponse>& success, const Fail& fail) {
    // The old token goes before the request is made, so an attempt that fails leaves the player
    // without one. LoginWithToken, in contrast, leaves the stored token alone.
    Token("");
    // Must come before OfThisTry, which copies the counter. If it goes from 4 to 5, both handlers
    // remember 5; a Logout makes it 6, and then neither success nor fail is called.
    ++tries;
    PostData(method, data, OfThisTry(Completing(success, fail)), OfThisTry(fail));
}
void UserModule::LoginWithToken(const string& token, const Success<LoginSuccessResponse>& success, const Fail& fail) {
    ++tries;
    PostData(GET_USER_INFO_BY_TOKEN_PATH, New<TokenForm>(token), OfThisTry(Completing(success, fail)),
        OfThisTry(Fail{this, [this, fail](const Ref<FailResponse>& failure) {
        // Logout comes first, so OnLoginOut is heard before fail. It raises tries, but this
        // handler has already passed the check in OfThisTry, so fail still runs. An outdated
        // refusal concerns a token no longer in use and must not end the present sign-in.
        if (IsRefused(failure->code) && !failure->isOutdated) Logout();
        fail(failure);
    }}));
}

/// An answer without an account is none.
Success<LoginSuccessResponse> UserModule::Completing(const Success<LoginSuccessResponse>& success, const Fail& fail) {
    // The token, the user data and their container must all be there, since LoginSuccess uses them
    // unchecked. Otherwise the caller's own fail is called, past the refusal check of
    // LoginWithToken, so an incomplete answer signs nobody out.
    return {this, [this, success, fail](const Ref<LoginSuccessResponse>& response) {
        if (response->data && response->data->data && !response->data->token.empty()) return LoginSuccess(response, success);
        auto failure = New<FailResponse>();
        failure->message = "服务器的回答不完整，请稍后再试一次。";
        fail(failure);
    }};
}
void UserModule::LoginSuccess(const Ref<LoginSuccessResponse>& response, const Success<LoginSuccessResponse>& success) {
    Token(response->data->token);
    CurrentUserInfo = response->data->data;
    // Token and CurrentUserInfo are set by now, but IsLoginOnline may still be false while success
    // runs. The guard keeps an exception in success from skipping the steps below; listeners of
    // OnLoginSuccess then find the player online.
    Guard([&] { success(response); });
    Log("登录成功：");
    IsLoginOnline(true);
    OnLoginSuccess.CallGuarded();
}
void UserModule::EndToken() {
    // Tells the service only and changes nothing here. It has to come before Logout, which empties
    // the token and would turn this into a call without effect.
    if (!Token().empty()) PostData<SuccessResponse>(LOGOUT_PATH, Ref<BaseRequest>(New<JsonRequest>("{}")));
}
void UserModule::Logout() {
    // Drops the answers of sign-ins still under way, which could otherwise sign the player in
    // again. The state is cleared before OnLoginOut, so its listeners find nobody signed in.
    ++tries;
    CurrentUserInfo = nullptr;
    Token("");
    IsLoginOnline(false);
    OnLoginOut.CallGuarded();
}

// ---- the account itself

void UserModule::UpdatePhone(
    const string& phone, const string& captcha, const Success<SuccessResponse>& success, const Fail& fail) {
    // The values travel in the address, so they are escaped: a "&" in the captcha would otherwise
    // begin another parameter.
    PostData(Format("{0}?captcha={1}&phone={2}", UPDATE_PHONE_PATH, Web::Escape(captcha), Web::Escape(phone)),
        Ref<BaseRequest>(New<JsonRequest>()), success, fail);
}
void UserModule::GetAccountInfo(const Success<AccountInfoResponse>& success, const Fail& fail) {
    RequestManager::Get(RequestManager::CombineUrl(RequestManager::ServerUrl(), "wendle/"), GET_ACCOUNT_INFO_PATH,
        New<JsonRequest>(), success, fail);
}

Task<string> UserModule::AskBirthDay() {
    const string asked = Token();
    // Shared with the handlers, so it lives as long as either side needs it. No value means still
    // waiting; a null inside means that the answer brought no user data or the call failed.
    auto answer = std::make_shared<optional<Ref<UserInfoData>>>();
    PostData<LoginSuccessResponse>(GET_USER_INFO_BY_TOKEN_PATH, New<TokenForm>(asked),
        {this, [answer](const Ref<LoginSuccessResponse>& reply) { *answer = reply->data ? reply->data->data : nullptr; }},
        {this, [answer](const Ref<FailResponse>&) { *answer = nullptr; }});
    co_await Until([answer] { return answer->has_value(); });
    // The player may have changed during the wait, so the answer is taken only if the token is
    // still the one asked with. Otherwise BirthDay reads what CurrentUserInfo holds now. The
    // counter tries is untouched, so asking cancels no sign-in.
    if (**answer && Token() == asked) CurrentUserInfo = **answer;
    co_return BirthDay();
}

void UserModule::SaveAccountAndPassWord(const string& account, const string& password) {
    AccountSystemSaveSystem::SetString(AccountSystemKey::AccountSystem_account, account);
    AccountSystemSaveSystem::SetString(AccountSystemKey::AccountSystem_password, password);
    AccountSystemSaveSystem::Save();    // at once: a name without its password is no use
}

Dictionary<string, string> UserModule::JsonToDictionary(const string& json) {
    string_view rest = json;
    while (rest.starts_with('{')) rest.remove_prefix(1);
    while (rest.ends_with('}')) rest.remove_suffix(1);
    // {"Anti_BirthDay":"1990-01-01"} loses its braces, gives one piece at "," and two parts at
    // ":", and ends as Anti_BirthDay with 1990-01-01. A piece without ":" is skipped, and a
    // repeated key keeps its last value.
    Dictionary<string, string> result;
    for (auto& piece : Split(rest, ",")) {
        const auto parts = Split(piece, ":");
        if (parts.size() > 1) result[Trim(Replace(parts[0], "\"", ""))] = Trim(Replace(parts[1], "\"", ""));
    }
    return result;
}

}    // namespace WendleGameService
