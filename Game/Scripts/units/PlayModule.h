#pragma once
#include "events/EventCenter.h"
#include "modules/BaseModule.h"

struct PlayEventName {
    static constexpr Event<> OnUIHide = "OnUIHide";
    static constexpr Event<> OnSetStoryMode = "OnSetStoryMode";
    static constexpr Event<> OnDeleteGameData = "OnDeleteGameData";
    static constexpr Event<> OnStartPlaying = "OnStartPlaying";    // the loading window has gone
    static constexpr Event<> OutingChanged = "OutingChanged";      // he has gone somewhere, or come home
    static constexpr Event<> PlayCGModeChanged = "PlayCGModeChanged";
    static constexpr Event<> ClipBuildingChanged = "ClipBuildingChanged";
};

/// Who has the say: the player, or a story, a performance, an opening feast.
struct PlayModule : BaseModule {
    void SetStandbyMode(bool isOn);    // the interface is hidden
    void SetStoryMode(bool isOn, bool showToDownLine = false, bool isCloseUI = true, Action<> success = {});
    void SetLockPlayScenePerformanceMode(bool isOn);
    void SetIsClipBuilding(bool isOn);
    void OnPlayerLeft() override;
    void OnDeleteGameData() { PlayEventCenter->PostEvent(PlayEventName::OnDeleteGameData); }

    bool InStoryMode() const { return inStoryMode; }
    bool ShowToDownLine() const { return showToDownLine; }
    bool IsClipBuilding() const { return isClipBuilding; }
    bool IsPlayCGMode() const { return inStoryMode || lockPlayScenePerformanceMode; }
    bool NotCanControl() const;
    bool IsRuntime() const { return true; }
    string GetSaveGameTime() const;
    void SetSaveGameTime(const string& time);
    bool IsVersionDeploymentPackage() const;

    Ref<EventCenter> PlayEventCenter = New<EventCenter>();
    bool InStandbyMode = false;
private:
    void OnStoryModeChanged();
    void CheckIsNeedToHideCellObject();
    bool inStoryMode = false, showToDownLine = false, isClipBuilding = false, lockPlayScenePerformanceMode = false,
         isCloseUI = false;
    Action<> actionSuccess;
};
