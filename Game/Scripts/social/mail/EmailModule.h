#pragma once
#include "modules/BaseModule.h"

struct ItemCount;
struct LCEmailData;
struct LocalEmailData;

/// Letters and announcements. They lie with the services; what the player has done with them stands in his own save.
struct EmailModule : BaseModule {
    void Init();    // when he has signed in
    void OnPlayerLeft() override;

    // What he has done with a letter
    void CheckReadEmail(const string& emailId);
    bool IsReadedEmail(const string& emailId) const;
    void CheckGetEmailItem(const string& emailId);    // nothing is left in it
    bool IsGetedItemEmail(const string& emailId) const;
    bool IsThrownAway(const string& emailId) const;
    void CheckCollectionEmail(const string& emailId);    // he keeps it, or no longer
    bool IsCollectionEmail(const string& emailId) const;
    DateTime GetReveiveDtaeTime(const string& emailId) const;
    DateTime GetEnd(const Ref<LocalEmailData>& letter) const;
    bool IsOverdue(const Ref<LocalEmailData>& letter) const;                                 // nobody can take what lies in it
    void CheckAddToOverDueCache(const string& emailId) { overdueCache.AddOnce(emailId); }    // it was too old when he looked
    void ClearFiltIdList();
    void RemoveFlitOne();
    void ClearAllLocalEmailData();

    // His letters. Without an answer they throw NoAnswer
    static constexpr int MostLetters = 200;
    Task<List<Ref<LocalEmailData>>> CheckEmailReceived(bool hideLoading);
    Task<> CheckEmailRedPoint(bool reCache, bool hideLoading);    // this one only leaves the mark as it is
    Task<> AddReadedAndGetetEmailToFilt();                        // throws away what he is done with
    Task<> SendEmailToUsers(List<string> userIds, string title, string info, List<Ref<ItemCount>> items, bool checkNew,
        int effectDayCount, string sentFor = {});
    Task<> SendEmailToUser(
        string userId, string title, string info, List<Ref<ItemCount>> items, bool checkNew, int effectDayCount) {
        return SendEmailToUsers({userId}, title, info, items, checkNew, effectDayCount);
    }
    Task<> SendEmailToSelf(string title, string info, List<Ref<ItemCount>> items,
        string sentFor = {});                         // of those for the same reason only the first one comes
    Task<bool> CheckRedeemCode(string redeemCode);    // true: a letter comes for it. He hears how it went

    // Announcements
    void CheckAddToReadedAnList(const string& announcementId);
    bool IsReadedAnnouncement(const string& announcementId) const;
    int ReadedAnnouncementCount() const;
    string GetNewestAnnouncementId() const;
    void SetNewestAnnouncementId(const string& announcementId);
    Task<> CheckAnnouncementRedPoint();
    Task<bool> HasNewAnnAsync();      // true only once for each
    Task<> CheckNewAnnouncement();    // opens the window

private:
    Task<string> Redeem(string redeemCode);    // why not; empty: done
    void OnUnlocked(const string& feature, bool isUnlock);
    List<string> overdueCache;
    bool hasNew = false;
    bool isRedeeming = false;
    List<Ref<LocalEmailData>> emailsCache;
};
