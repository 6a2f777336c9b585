/*
 * Tests signing up, in and out against services that the fixture starts itself, and also the
 * password store, the format checks and the wording of refusals. Heard turns callbacks into a list
 * of words such as "good", "bad", "online" and "out", so a test can compare both what happened and
 * in which order. The Account fixture adds the module's own events to that list and offers the
 * usual steps as helpers. Faults such as a hanging or garbled answer are ordered from the services
 * beforehand.
 */
#include "account/service/UserModule.h"
#include "Tests/HeardLog.h"
#include "Tests/OwnServices.h"
#include "account/login/AccountSystemSaveSystem.h"
#include "account/service/CaptchaModule.h"
#include "account/service/NetDataModule.h"
#include "account/service/ServiceConfig.h"
#include "frame/Visitor.h"
#include "localization/LocalizationManager.h"
#include "resources/Credentials.h"
#include "resources/Preferences.h"
#include <regex>

using namespace WendleGameService;

namespace {
constexpr const char *Name = "russet01", *Password = "acorn_2026", *Phone = "13800138000";

/// What a call has led to; each entry once it is here.
struct Heard {
    bool IsDone() const { return !steps.IsEmpty(); }
    // The handler keeps references to this object and to reply, so both must outlive the answer.
    template <class T> Success<T> Good(Ref<T>& reply) {
        return {nullptr, [this, &reply](const Ref<T>& given) {
            reply = given;
            steps.Add("good");
        }};
    }
    template <class T> Success<T> Good() {
        return {nullptr, [this](const Ref<T>&) { steps.Add("good"); }};
    }
    Fail Bad() {
        return {nullptr, [this](const Ref<FailResponse>& given) {
            failure = given;
            steps.Add("bad");
        }};
    }
    List<string> Take() {
        // Waits for the first step, then takes whatever is there and leaves the list empty for the
        // next call. The "good" and "online" of one sign-in come from the same LoginSuccess call,
        // so they are taken together.
        OwnServices::WaitUntil([this] { return IsDone(); });
        return std::exchange(steps, {});
    }
    List<string> steps;
    Ref<FailResponse> failure;
};

struct Account : testing::Test {
    Account() {
        // "too early" would show that OnLoginSuccess was called before the module had set itself
        // online.
        user->OnLoginSuccess += {nullptr, [this] { heard.steps.Add(user->IsLoginOnline() ? "online" : "too early"); }};
        user->OnLoginOut += {nullptr, [this] { heard.steps.Add("out"); }};
    }
    string AskCode() {
        Ref<SendSmsSuccessResponse> reply;
        Visitor::captchaModule->SendSmsByPhone(Phone, heard.Good(reply), heard.Bad());
        // Takes the step of this call out of the list, so that the caller's next Take sees just
        // its own. If the request fails, reply stays null and the code is empty.
        heard.Take();
        return reply ? reply->data : string();
    }
    void SignUp() {
        user->Register(
            New<AccountPasswordRegisterForm>(Name, Password, "", Phone, AskCode()), heard.Good<SuccessResponse>(), heard.Bad());
        // A failed ASSERT leaves this helper but not the test that called it.
        ASSERT_EQ(heard.Take(), (List<string>{"good"}));
    }
    void SignIn() {
        user->Login(Name, Password, heard.Good<LoginSuccessResponse>(), heard.Bad());
        // The order is part of the check: LoginSuccess calls the caller's handler first and its
        // listeners after it.
        ASSERT_EQ(heard.Take(), (List<string>{"good", "online"}));
    }
    /// The same player at another machine.
    void SignInElsewhere() {
        // Sent past UserModule, so this module keeps its token and learns of the other sign-in
        // only when the service refuses that token.
        auto request = New<WebRequest>(
            "POST", Program::services + "/wendle/playerLogin", ToJson(New<AccountPasswordForm>(Name, Password, 0)));
        request->headers = NetDataModule::SignedHeaders();
        EXPECT_TRUE(Contains(OwnServices::Get(request->Send()).body, "\"200\""));
    }
    OwnServices services;
    Ref<UserModule> user = Visitor::user;
    Heard heard;
};
}    // namespace

