#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct AvatarHeadUI;
struct Image;
struct LocalizationLabel;
struct RankingData;

/// What all rankings share: who stands where, with how many points. Their own entries derive from these.
struct BaseRankingData : SelectItemData {
    Ref<::RankingData> rankingData;
    bool isSelf = false;    // below the list, where the player finds himself
    Color rankBgColor;
};
struct BaseRankingSelectItemUI : PlaySelectItemUI, ModuleControl {
    void OnLoadData() override;
    Ref<LocalizationLabel> scoreLabel, rankLevelLabel;
    Ref<Image> rankBg;    // of the first three
    Ref<Entity> otherBg, rankBgParent;
    Ref<AvatarHeadUI> avatarHeadUI;
protected:
    void ShowStanding();    // place and points
};
struct BaseRankingListUI : BaseObject, ModuleControl {
    Color GetRankBgColor(int rankLevel) const;
    List<Color> rankLevelBgColors;    // from the first place on; the last one serves all others
};

/// The best players, and below them the player himself, wherever he stands. What was said last shows until the services answer.
struct PlayerRankingUI : BaseRankingListUI {
    void OnEnable() override;
    void ShowThis();    // asks anew, also after nobody has answered
    Ref<Entity> nullTip, silence;
protected:
    virtual Ref<BaseGameSelectUIAT> Places() const = 0;
    virtual Ref<BaseRankingSelectItemUI> OwnPlace() const = 0;
    virtual List<Ref<::RankingData>> Known() const = 0;
    virtual Task<List<Ref<::RankingData>>> Ask() = 0;
    virtual Task<Ref<::RankingData>> AskOwn() = 0;    // of who is not among the best
private:
    Task<> Show();
    void ShowPlaces(const List<Ref<::RankingData>>& best);
    void ShowOwn(const Ref<::RankingData>& ranking);
    Ref<BaseRankingData> PlaceOf(const Ref<::RankingData>& ranking) const;
    Task<> showing;
};
