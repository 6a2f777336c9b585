/*
 * Reads and changes the player's name and signature. A new text is validated, put into the disk
 * record and then copied to the server row that others see. The record decides: if the row cannot
 * be saved, this is logged and the change still counts. ShareName can bring a row up to date
 * later.
 */
#include "account/service/UserModule.h"
#include "frame/Visitor.h"
#include "localization/LocalizationManager.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "player/PlayerDiskData.h"
#include "player/PlayerModule.h"
#include "player/StringValidator.h"
#include "progress/GameStatisticsModule.h"
#include "tasks/TaskModule.h"
#include "tasks/conditions/BaseEventCompletionParameter.h"
#include "ui/AlertWindow.h"
#include "ui/LocalizationId.h"
#include "ui/ShortLoadWindow.h"
#include "ui/TopMiddleMessage.h"

static constexpr int NameLimit = 12, SignatureLimit = 60;

string PlayerModule::GetLoginUserName() const { return ::PlayerDiskData::GetUserName(); }
string PlayerModule::GetWendleGameUserId() const { return Visitor::user->UserId(); }
string PlayerModule::GetPlayerName() const { return ::PlayerDiskData::ShownName(PlayerDiskData()->GetPlayerName()); }
// An empty stored signature stands for the default, which is translated each time it is read.
string PlayerModule::GetSignature() const {
    const string& own = PlayerDiskData()->GetSignature();
    return own.empty() ? Localized(GetDefaultSignature()) : own;
}
bool PlayerModule::IsFirstSetName() const { return PlayerDiskData()->IsFirstSetName(); }
void PlayerModule::NameSeted() { PlayerDiskData()->NameSeted(); }
int PlayerModule::GetReNamedCount() const { return PlayerDiskData()->GetRenamedCount(); }
void PlayerModule::AddRenameCount() { PlayerDiskData()->AddRenameCount(); }
void PlayerModule::ClearRenameCount() { PlayerDiskData()->ClearRenameCount(); }
bool PlayerModule::IsInvalid(const string& name) const {
    return name.find('/') != string::npos || name.find('\0') != string::npos;
}

// On success the text is replaced by the validator's version, so callers must store it afterwards
// and not their original. On failure the player sees the reason and the text stays unchanged.
static bool Fits(string& text, int limit, bool onlyWords) {
    string fitting;
    if (StringValidator::ValidateString(text, fitting, limit, onlyWords)) return text = fitting, true;
    TopMiddleMessage::Show(StringValidator::GetErrorMessage(Visitor::Localization()->CurrentLanguage()));
    return false;
}

Task<bool> PlayerModule::SetPlayerName(string playerName, Ref<LCUserData> userData) {
    if (playerName.empty()) {
        AlertWindow::Tell(Localized("名字不能为空", LocalizationId::UI_SetPlayerName_IsNull));
        co_return false;
    }
    // A slash or an embedded zero character is turned down before the validator sees the name.
    if (IsInvalid(playerName)) {
        TopMiddleMessage::Show("名字无效，请重试");
        co_return false;
    }
    if (!Fits(playerName, NameLimit, true)) co_return false;
    const ShortLoadJob waiting(
        ShortLoadKey::SetPlayerName, Localized("正在修改名字", LocalizationId::UI_SetPlayerName_OnSettingName));
    const auto record = PlayerDiskData();
    record->SetPlayerName(playerName);
    // Read back, so the row gets the name just as the record keeps it.
    const string name = record->GetPlayerName();
    try {    // his save has it; others see it when they can
        const auto row = userData ? userData : co_await NetModule->GetReCachePlayerLC();
        // Fetching the row may take a while; if another player has signed in by then, nothing is
        // written to it.
        if (record == PlayerDiskData()) {
            row->PlayerName(name);
            co_await row->Save();
        }
    } catch (const std::exception& problem) { LogError("the player's row keeps the old name: {0}", problem.what()); }
    if (record != PlayerDiskData()) co_return false;    // another player has signed in meanwhile
    // Reached even when the row could not be saved, since the player's own record has the new
    // name.
    PlayerEvent->PostEvent(PlayerEventName::OnPlayerNameChanged);
    GameStatisticsModule->AddNumber(GameStatisticsKey::Rename, 1);
    TaskModule->TriggerTaskEvent(TaskEventType::Rename, {});
    co_return true;
}

/// A name from before there were rules stays his own: it would be refused, and all else in the row with it.
void PlayerModule::ShareName(LCUserData& row) const {
    const string name = GetPlayerName();
    string fitting;
    // The name must pass today's rules without being altered. If the validator would return a
    // different text, fitting differs from name and the row is left alone.
    const bool isFine = !name.empty() && StringValidator::ValidateString(name, fitting, NameLimit, true) && fitting == name;
    // A player who has not yet chosen a name shares none, and an equal one is not written again.
    // The row is only changed here; saving it is up to the caller.
    if (isFine && !IsFirstSetName() && row.PlayerName() != name) row.PlayerName(name);
}

Task<bool> PlayerModule::SetSignature(string signature, Ref<LCUserData> userData) {
    // Clearing the signature puts the default text in its place, in the language of the moment.
    if (signature.empty()) signature = Localized(GetDefaultSignature());
    if (!Fits(signature, SignatureLimit, false)) co_return false;
    const ShortLoadJob waiting(ShortLoadKey::SetSignature, "正在修改签名");
    PlayerDiskData()->SetSignature(signature);
    try {
        // Unlike SetPlayerName, this has no fallback row, so userData must not be null.
        userData->Signature(GetSignature());
        co_await userData->Save();
    } catch (const std::exception& problem) { LogError("the player's row keeps the old signature: {0}", problem.what()); }
    PlayerEvent->PostEvent(PlayerEventName::OnSignatureChanged);
    co_return true;
}
