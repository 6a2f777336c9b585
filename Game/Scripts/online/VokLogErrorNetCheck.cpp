/*
 * Listens to the log and keeps a short text of errors, which Update hands to Upload from time to
 * time. Collect raises isNeedUpload and Upload lowers it; errorLog belongs to the one named in
 * player and is emptied when somebody else signs in.
 */
#include "online/VokLogErrorNetCheck.h"
#include "core/Log.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"

DESCRIBE(VokLogErrorNetCheck, BaseObject);

/// Half a letter or a control character, as from a damaged file, would keep the player's whole row from being saved.
static string Readable(const string& text) {
    auto letters = ToCharacters(text);
    // Line breaks and tabs stay, because Collect itself puts a break between text and stack.
    std::erase_if(letters, [](char32_t one) { return (one < ' ' && one != '\n' && one != '\t') || one == 0x7F; });
    return FromCharacters(letters);
}

void VokLogErrorNetCheck::OnEnable() {
    BaseObject::OnEnable();
    LogSink::Add({Weak(this), &VokLogErrorNetCheck::Collect}, true);
}
void VokLogErrorNetCheck::OnDisable() {
    BaseObject::OnDisable();
    LogSink::Remove({Weak(this), &VokLogErrorNetCheck::Collect}, true);
}
void VokLogErrorNetCheck::Collect(LogLine line) {
    if (line.type != LogType::Error && line.type != LogType::Exception) return;
    if (!NetModule->IsInited() || !NetModule->CanLinkNetWork() || !NetModule->IsInitNetWork) return;
    if (const string now = NetModule->SystemId(); std::exchange(player, now) != now) errorLog.clear();
    string entry = Readable(line.text + "\n" + line.stack);
    // A long entry takes 150 units and two line breaks, 152 in all. So 1000 units hold six of them
    // and part of a seventh; the oldest fall off the end.
    if (Utf16Length(entry) > 150) entry = Utf16Cut(entry, 0, 150) + "\n\n";
    errorLog = Utf16Cut(entry + errorLog, 0, 1000);
    isNeedUpload = true;
}
void VokLogErrorNetCheck::Update() {
    if (!isNeedUpload || Frame::time - saveLastTime <= saveInterval) return;
    saveLastTime = Frame::time;
    Upload();
}
Task<> VokLogErrorNetCheck::Upload() {
    // Lowered before the first wait, so an error that comes in during the upload raises it again.
    isNeedUpload = false;
    if (player != NetModule->SystemId()) co_return;
    try {
        auto player = co_await NetModule->GetPlayerLC();
        if (!player) co_return;    // he has signed out meanwhile
        player->ErrorLog(errorLog);
        if (co_await player->TrySave()) Log("上传错误日志成功");
    } catch (const std::exception& error) {
        // These lines reach Collect like other errors and ask for another upload, which Update
        // starts after saveInterval.
        LogError("上传错误日志失败");
        LogError(error.what());
    }
}
