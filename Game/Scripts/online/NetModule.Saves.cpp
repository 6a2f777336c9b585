#include "account/AccountService.h"
#include "account/service/Asker.h"
#include "account/service/NetDataModule.h"
#include "config/town/BuildingTypes.h"
#include "frame/TestDebugLog.h"
#include "frame/Visitor.h"
#include "localization/LocalizationManager.h"
#include "online/KeptSave.h"
#include "online/LCGameSaveData.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "online/RankingModule.h"
#include "online/RowCache.h"
#include "online/TwoSaves.h"
#include "online/VokLCQuery.h"
#include "player/PlayerDiskData.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "progress/TimeModule.h"
#include "save/DataFactory.h"
#include "town/build/BuildEvents.h"
#include "ui/AlertWindow.h"
#include "ui/TopMiddleMessage.h"

using WendleGameService::AccountSystemSaveSystem, WendleGameService::NoAnswer;

// ---- finding a player's row

Task<Ref<LCGameSaveData>> NetModule::CheckLCGameSaveData(string playerId, bool isReFind) {
    try {
        co_return co_await FindGameSaveData(playerId, isReFind);
    } catch (const std::exception& error) {
        TestDebugLog::LogErrorWithException("CheckLCGameSaveData 失败，playerId: " + playerId, error);
    }
    co_return nullptr;
}
Task<Ref<LCGameSaveData>> NetModule::FindGameSaveData(string playerId, bool isReFind) {
    if (playerId.empty()) {
        LogError("CheckLCGameSaveData: playerId 为空");
        co_return nullptr;
    }
    co_return co_await _gameSaveDataCache->Find(playerId, isReFind, {this, &NetModule::SearchGameSaveData});
}
Task<Ref<LCGameSaveData>> NetModule::SearchGameSaveData(string playerId) {
    Log("查找存档数据：{0}", playerId);
    // The last three find what older games have saved
    for (auto* column : {VokLCObjectKey::objectId, GameSaveDataKey::WendleGameSystemUserId, GameSaveDataKey::SystemUserName,
             GameSaveDataKey::UserName})
        if (auto row =
                co_await New<VokLCQuery<LCGameSaveData>>(LCClassName::GameSaveData)->WhereEqualTo(column, playerId)->First())
            co_return row;
    co_return nullptr;
}

// ---- loading

bool NetModule::IsOwnSaveLoaded() const { return !isClosed && !savedFor.empty() && savedFor == SystemId(); }

