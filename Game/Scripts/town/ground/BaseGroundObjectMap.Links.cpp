/*
 * Works out which grounds lie on a cell and how they join those around it. GetBlendGroundDatas
 * stacks the layers from the lowest to the highest and caches them; BuildGroundLinkData compares
 * that stack with each neighbour's, and GetGroundLinkData caches the outcome. Both caches hold
 * until they are cleared, so whoever changes a record has to clear the cell's blend data and the
 * links of the cell and its neighbours.
 */
#include "config/town/BuildingObjectCfg.h"
#include "town/build/BuildEvents.h"
#include "town/ground/BaseGroundObjectMap.h"
#include "town/ground/RandomTool.h"
#include "town/map/SceneBuildModule.h"

using Grounds = List<Ref<GroundObjectBlendSaveData>>;

static Ref<GroundObjectBlendSaveData> Plain(const string& groundId) {
    auto ground = New<GroundObjectBlendSaveData>();
    ground->groundId = groundId;
    return ground;
}
static bool Holds(const Grounds& grounds, const string& groundId) {
    return grounds.Any([&](auto& ground) { return ground->groundId == groundId; });
}
static bool IsWater(const string& groundId) {
    return BuildingObjectSceneInfoCfg::Instance()->GetData(groundId)->BlendGroundLayer() == BlendGroundLayerName::Water;
}

/// The one that is painted over all others; of equal ones the last.
static string Highest(const Grounds& grounds) {
    string highest;
    // The lowest int lets the first ground win whatever its mask. With masks 1, 3, 3 the third
    // ground is returned; an empty list gives an empty id.
    int mask = std::numeric_limits<int>::min();
    for (auto& ground : grounds)
        if (const int own = BuildingObjectSceneInfoCfg::Instance()->GetData(ground->groundId)->BlendGroundMask(); own >= mask)
            mask = own, highest = ground->groundId;
    return highest;
}

bool BaseGroundObjectMap::IsObstacle(int x, int y) const { return SceneBuildModule->IsObstacle({x, y}); }

Grounds BaseGroundObjectMap::GetBlendGroundDatas(Point2D cell) {
    if (auto* known = blendGroundDataCache.Find(cell)) return *known;
    static PerGame<Ref<GroundObjectBlendSaveData>> meadow, wild;
    if (!meadow) meadow = Plain(GroundId::Default), wild = Plain(GroundId::Default_Obstacle);
    // The order counts: meadow at the bottom, wild ground on obstacles, then the painted layers.
    // BuildGroundLinkData takes the last one as the link ground.
    Grounds grounds{meadow};
    if (IsObstacle(cell.x, cell.y)) grounds.Add(wild);
    if (auto record = GetGroundObjectSaveDataByPoint(cell)) {
        // This tidies the stored record itself, not a copy, so empty layers are gone for later
        // readers too.
        record->blendDatas.RemoveWhere([](auto& layer) { return !layer || layer->groundId.empty(); });
        for (auto& layer : record->blendDatas)
            if (layer->groundId != GroundId::Auto) grounds.AddOnce(layer);
    }
    return blendGroundDataCache[cell] = grounds;
}

List<string> BaseGroundObjectMap::GetBlendGroundIds(int x, int y) {
    auto record = GetGroundObjectSaveDataByPoint({x, y});
    // No record means no ids at all, whereas GetBlendGroundDatas still gives the meadow.
    if (!record) return {};
    List<string> ids;
    if (IsObstacle(x, y)) ids.Add(GroundId::Default_Obstacle);
    for (auto& layer : record->blendDatas) ids.AddOnce(layer->groundId);
    if (!BuildingNow::HasUseingGroundObject())
        for (auto& id : SceneBuildModule->GetBlendGroundIds(x, y)) ids.AddOnce(id);
    // Auto is only a marker: it is taken out, and its presence drops the water grounds from the
    // answer.
    if (ids.Remove(GroundId::Auto)) ids.RemoveWhere(&IsWater);
    return ids;
}

int BaseGroundObjectMap::GetMaskTurn(Point2D cell) {
    // The number comes from the cell, not from chance: (2,3) on a map 50 wide gives 2 + 3 * 50 + 1
    // = 153.
    const int turn = RandomTool::Range(Format("{0}_{1}", cell.x, cell.y),
        {nullptr, [cell] { return cell.x + cell.y * ModuleControl::SceneBuildModule->GetMapSize().x + 1; }}, 0, 5);
    return std::max(turn - 1, 0);    // 0 comes twice as often
}

Ref<GroundLinkData> BaseGroundObjectMap::BuildGroundLinkData(Point2D cell, const Grounds& grounds) {
    auto link = New<GroundLinkData>();
    if (!grounds.IsEmpty()) link->linkGroundId = grounds.Last()->groundId;
    link->maskGroundId = Highest(grounds);
    link->isObstacle = Holds(grounds, GroundId::Default_Obstacle);
    link->HasWater = grounds.Any([](auto& ground) { return IsWater(ground->groundId); });
    // Indexing creates an empty entry, so a ground that no neighbour shares still has its key.
    for (auto& ground : grounds) link->hasGroundDirections[ground->groundId];
    for (auto& [direction, step] : AllDirections) {
        const Point2D beside = cell + step;
        const bool isOut = SceneBuildModule->IsMapOut(beside.x, beside.y);    // the island's rim is no border between grounds
        const auto others = GetBlendGroundDatas(beside);
        for (auto& ground : grounds)
            if (isOut || Holds(others, ground->groundId)) link->hasGroundDirections[ground->groundId].Add(direction);
        if (isOut || others.IsEmpty() || others.Last()->groundId == link->linkGroundId) link->hasLinkDirections.Add(direction);
        if (isOut || others.IsEmpty() || Highest(others) == link->maskGroundId) link->hasMaskDirections.Add(direction);
    }
    // Quarter turns to degrees: a turn of 3 becomes 270.
    link->RotateMaskValue = float(GetMaskTurn(cell) * 90);
    return link;
}

Ref<GroundLinkData> BaseGroundObjectMap::GetGroundLinkData(Point2D cell) {
    if (!groundObjectDataMap.Contains(cell)) return nullptr;
    // link refers into the cache, so BuildGroundLinkData must not add to or remove from
    // groundLinkDataCache while it runs.
    auto& link = groundLinkDataCache[cell];
    if (!link) link = BuildGroundLinkData(cell, GetBlendGroundDatas(cell));
    return link;
}
