/*
 * Plays through the login windows as a player would: a test opens a window, types into named
 * fields, presses named buttons and reads what the message window says. Answers to requests come
 * later, so the tests wait for a condition with WaitUntil. Before they check that nothing more has
 * happened they also wait until Web is idle. The scenes go from signing up and in to the phone
 * form, notices, binding a phone, the backdrop and the row of agreement texts.
 */
#include "account/login/UserLoginWindow.h"
#include "Tests/OwnServices.h"
#include "account/anti/AntiAddictionSystem.h"
#include "account/anti/AntiWidgets.h"
#include "account/login/AccountLoginSystem.h"
#include "account/login/AccountSystemSaveSystem.h"
#include "account/login/InputTextItem.h"
#include "account/login/TipMessageBox.h"
#include "account/login/UserBindingWindow.h"
#include "account/login/UserRegisterWindow.h"
#include "account/service/UserModule.h"
#include "frame/Visitor.h"
#include "localization/LocalizationManager.h"
#include "resources/Device.h"
#include "resources/Profile.h"
#include "ui/Controls.h"
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"

using namespace WendleGameService;
using namespace WendleGameService::UserLogin;

namespace {
// Made anew for each test, so the login system has been started before the body runs. The helpers
// work on whatever window is current and don't test for null, so a test has to have a window open
// before it types or clicks.
struct LoginWindows : testing::Test {
    LoginWindows() { AccountLoginSystem::Instance()->StartSystem("Tumbrovale", true, false); }
    static Ref<ALWindow> Top() { return ALGUIControl::CurrentWindow(); }
    static void Type(const char* field, const string& text) {
        Top()->entity->Find(field)->GetComponent<InputTextItem>()->SetInpuValue(text);
    }
    static string Typed(const char* field) { return Top()->entity->Find(field)->GetComponent<InputTextItem>()->GetInputValue(); }
    static void Click(const char* button) { Top()->entity->Find(button)->GetComponent<Button>()->Click(); }
    static Ref<Toggle> Switch(const char* name) { return Top()->entity->Find(name)->FindComponent<Toggle>(true); }
    /// What the message window says, which is then closed.
    static string Message() {
        // Gives back a text instead of failing here, so that the comparison in the test shows
        // which message was missing.
        if (!OwnServices::WaitUntil([] { return InformationWindow::IsOpen(); })) return "no message";
        auto window = As<InformationWindow>(Top());
        // The local Ref still holds the window, so its texts can be read after the click has
        // closed it. Title "一" and message "二" come back as "一: 二".
        window->ClickConfirmBtn();
        return window->_titleInfo->text + ": " + window->_messageInfo->text;
    }
};
}    // namespace

