#pragma once
#include "ui/lists/SelectItemUI.h"

struct VokPlayTween;

/// An entry that comes in one after another, and moves when it is chosen and while it is pressed.
struct PlaySelectItemUI : SelectItemUI {
    using SelectItemUI::SetData;
    void SetData(const string& text) override {
        if (textUI) SelectItemUI::SetData(text);
    }
    void SetData(const Ref<Sprite>& image) override {
        if (imageUI) SelectItemUI::SetData(image);
    }
    void OnStart() override;
    void OnLoadData() override;
    void OnChangeSelectState(bool isSelected) override;
    Ref<VokPlayTween> changePlay, showPlay, pointDownPlay;
    float showPlayDelay = 0;    // from one entry to the next
};

/// The same with its record as what it is: struct RankItem : PlaySelectItemUIAT<RankData> { .. IData->score .. };
template <class T, class Base = PlaySelectItemUI> struct PlaySelectItemUIAT : Base {
    void OnInit(Ref<ISelectItemData> data) override {
        Base::OnInit(data);
        IData = Base::template GetIData<T>();
    }
    using Base::GetIData;
    Ref<T> GetIData() const { return IData; }
protected:
    Ref<T> IData;
};
