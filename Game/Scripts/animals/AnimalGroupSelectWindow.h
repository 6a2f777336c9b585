#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct Image; struct LocalizationLabel; struct UnitWorkStateUI;
enum class AnimalAttributeType : int;

/// Who may be chosen, how many of them, and who is in the group already.
struct AnimalGroupSelectWindowParam : Object, IUIParam {
    int selectCount = 0, startSelectingIndex = 0;
    List<string> groupUnitList, unitList;
    string buildingId;
    AnimalAttributeType attributeShowType{};
    Action<List<string>> onSelect;
};

struct AnimalSelectData : SelectItemData {
    string unitId;
    int place = -1;                                  // in the group
    float value = 0;
};
struct AnimalSelectItemUI : PlaySelectItemUIAT<AnimalSelectData>, ModuleControl {
    void OnLoadData() override;
    Ref<Image> tagTypeIconUI;
    Ref<LocalizationLabel> animalAttributesValue, selectingIndex;
    Ref<Entity> selectStateMarks;
    Ref<UnitWorkStateUI> unitWorkStateUI;
};
struct AnimalSelectUI : GameSelectUIAT<AnimalSelectItemUI, AnimalSelectData> {};

/// Friends for a common task: a tap takes one in, the next one lets him go.
struct AnimalGroupUIControl : BaseObject, ModuleControl {
    void Open(Ref<AnimalGroupSelectWindowParam> data);
    void ClickSave();
    Ref<AnimalSelectUI> animItemSelectUI;
    Ref<LocalizationLabel> groupNumberLabel;
    Ref<Entity> hint;
private:
    void OnPick(Ref<AnimalSelectItemUI> item);
    void Show();
    Ref<AnimalGroupSelectWindowParam> param;
    List<string> group;
};
struct AnimalGroupSelectWindow : WindowOf<AnimalGroupSelectWindow, AnimalGroupUIControl, AnimalGroupSelectWindowParam> {
    bool NeedsParam() const override { return true; }
    static void ShowWindow(const Ref<AnimalGroupSelectWindowParam>& param) { Instance()->Show(param); }
};