TEST_F(LoginWindows, ANewPlayerSignsUpAndIn) {
    const HeardLog log{"wendle/playerLogin: Connection re"};
    OwnServices services;
    int isIn = 0;
    UserLoginWindow::Open({nullptr, [&](const Ref<LoginSuccessResponse>&) { ++isIn; }}, true);
    // Leaves the login window on the phone form on purpose: after signing up it has to come back
    // with the account field visible.
    Top()->entity->FindComponent<UserLoginWindow>()->ClickChangModeBtn();
    Top()->entity->FindComponent<UserLoginWindow>()->ClickRegister();
    ASSERT_TRUE(UserRegisterWindow::IsOpen());
    EXPECT_FALSE(UserLoginWindow::IsOpen());
    Frame::Run(0.1f);

    // Each wrong thing is named, one at a time
    Click("RegisterBtn");
    EXPECT_EQ(Message(), "错误: 请阅读并同意协议");
    // From here on the test mends one problem at a time, in the order in which ClickConfirmBtn
    // looks for them: agreement, name, password, phone, code. Another order would make a different
    // message come first.
    Switch("agreementBtn")->IsOn(true);
    Type("account", "russet01");
    // Five characters, while the message asks for 8 to 15. The name "russet01" has eight and
    // passes its own limit of 5 to 15, so the password is the first problem left.
    Type("passWord", "acorn");
    Click("RegisterBtn");
    EXPECT_TRUE(Contains(Message(), "密码格式错误"));
    Type("passWord", "acorn_2026");
    Click("sendSmsBtn");
    EXPECT_EQ(Message(), "错误: 手机号格式错误");
    Type("phoneNumber", "13800138000");
    // The phone is filled in and the code is not, which is the last of the form's checks.
    Click("RegisterBtn");
    EXPECT_EQ(Message(), "错误: 验证码不能为空");
    Click("sendSmsBtn");
    EXPECT_TRUE(OwnServices::WaitUntil([] { return Typed("verificationCode").size() == 6; }));
    // The second press comes while the first request is under way and must be turned away by
    // BeginAsking. A second registration of the same name would show up as an error message.
    for (int presses = 0; presses < 2; ++presses) Click("RegisterBtn");
    Type("account", "somebody");    // the answer is about what he had typed before
    ASSERT_TRUE(OwnServices::WaitUntil([] { return UserLoginWindow::IsOpen(); }));
    // A late answer to a second request would have arrived by now, so the check for a message
    // window means something.
    OwnServices::WaitUntil([] { return !Web::IsBusy(); });
    EXPECT_FALSE(InformationWindow::IsOpen());
    // The register window copied name and password before it asked, so "somebody", typed while it
    // waited, must not turn up here.
    EXPECT_EQ(Typed("account"), "russet01");
    EXPECT_TRUE(Top()->entity->Find("account")->IsActiveInScene());    // though he came from the phone's form
    Type("passWord", "wrong_word");
    Click("LoginBtn");
    EXPECT_EQ(Message(), "登录失败: 账号或密码错误。");    // he has agreed before
    Type("passWord", "acorn_2026");
    // Return in the password field has to sign in just as the button does, and pressing it twice
    // must still call the success callback once.
    for (int presses = 0; presses < 2; ++presses)
        Top()->entity->Find("passWord")->GetComponent<InputTextItem>()->_inputField->onSubmit("");    // Return
    Type("account", "somebody");
    EXPECT_TRUE(OwnServices::WaitUntil([&] { return isIn > 0; }));
    // Without this wait a second success could come after the count has been compared.
    OwnServices::WaitUntil([] { return !Web::IsBusy(); });
    EXPECT_EQ(isIn, 1);
    // The current name is empty when no window is shown, so the login window has closed itself.
    EXPECT_EQ(ALGUIControl::CurrentWindowName(), "");
    auto tip = ALGUIControl::GetMessageBox(TipMessageBox::BOX_NAME);
    EXPECT_TRUE(tip->IsShowed());
    Frame::Run(0.6f);
    EXPECT_EQ(tip->entity->localPosition.y, 470) << "long before it goes again, also on a slow device";
    Frame::Run(5);
    EXPECT_TRUE(tip->IsClosed());

    // The account is remembered, the password was not to be
    UserLoginWindow::Open(true);
    // One comparison checks both fields: nothing after the slash means that the password is empty.
    EXPECT_EQ(Typed("account") + "/" + Typed("passWord"), "russet01/");
    EXPECT_TRUE(Switch("agreementBtn")->IsOn());
    EXPECT_FALSE(Switch("agreeSavedPassBtn")->IsOn());

    // Whoever signs up next finds nothing of him, and needs no phone
    Top()->entity->FindComponent<UserLoginWindow>()->ClickRegister();
    // The joined text is empty only if all four fields are.
    EXPECT_EQ(Typed("account") + Typed("passWord") + Typed("phoneNumber") + Typed("verificationCode"), "");
    UserLoginWindow::Open(true);

    // Without an answer nobody has said that it is wrong
    services.Kill();
    Click("LoginBtn");
    EXPECT_EQ(Message(), "登录失败: 暂时联系不上小岛，看看网络，稍后再试一次。");
    // A failed attempt must leave the remembered name alone.
    EXPECT_EQ(AccountSystemSaveSystem::GetString(AccountSystemKey::AccountSystem_account), "russet01");
}

