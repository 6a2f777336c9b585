/*
 * Keeps the player's landscaping designs, the copies he made of other people's and those he has
 * looked up, and exchanges them with the services. The first two kinds live in
 * LandscapingDataDiskData, the third in a dictionary in memory. Creating, keeping and removing
 * follow one order: the list is changed, SaveDesigns stores it, then LandscapingEvent tells the
 * id. Sharing puts the upload before the save, so the new state is stored here once the row has
 * arrived. A looked-up row passes KeepWhatIsSound before it is handed out.
 */
#include "town/designs/LandscapingModule.h"
#include "graphics/Picture.h"
#include "localization/LocalizationManager.h"
#include "online/VokLCQuery.h"
#include "player/PlayerModule.h"
#include "save/DataFactory.h"
#include "town/build/InputControlModule.h"
#include "town/designs/LandscapingDataDiskData.h"
#include "town/map/BuildingSaveData.h"
#include "ui/TopMiddleMessage.h"

SUPPLY(LandscapingModule);
static const LCRow<LCLandscapingData> landscapes(LCClassName::LandscapingData);

// The whole design goes into one JSON column. Creator, name, share flag and id are repeated in
// columns of their own, so that FindRow can filter by id and share flag.
void LCLandscapingData::LoadFromLandscapingData(const Ref<::LandscapingData>& design) {
    SetJsonObject(LandscapingDataKey::LandscapingData, design);
    SetString(LandscapingDataKey::CreatorUserId, design->creatorUserId);
    SetString(LandscapingDataKey::LandscapingName, design->landscapingName);
    Set(LandscapingDataKey::IsPublicShare, design->isPublicShare);
    SetString(LandscapingDataKey::UId, design->landscapingUId);
}
Ref<::LandscapingData> LCLandscapingData::LandscapingData() const {
    return GetJsonObject<Ref<::LandscapingData>>(LandscapingDataKey::LandscapingData);
}

/// At once: while the player builds, the usual saves wait.
static void SaveDesigns() {
    DataFactory::Instance()->LandscapingDataDiskData->SetDirty();
    ModuleControl::InputControlModule->SaveWhatStands();
}

// ---- on this island

List<LandscapingModule::Design>& LandscapingModule::GetMyLandscapingData() const {
    // The stored list itself, not a copy: what a caller adds or removes here changes the save
    // data, and SaveDesigns has to follow.
    return LandscapingDataDiskData()->landscapingDataList;
}
List<LandscapingModule::Design>& LandscapingModule::GetFavoriteLandscapingData() const {
    return LandscapingDataDiskData()->favoriteLandscapingList;
}
List<LandscapingModule::Design> LandscapingModule::GetAllLandscapingData() const {
    // auto drops the reference, so AddRange lengthens a copy and not the player's own list. The
    // handles in it still point to the stored designs.
    auto all = GetMyLandscapingData();
    all.AddRange(GetFavoriteLandscapingData());
    return all;
}
LandscapingModule::Design LandscapingModule::GetLandscapingData(const string& id) const {
    const auto known =
        GetAllLandscapingData().Find([&](auto& design) { return design->landscapingUId == id || design->SharedUId() == id; });
    return known ? known : temporaryRemoteLandscapings.Get(id);
}
bool LandscapingModule::IsMine(const string& id) const { return bool(LandscapingDataDiskData()->GetLandscapingData(id)); }

string LandscapingModule::CreateLandscapingFromSelection(const string& name, const string& description,
    const Ref<BuildingSaveData>& layout, const string& png, float width, float height) {
    const int count = GetMyLandscapingData().Count();
    // The count is taken before adding: with nine designs a tenth gets in, with ten it is refused.
    // Nothing has been made or saved yet, so there is nothing to undo.
    if (count >= MaxLandscapingCount) {
        LogWarning("已达到布景数量上限");
        TopMiddleMessage::Show(Format(Localized("最多只能创建{0}个布景"), MaxLandscapingCount));
        return {};
    }
    auto design = New<::LandscapingData>();
    // With three designs an unnamed one becomes 布景4. Deleting lowers the count, so a name can come
    // twice; the id is what tells designs apart.
    design->landscapingName = name.empty() ? Format(Localized("布景{0}"), count + 1) : name;
    design->landscapingDescription = description;
    // Only the handle is stored here, so the caller should hand over a layout that nobody else
    // goes on changing.
    design->buildingSaveData = layout;
    design->KeepPicture(Picture::FromPng(png));
    design->creatorUserId = PlayerModule->GetWendleGameUserId();
    design->selectionSize = {width, height};
    LandscapingDataDiskData()->AddLandscapingData(design);
    SaveDesigns();
    LandscapingEvent->PostEvent(LandscapingEventName::CreateLandscaping, design->landscapingUId);
    TopMiddleMessage::Show(Format(Localized("布景 \"{0}\" 保存成功！"), design->landscapingName));
    return design->landscapingUId;
}

