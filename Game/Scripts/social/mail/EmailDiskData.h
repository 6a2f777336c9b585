#pragma once
#include "save/BaseDiskData.h"

/// What the player has done with his letters and with the announcements. All by their ids.
struct EmailDiskData : BaseDiskData {
    Dictionary<string, DateTime> emailIdReceiveList;    // when a letter first lay in his box
    List<string> readedEmailIdList;
    List<string> getedItemEmailIdList;     // nothing is left in them
    List<string> collectionEmailIdList;    // those he keeps
    List<string> filtIdList;               // those he has thrown away; of those without a mark of reading nothing is hidden
    string newestAnnouncementId;
    List<string> readedAnnouncementIdList;
};