Task<> NetModule::InitPlayerSaveData() {
    const string playerId = SystemId();
    LeaveSave();        // from now on the records are nobody's
    ClearPlayerLC();    // another device may have played since
    Log("<color=#00ff00>[存档查询] 开始查询存档 PlayerId={0}, Time={1:F2}s</color>", playerId, Frame::RealTime());
    try {
        auto row = co_await FindGameSaveData(playerId, false);
        Log("<color=#00ff00>[存档查询] 查询结果={0}</color>", row ? "找到存档 ObjectId=" + row->objectId() : "未找到存档");
        if (row && row->WendleGameSystemUserId().empty()) co_await RepairOldRow(row, playerId);
        if (SystemId() != playerId) throw Error("{0} has signed out", playerId);

        Dictionary<string, string> save;
        if (row) save = row->GetGameSaveData();
        else LogWarning("<color=#ff0000>[存档创建] ⚠️ 未找到云端存档，将创建空存档！PlayerId={0}</color>", playerId);
        uploadStamps = {row ? row->UploadDateTime() : ""};
        uploadedPlayTime = row ? row->PlayTime() : -1;
        co_await kept->WhenWritten();
        const auto found = KeptSave::Take(playerId, uploadStamps.First(), save);
        const bool isMore = found.progress == KeptSave::Progress::Continues;
        if (isMore) save = found.texts;
        if (isMore) uploadStamps = found.stamps;    // one of them may still be on its way
        DataFactory::LoadData(&save, isMore);
        if (DataFactory::IsFromNewerGame()) throw NewerSave("the save of {0} is from a newer game", playerId);
        if (found.progress == KeptSave::Progress::Conflict) throw TwoSaves(playerId, uploadStamps.First(), found.texts, save);
        if (found.wasBroken)
            AlertWindow::Tell(
                isMore ? Localized("还没上传的进度有一份文件坏了，已经换回了稍早的一份。", "UI_NetWork_KeptSaveOlder")
                       : Localized("还没上传的进度有一份文件坏了，小岛回到了上次上传时的样子。坏掉的文件还留着，请联系我们。",
                             "UI_NetWork_KeptSaveBroken"));
        savedFor = playerId;
        if (isMore) DataFactory::SaveData();
        Log("<color=#00ffff>[存档加载] ObjectId={0}, 数据条目数={1}, Time={2:F2}s</color>", row ? row->objectId() : "",
            save.Count(), Frame::RealTime());
    } catch (const TwoSaves&) { throw; } catch (const std::exception& error) {
        TestDebugLog::LogErrorWithException("[存档查询异常]", error);
        throw;
    }
    if (!DataFactory::UnreadableKeys().IsEmpty())
        AlertWindow::Tell(
            Localized("有一部分进度暂时读不出来。它还好好地存着，不会被覆盖；在修好之前，这一部分的新进度不会保存。请联系我们。",
                "UI_NetWork_UnreadableSave"));
    SLGModule->InitProductionRanking();
    RankingModule->InitRankDatas();
}
Task<> NetModule::RepairOldRow(Ref<LCGameSaveData> row, string playerId) {
    const string systemId = co_await GetUserSystemId();
    row->UserName(AccountSystemSaveSystem::GetString(WendleGameService::AccountSystemKey::AccountSystem_account));
    row->WendleGameSystemUserId(playerId);
    row->SystemUserName(systemId);
    if (co_await row->TrySave()) Log("<color=#00ff00>已修复旧存档数据的 WendleGameSystemUserId</color>");
}

// ---- uploading

bool NetModule::IsSaved() const {
    return uploadState == UploadState::Idle && !hasPendingUpload &&
           (!IsOwnSaveLoaded() || (!DataFactory::HasDirty() && !DataFactory::HasPendingUpload()));
}

bool NetModule::IsSafe() const {
    return IsSaved() || (uploadState == UploadState::Idle && !DataFactory::HasDirty() && kept->IsWritten());
}

/// Services that keep silent don't hold him up for long.
Task<> NetModule::Keep() {
    static constexpr float LongEnough = 3;
    const WendleGameService::Asker asker;
    UploadPlayerSaveData(true);
    co_await Until([this, end = Frame::unscaledTime + LongEnough] { return IsSafe() || Frame::unscaledTime >= end; });
    asker.MustBeHere();    // else the next player's goods would pay for what follows
}

bool NetModule::CheckCanUpload(bool forceUpload) const {
    if (!forceUpload && (BuildingNow::HasUseingGroundObject() || BuildingNow::IsBuildingMode())) return false;
    if (!Visitor::user->IsLoginOnline()) {
        LogError("未登录，不能上传玩家存档数据");
        return false;
    }
    return IsOwnSaveLoaded();    // else the records may be anybody's
}
bool NetModule::PrepareUploadState(bool forceUpload) {
    hasPendingUpload = false;
    ++uploadRetryCount;
    if (forceUpload || uploadState == UploadState::Idle) return true;
    hasPendingUpload = true;
    LogWarning("存档正在上传中（当前状态：{0}），已标记为待上传", uploadState);
    return false;
}

