#pragma once
#include "modules/ModuleControl.h"
#include "social/chat/ChatMessages.h"
#include "ui/WindowOf.h"

struct ChatHeadSelectData;
struct ChatHeadSelectItemUI;
struct ChatHeadSelectUI;
struct ChatMessageSelectUI;
struct InputField;
struct LCUserData;
struct LocalizationLabel;
struct ReceiveMessageData;
struct ScrollBar;
struct VokLCIMConversation;

struct ChatChannelId {
    static constexpr const char *IsLand = "IsLand", *Guild = "Guild";
};
struct ChatOpenParam : Object, IUIParam {
    string channelId = ChatChannelId::IsLand;    // one of these, or a friend
};

/// Listens to the friend whose chat is seen.
struct FriendChatView : BaseObject, ModuleControl {
    void ReloadFriendChatLog(const string& friendId);    // empty: to none
    const string& FriendId() const { return friendId; }
private:
    string friendId;
};

/// The player's channels at the left, the chosen one beside them.
struct ChatControl : BaseObject, ModuleControl {
    void OnAwake() override;
    void OnEnable() override;
    void OnDisable() override;
    void Open(Ref<ChatOpenParam> param) { OpenShow(param); }
    void OnClickSendInfo() { SendInfo(); }
    void OnClickGuildInfo();
    void OnClickGuildHelp();
    void OnClickFriendInfo();
    void OnClickOpenAddChatFriend();

    Ref<LocalizationLabel> titleInfo, SendButtonLabel;
    Ref<InputField> inputField;
    Ref<ScrollBar> scrollbar;    // 0: the newest, 1: the oldest message
    Ref<Entity> guildInfoClick, friendInfoClick, emptyTip, board;
    Ref<ChatMessageSelectUI> chatMessageSelectUI;
    Ref<ChatHeadSelectUI> chatHeadSelectUI;
    Ref<FriendChatView> friendChatView;

private:
    Task<> OpenShow(Ref<ChatOpenParam> param);
    List<Ref<ChatHeadSelectData>> GetHeads() const;
    int GetIndex(const string& channelId) const;    // -1: it is not known yet
    void Show(int index);
    void CheckHeadListShow();
    void OnChatHeadListChanged(const string&);
    void OnAddNewChat();
    void OnSelectIndex(Ref<ChatHeadSelectItemUI> head);

    Task<> ReLoadData();
    Task<> LoadChannel();
    void LodaOldMessage();
    void OnMessage(const Ref<VokLCIMConversation>& conversation, const Ref<VokLCIMMessage>& message, int position = -1);
    void OnReceiveMessage(const Ref<ReceiveMessageData>& data);
    void OnLoadMessage();
    void UpdateLayout();
    void OnScroll(float value) {
        if (value > 1.05f) LodaOldMessage();
    }

    Task<> SendInfo();
    Task<bool> CheckContent(string text);
    void OnTyped(const string& text);
    void OnTimeCountdown();
    void OnKickedOutGuild();

    HeadChannelType currentChannelType = HeadChannelType::Island;
    string currentChannelId, currentFriendId;
    Ref<LCUserData> lcFriendDataCache;                       // with whom he chats
    List<Ref<VokLCIMMessage>> messageCacheList;              // the newest first
    int showMessageCount = 0;                                // so many of them are in the list
    int loadingMessages = 0;                                 // and so many of those not seen yet
    Dictionary<string, List<string>> cannelMessagesCache;    // channel -> messages in the list
    bool scrollbarNew = false;                               // the list goes to the newest message
    bool isReLoading = false, isChannelNew = false;          // a load is running; another one has to follow
    bool isMissing = false;                                  // the last one found nobody who answered
    int openings = 0;
    bool isSending = false;
    bool isCountDown = false;    // he has just sent something
    int refSecount = 0;
};

struct ChatWindow : WindowOf<ChatWindow, ChatControl, ChatOpenParam> {
    static bool MayTalk();                               // children may not, whatever door they come through; they are told so
    static void ShowChannel(const string& channelId);    // ChatWindow::ShowChannel(ChatChannelId::Guild)
    void OnLoadMessage() { OnLoadMessaged(); }
    Action<> OnLoadMessaged;    // a message has its final size
};
