#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseActiveEffectUI.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct AnimData;
struct BaseUnlockBtn;
struct ChosenLook;
struct Favorability;
struct Image;
struct PlayUnitAnimationData;
struct RedPointItem;
struct SceneUnit;
struct StarInfo;

/// Tells about the friend whom the player has tapped.
struct BaseSelectUnitView : BaseActiveEffectUI, ModuleControl {
    void OnEnable() override;
    bool OnUpdateIsActive(bool isActive) override;
private:
    void OnSelectedUnitChanged();
};
/// A page of it, which its owner opens.
struct BaseUnitView : BaseActiveEffectUI, ModuleControl {
    void OpenView() {
        _isOpen = true;
        UpdateIsActive();
    }
    void CloseView() {
        _isOpen = false;
        UpdateIsActive();
    }
    void InitUnit(const Ref<SceneUnit>& unit) { selectedSceneUnit = unit; }
    bool OnUpdateIsActive(bool isActive) override { return _isOpen && BaseActiveEffectUI::OnUpdateIsActive(isActive); }
    bool _isOpen = false;
    Ref<SceneUnit> selectedSceneUnit;
};

// ---- gifts

struct UnitGiftItemSelectUISelectData : SelectItemData {
    Ref<SceneUnit> linkUnit;
    string itemID;
};
struct UnitGiftItemSelectUISelectItemUI : PlaySelectItemUIAT<UnitGiftItemSelectUISelectData>, ModuleControl {
    void OnLoadData() override;
    Ref<LocalizationLabel> itemCountLabel;
    Ref<Entity> loved;
};
struct UnitGiftItemSelectUI : GameSelectUIAT<UnitGiftItemSelectUISelectItemUI, UnitGiftItemSelectUISelectData> {};

/// What the player has to give.
struct UnitGiftItemControl : BaseUnitView {
    void OnShow() override;
    Ref<UnitGiftItemSelectUI> unitGiftItemSelectUI;
    Ref<Entity> nothing;
private:
    void OnSelect(Ref<UnitGiftItemSelectUISelectItemUI> item);
    void Give(const string& itemId);
};

// ---- motions

struct PlayUnitAnimationIconData : Object {
    string animationName;
    Ref<Sprite> icon;
    bool hasBgColor = false;
    Color bgColor;
};
/// How the buttons of the motions look.
struct PlayUnitAnimationSO : BaseScriptableObject {
    static Ref<PlayUnitAnimationSO> Instance();
    Ref<Sprite> GetIcon(const string& name) const;
    Color GetBgColor(const string& name) const;
    List<Ref<PlayUnitAnimationIconData>> playUnitAnimationIconDataList;
    Ref<Sprite> defaultIcon;
    Color defaultBgColor;
};
struct PlaySceneUnitAnimationSelectData : SelectItemData {
    Ref<PlayUnitAnimationData> playUnitAnimationData;
    Ref<SceneUnit> linkUnit;
    bool isLock = false;
    float needFavorability = 0;
};
struct PlaySceneUnitAnimationSelectItemUI : PlaySelectItemUIAT<PlaySceneUnitAnimationSelectData>, ModuleControl {
    void OnLoadData() override;
    void OnClick() override;
    Ref<Sprite> lockIcon;
    Color lockColor, unlockColor;
    Ref<Image> bg;
};
struct PlaySceneUnitAnimationSelectUI : GameSelectUIAT<PlaySceneUnitAnimationSelectItemUI, PlaySceneUnitAnimationSelectData> {};

/// What he likes to show: the first four to everybody, the others to those he likes.
struct PlayUnitAnimationControl : BaseUnitView {
    void OnShow() override;
    static float NeedFavorability(int index, int count);
    Ref<PlaySceneUnitAnimationSelectUI> playSceneUnitAnimationSelectUI;
};

// ---- the panel

/// Comes up when a friend is tapped: who he is, gifts for him, and what he can show. It goes when the ground is tapped.
struct SelectUnitInfoUI : BaseSelectUnitView {
    void OnEnable() override;
    void OnShow() override;
    void OnClose() override;
    void ShowMainActive();
    void ClickCloseSubView();    // back from a page; then the panel goes
    void ClickPlayAnimation();
    void ClickAnimationTag();
    void ClickGiftTag();
    void ClickGiveGift();
    void ClickInfoUI();
    bool IsGiveGiftAble(bool showTip) const;
    bool CheckAnimalEncyclopediaIsUnlock() const;

    Ref<LocalizationLabel> showName, produce, vitality, comprehension, giftLabel;
    Ref<StarInfo> starInfo;
    Ref<Favorability> favorability;
    Ref<RedPointItem> redPointItem;
    Ref<Entity> npcNotShow, mainActiveObject, subActiveObject, infoButton;
    Ref<Image> bgImg, face;
    Ref<PlayUnitAnimationControl> playUnitAnimationControl;
    Ref<UnitGiftItemControl> unitGiftItemControl;
    Ref<ChosenLook> giftTag, animationTag;
    Ref<BaseUnlockBtn> giftLockBtn;
    Ref<SceneUnit> selectedSceneUnit;
private:
    void SetAnimAttributes(const AnimData& animal);
    void SetBgSprite(const string& unitId);
    void UpdateGiftLock();
    void ShowView(bool isGift);
    void OnGiven(string) { ShowMainActive(); }
    string whyLocked;
};
