#pragma once
#include "online/BaseVokLCObject.h"

struct LocalAnnouncement : Object {
    bool isInfoTypeAnnouncement = false;                 // a title and a text; else it has a page of its own
    string announcementInfo;
    string objectId, title, pathInfo;
    DateTime updatedTime;
};

struct LCAnnouncement : BaseVokLCObject {
    LCAnnouncement() : BaseVokLCObject(LCClassName::Announcement) {}
    string Title() const { return GetString("Title"); }
    void Title(const string& value) { SetString("Title", value); }
    string PathInfo() const { return GetString("PathInfo"); }
    void PathInfo(const string& value) { SetString("PathInfo", value); }
    bool IsInfoTypeAnnouncement() const { return GetBool("IsInfoTypeAnnouncement"); }
    void IsInfoTypeAnnouncement(bool value) { Set("IsInfoTypeAnnouncement", value); }
    string AnnouncementInfo() const { return GetString("AnnouncementInfo"); }
    void AnnouncementInfo(const string& value) { SetString("AnnouncementInfo", value); }

    void LoadData(const Ref<LocalAnnouncement>& announcementInfo);
    Ref<LocalAnnouncement> CastData() const;
};
