#include "units/PlayModule.h"
#include "config/settings/GlobalSettingCfg.h"
#include "frame/Visitor.h"
#include "scene/CameraModule.h"
#include "scene/EffectModule.h"
#include "town/build/BuildEvents.h"
#include "town/build/CellViewSystem.h"
#include "town/map/SceneBuildModule.h"
#include "ui/WindowManager.h"
#include "units/UnitModule.h"
#include "views/PlayGameDiskData.h"

SUPPLY(PlayModule);

void PlayModule::SetStandbyMode(bool isOn) {
    InStandbyMode = isOn;
    PlayEventCenter->PostEvent(PlayEventName::OnUIHide);
}

void PlayModule::SetStoryMode(bool isOn, bool toDownLine, bool closesUI, Action<> success) {
    inStoryMode = isOn;
    showToDownLine = toDownLine;
    isCloseUI = closesUI;
    actionSuccess = std::move(success);
    OnStoryModeChanged();
    CheckIsNeedToHideCellObject();
}

void PlayModule::OnStoryModeChanged() {
    if (isCloseUI) {
        if (auto view = BuildingNow::GetCellViewSystem(); view && view->HasCellView()) view->Close();
        if (UnitModule->GetSelectedSceneUnit()) UnitModule->ClearSelectedSceneUnit();
        Visitor::Window->CloseAll(true);
    }
    actionSuccess();
    PlayEventCenter->PostEvent(PlayEventName::OnSetStoryMode);
    PlayEventCenter->PostEvent(PlayEventName::PlayCGModeChanged);
    UnitModule->CheckAllAI();
    if (inStoryMode) return;
    CameraModule->SetMainCameraToThePoint();
    CameraModule->ResetCameraParam(false);
}

void PlayModule::SetLockPlayScenePerformanceMode(bool isOn) {
    lockPlayScenePerformanceMode = isOn;
    PlayEventCenter->PostEvent(PlayEventName::PlayCGModeChanged);
    UnitModule->CheckAllAI();
    CheckIsNeedToHideCellObject();
}

void PlayModule::SetIsClipBuilding(bool isOn) {
    isClipBuilding = isOn;
    PlayEventCenter->PostEvent(PlayEventName::ClipBuildingChanged);
}

/// A ribbon that he has cut waits at home: on a neighbour's island his hands are free.
bool PlayModule::NotCanControl() const { return IsPlayCGMode() || (isClipBuilding && !SceneBuildModule->IsFriendMode()); }

void PlayModule::CheckIsNeedToHideCellObject() {
    if (!IsPlayCGMode()) EffectModule->ShowAllHideCellObjects();
}

void PlayModule::OnPlayerLeft() {
    InStandbyMode = inStoryMode = showToDownLine = isClipBuilding = lockPlayScenePerformanceMode = isCloseUI = false;
    actionSuccess = {};
}

string PlayModule::GetSaveGameTime() const { return PlayGameDiskData()->saveGameTime; }
void PlayModule::SetSaveGameTime(const string& time) {
    PlayGameDiskData()->saveGameTime = time;
    PlayGameDiskData()->SetMinorDirty();
}
bool PlayModule::IsVersionDeploymentPackage() const {
    return GlobalSettingCfg::Instance()->GetGlobalSettingData()->IsVersionDeployment ||
           !Class::Find("GameDebugUI");    // players get no console
}