TEST_F(Account, SignsUpWithTheCodeAndInByAllWays) {
    // The log has to be on, or the search for secrets at the end would prove nothing.
    ServiceConfig::Instance()->showLog = true;
    HeardLog log;
    SignUp();
    user->Login(Name, "wrong_word", {}, heard.Bad());
    EXPECT_EQ(heard.Take(), (List<string>{"bad"}));
    EXPECT_EQ(heard.failure->message, "账号或密码错误。");

    SignIn();
    const string id = user->UserId(), token = user->Token();
    EXPECT_FALSE(id.empty());
    EXPECT_EQ(user->BirthDay(), "1990-01-01");
    EXPECT_EQ(Credentials::Read(UserModule::TOKEN_KEY), token);
    EXPECT_FALSE(Preferences::Has(UserModule::TOKEN_KEY));

    user->LoginWithToken(token, heard.Good<LoginSuccessResponse>());
    EXPECT_EQ(heard.Take(), (List<string>{"good", "online"}));
    EXPECT_EQ(user->UserId(), id);

    Ref<AccountInfoResponse> info;
    user->GetAccountInfo(heard.Good(info), heard.Bad());
    heard.Take();
    ASSERT_TRUE(info);
    EXPECT_TRUE(info->data->phoneBindStatus);

    user->Logout();
    EXPECT_EQ(heard.Take(), (List<string>{"out"}));
    // Joined, the two are empty only if both are.
    EXPECT_EQ(user->Token() + user->UserId(), "");
    user->PhoneCaptchaLogin(Phone, AskCode(), heard.Good<LoginSuccessResponse>());
    EXPECT_EQ(heard.Take(), (List<string>{"good", "online"}));
    // The same id shows that phone and password lead to one account.
    EXPECT_EQ(user->UserId(), id);

    // Shows that requests did get into the log, so the counts of zero below mean something.
    EXPECT_GT(log.Count("playerLogin"), 2);
    // Looks for the password, the token of the first sign-in and the present one, which came with
    // the phone sign-in.
    for (const string& secret : {string(Password), token, user->Token()})
        EXPECT_EQ(log.Count(secret), 0) << "a secret is in the log";
}

TEST_F(Account, ForgetsATokenOnlyWhenItIsRefused) {
    const HeardLog log{"JSON解析失败", "no answer within 20 s", "Connection reset by peer"};
    SignUp();
    SignIn();
    const string token = user->Token();
    // Each fault hits one sign-in call. "bad" without "out" shows that Logout was not called, and
    // the token must still be the same afterwards.
    for (auto* fault : {"refuse", "garble", "hang"}) {
        services.Order(ToJson(Dictionary<string, Value>{{"order", fault}, {"kind", "login"}, {"count", 1}}));
        user->LoginWithToken(token, heard.Good<LoginSuccessResponse>(), heard.Bad());
        EXPECT_EQ(heard.Take(), (List<string>{"bad"})) << fault;
        EXPECT_EQ(user->Token(), token) << fault;
    }
    SignInElsewhere();
    user->LoginWithToken(token, heard.Good<LoginSuccessResponse>(), heard.Bad());
    // This time the code is 450, which IsRefused accepts, so Logout runs before the caller's fail
    // and the token is gone.
    EXPECT_EQ(heard.Take(), (List<string>{"out", "bad"}));
    EXPECT_EQ(user->Token(), "");
    EXPECT_EQ(heard.failure->code, "450");

    services.Kill();
    user->Login(Name, Password, {}, heard.Bad());
    EXPECT_EQ(heard.Take(), (List<string>{"bad"}));
    // With the services gone there is no code at all. IsRefused("") is false, which is how a
    // missing answer differs from a refused token.
    EXPECT_EQ(heard.failure->code, "");
}

TEST_F(Account, OnlyTheNewestTryToSignInCounts) {
    const HeardLog log{"no answer within 20 s"};
    SignUp();
    // The count of 1 lets the first login hang and the one in SignIn go through.
    services.Order(R"({"order":"hang","kind":"login","count":1})");
    user->Login(Name, Password, heard.Good<LoginSuccessResponse>(), heard.Bad());
    SignIn();
    OwnServices::WaitUntil([] { return !Web::IsBusy(); });    // the first one gives up after 20 seconds
    // The failure of the first login has come by now, but it belongs to an older value of tries
    // and is dropped. Waiting until the web is idle matters: checked earlier, the empty list would
    // prove nothing.
    EXPECT_EQ(heard.steps, List<string>());
    EXPECT_NE(user->Token(), "");
    EXPECT_TRUE(user->IsLoginOnline());

    user->Login(Name, Password, heard.Good<LoginSuccessResponse>(), heard.Bad());
    user->Logout();    // he goes before the answer comes
    OwnServices::WaitUntil([] { return !Web::IsBusy(); });
    // Logout raised tries, so the answer that came later added neither "good" nor "online" and
    // left the player signed out.
    EXPECT_EQ(heard.steps, (List<string>{"out"}));
    EXPECT_FALSE(user->IsLoginOnline());
}

