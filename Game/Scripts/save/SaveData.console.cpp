/*
 * Fills the console page for saves: it writes the records to JSON files, reads them back as the
 * save of the account, writes one at each level gained, and has the services copy a save between
 * accounts. Writing goes through SavePath and SaveData. Reading checks the whole text first, then
 * asks, keeps a copy of the present state and only then begins anew. Copying between accounts runs
 * from AskForAccount over the password window to Begin, which fetches a description of the work,
 * and to Finish, which carries it out once that is confirmed.
 */
#include "account/AccountService.h"
#include "account/service/NetDataModule.h"
#include "account/service/RequestManager.h"
#include "account/service/UserModule.h"
#include "config/progress/TutorialCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "devtools/console/Console.h"
#include "devtools/console/GameDebugUI.h"
#include "flow/BehaviorActionModule.h"
#include "frame/LevelManager.h"
#include "frame/Visitor.h"
#include "net/Web.h"
#include "online/NetModule.h"
#include "player/PlayerEventName.h"
#include "player/PlayerModule.h"
#include "progress/TutorialModule.h"
#include "resources/Preferences.h"
#include "resources/Profile.h"
#include "save/DataFactory.h"
#include "tasks/DailyActivityModule.h"
#include "tasks/TaskDiskData.h"
#include "ui/AlertWindow.h"
#include "ui/InputTextWindow.h"
#include "ui/TopMiddleMessage.h"
#include "util/FileControll.h"
#include "util/GameUtils.h"
#include "util/JsonUtil.h"
#include "views/MainMenuView.h"
#include <imgui.h>
#include <imgui_stdlib.h>

using WendleGameService::AccountSystemKey, WendleGameService::AccountSystemSaveSystem, WendleGameService::RequestManager;

// Holds 1 while saving at each new level is switched off; when nothing is stored, 0 is assumed and
// it is on.
NAMES(DebugValueKey, (CloseAutoSaveData, "SaveData"));

/// Saves as files on this device, and what else changes a whole save.
struct DebugDropdown_SaveData : BaseDebugDropdown, ModuleControl {
    Ref<KeyDebugTool> LoadKeyDebugTool() override {
        return KeyDebugTool::Page("存档相关", KeyCode::Keypad5, {this, &DebugDropdown_SaveData::Fill}, true);
    }
    void Fill(Ref<DebugEntries> page);

    // False when the name is refused or the file can't be written; the player has been told by
    // then.
    static bool SaveData(const string& name);
    void CheckSaveData(string name);
    void LoadData(string name);
    static void WatchLevels();
    static void OnLevelUp();
    void FinishAllTasks();
    // True brings the save of the other account here, false sends this one there.
    void AskForAccount(bool isOwnReplaced);
};
DESCRIBE(DebugDropdown_SaveData, BaseDebugDropdown);

static constexpr const char *QuickSave = "快速存档", *LevelSaves = "LevelAutoSave/";

// ---- files

static string SaveFolder() { return Profile::Path("SaveData/"); }
/// Empty when the name leads out of the folder.
static string SavePath(const string& name) {
    const string path = FileControll::MakePathPerfect(name);
    // Every step between slashes must have a name that does not start with a dot. This shuts out
    // "..", a leading slash and doubled slashes, while "LevelAutoSave/5" passes.
    const bool isPlain =
        !path.ends_with('/') && !Split(path, "/").Any([](auto& step) { return step.empty() || step.starts_with('.'); });
    return isPlain ? SaveFolder() + path + ".json" : string();
}

bool DebugDropdown_SaveData::SaveData(const string& name) {
    const string path = SavePath(name);
    if (path.empty()) return TopMiddleMessage::Refuse("存档不能叫这个名字");
    try {
        // A name may contain folders, and on the first save not even the outer one need exist.
        FileControll::CreateFolder(FileControll::GetFileFolder(path));
        FileControll::WriteTxtFile(path, JsonUtil::ToJson(DataFactory::GetSaveJsonDataMap()));
    } catch (const std::exception& error) {
        AlertWindow::Tell(Format("存档没有写成，原来的文件还在。\n{0}", error.what()));
        return false;
    }
    return true;
}
/// Before that the records are an empty island.
static bool HasPlayer() { return ModuleControl::NetModule->IsInited() || TopMiddleMessage::Refuse("还没有登录"); }
static bool SaveAndTell(const string& name) {
    if (!HasPlayer() || !DebugDropdown_SaveData::SaveData(name)) return false;
    TopMiddleMessage::Show(Format("已存档：{0}", name));
    return true;
}
// A free name is written at once, a taken one only after a question. The name is copied into the
// answer's action, which runs after this method has returned.
void DebugDropdown_SaveData::CheckSaveData(string name) {
    if (!FileControll::FileExist(SavePath(name))) SaveAndTell(name);
    else
        AlertWindow::Show(
            {.content = Format("确定覆盖存档 {0} ？", name), .confirmAction = {this, [name] { SaveAndTell(name); }}});
}

