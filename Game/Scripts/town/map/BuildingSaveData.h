#pragma once
#include "town/grid/CellObjectSaveData.h"

struct GroundObjectSaveData;
struct Sprite;
struct Texture;

/// Everything that stands on an island and lies under it: the player's own, a blueprint, a friend's.
struct BuildingSaveData : Object {
    Ref<StaticCellObjectSaveData> GetStaticCellObjectSaveData(const string& uid) const {
        return staticCellObjectSaveDatas.Get(uid);
    }
    void SetStaticCellObjectSaveData(const string& uid, const Ref<StaticCellObjectSaveData>& record) {
        staticCellObjectSaveDatas[uid] = record;
    }
    Ref<DynamicCellObjectSaveData> GetDynamicCellObjectSaveData(const string& uid) const {
        return dynamicCellObjectSaveDatas.Get(uid);
    }
    void SetDynamicCellObjectSaveData(const string& uid, const Ref<DynamicCellObjectSaveData>& record) {
        dynamicCellObjectSaveDatas[uid] = record;
    }
    void ClearDynamicCellObjectSaveDatas() { dynamicCellObjectSaveDatas.Clear(); }
    List<Ref<DynamicCellObjectSaveData>> GetBuildingInfoList() const { return dynamicCellObjectSaveDatas.Values(); }
    int GetGroundCornerRotate(Point2D cell) const { return groundCornerRotate.Get(cell.ToText()); }
    void SetGroundCornerRotate(Point2D cell, int turns) { groundCornerRotate[cell.ToText()] = turns; }
    bool IsShare() const { return isShare; }
    void SetIsShare(bool value) { isShare = value; }
    const string& GetCode() const { return code; }
    void SetCode(const string& value) { code = value; }
    bool HasSaveBuildingSaveData() const { return hasSaveBuildingSaveData; }
    void InitSaveBuildingSaveData() { hasSaveBuildingSaveData = true; }
    Ref<BuildingSaveData> Copy() const;    // shares nothing with this one
    bool IsEmpty() const;                  // nothing stands there and nothing is painted

    /// The layout in a damaged text, without the parts that can't be read.
    static Ref<BuildingSaveData> ReadWhatFits(string_view json);
    void RemoveBrokenRecords();    // entries that say nothing

    // The picture that a blueprint shows: the services have one under each id
    Task<string> SaveBlueprintSpriteAsync(Ref<Texture> texture, string textureId, Action<bool, string> completed = {});
    Task<Ref<Sprite>> LoadBlueprintSpriteAsync(Action<bool, Ref<Sprite>> completed = {});

    List<Ref<GroundObjectSaveData>> groundObjectSaveDatas;
    Dictionary<string, int> groundCornerRotate;    // quarter turns, by cell
    Dictionary<string, Ref<StaticCellObjectSaveData>> staticCellObjectSaveDatas;
    Dictionary<string, Ref<DynamicCellObjectSaveData>> dynamicCellObjectSaveDatas;
    string buildingName;
    V2D Offset;
    bool isShare = false;
    string imageSaveTextureId;
    bool hasSaveBuildingSaveData = false;
    string code;
    int mapVerNumber = 0;
};