/// The fields still hold what somebody else has typed there.
TEST_F(LoginWindows, WhoSignsInByPhoneGetsNobodysPassword) {
    OwnServices services;
    // Looks up the top window at each call, so it serves the register window first and the login
    // window later.
    const auto codeComes = [] { return OwnServices::WaitUntil([] { return Typed("verificationCode").size() == 6; }); };
    UserRegisterWindow::Open({}, true);
    Type("phoneNumber", "13800138000");
    Click("sendSmsBtn");
    ASSERT_TRUE(codeComes());
    bool isDone = false;
    // Makes the account with its phone directly, past the form and its checks. The failure
    // callback is empty, so a refusal shows as isDone staying false.
    UserRegisterWindow::Register("russet01", "acorn_2026", "", "13800138000", Typed("verificationCode"),
        {nullptr, [&](const auto&) { isDone = true; }}, {});
    ASSERT_TRUE(OwnServices::WaitUntil([&] { return isDone; }));

    // Stores another player's name and password, with which the login window then opens. The phone
    // form hides these fields but does not empty them.
    Visitor::user->SaveAccountAndPassWord("slate02", "pebble_2026");
    UserLoginWindow::Open(true);
    // The test proves nothing unless saving is switched on, hence ASSERT.
    ASSERT_TRUE(Switch("agreeSavedPassBtn")->IsOn());
    Top()->entity->FindComponent<UserLoginWindow>()->ClickChangModeBtn();
    Type("phoneNumber", "13800138000");
    Click("sendSmsBtn");
    ASSERT_TRUE(codeComes());
    Click("LoginBtn");
    ASSERT_TRUE(OwnServices::WaitUntil([] { return Visitor::user->IsLoginOnline(); }));
    // Keeping "pebble_2026" here would join the password of slate02 to the account that came in by
    // phone.
    EXPECT_EQ(AccountSystemSaveSystem::GetString(AccountSystemKey::AccountSystem_password), "");
}

TEST_F(LoginWindows, WhatTheDeviceCantDoIsSaid) {
    const HeardLog log{"credentials.json"};
    OwnServices services;
    AntiAddictionSystem::Instance()->InitSystem();    // with it comes the place for notices
    // Reads the board anew at each call, so it gives the latest notice.
    const auto said = [] { return FindInScene<AntiMessageBoard>()->contentText->text; };
    Device::noBrowser("https://island.example/help");
    EXPECT_TRUE(Contains(said(), "没有找到浏览器"));
    EXPECT_EQ(Device::Clipboard(), "https://island.example/help");
    Frame::Run(5);

    Visitor::user->Register(New<AccountPasswordRegisterForm>("russet01", "acorn_2026", ""));
    // The registration was given no callbacks, so an idle Web is the sign that it is over.
    OwnServices::WaitUntil([] { return !Web::IsBusy(); });
    // Makes a directory with something in it where the credentials file belongs. A file can't be
    // written at that path, nor can a rename put one in its place, so saving the password must
    // fail.
    std::filesystem::create_directories(Profile::Path("credentials.json/locked"));
    UserLoginWindow::Open(true);
    Type("account", "russet01");
    Type("passWord", "acorn_2026");
    Switch("agreementBtn")->IsOn(true);
    Switch("agreeSavedPassBtn")->IsOn(true);
    Click("LoginBtn");
    // The sign-in itself has to succeed although the password can't be stored.
    ASSERT_TRUE(OwnServices::WaitUntil([] { return Visitor::user->IsLoginOnline(); }));
    EXPECT_TRUE(Contains(said(), "密码这次没能记住"));
}