/// The save as it is now, before something takes its place. The last twenty stay.
static bool KeepCopy() {
    constexpr int Kept = 20;
    static constexpr const char* Name = "备份_";
    // Without a login there is no player's progress to keep, so the caller may go on. A copy that
    // fails below returns false and stops it.
    if (!ModuleControl::NetModule->IsInited()) return true;
    if (!SaveAndTell(Name + DateTime::Now().ToText("yyyyMMdd_HHmmss"))) return false;
    const auto copies =
        FileControll::GetFolderFiles(SaveFolder()).Where([](auto& path) { return Contains(path, string("/") + Name); });
    // With 23 copies the first three go, with 20 or fewer none. This relies on the files coming in
    // order of name, which for these time stamps is the order of age.
    for (auto& old : copies.Range(0, std::max(0, copies.Count() - Kept))) FileControll::DeleteFile(old);
    return true;
}
// The variable exists only so that the assignment runs at program start; the comma gives it its
// value.
static const bool isCopyKept = (DropdownSelectListWindow::beforeDanger = &KeepCopy, true);

void DebugDropdown_SaveData::LoadData(string name) {
    if (!HasPlayer()) return;
    const string path = SavePath(name);
    const auto text = path.empty() ? std::nullopt : FileControll::ReadTxtFile(path);
    if (!text) return LogError("[自动存档] 文件不存在，路径={0}", path);
    Dictionary<string, string> save;
    // Both checks come before the question, so a damaged file or one with records this game does
    // not know never replaces anything.
    if (!Guard([&] { save = FromJson<Dictionary<string, string>>(*text); }) || !DataFactory::CanRead(save))
        return AlertWindow::Tell(Format("存档 {0} 读不出来，什么都没有改变。", name));
    AlertWindow::Show({.content = Format("读取存档 {0} ？\n它会成为这个账号的存档，现在的进度先存成一份备份。", name),
        .confirmAction = {this, [save] {
        // The order matters: beginning anew gives up the present records, so it happens only when
        // their copy has been written.
        if (KeepCopy()) MainMenuViewControl::BeginAnew(save);
    }}});
}

void DebugDropdown_SaveData::OnLevelUp() {
    if (Preferences::Get(DebugValueKey::CloseAutoSaveData, 0) == 1) return;
    // The level is read now and carried along, so that the file is named after this level although
    // it is written a frame later.
    const int level = PlayerModule->GetLevel();
    BehaviorActionModule::Instance()->NextFrame({nullptr, [level] { SaveData(LevelSaves + Text(level)); }});
}

/// From the first level on, also where nobody has opened the console yet.
void DebugDropdown_SaveData::WatchLevels() {
    static PerGame<bool> isWatching;
    // This is called in every update and returns until there is a player. The mark is set before
    // the listener is added, since a second listener would write each level twice.
    if (isWatching.Get() || !Visitor::IsReady() || !NetModule->IsInited()) return;
    isWatching = true;
    PlayerModule->PlayerEvent->AddListener(PlayerEventName::LevelUp, {nullptr, &DebugDropdown_SaveData::OnLevelUp});
}
static const Core::InFrame watchingLevels(Phase::Update, &DebugDropdown_SaveData::WatchLevels);

// ---- other accounts: only the services may touch them, and only for whoever runs them

namespace {
struct KeeperForm : Object {
    string account = "operator", password;    // to sign in
    // The work is the same form sent twice: job identifies it, and seen is empty at first and then
    // holds the description that was agreed to.
    string from, to, job, seen;               // for the work
};
struct KeeperReply : Object {
    string code, message;
    // Left unparsed, because what it contains depends on the request; only the login's answer is
    // read further, as a KeeperToken.
    UnreadJson data;
};
struct KeeperToken : Object {
    string token;
};

/// A copy that waits for the operator's password.
struct SaveCopying : Object, ModuleControl {
    static Ref<SaveCopying> Instance() { return InstanceOf<SaveCopying>(); }
    void Draw();
    Task<> Begin();
    Task<> Finish(string token, Ref<KeeperForm> form);
    // The parameters are taken by value: a reference could outlive its string while the coroutine
    // waits for the answer.
    Task<Ref<KeeperReply>> Ask(string path, Ref<KeeperForm> form, string token);
    string from, to, password;
    bool isOwnReplaced = false;
};
}    // namespace
DESCRIBE(KeeperForm, Object, account, password, from, to, job, seen);
DESCRIBE(KeeperReply, Object, code, message, data);
DESCRIBE(KeeperToken, Object, token);
DESCRIBE(SaveCopying, Object);
static PerGame<bool> isAskingForPassword;

