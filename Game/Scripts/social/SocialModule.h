#pragma once
#include "modules/BaseModule.h"
#include "social/chat/ChatMessages.h"

struct HelpItems; struct HelpItems_Ship; struct ItemCount; struct LCHelpItems; struct LCHelpItems_Ship;

struct SocialEventName {
    static constexpr Event<string> HelpItemStateChange = "HelpItemStateChange";            // a request for help
};

/// Players ask their guild for goods and give each other some; the game tells their friends what they do.
struct SocialModule : BaseModule {
    Task<> PublishHelpItems(Ref<HelpItems> helpItems);
    Task<Ref<LCHelpItems>> GetLCHelpItems(string itemHelp);
    Task<Ref<LCHelpItems_Ship>> GetLCHelpItems_Ship(string itemHelp);
    Task<Ref<HelpItems>> GetItemData(string itemHelp);
    Task<Ref<HelpItems_Ship>> GetItemData_Ship(string itemHelp);
    Task<List<string>> GetHelpUserNamess(Ref<HelpItems> helpItems);
    Task<bool> ClickHelp(string helpId, int count);                          // true: it was given
    Task<> AddHelpItems(Ref<HelpItems> helpItems, int count);                // he takes what others have given

    /// Both end when the message is on its way; what goes wrong stands in the log.
    Task<> SendOperationNotify(ChatInfoType operationType, string operatorId, string targetId, string extraData, HeadChannelType channelType);
    Task<> SendHideOperation(HideOperationType operationType, string text, HeadChannelType channelType);
    Task<> AddUserRewardItem(string userId, List<Ref<ItemCount>> itemCounts);              // for him who watered

    void CheckJumpToHelp() {}                            // a friend has asked for help before the town was there
    Task<> CheckSelfShipHelp() { co_return; }            // what guild mates have sent to the ships

    Ref<EventCenter> SocialEvent = New<EventCenter>();
private:
    Task<> TakeHelpItems(Ref<HelpItems> helpItems, int count);
    Task<> taking;
};