TEST_F(LoginWindows, BindsAPhoneOnce) {
    OwnServices services;
    // Login hangs on the success of the registration, because the account must exist before
    // anybody can sign in with it.
    Visitor::user->Register(New<AccountPasswordRegisterForm>("russet01", "acorn_2026", ""),
        {nullptr, [](const auto&) { Visitor::user->Login("russet01", "acorn_2026"); }});
    ASSERT_TRUE(OwnServices::WaitUntil([] { return Visitor::user->IsLoginOnline(); }));
    int bound = 0, closed = 0;
    UserBindingWindow::OpenForPhoneBind({nullptr, [&] { ++bound; }}, {nullptr, [&] { ++closed; }}, false);
    Type("phoneNumber", "13800138000");
    Click("sendSmsBtn");
    // The button has to be locked at once, before the answer is there, so that a second press
    // can't ask for another code.
    EXPECT_FALSE(Top()->entity->Find("sendSmsBtn")->GetComponent<Button>()->interactable);
    ASSERT_TRUE(OwnServices::WaitUntil([] { return !Typed("verificationCode").empty(); }));
    auto window = As<UserBindingWindow>(Top());
    window->ClickConfirmBtn();
    window->ClickConfirmBtn();    // the code is good for one
    EXPECT_TRUE(OwnServices::WaitUntil([&] { return bound > 0; }));
    OwnServices::WaitUntil([] { return !Web::IsBusy(); });
    // Comparing a pair shows both counts when one is wrong. The second press must neither bind nor
    // close again.
    EXPECT_EQ(std::pair(bound, closed), std::pair(1, 1));
    EXPECT_FALSE(InformationWindow::IsOpen());
}

TEST_F(LoginWindows, TheBackdropLiesBelowTheTopWindow) {
    UserLoginWindow::Open(true);
    InformationWindow::Open("一", "二");
    auto backdrop = FindInScene<ALDarkModal>(true);
    // The order is that of opening, and the last name is the current window.
    EXPECT_EQ(ALGUIControl::CurrentWindowList(), (List<string>{"UserLogin", "Information"}));
    // The backdrop has to be the direct neighbour below: at index 1 it belongs to a window at
    // index 2.
    EXPECT_EQ(backdrop->entity->SiblingIndex() + 1, Top()->Depth());
    InformationWindow::Open("三", "四");    // the first message stays
    EXPECT_EQ(Message(), "一: 二");
    // Closing the message changes what is on top, and the backdrop must have been bound again to
    // whichever window that is now.
    EXPECT_EQ(backdrop->bindWindow, Top());
    EXPECT_EQ(backdrop->entity->SiblingIndex() + 1, Top()->Depth());
    ALGUIControl::CloseAllWindows();
    // With no modal window left the backdrop has to hide, or it would go on darkening the game.
    EXPECT_FALSE(backdrop->entity->IsActive());
}

/// Everybody first meets it in Chinese.
TEST_F(LoginWindows, TheAgreementStandsInARowInEachLanguage) {
    Visitor::Localization()->Init(LanguageId::Chinese, LanguageId::None, LanguageId::English);
    for (const auto language : {LanguageId::Chinese, LanguageId::English}) {
        Visitor::Localization()->ChangeLanguage(language);
        UserLoginWindow::Open(true);
        // Gives the layout half a second to settle before positions are measured.
        Frame::Run(0.5f);
        const auto& texts = Top()->entity->FindComponent<UsersAndPrivacy>()->sortTexts;
        // Starts at 1 because each text is measured against the one before it. If one ends at x =
        // 200, the next has to start between 207 and 209.
        for (int i = 1; i < texts.Count(); ++i)
            EXPECT_NEAR(texts[i]->WorldRect().x - texts[i - 1]->WorldRect().Max().x, 8, 1) << texts[i]->Name();
        ALGUIControl::CloseAllWindows();
    }
    // The other tests compare Chinese sentences, so the language must not stay English.
    Visitor::Localization()->ChangeLanguage(LanguageId::Chinese);
}
