#pragma once
#include "online/BaseVokLCObject.h"

struct LocalAnnouncement : Object {
    bool isInfoTypeAnnouncement = false;    // a title and a text; else it has a page of its own
    string announcementInfo;
    string objectId, title, pathInfo;
    DateTime updatedTime;
};

struct LCAnnouncement : BaseVokLCObject {
    LCAnnouncement() : BaseVokLCObject(LCClassName::Announcement) {}
    COLUMNS(string, Title, PathInfo, AnnouncementInfo);
    COLUMNS(bool, IsInfoTypeAnnouncement);

    void LoadData(const Ref<LocalAnnouncement>& announcementInfo);
    Ref<LocalAnnouncement> CastData() const;
};
