#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseGamePopupWindow.h"

struct AnimData;
struct AvatarHeadUI;
struct Image;
struct LocalizationLabel;
struct ParticipateInfo;
struct VITUI;
enum class ParticlpateAnimalType : int;

/// Whose team it is.
struct AccountInfo : BaseObject {
    void Show(const ParticipateInfo& team);
    Ref<AvatarHeadUI> avatarHeadUI;
    Ref<LocalizationLabel> userName, userIntegralValue, userRankValue;
    Ref<Image> rankIcon;
};

/// A place in a team.
struct BattleAnimalItemInfo : BaseObject, ModuleControl {
    void ShowAnimalInfo(const string& id, const Ref<AnimData>& data);
    void ShowVacancyInfo();
    void ClickAdd();
    ParticlpateAnimalType animalType{};
    Ref<Entity> animalInfo, vacancyInfo;    // somebody; nobody yet
    Ref<LocalizationLabel> speedValue, powerValue, skillValue, animalName, animalAttributesValueLabel;
    Ref<Image> bg, avatar;
    bool isCanOpenGroupEditor = false;
    string animalId;
};

/// Before the race: both teams, and what the player may still change.
struct BattleScoreboardUI : BaseObject, ModuleControl {
    void ClickStartBtn();
    void ClickRefreshOpponent();
    void OnClickQuickRace();
    void ClickMedalShopBtn();
    void ClickRankingsBtn();
    void UpdateGroupInfo();
    Task<> UpdateAllParticipateInfo();
    void OnEnable() override;

    Ref<Entity> quickRaceBtn;
    Ref<Entity> selfStage, opponentStage;    // both teams on the picture
    Ref<AccountInfo> selfAccountInfo, opponentAccountInfo;
    List<Ref<BattleAnimalItemInfo>> selfAnimalInfo, opponentAnimalInfo;
    Ref<LocalizationLabel> refreshLabel, nobody;    // nobody: no rival has been found
    Ref<Image> refreshBg;
    Color canQuickRaceColor, cannotQuickRaceColor;
    Ref<VITUI> vitUI;
    bool isScoreGreater = false;    // the player has more points than his rival
private:
    bool CheckIsCanStart();
    void UpdateParticipateInfo(
        const ParticipateInfo& team, const Ref<AccountInfo>& account, const List<Ref<BattleAnimalItemInfo>>& places);
    void ShowRival(const Ref<ParticipateInfo>& rival);
    Task<bool> ShowOpponent(bool isNew);    // false: there is none
    Task<> RefreshOpponent();
    Task<> ShowNext();
    void OnTeamChanged(string id) { UpdateAllParticipateInfo(); }
    void UpdateRefreshLabel();
    bool isSearching = false;
};

struct BattleScoreboardWindow : BaseGamePopupWindow {
    static Ref<BattleScoreboardWindow> Instance() { return InstanceOf<BattleScoreboardWindow>(); }
    Ref<BattleScoreboardUI> battleScoreboardUI() const;
    void UpdateGroupInfo() { battleScoreboardUI()->UpdateGroupInfo(); }
    void OnShowed() override;
    void OnUnHide() override;    // from the shop, or from a friend's page
};
