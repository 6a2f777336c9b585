#pragma once
#include "items/GachaModule.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct Image;
struct Layout;
struct LocalizationLabel;
struct VokPlayTween;
struct VokTweener;

struct BannerRollSelectData : SelectItemData {
    Ref<ResultsData> resultsData;
};

/// A card: it rises from the water, hops or shakes, and shows what it is.
struct BannerRollSelectItemUI : PlaySelectItemUIAT<BannerRollSelectData>, ModuleControl {
    void OnLoadData() override;
    void OnEnable() override;
    void OnDisable() override;
    void PlaySpawnTween(float delay, const Action<>& onEnd, bool playGold);
    void PlayGoldTween(float delay, const Action<>& onEnd);
    void PlayEffect(const Action<>& onEnd);
    void EndEffect();    // whoever waits for it hears so, once
    void StopGoldTween();
    void StopDelays();    // whoever waits for them hears nothing
    void ResetTween();
    void SetUpToBeginning();
    void SetNewIcon();
    void SetAnimalToStone();
    bool IsGold() const { return Result()->rarity == Rarity::Gold; }
    bool IsWorthALook() const;    // large, for itself
    const Ref<ResultsData>& Result() const { return IData->resultsData; }

    Ref<Image> rarity;
    Ref<LocalizationLabel> count, rarityDesc;
    Ref<Entity> newIcon;
    Ref<VokPlayTween> playTween, spawnTween, goldTween, starSpread;
    Ref<VokTweener> scaleTweener;
    Ref<Entity> animalToStoneGo;    // a friend who lives here already sends stones
    Ref<VokTweener> animalToStoneTweener;
    Ref<Image> stoneIcon;
    Ref<LocalizationLabel> stoneName, stoneCount;
    bool isNewAnimal = false, isPlayEnd = false;
private:
    void Spawn();
    void Shake();
    void Sparkle();
    void Spawned() { std::exchange(onSpawned, {})(); }
    Action<> onSpawned, onEffectPlayEnd;
    bool playsGold = false;
};
struct BannerRollSelectUI : GameSelectUIAT<BannerRollSelectItemUI, BannerRollSelectData> {};

struct BannerRollUIControl : BaseObject, ModuleControl {
    void Open();
    void Close();
    void ShowResultByActionList(const List<Ref<BannerRollSelectItemUI>>& cards, const Action<>& onShowEnd);
    void RaiseCards(bool isSkip);
    void OnConfirm();
    void OnSkip();

    Ref<BannerRollSelectUI> bannerRollSelectUI;
    Ref<Layout> gridLayoutGroup;
    Ref<Entity> confirmBtn, skipButton, gausBg;
    Ref<LocalizationLabel> confirmLabel;
private:
    void ShowBackdrop() { gausBg->SetActive(true); }
    void EndReveal();
    void LetClose(bool mayClose);
    void ComeWithoutDragon() { RaiseCards(false); }
    void PlayPerformance(const Ref<BannerRollSelectItemUI>& card, const Action<>& onEnd);
    void SkipPerformance();
    void ShowNextDetail();
    int reveal = 0;    // what an earlier one has queued does nothing any more
    bool hasRisen = false;
    Action<> onRisen;
    List<Ref<BannerRollSelectItemUI>> highRarityItems;    // those that were shown large
};

/// What the wishes have brought, card by card. The dragon opens the show.
struct BannerRollWindow : WindowOf<BannerRollWindow, BannerRollUIControl> {
    bool IsUseTween() const override { return false; }
    bool IsGlobalDny() const override { return true; }
    float ModalAlpha() const override { return 0; }    // its own backdrop comes with the dragon
    bool CanBackScreen() const override { return closeIfTouchOutside && WindowOf::CanBackScreen(); }
    void OnShowing(Ref<IUIParam> param) override;
    void OnClosed() override;
    void ShowWindowAfterShadowAnim(bool isSkip);
    bool IsRevealing() const { return isRevealing; }    // also while a new friend is on the stage
    void Leave();                                       // whatever it shows
private:
    bool isRevealing = false;
};
