#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"
#include "util/InstanceContainer.h"

struct Image;
struct LocalizationLabel;

/// How much the player has of one thing.
struct PropCurrency : BaseObject, ModuleControl {
    void OnEnable() override;
    void UpdateShowData();
    void SetData(const string& itemId);
    void OnClickAdd() {}
    string itemId;
    Ref<Image> iconImage;
    Ref<LocalizationLabel> countLabel;
    bool forbidClick = false;
private:
    void OnPropChanged(const string& changedId);
    void ShowCount(int count);
    int shown = 0;
};
struct PropCurrencyContainer : InstanceContainer<PropCurrency, string> {
    using InstanceContainer::OnSetData;
    void OnSetData(Ref<PropCurrency> item, string data) override { item->SetData(data); }
};

/// The bar of coins of a window or of the town. It shows while that is on top.
struct PropCurrencyList : BaseObject, ModuleControl {
    void OnAwake() override;
    void OnStart() override;
    void OnEnable() override;
    void InitLinkWindow(Ref<VokWindow> window = nullptr);
    void UpdateIsActive();
    void SetInitPos();
    void SetDatas(const List<string>& itemIds, Ref<VokWindow> window = nullptr);
    void AddDatas(const List<string>& itemIds);
    void InitDatas();
    void AddCurrencyLabel();
    void UpdateCurrencyLabel();
    void AddVITLabel();

    PropCurrencyContainer propCurrencyContainer;
    bool hasExitBtn = true;
    float anchorPosX = -220;    // beside the closing button
    Weak<VokWindow> linkWindow;
    List<string> addCurrencyList, addVITList;
    Ref<Entity> vitUIPrefab;
    string tutorialId;
private:
    void OnTutorialChanged(const string& id);
};