// Takes a design that is already filled in and makes the player its creator. It must have a
// layout, because the log line counts the objects in it. The upload is not awaited, so the local
// save and the event don't wait for the services.
void LandscapingModule::CreateNewLandscaping(const Design& design) {
    if (GetMyLandscapingData().Count() >= MaxLandscapingCount) return LogWarning("已达到布景数量上限");
    design->creatorUserId = PlayerModule->GetWendleGameUserId();
    LandscapingDataDiskData()->AddLandscapingData(design);
    SaveLandscapingToCloud(design);
    SaveDesigns();
    Log("创建布景: ID={0}, Name={1}, 创建者={2}, 物件={3}, 时间={4}, 大小={5}, 图片={6}字节", design->landscapingUId,
        design->landscapingName, design->creatorUserId, design->buildingSaveData->dynamicCellObjectSaveDatas.Count(),
        design->createTime.ToText("yyyy-MM-dd HH:mm"), design->selectionSize.ToText(), design->screenshotData.size());
    LandscapingEvent->PostEvent(LandscapingEventName::CreateLandscaping, design->landscapingUId);
}

/// A shared one is withdrawn first: nobody could do so afterwards. False: it is still there.
Task<bool> LandscapingModule::DeleteLandscaping(string id) {
    const auto design = LandscapingDataDiskData()->GetLandscapingData(id);
    if (!design) co_return LogWarning("未找到要删除的布景: ID=" + id), true;    // a second tap
    if (design->isPublicShare && !co_await SetLandscapingShareStatus(id, false)) co_return false;
    // The withdrawal above may have taken a while, and another call may have removed the design
    // meanwhile. It is gone then, which is what was asked for, so there is no second save or
    // event.
    if (!LandscapingDataDiskData()->RemoveLandscapingData(id)) co_return true;
    SaveDesigns();
    Log("删除自己创建的布景成功: ID={0}, Name={1}", id, design->landscapingName);
    LandscapingEvent->PostEvent(LandscapingEventName::DeleteLandscaping, id);
    co_return true;
}

// ---- of others

static string ContentOf(const LandscapingData& design) {
    // Two designs count as equal in content when their movable objects give the same JSON; ground
    // and static objects are not compared. Without a layout the text is empty.
    return design.buildingSaveData ? ToJson(design.buildingSaveData->dynamicCellObjectSaveDatas) : string();
}
LandscapingModule::Design LandscapingModule::KeptCopyOf(const Design& design) const {
    if (!design) return nullptr;
    return GetFavoriteLandscapingData().Find([&](auto& kept) {
        // A copy that knows its original is decided by that number alone, even if name and content
        // happen to match. The comparison below is for copies without a number.
        if (!kept->originalUId.empty()) return kept->originalUId == design->SharedUId();
        return kept->landscapingName == design->landscapingName && kept->creatorUserId == design->creatorUserId &&
               ContentOf(*kept) == ContentOf(*design);    // many call theirs 布景1, again and again
    });
}
bool LandscapingModule::FavoriteLandscaping(const Design& design) {
    // This test comes first because the following ones read the design. The comma logs the reason
    // and then yields false.
    if (!design) return LogWarning("收藏布景失败：原始数据为空"), false;
    if (design->creatorUserId == PlayerModule->GetWendleGameUserId()) return LogWarning("不能收藏自己创建的布景"), false;
    if (IsLandscapingFavorited(design)) return LogWarning("该布景已经收藏过了"), false;
    if (GetFavoriteLandscapingData().Count() >= MaxFavoriteCount)
        return TopMiddleMessage::Show(Format(Localized("最多只能收藏{0}个布景"), MaxFavoriteCount)), false;
    // Built field by field, so the share flag and the sharer's id don't come along. The layout
    // goes through Copy(), so that the favourite has one of its own.
    auto copy = New<::LandscapingData>();
    copy->landscapingName = design->landscapingName;
    copy->landscapingDescription = design->landscapingDescription;
    copy->buildingSaveData = design->buildingSaveData ? design->buildingSaveData->Copy() : nullptr;
    copy->screenshotData = design->screenshotData;
    copy->selectionSize = design->selectionSize;
    copy->creatorUserId = design->creatorUserId;
    // By this number KeptCopyOf recognises the copy later, whatever its name.
    copy->originalUId = design->SharedUId();
    GetFavoriteLandscapingData().Add(copy);
    SaveDesigns();
    Log("收藏布景成功: {0}", copy->landscapingName);
    LandscapingEvent->PostEvent(LandscapingEventName::FavoriteLandscaping, copy->landscapingUId);
    return true;
}
// Expects the id of the kept copy, as FavoriteLandscaping announced it. The sharer's number, which
// GetLandscapingData also accepts, finds nothing here.
bool LandscapingModule::UnfavoriteLandscaping(const string& id) {
    auto& kept = GetFavoriteLandscapingData();
    // This handle keeps the design alive after Remove, so its name can still be logged.
    const auto design = kept.Find([&](auto& one) { return one->landscapingUId == id; });
    if (!design) return LogWarning("未找到要取消收藏的布景: ID=" + id), false;
    kept.Remove(design);
    SaveDesigns();
    Log("取消收藏布景成功: ID={0}, Name={1}", id, design->landscapingName);
    LandscapingEvent->PostEvent(LandscapingEventName::UnfavoriteLandscaping, id);
    return true;
}