void DebugDropdown_SaveData::AskForAccount(bool isOwnReplaced) {
    if (!HasPlayer()) return;
    auto param = New<InputTextParam>();
    param->inputType = InputTextWindowType::CopySaveData;
    param->closeWordFiltering = true;
    param->confirmAction = {this, [isOwnReplaced](const string& account) {
        auto copying = SaveCopying::Instance();
        // If this account is A and B was typed in, true copies from B to A and false from A to B.
        copying->from = isOwnReplaced ? account : NetModule->SystemId();
        copying->to = isOwnReplaced ? NetModule->SystemId() : account;
        copying->isOwnReplaced = isOwnReplaced;
        isAskingForPassword = true;
    }};
    InputTextWindow::Instance()->Show(param);
}

void SaveCopying::Draw() {
    for (auto* text : {"管理员的密码", "继续", "取消"}) Console::Learn(text);
    if (Console::Begin("管理员的密码", {660, 400, 600, 0})) {
        ImGui::SetNextItemWidth(-1);
        ImGui::InputText("##password", &password, ImGuiInputTextFlags_Password);
        Console::Name("password");
        const bool goesOn = ImGui::Button("继续");
        Console::Name("继续");
        ImGui::SameLine();
        // The cancel button stands first in the condition on purpose. With goesOn in front, the
        // button would not be drawn in the frame in which the other one is pressed.
        if (ImGui::Button("取消") || goesOn) isAskingForPassword = false;
        Console::Name("取消");
        // Begin takes the password out of the field itself; on cancelling, it has to be cleared
        // here.
        if (goesOn) Begin();
        else if (!isAskingForPassword.Get()) password.clear();
    }
    // ImGui wants End for each Begin, also when Begin returns false, hence its place outside the
    // block.
    ImGui::End();
}
static const ConsolePart copyingPart([] { return isAskingForPassword.Get(); }, [] { SaveCopying::Instance()->Draw(); });

/// None: no answer came that can be read. The game's own requests would bear the player's token.
Task<Ref<KeeperReply>> SaveCopying::Ask(string path, Ref<KeeperForm> form, string token) {
    auto request = New<WebRequest>("POST", RequestManager::ServerUrl() + path, ToJson(form));
    request->headers = WendleGameService::NetDataModule::SignedHeaders();
    if (!token.empty()) request->headers["token"] = token;
    const auto reply = co_await request->Send();
    Ref<KeeperReply> read;
    // A body that can't be parsed leaves the reply empty, so callers need only one test for it and
    // for no answer at all.
    if (!reply.body.empty()) Guard([&] { read = FromJson<Ref<KeeperReply>>(reply.body); });
    co_return read;
}

static void TellKeeperReply(const Ref<KeeperReply>& reply) {
    AlertWindow::Tell(reply ? reply->message : "暂时联系不上小岛，什么都没有改变。");
}

/// The services say what would happen, and he agrees to that.
Task<> SaveCopying::Begin() {
    auto form = New<KeeperForm>();
    // The password moves out of the shared instance, so the window is empty when it is opened
    // again.
    form->password = std::exchange(password, {});
    auto reply = co_await Ask("/wendle/userAdminLogin", form, "");
    // The form is used again for the copying, and those requests identify themselves by the token
    // instead.
    form->password.clear();
    if (!reply || reply->code != "200") co_return TellKeeperReply(reply);
    const string token = FromJson<Ref<KeeperToken>>(reply->data.text)->token;
    form->from = from;
    form->to = to;
    // Made once for each copying, so that the first question, the confirmed request and its
    // repetition all carry the same job.
    form->job = GameUtils::NewGuid();
    reply = co_await Ask("/keeper/save-copy", form, token);
    if (reply && reply->code == "404") co_return TopMiddleMessage::Show(isOwnReplaced ? "未找到目标账号存档" : "未找到目标账号");
    // 100 means that the services have only described the work. Any other answer at this point
    // ends it.
    if (!reply || reply->code != "100") co_return TellKeeperReply(reply);
    form->seen = reply->message;
    AlertWindow::Show({.content = form->seen, .confirmAction = {this, [this, token, form] { Finish(token, form); }}});
}
Task<> SaveCopying::Finish(string token, Ref<KeeperForm> form) {
    // Read before the logout, because they are needed afterwards to sign in to the same account.
    const string account = AccountSystemSaveSystem::GetString(AccountSystemKey::AccountSystem_account),
                 ownPassword = AccountSystemSaveSystem::GetString(AccountSystemKey::AccountSystem_password);
    if (isOwnReplaced) {
        // The own save is about to be replaced: it is copied first, then the level is left and the
        // account logged out before the services are asked. In the other direction the present
        // state is uploaded, so that the copy is made from it.
        if (!KeepCopy()) co_return;
        Visitor::Level()->BackToMenu();
        co_await NetModule->CheckLogOut();
    } else co_await NetModule->UploadPlayerSaveData(true);
    auto reply = co_await Ask("/keeper/save-copy", form, token);
    if (!reply) reply = co_await Ask("/keeper/save-copy", form, token);    // the same work: it isn't done twice
    // This comes before the reply is judged, so the player is signed in again whether or not the
    // copying worked.
    if (isOwnReplaced) {
        Visitor::user->SaveAccountAndPassWord(account, ownPassword);
        NetModule->AutoLogin();
    }
    // After two requests without an answer nobody here knows whether the work was done, so the
    // message claims neither.
    if (!reply) co_return AlertWindow::Tell("小岛没有回答。存档也许已经复制好了，也许没有，请看一看。");
    if (reply->code != "200") co_return TellKeeperReply(reply);
    TopMiddleMessage::Show("成功复制存档到账号：" + (isOwnReplaced ? account : form->to));
}

