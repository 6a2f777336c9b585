#pragma once
#include "animals/AnimalAttributeUI.h"
#include "animals/AnimalInfoWindow.h"

struct BaseUnlockBtn;
struct ItemCount;
struct ParticleSystem;
struct VokPlayTween;

// ---- biscuits

struct CostExpItemData : Object {
    string itemId;
    Ref<AnimData> animalData;
    Func<float> GetAddAllItemExp;    // what all chosen ones give, as far as he can use it
    Action<> OnSelectItemCountChange;
};
/// A kind of biscuit, and how many of it he shall get.
struct CostExpItemUI : BaseObject, ModuleControl {
    void OnDisable() override;
    void SetData(const Ref<CostExpItemData>& data);
    void ClickBiscuit();
    void ClickAddExp();
    void ClickResetExp();
    void SetSelectItemCount(int count);
    void UpdateShowCount();
    int GetAddItemExp() const;
    int MaxItemCount() const;
    void PlayAddExpConfirmAnim(const Action<>& onEnd = {});
    bool IsFlying() const { return isFlying; }

    string itemId;
    int selectItemCount = 0;
    Ref<Image> itemIcon, flyingIcon;
    Ref<LocalizationLabel> showCount;
    List<Ref<Entity>> addExpShowList;    // while some are chosen
    Ref<ParticleSystem> burstEffect, trailEffect;
    Ref<VokPlayTween> startTween;    // the way to his mouth
    Ref<AnimData> animalData;
    Func<float> GetAddAllItemExp;
    Action<> OnSelectItemCountChange;
private:
    bool isFlying = false;
};
struct CostExpItemUIContainer : InstanceContainer<CostExpItemUI, Ref<CostExpItemData>> {
    using InstanceContainer::OnSetData;
    void OnSetData(Ref<CostExpItemUI> item, Ref<CostExpItemData> data) override { item->SetData(data); }
    void ResetSelectItemCount() {
        for (auto& item : objects) item->SetSelectItemCount(0);
    }
};

// ---- what the next stage asks for

struct AnimalAdvancedItemData : Object {
    string itemId;
    int needCount = 0;
};
struct AnimalAdvancedItem : BaseObject, ModuleControl {
    void SetData(const Ref<AnimalAdvancedItemData>& need);
    void ClickItem();    // where it comes from
    Ref<Image> itemIcon;
    Ref<LocalizationLabel> itemCount;
    Ref<AnimalAdvancedItemData> data;
};
struct AnimalAdvancedItemContainer : InstanceContainer<AnimalAdvancedItem, Ref<AnimalAdvancedItemData>> {
    using InstanceContainer::OnSetData;
    void OnSetData(Ref<AnimalAdvancedItem> item, Ref<AnimalAdvancedItemData> data) override { item->SetData(data); }
};

/// Where a friend grows: biscuits bring levels, and at the limit of his stage some things lift it.
struct AnimalCultivateUI : BaseObject, ModuleControl {
    static Ref<AnimalCultivateUI> Instance();    // the one that was made last
    static bool IsUpgrading() {
        auto page = Instance();
        return page && page->isInUpgradeMode;
    }
    void OnAwake() override;
    void OnEnable() override;
    void OnDisable() override;
    void UpdateUiInfo();
    bool IsLock() const {
        return costExpItemUIContainer.objects.Any([](auto& cell) { return cell->IsFlying(); });
    }

    void ClickFeed();    // begins with what he needs for his next level
    void OnClickStartUpgradeBtn();
    void OnClickBack();
    void ClickAutoSelectItemCount();
    void ClickAddExpConfirm();
    void ClickAdvanced();
    void OnClickCannotAdvanceBtn();
    void ClickAttributesUpBtn();
    void OnSelectItemCountChange();
    bool CheckAdvancedItemEnough(const List<Ref<ItemCount>>& materials) const;

    bool isInUpgradeMode = false, isPlayingEffect = false;
    int addExpShowCount = 0;    // what the chosen biscuits give, as far as he can use it
    Ref<AnimData> lastAnimData;

    Ref<LocalizationLabel> levelValue, currentExpValue, levelUpExpValue, addExp_LevelValue, addExp_ExpValue,
        addExpItemNeedCoinLabel, advancedTip, cannotAdvanceTipLabel, animalAdvancedBtnLabel;
    Ref<Image> expProgress, addExp_Progress;
    Ref<AnimalCultivateAttributeUI> threeUI, produceUI, vitalityUI, powerUI, speedUI, skillUI;
    CostExpItemUIContainer costExpItemUIContainer;
    AnimalAdvancedItemContainer animalAdvancedItemContainer;
    Ref<BaseUnlockBtn> advancedBtnMask, levelUpBtnMask;
    List<Ref<Entity>> addExpShowList, addLevelShowList;    // while biscuits are chosen; while they bring levels
    List<Ref<Entity>> initShowList, upgradeShowList;       // by the mode
    Ref<Entity> advancedBtn, convertBtn, cannotAdvanceTip, addExpItemNeedCoinPanel, advancedShow, normalShow, learned;

private:
    Ref<AnimData> Animal() const;
    float ExpUntilLimit() const;
    void Choose(float exp);
    bool HasBiscuits() const;
    int NeedCoins() const;
    void OnChangePage();
    void UpdateShowInfoInUpgradeMode(bool isUpgrading);
    void UpdateLevelLabel();
    void UpdateExpLabel();
    void UpdateAttributes(const Ref<AnimData>& preview = nullptr);
    void UpdateAddExpInfo();
    void UpdateNeedCoinInfo();
    void UpdateAdvancedItem();
    void OnFed(const Ref<AnimData>& animal, int lastLevel);
    void UpdateLater();
    bool isUpdatingLater = false;
};

/// The page around it.
struct AnimalBaseInfoUI : AnimalInfoWindowSelectItemUI {
    void UpdateUiInfo() override { animalCultivateUI->UpdateUiInfo(); }
    bool IsLock() const override { return animalCultivateUI->IsLock(); }
    Ref<AnimalCultivateUI> animalCultivateUI;
};
