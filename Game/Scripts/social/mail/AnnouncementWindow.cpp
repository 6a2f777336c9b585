/*
 * Shows the announcements as a list of titles with the page of the chosen one beside it.
 * UpdataShow fetches and sorts them and selects a title; the selection comes back through
 * OnSelect, which swaps the page. A page is either the common text page, filled here, or a
 * template named by the announcement, which brings its own content. What has been read is kept by
 * EmailModule, and the titles draw their red points from it.
 */
#include "social/mail/AnnouncementWindow.h"
#include "account/service/NetDataModule.h"
#include "localization/LocalizationManager.h"
#include "online/TellSilence.h"
#include "online/VokLCQuery.h"
#include "resources/Device.h"
#include "resources/Template.h"
#include "social/mail/EmailModule.h"
#include "social/mail/LCAnnouncement.h"
#include "ui/LocalizationLabel.h"
#include "ui/RedPointItem.h"
#include "ui/RedPointModule.h"
#include "ui/ShortLoadWindow.h"

DESCRIBE(AnnouncementSelectItemUI, PlaySelectItemUI, selectLabel, selectShow, redPoint);
DESCRIBE(AnnouncementSelectUI, BaseGameSelectUIAT);
DESCRIBE(AnnouncementDef, BaseObject, Title, Info);
DESCRIBE(AnnUrlButton, BaseObject, (id), (url), OpenUrl);
DESCRIBE(AnnouncementUIControl, BaseObject, content, announcementTitleSelectUI);

constexpr const char *PageFolder = "UI/Announcement/", *TextPage = "Announcement_Default";

// ---- the titles

void AnnouncementSelectItemUI::OnLoadData() {
    BaseDragPlaySelectItemUI::OnLoadData();
    const string title = Localized(IData->announcement->title);
    SetData(title);
    selectLabel->ChangeText(title);
    redPoint->SetRedPointPath(CheckPath());
    CheckRedPointShow();
}
string AnnouncementSelectItemUI::CheckPath() const { return RedPath::Announcement + IData->announcement->objectId; }
void AnnouncementSelectItemUI::CheckRedPointShow() {
    redPoint->SetIsShowRedPoint(!EmailModule->IsReadedAnnouncement(IData->announcement->objectId));
}
// Noting comes first, because the point is then drawn from what EmailModule remembers. Before
// sign-in nothing is noted, and the point stays.
void AnnouncementSelectItemUI::CheckRdp() {
    EmailModule->CheckAddToReadedAnList(IData->announcement->objectId);
    CheckRedPointShow();
}
void AnnouncementSelectItemUI::OnChangeSelectState(bool isSelected) {
    BaseDragPlaySelectItemUI::OnChangeSelectState(isSelected);
    selectShow->SetActive(isSelected);
    // The title that UpdataShow selects by itself counts as read as well, without a click.
    if (isSelected) CheckRdp();
}
void AnnouncementSelectItemUI::OnClick() {
    BaseDragPlaySelectItemUI::OnClick();
    CheckRdp();
}

// ---- the window

void AnnouncementUIControl::Open(Ref<AnnouncementWindowParam> param) {
    announcementTitleSelectUI->OnChangedIndex = {Weak(this), &AnnouncementUIControl::OnSelect};
    TellSilence(UpdataShow(param->openTitle));
}
Task<> AnnouncementUIControl::UpdataShow(string openTitle) {
    if (WendleGameService::RequestManager::ServerUrl().empty()) throw WendleGameService::NoAnswer("there are no services");
    const ShortLoadJob waiting(ShortLoadKey::CreateGuild, "获取公告中...");
    List<Ref<LocalAnnouncement>> announcements;
    for (auto& row : co_await New<VokLCQuery<LCAnnouncement>>(LCClassName::Announcement)->GetAllTable())
        announcements.Add(row->CastData());
    // Negative ticks put the latest change first. This must happen before FindIndex, whose result
    // is a place in the sorted list.
    announcements.SortBy([](auto& one) { return -one->updatedTime.ticks; });
    const int wished = openTitle.empty() ? -1 : announcements.FindIndex([&](auto& one) { return one->title == openTitle; });
    announcementTitleSelectUI->OpenEach(announcements, [](auto& one, auto& entry) { entry->announcement = one; });
    if (announcements.IsEmpty()) co_return;
    // An empty or unknown title gives -1 and so opens the first announcement.
    announcementTitleSelectUI->SetSelectLoopIndex(std::max(wished, 0));
    string newest;    // an older one may stand first, because it was changed since
    for (auto& one : announcements) newest = std::max(newest, one->objectId);
    // HasNewAnnAsync compares with the same mark, so an announcement already seen here does not
    // bring up the window by itself.
    if (newest != EmailModule->GetNewestAnnouncementId()) EmailModule->SetNewestAnnouncementId(newest);
}

Ref<Entity> AnnouncementUIControl::GetPanelPrefab(const string& name) const {
    const string path = PageFolder + name;
    // A name like Spring leads to UI/Announcement/Spring, while ../Spring is refused before any
    // template is looked for.
    const bool isName = name.find_first_of("/\\.") == string::npos;    // it comes from outside, and shall lead nowhere else
    if (isName && HasTemplate(path)) return LoadTemplate(path);
    LogError("PuzzleResPath is null or not exist, path = {0}", path);
    return nullptr;
}
void AnnouncementUIControl::OnSelect(Ref<AnnouncementSelectItemUI> item) {
    if (!item) return;
    const auto announcement = item->GetIData()->announcement;
    const auto page = GetPanelPrefab(announcement->isInfoTypeAnnouncement ? TextPage : announcement->pathInfo);
    if (announcementPrefab) announcementPrefab->Destroy();
    // Set to null when there is no page, so that the next choice does not destroy the old one a
    // second time.
    announcementPrefab = page ? Instantiate(page, content->entity) : nullptr;
    if (!page) return;
    // The content may still be scrolled down from the page before.
    content->AnchoredPosition(Vector2(0));
    if (!announcement->isInfoTypeAnnouncement) return;
    const auto text = announcementPrefab->GetComponent<AnnouncementDef>();
    if (!text) return LogError("the page of plain announcements has no AnnouncementDef");
    text->Title->ChangeText(Localized(announcement->title));
    text->Info->ChangeText(Localized(announcement->announcementInfo));
}

void AnnUrlButton::OpenUrl() {
    // The code is redeemed without waiting for the result, so the address opens at once when a
    // button has both.
    if (!id.empty()) EmailModule->CheckRedeemCode(id);
    if (!url.empty()) Device::OpenUrl(url);
}