/// Sending nothing, he would play on for minutes for nobody: while he builds, or when only the chat has lost its line.
Task<> NetModule::LookWhetherStillHere() {
    if (!IsOwnSaveLoaded() || !Visitor::user->IsLoginOnline()) co_return;
    if (const auto own = co_await GetPlayerLC()) co_await own->TryReLoad();
}
Task<> NetModule::UploadPlayerSaveData(bool forceUpload) {
    if (!CheckCanUpload(forceUpload)) {
        if (IsOwnSaveLoaded()) KeepUnsent();    // he builds, and may end the game at any moment
        constexpr float BetweenLooks = 20;
        if (Frame::time < nextLook) co_return;
        nextLook = Frame::time + BetweenLooks;
        co_await LookWhetherStillHere();
        co_return;
    }
    if (!PrepareUploadState(forceUpload)) {
        KeepUnsent();    // the one before takes its time
        co_return;
    }
    if (forceUpload && DataFactory::HasDirty()) DataFactory::GetSaveJsonDataMap();    // all that has changed up to now
    Log("<color=#00ff00>========== 开始上传存档数据 ==========</color>");
    std::exception_ptr problem;
    for (auto step : {&NetModule::UploadProductionData, &NetModule::UploadGameSaveData, &NetModule::UploadUserData}) {
        try {
            co_await (this->*step)();
        } catch (...) {
            if (!problem) problem = std::current_exception();
        }    // a ranking must not keep the save back
    }
    Log("<color=#00ff00>========== 存档上传完成 ==========</color>");
    HandleUploadComplete();
    if (problem) std::rethrow_exception(problem);
}
void NetModule::HandleUploadComplete() {
    uploadState = UploadState::Idle;
    if (!hasPendingUpload) uploadRetryCount = 0;
    else if (uploadRetryCount < MAX_UPLOAD_RETRY) {
        Log("<color=#ffff00>检测到待上传数据，立即再次上传 (第{0}次)</color>", uploadRetryCount + 1);
        UploadPlayerSaveData(false);
    } else {
        LogWarning("<color=#ff0000>连续上传已达最大次数({0})，待上传数据将在下次调用时处理</color>", MAX_UPLOAD_RETRY);
        hasPendingUpload = false;
        TryAgainLater();
    }
}

Task<> NetModule::UploadProductionData() {
    if (!SLGModule->IsProductionPointsDirty()) co_return;
    uploadState = UploadState::UploadingProduction;
    co_await SLGModule->UploadProductionPoints();
}

