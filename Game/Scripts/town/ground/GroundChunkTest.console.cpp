/*
 * Fills a debug page with tools for the island's ground and its buildings: restore cleared ruins,
 * load or overwrite the default map, move everything, rebuild or tint the ground chunks, and lay
 * out one of each building. Fill makes the entries, and many of them only call the town and player
 * modules. Tinting works in two steps: SetTestMode stores a flag, and OnGroundMapInited reads it
 * when the ground has been built. The same handler reports the end of a reset that
 * ResetAllGroundChunks began.
 */
#include "config/town/BuildingObjectCfg.h"
#include "config/town/SceneObstacleConfig.h"
#include "devtools/console/GameDebugUI.h"
#include "flow/BehaviorActionModule.h"
#include "graphics/GroundMap.h"
#include "player/PlayerModule.h"
#include "resources/Profile.h"
#include "resources/Resources.h"
#include "town/build/InputControlModule.h"
#include "town/designs/BlueprintWindow.h"
#include "town/designs/LandscapingModule.h"
#include "town/ground/BuildingRows.h"
#include "town/ground/GroundChunkConfig.h"
#include "town/ground/GroundObjectMap.h"
#include "town/ground/GroundTextureTestWindow.h"
#include "town/map/BuildingSaveData.h"
#include "town/map/SceneBuildModule.h"
#include "ui/AlertWindow.h"
#include "ui/TopMiddleMessage.h"

/// The island as a map: its ruins, its first layout, the pieces that its ground is drawn in.
struct DebugDropdown_GroundChunkTest : BaseDebugDropdown, ModuleControl {
    Ref<KeyDebugTool> LoadKeyDebugTool() override {
        return KeyDebugTool::Page("地块测试工具", KeyCode::Keypad0, {this, &DebugDropdown_GroundChunkTest::Fill});
    }
    void OnAddEvent() override {
        // Held weakly, so the listener does not keep this page alive. OnRemoveEvent must name the
        // same event and method to take it off.
        SceneBuildModule->SceneBuildEvent->AddListener(
            SceneBuildEventName::GroundMapInited, {Weak(this), &DebugDropdown_GroundChunkTest::OnGroundMapInited});
    }
    void OnRemoveEvent() override {
        SceneBuildModule->SceneBuildEvent->RemoveListener(
            SceneBuildEventName::GroundMapInited, {Weak(this), &DebugDropdown_GroundChunkTest::OnGroundMapInited});
    }
    void Fill(Ref<DebugEntries> page);
    void AddRuins(DebugEntries& page);
    void AddChunks(DebugEntries& page);
    void SetTestMode(bool isOn, const string& told);
    void OnGroundMapInited();
    void ResetAllGroundChunks();
    static void ListChunks();
    void CreateDebugAllBuildingsLandscaping();
    bool isTestMode = false, isResetting = false;
};
DESCRIBE(DebugDropdown_GroundChunkTest, BaseDebugDropdown);

// ---- ruins

void DebugDropdown_GroundChunkTest::AddRuins(DebugEntries& page) {
    const auto& ruins = SceneObstacleConfig::Instance()->GetSortedObstacles();
    const auto isCleared = [](auto& ruin) {
        const auto saved = SceneBuildModule->GetStaticCellObjectSaveData(ruin->uId);
        return saved && saved->isRecovery;
    };
    // The island is the first digit of the id. Without a digit, find_first_of gives npos and the
    // min falls back to the last character.
    const auto islandOf = [](auto& ruin) {
        return ruin->uId.substr(std::min(ruin->uId.find_first_of("0123456789"), ruin->uId.size() - 1), 1);
    };    // "Z203" is on the second
    for (auto* island : {"1", "2", "3", "4", "5"}) {
        const auto cleared = ruins.Where([&](auto& ruin) {
            return islandOf(ruin) == island && isCleared(ruin);
        }).Select([](auto& ruin) { return ruin->uId; });
        // The entry holds its own copy of the ids, as they stood when the page was filled.
        if (!cleared.IsEmpty())
            page.Dangerous(Format("还原地块/岛{0}/全部区域", island),
                {this, [cleared] { PlayerModule->RestoreObstacleGroundTileses(cleared); }});
    }
    // The number counts through all sorted ruins, cleared or not, so it does not shift when others
    // are cleared: index 4 is shown as 5 either way.
    for (int i = 0; i < ruins.Count(); ++i)
        if (isCleared(ruins[i]))
            page.Dangerous(Format("还原地块/岛{0}/第{1}块({2})", islandOf(ruins[i]), i + 1, ruins[i]->uId),
                {this, [id = ruins[i]->uId] { PlayerModule->RestoreObstacleGroundTiles(id); }});
}