// ---- tasks

void DebugDropdown_SaveData::FinishAllTasks() {
    const auto record = DataFactory::Instance()->TaskDiskData;
    // The loop runs over a list of its own, whatever AddCollectEndTaskEvent does to the running
    // tasks.
    const auto running = record->GetRunningTaskList();
    Log("完成所有任务：共{0}个运行中的任务", running.Count());
    for (auto& taskId : running) record->AddCollectEndTaskEvent(taskId);
    record->runingTaskList.Clear();
    // The list was cleared directly in the field, so the record has to be marked by hand to be
    // written anew.
    record->SetDirty();
    Log("所有任务已标记为完成");
}

// ---- the page

void DebugDropdown_SaveData::Fill(Ref<DebugEntries> page) {
    // Read when the page is filled: the label names what a click will do, and the click stores the
    // opposite of this value.
    const bool isClosed = Preferences::Get(DebugValueKey::CloseAutoSaveData, 0) != 0;
    page->Add(isClosed ? "开启自动存档" : "关闭自动存档",
        {this, [isClosed] { Preferences::Set(DebugValueKey::CloseAutoSaveData, int(!isClosed)); }});
    // Only levels with a file get an entry, up to the highest level in the settings.
    for (int level = 1; level <= GlobalSettingCfg::Instance()->GetGlobalSettingData()->LevelMax; ++level)
        if (const string name = LevelSaves + Text(level); FileControll::FileExist(SavePath(name)))
            page->Add("读取等级自动存档/" + name, {this, [this, name] { LoadData(name); }});
    const auto tutorials = TutorialResetCfg::Instance()->ConfigList();
    page->Add("清除所有教程", {this, [tutorials] {
        for (auto& row : tutorials) TutorialModule->ResetTutorial(row->TutorialId);
    }});
    for (auto& row : tutorials)
        page->Add(Format("运行教程/{0}({1})", row->TutorialId, row->TutorialName),
            {this, [row] { TutorialModule->StartTutorial(row->TutorialId); }});
    page->Add("快速读档", {this, [this] { LoadData(QuickSave); }});
    page->Add("快速存档", {this, [] { SaveAndTell(QuickSave); }});
    page->Dangerous("删除存档", {this, [] {
        if (HasPlayer()) MainMenuViewControl::BeginAnew();
    }});
    page->Add("存档/新增", {this, [this] {
        auto param = New<InputTextParam>();
        param->inputType = InputTextWindowType::AddSaveData;
        param->confirmAction = {this, &DebugDropdown_SaveData::CheckSaveData};
        InputTextWindow::Instance()->Show(param);
    }});
    for (auto& path : FileControll::GetFolderFiles(SaveFolder())) {
        // The entry shows the file's name without folder and ending, which is also the form that
        // SavePath turns back into a path.
        const string name = std::filesystem::path(path).stem().string();
        page->Add("读档/" + name, {this, [this, name] { LoadData(name); }});
        page->Add("存档/" + name, {this, [this, name] { CheckSaveData(name); }});
    }
    page->Add("复制目标账号存档", {this, [this] { AskForAccount(true); }});
    page->Add("复制当前存档到目标账号", {this, [this] { AskForAccount(false); }});
    page->Add("刷新每日任务数据", {this, [] { DailyActivityModule->RefreshDailyTaskEvent(); }});
    page->Dangerous("完成所有任务", {this, &DebugDropdown_SaveData::FinishAllTasks});
}
