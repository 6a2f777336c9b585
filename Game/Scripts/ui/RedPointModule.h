#pragma once
#include "core/Fresh.h"
#include <set>

/// Where red marks stand. What ends in "/" is followed by an id.
NAMES(RedPath, (UIGroup_Email, "UIGroup/Email/"), (Announcement, "Announcement/"), (Friend_FriendApplication, "Friend/FriendApplication/"),
      (Guild_NewMemberVerif, "Guild/NewMemberVerif/"), (Guild_NewFriendInterview, "Guild/NewFriendInterview/"));

/// What waits for the player to look at it, by paths: "Friend/FriendApplication/" has a mark as long as one stands anywhere below it.
struct RedPointModule : Object {
    static Ref<RedPointModule> Instance() { return InstanceOf<RedPointModule>(); }
    void SetRedPointActive(const string& path, bool isActive);
    bool GetRedPointActive(const string& path) const;
    void ClearRedPointActive(const string& path);        // there and below
    Action<string> OnRedPointStateChanged;
private:
    std::set<string> active;                             // without "/" at their ends
};