// ---- the island of the first day

/// The island that is shown becomes everybody's first. The last one stays in the profile.
void SceneBuildModule::SaveToDefaultMap(const string& path) {
    CheckSave();
    // Everything stripped below is taken from the copy, so the island in play keeps its obstacles
    // and its name.
    auto island = GetBuildingSaveData()->Copy();
    for (auto& uid : island->dynamicCellObjectSaveDatas.Keys())
        if (PlayerModule->GetBuildingObjectId(uid) == BuildingObjectId::Obstacle) island->dynamicCellObjectSaveDatas.Remove(uid);
    island->groundObjectSaveDatas.RemoveWhere([](auto& cell) { return cell->blendDatas.IsEmpty(); });
    island->groundCornerRotate.Clear();
    island->staticCellObjectSaveDatas.Clear();
    island->buildingName.clear();
    const auto before = ReadFile(path);
    const string copy = Profile::Path("DefaultMap_" + DateTime::Now().ToText("yyyyMMdd_HHmmss") + ".json"),
                 text = Replace(ToJson(island), "},", "},\n");    // a line for each thing: so changes can be read
    string problem;
    // The order matters: the old file is copied first, and if that fails the new text is not
    // written. With no old file there is nothing to copy. Either failure is told in a window and
    // ends the saving.
    if ((before && !WriteFileSafely(copy, *before, &problem)) || !WriteFileSafely(path, text, &problem))
        return AlertWindow::Tell(problem);
    Log("默认地图保存到：{0}", path);
}

// ---- pieces of the ground

static List<Ref<Entity>> LiveChunks() {
    // Children without a GroundPart are not chunks and are left out. Before there is a map or a
    // root, the list is empty.
    const auto map = GroundObjectMap::Instance();
    return map && map->groundChunkRoot ? map->groundChunkRoot->Children().Where(
                                             [](auto& piece) { return bool(piece->template GetComponent<GroundPart>()); })
                                       : List<Ref<Entity>>();
}
/// "GroundChunk_32_64" begins at that cell.
static Point2D ChunkPoint(const Ref<Entity>& piece) {
    // Relies on the names that GroundChunkManager::Picture gives. With chunks of 32,
    // GroundChunk_32_64 is split at the underscores and becomes column 1, row 2; a part that is no
    // number counts as 0.
    const auto name = Split(piece->name, "_");
    const Point2D size = GroundChunkConfig::Instance()->chunkSize;
    return {ParseNumber<int>(name[1]).value_or(0) / size.x, ParseNumber<int>(name[2]).value_or(0) / size.y};
}