Task<> NetModule::TurnToSend() {
    while (!sendingSave.IsDone()) {    // a forced upload comes in the middle of another one
        const auto other = sendingSave;
        try {
            co_await other;
        } catch (...) {}    // whoever began it has heard of it
    }
}
Task<> NetModule::UploadGameSaveData() {
    co_await TurnToSend();
    if (!Visitor::user->IsLoginOnline() || !IsOwnSaveLoaded() || !DataFactory::HasPendingUpload()) co_return;
    uploadState = UploadState::UploadingSaveData;
    Log("<color=#00ff00>[3/4] 上传游戏存档</color>");
    sendingSave = SendPending();
    const auto own = sendingSave;
    std::exception_ptr problem;
    try {
        co_await own;
    } catch (...) { problem = std::current_exception(); }
    if (IsOwnSaveLoaded()) {
        if (!DataFactory::HasPendingUpload()) {
            TellEndOfOutage();
            nextRefusalTold = 0;
            kept->Forget(savedFor);
        } else if (problem) {
            TellWhySaveWaits();
            TryAgainLater();
        }
    }
    if (problem) std::rethrow_exception(problem);
}
/// An outage ends by itself, so it is told once. A refusal may last: then he hears it again and again, or he plays on
/// for days that nobody keeps.
void NetModule::TellWhySaveWaits() {
    constexpr float BetweenWarnings = 60;
    if (refusal && refusal->IsFinal()) {
        if (Frame::time < nextRefusalTold) return;
        nextRefusalTold = Frame::time + BetweenWarnings;
        TopMiddleMessage::Show(refusal->Sentence());
    } else TellOutage();
}
void NetModule::TellOutage() {
    if (IsOwnSaveLoaded() && !std::exchange(hasToldOutage, true))
        TopMiddleMessage::Show(Localized("网络好像打了个盹。进度先存在这台设备上，稍后会自动上传。", "UI_NetWork_SaveWaits"));
}
void NetModule::TellEndOfOutage() {
    if (!DataFactory::HasPendingUpload() && std::exchange(hasToldOutage, false))
        TopMiddleMessage::Show(Localized("又连上小岛啦，一切都好。", "UI_NetWork_Back"));
}
static Ref<LCGameSaveData> NewSaveRow(const string& playerId) {
    auto row = New<LCGameSaveData>();
    row->objectId(playerId);
    row->Load({{VokLCObjectKey::_version, 0}});    // the first save may arrive after the second
    row->UserName(AccountSystemSaveSystem::GetString(WendleGameService::AccountSystemKey::AccountSystem_account));
    row->WendleGameSystemUserId(playerId);
    return row;
}
Task<> NetModule::SendPending() {
    const string playerId = savedFor;
    const auto isHere = [=, this, records = DataFactory::Instance()] {
        return savedFor == playerId && records == DataFactory::Instance();
    };    // he may come back, and read it anew
    std::exception_ptr problem;
    try {
        co_await NextFrame();    // this one has written the records
        auto row = co_await FindGameSaveData(playerId, false);
        if (!isHere()) co_return;    // what is left was kept then
        if (!row) {
            Log("  创建新存档记录");
            row = NewSaveRow(playerId);
            DataFactory::GetSaveJsonDataMap();
            DataFactory::Instance()->MarkAllPendingUpload();
        }
        const auto sent = DataFactory::GetPendingUploadMarks();
        Log("  更新 {0} 项存档数据", sent.Count());
        co_await row->SetGameSaveDatas(DataFactory::GetPendingUploadDataMap());
        if (!isHere()) co_return;
        const string stamp = row->UploadDateTime();
        uploadStamps.AddOnce(stamp);                    // it may arrive although no answer comes
        if (kept->Has(playerId)) {                      // and the game may end before: it must know this save again
            KeepUnsent();
            co_await kept->WhenWritten();
            if (!isHere()) co_return;
        }
        const RowSave end = co_await row->SaveOnce();
        if (end == RowSave::Outrun && !isHere()) co_return;
        if (end == RowSave::Outrun && row->UploadDateTime() != stamp) {
            // Who plays elsewhere has signed this game out. So that is the last save of one that was killed here, and has only now
            // arrived. The whole island takes its place: parts of two moments make none
            uploadStamps.AddOnce(row->UploadDateTime());
            DataFactory::Instance()->MarkAllPendingUpload();
            co_await SendPending();
            co_return;
        }
        const bool hasArrived = end == RowSave::Outrun ? co_await row->TrySave() : end == RowSave::Done;
        refusal = row->refusal;
        if (!hasArrived) throw NoAnswer("the save has not arrived");
        if (!isHere()) co_return;    // stamps and marks belong to the next sign-in
        uploadStamps = {row->UploadDateTime()};
        uploadedPlayTime = row->PlayTime();
        _gameSaveDataCache->rows[playerId] = row;
        DataFactory::ClearUploadPending(sent);
        co_return;
    } catch (const std::exception& error) {
        LogError("查询存档数据失败: {0}", error.what());
        problem = std::current_exception();
    }
    if (isHere()) KeepUnsent();
    std::rethrow_exception(problem);
}

// ---- replacing, deleting

