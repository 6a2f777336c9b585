#pragma once
#include "modules/BaseModule.h"
#include "social/chat/ChatMessages.h"

struct HelpItems;
struct HelpItems_Ship;
struct ItemCount;
struct LCHelpItems;
struct LCHelpItems_Ship;
struct ShipPropTipsData;

struct SocialEventName {
    static constexpr Event<string> HelpItemStateChange = "HelpItemStateChange";    // a request for help
};

/// Players ask their guild for goods and give each other some; the game tells their friends what they do.
struct SocialModule : BaseModule {
    void OnPlayerLeft() override;
    Task<> PublishHelpItems(Ref<HelpItems> helpItems);
    Task<Ref<LCHelpItems>> GetLCHelpItems(string itemHelp);
    Task<Ref<LCHelpItems_Ship>> GetLCHelpItems_Ship(string itemHelp);
    Task<Ref<HelpItems>> GetItemData(string itemHelp);
    Task<Ref<HelpItems_Ship>> GetItemData_Ship(string itemHelp);
    Task<List<string>> GetHelpUserNamess(Ref<HelpItems> helpItems);
    Task<bool> ClickHelp(string helpId, int count);              // true: it was given
    Task<> AddHelpItems(Ref<HelpItems> helpItems, int count);    // he takes what others have given
    Task<> SettleHelp();                                         // what was given or taken, and only the answer was lost

    /// Both end when the message is on its way; what goes wrong stands in the log.
    Task<> SendOperationNotify(
        ChatInfoType operationType, string operatorId, string targetId, string extraData, HeadChannelType channelType);
    Task<> SendHideOperation(HideOperationType operationType, string text, HeadChannelType channelType);
    Task<> AddUserRewardItem(string userId, List<Ref<ItemCount>> itemCounts);    // for him who watered

    // Cargo for each other's ships: SocialModule.Ships.cpp
    Task<> PublishHelpItems_Ship(Ref<HelpItems_Ship> helpItems);
    Task<> CheckSelfShipHelp();                                             // what guild mates have sent to the ships
    void CheckShipHelp(string helpId);                                      // somebody has answered a call, or ended it
    Task<> MarkShipItemHelpeComplete(int shipIndex, int propIndex = -1);    // -1: the ship has sailed
    void CheckNeedJumpToFriendHelp();    // he has come to see the ships of whom he has just helped
    Task<> ClickHelp_Ship(string helpId);
    Task<> LoadShipRequests(string hostId);    // whose cargo may be loaded; forgotten on the way home
    bool HasRequestHelpItem(int shipIndex, int propIndex) const;
    Task<bool> HelpFillProp(Ref<ShipPropTipsData> slot,
        List<Ref<ItemCount>>
            pay);    // row, then goods, then thanks. The caller pays; if the answer is lost, the game does so later

    Ref<EventCenter> SocialEvent = New<EventCenter>();
private:
    bool HasGiftLeft() const;                            // today
    Task<bool> Give(Ref<LCHelpItems> row, int count);    // true: the gift stands in the row, and has left the house
    Task<> TakeHelpItems(Ref<HelpItems> helpItems, int count);
    void BringHome(const LCHelpItems& row);
    Task<> AskWhatHasArrived();
    Task<bool> GiveCargo(Ref<LCHelpItems_Ship> row);
    void PayForCargo(const string& helpId);    // what he was promised at the boat
    Ref<LCHelpItems_Ship> FindRequest(
        int shipIndex, int propIndex) const;    // of the host; none: he has not asked for that place
    Task<> settling;
    Dictionary<string, Task<>> taking;                  // by request
    List<string> giving;                                // requests that he answers just now
    List<string> refused;                               // and those that the services have closed
    List<Ref<LCHelpItems_Ship>> friendHelpItemsList;    // of whoever's island was visited last
    string needJumpToFriendHelp;                        // the player whom he has helped last from the chat
};