/// In the test mode neighbours differ, so each piece is seen as a whole.
void DebugDropdown_GroundChunkTest::OnGroundMapInited() {
    constexpr Color Looks[] = {{1, 0.7f, 0.7f}, {0.7f, 1, 0.7f}, {0.7f, 0.8f, 1}, {1, 0.95f, 0.6f}, {1, 0.75f, 1}};
    const auto pieces = LiveChunks();
    for (auto& piece : pieces) {
        // Stays null outside the test mode, and handing null to the parts takes an earlier tint
        // off again.
        Ref<Material> look;
        if (isTestMode) {
            const Point2D place = ChunkPoint(piece);
            look = New<Material>();
            // One step right adds 1, one step up adds 2, and diagonals change the sum by 3 or 1,
            // none a multiple of 5. So all eight neighbours get another colour: piece 1, 2 has
            // colour 0 and piece 2, 2 has colour 1.
            look->SetColor("_Color", Looks[(place.x + place.y * 2) % 5]);
        }
        for (auto& part : piece->GetComponents<GroundPart>()) {
            part->material = look;
            part->Redraw();
        }
    }
    // The flag is taken down as it is read, so that only the first build after a reset is
    // reported, not each later one.
    if (std::exchange(isResetting, false)) Log("[GroundChunk测试] 重置完成，成功重置 {0} 个GroundChunk", pieces.Count());
}
void DebugDropdown_GroundChunkTest::SetTestMode(bool isOn, const string& told) {
    // Pieces already shown keep their look until GroundMapInited comes again.
    isTestMode = isOn;
    Log("[GroundChunk测试] {0}", told);
}
void DebugDropdown_GroundChunkTest::ResetAllGroundChunks() {
    const auto map = GroundObjectMap::Instance();
    if (!map) return;
    // Set before InitGroundMap, because OnGroundMapInited looks for it when the build is done.
    isResetting = true;
    Log("[GroundChunk测试] 开始重置所有GroundChunk，共 {0} 个", LiveChunks().Count());
    map->InitGroundMap();
}
void DebugDropdown_GroundChunkTest::ListChunks() {
    const auto pieces = LiveChunks();
    Log("[GroundChunk测试] ========== GroundChunk列表 ==========");
    for (int i = 0; i < pieces.Count(); ++i)
        Log("[GroundChunk测试] {0}. ChunkPoint: {1}, Name: {2}", i + 1, ChunkPoint(pieces[i]).ToText(), pieces[i]->name);
    Log("[GroundChunk测试] ========== 共 {0} 个 ==========", pieces.Count());
}

void DebugDropdown_GroundChunkTest::AddChunks(DebugEntries& page) {
    page.Add("测试模式/开启测试模式",
        {this, [this] { SetTestMode(true, "测试模式已开启，新生成的地块将强制使用testDefaultGroundShader"); }});
    page.Add("测试模式/关闭测试模式", {this, [this] { SetTestMode(false, "测试模式已关闭"); }});
    page.Add("测试模式/查看当前状态",
        {this, [this] { Log("[GroundChunk测试] 测试模式当前状态: {0}", isTestMode ? "已开启" : "已关闭"); }});
    page.Add("测试工具/打开纹理处理测试窗口", {this, &GroundTextureTestWindow::ShowWindow});
    page.Add("重置操作/重置所有GroundChunk", {this, &DebugDropdown_GroundChunkTest::ResetAllGroundChunks});
    page.Add("重置操作/重置所有GroundChunk（测试模式）", {this, [this] {
        // The mode has to be switched before the reset, since the handler that tints the pieces
        // reads it.
        SetTestMode(true, "已开启测试模式");
        ResetAllGroundChunks();
    }});
    page.Add("重置操作/重置所有GroundChunk（正常模式）", {this, [this] {
        SetTestMode(false, "已关闭测试模式");
        ResetAllGroundChunks();
    }});
    page.Add(
        "信息查询/查看GroundChunk数量", {this, [] { Log("[GroundChunk测试] 当前GroundChunk总数: {0}", LiveChunks().Count()); }});
    page.Add("信息查询/列出所有GroundChunk", {this, &DebugDropdown_GroundChunkTest::ListChunks});
}

// ---- one of each building

Point2D BuildingRows::Add(Point2D size) {
    // Things of 3 by 2 go to x 1, 5, 9 and so on up to 45. The next would start at 49 and reach
    // 52, more than 50, so it opens a new row at y 1 + 2 + 1 = 4.
    if (next.x + size.x > Width) {
        next = {1, next.y + rowHeight + 1};
        rowHeight = 0;
    }
    const Point2D place = next;
    next.x += size.x + 1;
    rowHeight = std::max(rowHeight, size.y);
    return place;
}

