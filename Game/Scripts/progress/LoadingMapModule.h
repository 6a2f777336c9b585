#pragma once
#include "events/EventCenter.h"
#include "modules/BaseModule.h"

enum class LoadingSceneType;

struct LoadingMapEvent {
    static constexpr Event<int> StartLoading = "StartLoading", EndLoading = "EndLoading";
    static constexpr Event<> OnLoaderChanged = "OnLoaderChanged", OnProgressDisplayChanged = "OnProgressDisplayChanged";
};
/// The parts of the bar, as the loading settings share it out.
NAMES(MapLoadingKey, GroundLoading, ObstacleLoading, BuildingLoading, AnimalLoading, DecorationLoading, MapCreation,
    LocationMapping, Construction, GroundSaving, TextureGeneration, AssetDatabaseRefresh);

/// Knows who is still building the town, and shows how far they are.
struct LoadingMapModule : BaseModule {
    void AddLoader(const string& loader);
    void RemoveLoader(const string& loader);
    bool HasMapLoader() const { return !loaderList.IsEmpty(); }
    void StartLoading(int loadingIndex);
    void EndLoading(int loadingIndex);
    int LoadingIndex() const { return loadingIndexes.IsEmpty() ? -1 : loadingIndexes[0]; }    // -1: nothing is being loaded
    bool IsInitingCellObject() const;

    void DisplayProgressBar(float startProgress, float endProgress, const string& title, const string& info, float progress);
    void DisplayProgressBar(const string& progressKey, const string& title, const string& info, float progress);
    void DisplayProgressBar(const string& progressKey, const string& info, float progress);
    void ClearProgressBar();
    void ChangeIsland() { isChangingIsland = true; }    // until the bar has gone: the player is in the game already
    bool IsChangingIsland() const { return isChangingIsland; }
    void OnPlayerLeft() override;
    string GetNoRepeatedLoadingTip(LoadingSceneType sceneType);

    Ref<EventCenter> LoadingMapEventCenter = New<EventCenter>();
    bool IsDisplayingProgress = false, IsInitedObstacleData = false, IsLoadingObstacle = false;
private:
    bool isChangingIsland = false;
    List<int> loadingIndexes;
    List<string> loaderList;
    std::set<string> showedLoadingTips;
};