Task<bool> NetModule::ReplaceSave(Dictionary<string, string> saveMap) {
    const string playerId = savedFor;
    const auto isHere = [=, this, records = DataFactory::Instance()] {
        return savedFor == playerId && records == DataFactory::Instance();
    };
    if (!IsOwnSaveLoaded()) co_return false;
    co_await TurnToSend();
    if (!isHere()) co_return false;
    sendingSave = SendWholeSave(std::move(saveMap));
    const auto own = sendingSave;
    try {
        co_await own;
    } catch (const std::exception& error) {
        LogException(error);
        if (!isHere()) co_return false;
        KeepUnsent();
        TryAgainLater();
        co_return false;
    }
    if (!isHere()) co_return false;
    kept->Forget(playerId);
    savedFor.clear();    // these records are nobody's any more
    isInited = false;
    co_return true;
}
Task<> NetModule::SendWholeSave(Dictionary<string, string> saveMap) {
    const string playerId = savedFor;
    auto row = co_await FindGameSaveData(playerId, true);    // an older save may have arrived there
    if (!row && saveMap.IsEmpty()) co_return;
    if (!row) row = NewSaveRow(playerId);
    Dictionary<string, string> texts;
    for (auto& key : DataFactory::GetSaveDataKey()) texts[key] = saveMap.Get(key);
    row->UploadDateTime("");    // another save, however long somebody has played it
    co_await row->SetGameSaveDatas(std::move(texts));
    if (savedFor != playerId) throw Error("{0} has signed out", playerId);
    DataFactory::GetSaveJsonDataMap();    // it may arrive although he never hears of it: then the whole island goes there again
    DataFactory::Instance()->MarkAllPendingUpload();
    uploadStamps.AddOnce(row->UploadDateTime());
    const bool hasArrived = co_await row->SaveOnce() == RowSave::Done;
    _gameSaveDataCache->Forget(playerId);
    if (!hasArrived) throw NoAnswer("the save is not replaced");
}

// ---- what has not been sent

/// What is not sent yet waits here for its player.
void NetModule::KeepAll() {
    if (savedFor.empty()) return;
    Guard([&] {
        if (DataFactory::HasDirty() && !isClosed)
            DataFactory::GetSaveJsonDataMap();    // the last seconds would lie here for ever
        KeepUnsent();
    });
}
Task<> NetModule::SendTheLast() {
    KeepAll();
    if (IsSaved() || !Visitor::user->IsLoginOnline()) co_return;
    co_await kept->WhenWritten();
    co_await UploadGameSaveData();    // before the ranking, which may take all the time that there is
    co_await UploadPlayerSaveData(true);
    co_await kept->WhenWritten();
}
void NetModule::LeaveSave() {
    KeepAll();
    isClosed = false;         // also when his save was never read: the next player's counts again
    hasToldOutage = false;    // the next player hasn't heard of it
    nextRefusalTold = nextLook = 0;
    savedFor.clear();
}
void NetModule::KeepUnsent() {
    if (!DataFactory::HasPendingUpload()) return;
    const bool isPlayed = DataFactory::Instance()->timeData->playGameTime != uploadedPlayTime;
    kept->Keep(savedFor, {uploadStamps, isPlayed, DataFactory::GetWritten()});
}
Task<> NetModule::TryAgainLater() {
    constexpr float SecondsBetweenTries = 10;
    if (std::exchange(isTryingAgain, true)) co_return;
    co_await RealSeconds(SecondsBetweenTries);
    isTryingAgain = false;
    if (Visitor::user->IsLoginOnline() && IsOwnSaveLoaded() && DataFactory::HasPendingUpload())
        co_await UploadPlayerSaveData(false);
}

Task<> NetModule::UploadUserData() {
    if (!Visitor::user->IsLoginOnline()) co_return;
    uploadState = UploadState::UploadingUserData;
    Log("<color=#00ff00>[4/4] 上传用户数据</color>");
    const string playerId = savedFor;
    auto user = co_await GetPlayerLC();
    if (!user || savedFor != playerId) co_return;    // it would get the level of whoever plays now
    if (const int level = PlayerDiskData()->GetLevel(); user->Level() != level) user->Level(level);
    PlayerModule->ShareName(*user);
    co_await user->Save();
    Log("  用户等级: {0}", user->Level());
}
