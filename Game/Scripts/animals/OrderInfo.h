#pragma once
#include "animals/AnimalInfoWindow.h"

struct BaseUnlockBtn;

/// A gift that a friend loves, or a question mark as long as nobody has found out.
struct GiftUnlockStateItem : BaseObject, ModuleControl {
    void UpdateGiftItem(const string& itemId, bool isFound);
    Ref<Image> idealGift;
    Ref<LocalizationLabel> idealGiftName;
    Ref<Entity> unlcockObj, lockObj;
};
struct IdealGift : BaseObject, ModuleControl {
    void UpdateUnlockIdealGift(const Ref<AnimData>& animal);
    List<Ref<GiftUnlockStateItem>> giftItems;
};

struct AnimalStorySelectData : SelectItemData {
    string storyId;
    int storyIndex = 0;
};
struct AnimalStorySelectItemUI : PlaySelectItemUIAT<AnimalStorySelectData>, ModuleControl {
    void OnLoadData() override;
    void OnEnable() override;
    void OnClickStory();
    void OnClickReward();
    void OnCollectStoryReward() {
        if (IData) OnLoadData();
    }
    string GetStoryIndexName() const;
    Ref<LocalizationLabel> storyIndexLabel, favorabilityLabel;
    Ref<BaseUnlockBtn> lockPanelMask;
    Ref<Entity> lockPanel, rewardIcon, readTip;
    List<Ref<Entity>> emptyShows;    // while the story is written
};
struct AnimalStorySelectUI : GameSelectUIAT<AnimalStorySelectItemUI, AnimalStorySelectData> {};

/// The page about him: who he is, which gifts he loves, and the stories that he tells his friends.
struct OrderInfo : AnimalInfoWindowSelectItemUI {
    void OnEnable() override;
    void UpdateUiInfo() override;
    void UpdateFavorabilityInfo();
    void UpdateStoryInfo();
    void OpenAnimalGiftWindow();
    Ref<LocalizationLabel> desc, hobby;
    Ref<IdealGift> idealGift;
    Ref<Entity> loves, giveGiftBtn;
    Ref<AnimalStorySelectUI> storySelectUI;
};

// ---- what comes easily to him

/// The level from which on he can do it.
struct AttributesbBuffLevelItem : BaseObject {
    void Show(int level, bool isReached);
    Color activeColor, notActiveColor;
    Ref<Image> bgIcon;
    Ref<LocalizationLabel> levelLabel;
};
struct AttributesbBuffItem : BaseObject {
    Ref<LocalizationLabel> attributesbBuffName, descLabel;
    Ref<Image> icon;
    Ref<Entity> lock;
    Ref<AttributesbBuffLevelItem> levelItem;
};
struct AttributesbBuff : AnimalInfoWindowSelectItemUI {
    void UpdateUiInfo() override;
    List<Ref<AttributesbBuffItem>> attributesbBuffItems;
};
