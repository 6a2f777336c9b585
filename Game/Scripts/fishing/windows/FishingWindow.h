#pragma once
#include "fishing/windows/FishingTools.h"
#include "ui/WindowOf.h"

struct FishUnit;
struct FishingQuestSelectUI;
struct Group;
struct Image;
struct ItemCount;
struct LocalizationLabel;
struct Slider;
struct TweenAlpha;
struct VokPlayTween;

/// How far the hook will fly: it fills as long as it is seen.
struct FishingProgressBar : BaseObject {
    void OnEnable() override;
    void OnDisable() override;
    Ref<VokPlayTween> playTween;
};

/// All that one can do at sea: a panel that folds out.
struct FishingPadUI : BaseObject, ModuleControl {
    static Ref<FishingPadUI> Instance();
    void OnClickPad();
    void Open();
    void Close();
    void OnAwake() override;
    void OnDisable() override;
    bool IsOpen = false;
    Ref<VokPlayTween> showButtonPanelTween;
    Ref<Entity> more;    // the button that opens and closes it
private:
    void Fold(bool isOpen);
    void TeachNext();
};

struct UnlockBtnData {
    string unlockId;
    Ref<Entity> btnGo;
};
/// Buttons that are there only when their feature is.
struct FishingUnlockButtons : BaseObject, ModuleControl {
    void OnEnable() override;
    List<UnlockBtnData> unlockBtns;
private:
    void Show();
};

/// What lies over the sea. A finger that rests on the water charges a cast, or winds the hook in; buttons make way meanwhile.
struct FishingUI : FishingTools {
    void OnAwake() override;
    void OnEnable() override;
    void OnDisable() override;
    void Update() override;

    // A finger, or a key
    void OnClickFishingDown();
    void OnClickFishingUp();
    void OnClickMoveLeftDown(bool isPressed);
    void OnClickMoveRight(bool isPressed);

    // Ways from here
    void OnClickStart() { PlayButtonEffect(false); }
    void OnClickShop();
    void OnClickRod();
    void ShowEquipment();
    void TakeShip();
    void OnClickStorage();
    void OnClickSummon();
    void OnClickCatalog();
    void OnClickTutorial();
    void OnClickBairGroup();
    void OnClickTurnToBait();
    void ClickReward();
    void OnClickFishingCareer();
    void BackToMainScene();
    void OnClickFishPool();
    void BackToGround();
    void OnClickRefresh();
    void OnClickVitality();
    void ShowRank();
    void OnSellHookFish();
    void OnStorageFish();
    void OnClickShowButtonPanel();

    // The errand: FishingWindow.Errands.cpp
    void SetUndertakeQuestBtn();    // takes the next one, if there is one
    void OnClickUndertakeQuest();
    void RefreshQuests();

    Ref<Group> hud;           // all of it
    Ref<Entity> showChild;    // the buttons
    Ref<VokPlayTween> childTween;
    Ref<TweenAlpha> childHalfFadeTween;
    Ref<Entity> clickArea, backToGroundBtn;
    List<Ref<Entity>> touchAreas;    // only on a boat
    Ref<FishingProgressBar> progressBar;
    Ref<Entity> originBarPos, shipBarPos;    // its places, ashore and on a boat
    bool pressed = false, forbidKeyBoardInput = false;
    Ref<VokPlayTween> cgTween;    // the title of the opening
    Ref<Entity> depthGo;
    Ref<VokPlayTween> depthTween;
    Ref<Slider> depthSlider;

    // What holding does now, and how the line bears it
    Ref<Entity> castIcon, reelIcon, tensionPanel, anglerPicture;
    Ref<LocalizationLabel> castLabel, tensionLabel;
    Ref<Image> tensionFish, tensionBar;
    Color calmColor, tightColor, snapColor;

    Ref<Entity> summonFishPanel;
    Ref<LocalizationLabel> summonFishRemainTime, propEffectedLabel;
    Ref<Image> summonFishIcon, propEffectedIcon;
    Ref<VokPlayTween> propEffectedTipTween;

    Ref<::FishingQuestSelectUI> fishingQuestSelectUI;
    Ref<VokPlayTween> questTween, undertakeQuestTween;

private:
    void PlayButtonEffect(bool isShown);
    void SetInputActive(bool isActive);
    void FadeUIOnShipping(bool isPressed);
    void StopSteering();
    void Steer(int way);
    void LetGo();    // another window has come between
    void BeReady();
    void PlaceBar(bool isOnShip);
    void OnStartFishingUI();
    void OnEndFishingUI();
    void OnHookTouchedWater();
    Routine FollowHook();
    void ShowFish(Ref<FishUnit> fish);
    void ShowLine();
    void ShowAngler(bool isPulling);
    void OnCG(bool isPlaying);
    void ShowTitle();
    void OnGuest(string fishId);
    Routine LookAtGuest();
    void ShowGuestTime();
    void OnSkillEffected(string itemId);

    void TakeQuest();
    void ShowQuest(bool isShown);
    void OnQuestOver(const Ref<ItemCount>& reward);
    Routine ShowUndertakeQuest(Ref<ItemCount> reward);
    void OnChangedUnlock(string unlockId, bool isUnlocked);

    int steering = 0;    // the helm: -1 home, 1 out to sea
    bool holdsLeft = false, holdsRight = false;
    int shownLine = -1;
    RunningRoutine nextQuest;
};

struct FishingWindow : WindowOf<FishingWindow>, ModuleControl {
    bool IsModal() const override { return false; }
    bool IsUseBlur() const override { return false; }
    bool IsUseTween() const override { return false; }
    bool CanBackScreen() const override { return false; }
    void OnShowed() override;
};
