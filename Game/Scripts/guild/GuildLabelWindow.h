#pragma once
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct GuildLabelItem;
struct GuildTagVO;

struct GuildLabelItemData : SelectItemData {
    Ref<GuildTagVO> TagVO() const;    // none for a tag that this game doesn't know
    string tagId;
    bool isSelected = false, showRemoveBtn = false;
    Action<Ref<GuildLabelItem>> OnClick, OnRemove;
};
/// What a guild is like, in a word.
struct GuildLabelItem : PlaySelectItemUIAT<GuildLabelItemData> {
    void OnLoadData() override;
    void OnClick() override;
    void OnRemoveClick() { IData->OnRemove(this); }
    void SetSelected(bool isSelected);
    Ref<Entity> selectTip, fullTip, removeBtn;
};
struct GuildLabelSelectUI : GameSelectUIAT<GuildLabelItem, GuildLabelItemData> {
    /// The tags of a guild. With `remove` each can be taken away.
    void ShowTags(const List<string>& tagIds, const Action<Ref<GuildLabelItem>>& remove = {});
    void CheckTagState(const List<string>& chosen);    // those that can't be chosen any more turn pale
};

struct GuildLabelParam : Object, IUIParam {
    bool IsSelected(const string& tagId) const { return guildLaberList.Contains(tagId); }
    List<string> guildLaberList;    // ids of those already chosen
    Action<List<string>> confirmAction;
};
/// Two tags can be chosen.
struct GuildLabelUI : BaseObject {
    void Open(Ref<GuildLabelParam> param);
    void OnClickConfirm();
    Ref<GuildLabelSelectUI> selectorUI;
private:
    void OnSelect(Ref<GuildLabelItem> item);
    static constexpr int Most = 2;
    Action<List<string>> onConfirm;
    List<string> selectedTags;
};
struct GuildLabelWindow : WindowOf<GuildLabelWindow, GuildLabelUI, GuildLabelParam> {
    bool IsUseBlur() const override { return false; }
};
