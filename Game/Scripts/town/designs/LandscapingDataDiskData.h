#pragma once
#include "save/BaseDiskData.h"
#include "town/grid/Point2D.h"

struct BuildingSaveData;
struct Picture;
struct Sprite;

/// A corner of an island, to be put up again anywhere: what stood in a rectangle, in cells that count from it, and a picture.
struct LandscapingData : Object {
    void Created() override;
    Ref<Sprite> GetScreenshotSprite();                  // none when there is none
    Dictionary<string, int> NeededBuildings() const;    // kind by kind
    /// Another player's: whatever this game can't use goes, and what would be too much. False: nothing sound is left.
    bool KeepWhatIsSound();

    void KeepPicture(const Picture& picture);    // as large as there is room for it

    static constexpr int PictureWidth = 512, PictureHeight = 316;
    static constexpr size_t LongestPicture =
        32'000;    // as text. Thirty designs fit into the save, beside the town and its layouts
    static constexpr int MostBuildings = 500;
    static constexpr int LongestName = 12,
                         LongestDescription = 100;    // a name as the player types it: Chinese characters count twice
    string landscapingUId, landscapingName, landscapingDescription;
    Ref<BuildingSaveData> buildingSaveData;
    string screenshotData;    // a PNG, as Base64
    DateTime createTime;
    V2D selectionSize{10, 10};    // cells
    string creatorUserId;
    string originalUId;    // of a copy: the number by which others find it
    const string& SharedUId() const { return originalUId.empty() ? landscapingUId : originalUId; }
    bool isPublicShare = false;
private:
    Ref<Sprite> screenshot;
};

/// The player's own designs, and copies of others that he likes.
struct LandscapingDataDiskData : BaseDiskData {
    int NowSaveDataVer() const override { return 1; }

    void AddLandscapingData(const Ref<LandscapingData>& design) {
        if (design) landscapingDataList.Add(design);
    }
    bool RemoveLandscapingData(const string& id);    // the last one of that id
    Ref<LandscapingData> GetLandscapingData(const string& id) const;
    List<Ref<LandscapingData>> GetAllLandscapingData() const { return landscapingDataList; }
    void OnLoadAfterHandle() override;

    List<Ref<LandscapingData>> landscapingDataList, favoriteLandscapingList;
};
