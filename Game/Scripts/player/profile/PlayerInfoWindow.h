#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"

struct LCUserData;
struct PlayerPortraitPanel;
struct TabPages;

/// Whose card to show; without an id the player's own.
struct PlayerInfoUIParam : Object, IUIParam {
    string wendleGameSystemId;
};

/// A player's card: its picture, and beside it who he is, what he has done, and what others have written to him.
struct PlayInfoControl : BaseObject, ModuleControl {
    void OnEnable() override;
    void Open(Ref<PlayerInfoUIParam> param);
    Ref<Entity> content, noAnswer;    // hidden until it shows the right player
    Ref<TabPages> tagSelectUI;
    Ref<PlayerPortraitPanel> card;
    string shownId;
private:
    Task<> LoadData();
    Task<> Load(string id, int asked);
    int loads = 0;    // only the last one counts
};
struct PlayerInfoWindow : WindowOf<PlayerInfoWindow, PlayInfoControl, PlayerInfoUIParam> {
    static void ShowCard(const string& playerId);    // also from one card to the next
    void OnClosed() override;
};