TEST_F(Account, ARefusalOfAnOldTokenDoesNotEndTheNewSignIn) {
    SignUp();
    SignIn();
    List<string> told;
    RequestManager::OnGlobalFailResponseHandle() +=
        {nullptr, [&](const Ref<FailResponse>& failure) { told.Add(failure->code + (failure->isOutdated ? " outdated" : "")); }};
    SignInElsewhere();
    user->GetAccountInfo({}, heard.Bad());    // under way with the old token
    // Empties the token at once, while the request above is still under way with the old one. Its
    // refusal must then arrive marked as outdated.
    user->Login(Name, Password, heard.Good<LoginSuccessResponse>());
    // Three steps are due: "bad" from the account request, "good" and "online" from the sign-in.
    // The condition leaves open which request is answered first.
    OwnServices::WaitUntil([&] { return heard.steps.Count() == 3; });
    EXPECT_EQ(told, (List<string>{"450 outdated"}));
    EXPECT_TRUE(user->IsLoginOnline());

    SignInElsewhere();
    heard.steps.Clear();
    user->GetAccountInfo({}, heard.Bad());
    heard.Take();
    // Now the refused token is the one in use, so the mark is missing. Last is used because the
    // refusal from above is still in the list.
    EXPECT_EQ(told.Last(), "450");
}

TEST(LoginStore, KeepsPasswordsInTheSafe) {
    const string account = "AccountSystem_AccountSystem_account", password = "AccountSystem_AccountSystem_password";
    // Puts a password where the plain Preferences would hold it. Reading it must return the value
    // and also remove it from there.
    Preferences::Set(password, string("from an old version"));
    EXPECT_EQ(AccountSystemSaveSystem::GetString(AccountSystemKey::AccountSystem_password), "from an old version");
    EXPECT_FALSE(Preferences::Has(password));
    Visitor::user->SaveAccountAndPassWord(Name, Password);
    // The name stays in Preferences, while the password is found only in Credentials.
    EXPECT_EQ(Preferences::Get(account), Name);
    EXPECT_FALSE(Preferences::Has(password));
    EXPECT_EQ(Credentials::Read(password), Password);
    Visitor::user->ClearAccountAndPassWord();
    // Clearing saves empty strings, and an empty password counts as none, so the default is
    // returned.
    EXPECT_EQ(AccountSystemSaveSystem::GetString(AccountSystemKey::AccountSystem_password, "none"), "none");
}

TEST(ServiceFormat, ChecksWhatPlayersType) {
    auto formats = ServiceFormatConfig::Instance();
    struct Case {
        bool (ServiceFormatConfig::*check)(const string&) const;
        const char* text;
        bool isGood;
    };
    // The two phone numbers differ only in their second digit, so that digit decides. The refused
    // account name is 16 plain letters, the refused password seven digits, and the identity number
    // shows that its last place may be an X.
    for (auto& [check, text, isGood] : {Case{&ServiceFormatConfig::CheckMatchForPhone, "13800138000", true},
             Case{&ServiceFormatConfig::CheckMatchForPhone, "12800138000", false},
             Case{&ServiceFormatConfig::CheckMatchForCaptcha, "ab123456cd", true},
             Case{&ServiceFormatConfig::CheckMatchForAccount, "a_1b2", true},
             Case{&ServiceFormatConfig::CheckMatchForAccount, "abcdefghijklmnop", false},
             Case{&ServiceFormatConfig::CheckMatchForPassWord, "1234567", false},
             Case{&ServiceFormatConfig::CheckMatchForMail, "a.b@c-d.cn", true},
             Case{&ServiceFormatConfig::CheckMatchForIdCard, "11010519491231002X", true}})
        EXPECT_EQ(((*formats).*check)(text), isGood) << text;
}

TEST(Refusals, AreSaidInThePlayersLanguage) {
    auto refusal = New<FailResponse>();
    refusal->code = "401";
    refusal->message = "账号或密码错误。";
    // Before a language is set up, the service's message is passed on as it came.
    EXPECT_EQ(refusal->Sentence(), "账号或密码错误。");
    LocalizationManager::Instance()->Init(LanguageId::English, LanguageId::None, LanguageId::English);
    EXPECT_EQ(refusal->Sentence(), "Account or password is wrong.");
    refusal->message = R"({"code":"401","message":"没有权限。"})";    // with an HTTP error comes the whole reply
    // The code is 401 here as above, yet the sentence differs: a known message decides first, and
    // the whole reply as message leads to the sentence for the code.
    EXPECT_EQ(refusal->Sentence(), "Please sign in again.");
    refusal->code = "";
    EXPECT_TRUE(refusal->Sentence().starts_with("No answer"));

    // Whatever the services may say
    const std::regex saying("Refusal\\(\"([0-9]+)\"");
    int count = 0;
    // The path is relative, so the test has to run from the folder that holds Services. A file
    // that can't be read counts as empty.
    for (auto& file : std::filesystem::directory_iterator("Services")) {
        const string code = ReadFile(file.path().string()).value_or("");
        for (std::sregex_iterator found(code.begin(), code.end(), saying), end; found != end; ++found, ++count)
            EXPECT_NE(LocalizationManager::Instance()->GetLocalization("Service_" + (*found)[1].str()), "")
                << (*found)[1] << " in " << file.path();
    }
    // Without this the test would also pass if the pattern matched nothing and no text was
    // checked.
    EXPECT_GT(count, 20);
}