// ---- with the services

static Task<Ref<LCLandscapingData>> FindRow(string uid, bool onlyShared) {
    // Without onlyShared the row is found whatever its share flag says, which the owner's updates
    // need.
    auto query = New<VokLCQuery<LCLandscapingData>>(LCClassName::LandscapingData)->WhereEqualTo(LandscapingDataKey::UId, uid);
    if (onlyShared) query = query->WhereEqualTo(LandscapingDataKey::IsPublicShare, true);
    co_return co_await query->First();
}

// Looks up a shared design by its number. The uid is taken by value because it is used again after
// the wait, when a caller's string might be gone.
Task<LandscapingModule::Design> LandscapingModule::FindLandscapingByUId(string uid) {
    if (uid.empty()) {
        LogWarning("FindLandscapingByUId: UID为空");
        co_return nullptr;
    }
    const auto found = co_await FindRow(uid, true);
    if (!found) {
        LogWarning("未找到云端布景或布景未公开分享: UID=" + uid);
        co_return nullptr;
    }
    const auto design = found->LandscapingData();
    if (design) {    // the row knows better than the text in it
        design->landscapingUId = uid;
        design->creatorUserId = found->GetString(LandscapingDataKey::CreatorUserId);
    }
    if (!design || !design->KeepWhatIsSound()) {
        LogWarning("云端布景数据为空: UID=" + uid);
        co_return nullptr;
    }
    Log("成功从云端获取布景: {0} (创建者: {1})", design->landscapingName, design->creatorUserId);
    // What was found is the shared original itself, so a number left in its text must not make it
    // pass for a copy of another design.
    design->originalUId.clear();
    if (const auto kept = KeptCopyOf(design)) {    // he has it already. Older copies don't know their number
        // exchange writes the number and returns the former one. A copy that had none is completed
        // and saved; at the next lookup both are equal and nothing is saved.
        if (std::exchange(kept->originalUId, uid) != uid) SaveDesigns();
        co_return kept;
    }
    AddTemporaryRemoteLandscaping(design);
    co_return design;
}
void LandscapingModule::AddTemporaryRemoteLandscaping(const Design& design) {
    if (!design || design->landscapingUId.empty()) return;
    // Looking up the same number again replaces the earlier design. The entries are not saved and
    // go when the player leaves.
    temporaryRemoteLandscapings[design->landscapingUId] = design;
    Log("添加临时远程布景: {0}", design->landscapingName);
}

Task<bool> LandscapingModule::SetLandscapingShareStatus(string id, bool isPublic) {
    const auto design = LandscapingDataDiskData()->GetLandscapingData(id);
    if (!design) {
        LogWarning("SetLandscapingShareStatus: 未找到本地布景数据或不是自己创建的布景: ID=" + id);
        co_return false;
    }
    // Set before the upload, because the row is written from this design and would otherwise carry
    // the old flag.
    design->isPublicShare = isPublic;
    if (!co_await UpdateLandscapingToCloud(design)) {
        design->isPublicShare = !isPublic;
        LogWarning("云端更新失败，已恢复本地分享状态: ID=" + id);
        co_return false;
    }
    SaveDesigns();
    Log("布景分享状态更新成功: ID={0}, 公开分享={1}", id, isPublic);
    LandscapingEvent->PostEvent(LandscapingEventName::ShareStatusChanged, id);
    co_return true;
}

// Writes the design into its row, or into a new one if there is none. Exceptions end here as
// false, so callers have a single failure to handle.
Task<bool> LandscapingModule::UpdateLandscapingToCloud(Design design) {
    try {
        // Withdrawn designs have to be found too; otherwise sharing one again would add a second
        // row with the same id.
        auto found = co_await FindRow(design->landscapingUId, false);
        const bool isNew = !found;
        if (isNew) found = New<LCLandscapingData>();
        found->LoadFromLandscapingData(design);
        if (!co_await found->TrySave()) co_return false;
        Log(isNew ? "云端布景数据创建成功: {0}" : "云端布景数据更新成功: {0}", design->landscapingName);
        co_return true;
    } catch (const std::exception& error) { LogWarning("更新布景到云端时发生异常: {0}", error.what()); }
    co_return false;
}
// Makes a row without searching for one first, which suits a design that has just been created.
// Exceptions are logged and don't reach the caller.
Task<> LandscapingModule::SaveLandscapingToCloud(Design design) {
    try {
        auto made = New<LCLandscapingData>();
        made->LoadFromLandscapingData(design);
        co_await made->TrySave();    // what does not arrive goes up when the design is shared
    } catch (const std::exception& error) { LogWarning("保存布景到云端时发生异常: {0}", error.what()); }
}
