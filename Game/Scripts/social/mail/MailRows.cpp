/*
 * Carries letters and announcements between the stored rows and the plain objects the game works
 * with. LoadData fills a row from an object and CastData builds a new object from a row.
 */
#include "config/KeyRecords.h"
#include "social/mail/LCAnnouncement.h"
#include "social/mail/LCEmailData.h"

DESCRIBE(EmailItems, Object, itemList);

static const LCRow<LCEmailData> letters(LCClassName::LCEmailData);
static const LCRow<LCAnnouncement> announcements(LCClassName::Announcement);

// The id and the times are not written, though CastData reads them from the row. SentFor has no
// field in the letter, so it must be set on the row separately.
void LCEmailData::LoadData(const Ref<LocalEmailData>& emailInfo) {
    Title(emailInfo->title);
    Sender(emailInfo->sender);
    Info(emailInfo->info);
    ExpirationDate(emailInfo->expirationDate);
    Items(emailInfo->items);
    EffectDayCount(emailInfo->effectDayCount);
    InfoMembers(emailInfo->infoMembers);
    IsToAll(emailInfo->isToAll);
    RedeemCode(emailInfo->redeemCode);
}
// ReadAll runs this too, so a column added here is also read there.
Ref<LocalEmailData> LCEmailData::CastData() const {
    auto letter = New<LocalEmailData>();
    letter->objectId = objectId();
    letter->sentTime = createdAt();
    letter->updatedTime = updatedAt();
    letter->title = Title();
    letter->sender = Sender();
    letter->info = Info();
    letter->expirationDate = ExpirationDate();
    letter->items = Items();
    letter->effectDayCount = EffectDayCount();
    letter->infoMembers = InfoMembers();
    letter->isToAll = IsToAll();
    letter->redeemCode = RedeemCode();
    return letter;
}

// Leaves the text and its kind as the row has them, although CastData reads both.
void LCAnnouncement::LoadData(const Ref<LocalAnnouncement>& announcementInfo) {
    Title(announcementInfo->title);
    PathInfo(announcementInfo->pathInfo);
}
Ref<LocalAnnouncement> LCAnnouncement::CastData() const {
    auto announcement = New<LocalAnnouncement>();
    announcement->objectId = objectId();
    announcement->updatedTime = updatedAt();
    announcement->title = Title();
    announcement->pathInfo = PathInfo();
    announcement->isInfoTypeAnnouncement = IsInfoTypeAnnouncement();
    announcement->announcementInfo = AnnouncementInfo();
    return announcement;
}
