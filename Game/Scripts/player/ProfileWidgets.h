#pragma once
// Small pieces of the player's card. The town's screen and many windows have some of them.
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct Button;
struct Image;
struct InputField;
struct LCUserData;
struct LocalizationLabel;

/// What players write takes no more room than the game gives them, whatever was sent.
string OneLine(const string& words, int longest);

/// A player's picture in its ring. A tap leads to his card.
struct AvatarHeadUI : BaseObject, ModuleControl {
    void OnEnable() override;
    void SetHeadImage(const Ref<LCUserData>& user, bool isPlayer);
    void SetHeadImage(const string& avatarId, const string& playerId, const Ref<LCUserData>& user, const string& frameId);
    void SetAvatar(const string& avatarId);
    void SetAvatarFrame(const string& frameId);
    void OnClickToInfoWindow();
    void OnClickSelectHead();
    void OnSwitchToPlayerHead();

    Ref<Image> headImage, frameImage;
    bool isPlayerHead = false;
    string showPlayerId;
    Ref<LCUserData> userData;
    bool enableClick = false;
    Ref<Button> clickBtn;
protected:
    void ShowOwn();
    template <class T> Ref<T> Become();
private:
    void MakeClickable();
    void OnChangeAvatar() {
        if (isPlayerHead) ShowOwn();
    }
    Task<> SelectHead();
};
/// The player's own.
struct PlayerHeadUI : AvatarHeadUI {
    void OnAwake() override;
    void OnEnable() override;
    void UpdateAvatar();
    void OnSwitchToAvatarHead();
};

struct PlayerExpUI : BaseObject, ModuleControl {
    void OnEnable() override;
    Ref<LocalizationLabel> expLabel;
    Ref<Image> expImage;
};
struct PlayerLevelUI : BaseObject, ModuleControl {
    void OnEnable() override;
    Ref<LocalizationLabel> levelLabel;
};
struct PlayerLiveUI : BaseObject, ModuleControl {
    void OnEnable() override;
    Ref<LocalizationLabel> liveLabel;
};

/// Whose island this is.
struct PlayerNameShowUI : BaseObject, ModuleControl {
    void OnEnable() override;
    List<Ref<LocalizationLabel>> nameLabels;
private:
    void ShowName();
};
/// The player's own name, and the way to another one.
struct PlayerNameUI : BaseObject, ModuleControl {
    void OnEnable() override;
    void OnClickEditor();
    void OnClickSave() { Save(); }
    Ref<Entity> editorObj, notEditorObj, nameInputRect;
    Ref<InputField> nameInput;
    Ref<LocalizationLabel> nameLabel;
private:
    void ShowName();
    void SetEditing(bool isEditing);
    Task<> Save();
};

/// The number by which others find him.
struct UserPlayNumberUI : BaseObject, ModuleControl {
    void OnEnable() override;
    void ClickCopy();
    Ref<LocalizationLabel> playNumber;
    string userNumberId;
private:
    Task<> LoadNumber();
};
/// The same on the title screen, for whoever has signed in: people who need help are asked for it.
struct PlayerIdCheckShow : BaseObject, ModuleControl {
    void OnEnable() override;
    Ref<Entity> child;
    Ref<LocalizationLabel> idLabel;
private:
    void CheckShow();
    Task<> LoadNumber();
};
struct PlayerInfoUI : BaseObject {
    void OnClickReturnMainMenu();
};