void DebugDropdown_GroundChunkTest::CreateDebugAllBuildingsLandscaping() {
    constexpr const char* name = "Debug全建筑物布景";
    const auto kinds = BuildingObjectSceneInfoCfg::Instance()->GetDatasByType(BuildingType::SceneObject);
    if (kinds.IsEmpty()) {
        LogWarning("未找到任何SceneObject类型的建筑物");
        return TopMiddleMessage::Show("未找到任何可放置的建筑物");
    }
    try {
        auto layout = New<BuildingSaveData>();
        layout->buildingName = name;
        BuildingRows rows;
        for (auto& kind : kinds) {
            // A kind without floor space takes one cell.
            const auto space = kind->FloorSpace ? kind->FloorSpace->ToV2D() : V2D(1, 1);
            const Point2D size{RoundToInt(space.x), RoundToInt(space.y)};
            auto record = New<DynamicCellObjectSaveData>();
            record->buildingObjectId = kind->BuildingId;
            record->point = rows.Add(size);
            if (PlayerModule->IsNeedBuyBuildingObject(kind->BuildingId))
                PlayerModule->AddBuildingObjectToStorage(kind->BuildingId);    // only what he has is put up
            layout->SetDynamicCellObjectSaveData(GameUtils::NewGuid(), record);
            Log("放置建筑: {0} ({1}) 位置: ({2}, {3}) 大小: {4}x{5}", kind->BuildingName, kind->BuildingId, record->point.x,
                record->point.y, size.x, size.y);
        }
        // The height is right only now, when all have been placed: a single row of things 2 high
        // gives 1 + 2 + 5 = 8.
        const string id = LandscapingModule->CreateLandscapingFromSelection(name,
            Format("包含{0}个SceneObject建筑物的测试布景，智能布局排列", kinds.Count()), layout, "", float(BuildingRows::Width),
            float(rows.Height()));
        if (id.empty()) {
            LogError("创建Debug布景失败");
            return TopMiddleMessage::Show("创建Debug布景失败");
        }
        Log("成功创建Debug布景，包含{0}个建筑物，布景ID: {1}", kinds.Count(), id);
        Log("布景尺寸: {0}x{1}，智能布局完成", BuildingRows::Width, rows.Height());
        TopMiddleMessage::Show(Format("成功创建包含{0}个建筑物的Debug布景！", kinds.Count()));
        BlueprintWindow::Instance()->Show();
        // The id is copied into the action, which runs half a second later, when this function has
        // long returned.
        BehaviorActionModule::Instance()->WaitDelay(0.5f, {this, [id] {
            InputControlModule->EnterLandscapingPlacementMode(id);
            Log("已进入布景放置模式，请检查布景效果");
        }});
    } catch (const std::exception& error) {
        LogException(error, "创建Debug布景时发生错误");
        TopMiddleMessage::Show("创建Debug布景时发生错误");
    }
}

// ---- the page

void DebugDropdown_GroundChunkTest::Fill(Ref<DebugEntries> page) {
    AddRuins(*page);
    page->Dangerous("默认地图/加载", {this, [] { SceneBuildModule->LoadBlueprint(SceneBuildModule->LoadDefaultMapData()); }});
    // Only a default map that exists as a file can be overwritten, so otherwise the entry is
    // missing.
    if (const auto file = FindFile("Config/DefaultMap", ".json"))
        page->Add("默认地图/保存", {this, [this, file = *file] {
            AlertWindow::Show({.content = Format("以后每座新的小岛都像现在这样开始？\n{0} 会被覆盖，原来的先存一份。", file),
                .confirmAction = {this, [file] { SceneBuildModule->SaveToDefaultMap(file); }}});
        }});
    if (auto scene = LoadTemplate("Prefabs/Scene/宣传片/实机场景"))
        page->Add("实机场景1/加载", {this, [scene] { Instantiate(scene); }});
    // Thirty-six entries, nine for each way. The offset is worked out while the page is filled:
    // three cells to the left is -3, 0.
    for (int cells = 1; cells <= 9; ++cells)
        for (auto& [way, step] : std::initializer_list<std::pair<const char*, Point2D>>{
                 {"上", {0, 1}}, {"下", {0, -1}}, {"左", {-1, 0}}, {"右", {1, 0}}})
            page->Dangerous(Format("移动地图/往{0}/{1}格", way, cells),
                {this, [offset = Point2D{step.x * cells, step.y * cells}] { SceneBuildModule->MoveMapAllObject(offset); }});
    if (!SceneBuildModule->IsFriendMode())
        page->Add("以布景模式放置所有建筑物", {this, &DebugDropdown_GroundChunkTest::CreateDebugAllBuildingsLandscaping});
    AddChunks(*page);
}
