/*
 * Swaps a material's texture for a coarser one as the camera moves away. Each frame the camera
 * component passes its distances to the group, which turns the camera's distance into one level
 * and asks all its controllers for it. A controller ignores what it already shows or is reading;
 * otherwise it loads the texture asynchronously and applies it on arrival. The level being read is
 * the shared state that lets a newer request cancel an older one, and the current level changes
 * only once the texture is in place.
 */
#include "devtools/workbench/TextureLOD.h"
#include "graphics/Camera.h"

DESCRIBE(TextureLODController, BaseObject, originalTexturePath, currentLODLevel, (targetMeshRenderer), texturePropertyName);
DESCRIBE(TextureLODControllerGroup, BaseObject, autoCollect, includeInactive);
DESCRIBE(LODCameraController, BaseObject, (lodGroup), (targetCamera), lod1Distance, lod2Distance, lod3Distance);

void TextureLODController::Initialize(const string& path, int level, const Ref<Renderer>& renderer, const string& property) {
    originalTexturePath = path;
    currentLODLevel = level;
    targetMeshRenderer = renderer;
    texturePropertyName = property;
}
string TextureLODController::GetTexturePathByLOD(int level) const {
    if (originalTexturePath.empty() || level < 0 || level > 3) return {};
    if (level == 0) return originalTexturePath;
    string path = originalTexturePath;
    // Lets the path split at backslashes on every platform. For level 2, Assets/a/rock.png becomes
    // Assets/a/lod/rock_lod2.png.
    std::ranges::replace(path, '\\', '/');
    const std::filesystem::path file(path);
    return Format("{0}/lod/{1}_lod{2}{3}", file.parent_path().string(), file.stem().string(), level, file.extension().string());
}
bool TextureLODController::HasMaterial() const {
    if (targetMeshRenderer && targetMeshRenderer->material) return true;
    LogWarning("[TextureLODController] MeshRenderer或Material为空，无法应用LOD: " + Name());
    return false;
}
void TextureLODController::LoadAndApplyLOD(int level) {
    if (level == comingLevel) return;    // somebody may ask each frame
    // Clearing this cancels a running load, which compares it after its wait. If 3 is shown, 2 is
    // being read and 3 is asked for again, the load of 2 is dropped and nothing new starts.
    comingLevel = -1;                    // another one comes too late
    if (level == currentLODLevel || !HasMaterial()) return;
    const string path = GetTexturePathByLOD(level);
    if (path.empty()) LogWarning("[TextureLODController] 无法获取LOD {0} 的纹理路径: {1}", level, Name());
    else Load(level, path);
}
Task<> TextureLODController::Load(int level, string path) {
    comingLevel = level;
    const string name = ConvertAssetsPathToResourceName(path);
    // Resources are named without Assets/ and the extension, as in a/lod/rock_lod2. Without a dot
    // rfind gives npos, and the name stays whole.
    const auto texture = co_await LoadAsync<Texture>(name.substr(0, name.rfind('.')));
    if (!Ref<TextureLODController>(this) || comingLevel != level) co_return;
    // Cleared before the checks below, so that after a failure the same level can be asked for
    // again.
    comingLevel = -1;
    if (!texture) co_return LogWarning("[TextureLODController] 无法加载纹理: " + path);
    // Tested a second time because the renderer or its material may have changed during the wait.
    if (!HasMaterial()) co_return;
    auto& material = *targetMeshRenderer->material;
    if (!material.Has(texturePropertyName)) co_return LogWarning("[TextureLODController] 材质不包含属性: " + texturePropertyName);
    material.SetTexture(texturePropertyName, texture);
    targetMeshRenderer->Redraw();
    currentLODLevel = level;
    Log("[TextureLODController] 已应用LOD {0} 纹理: {1}", level, path);
}

void TextureLODControllerGroup::OnEnable() {
    BaseObject::OnEnable();
    if (autoCollect) CollectLODControllers();
}
const List<Ref<TextureLODController>>& TextureLODControllerGroup::LODControllers() {
    // With autoCollect the list is gathered anew on each call, so added children are noticed.
    // Without it a filled list is kept until Refresh.
    if (autoCollect || lodControllers.IsEmpty()) CollectLODControllers();
    return lodControllers;
}
void TextureLODControllerGroup::CollectLODControllers() {
    lodControllers =
        FindComponents<TextureLODController>(includeInactive).Where([this](auto& one) { return one->entity != entity; });
}
void TextureLODControllerGroup::SetAllLODLevel(int level) {
    if (level < 0 || level > 3) return LogWarning("[TextureLODControllerGroup] 无效的LOD级别: {0}，有效范围: 0-3", level);
    for (auto& one : LODControllers()) one->LoadAndApplyLOD(level);
}
void TextureLODControllerGroup::SetLODByDistance(Ref<Camera> camera, float distance1, float distance2, float distance3) {
    if (!camera) camera = Camera::Main();
    if (!camera) return LogWarning("[TextureLODControllerGroup] 无法获取相机，无法根据距离设置LOD: " + Name());
    const float away = glm::distance(camera->entity->Position(), entity->Position());
    // The limits are inclusive and should ascend. With 10, 50 and 100, a distance of 10 gives
    // level 0, 10.5 gives 1, 100 gives 2 and 101 gives 3. It is measured to the group, so all its
    // controllers get the same level.
    SetAllLODLevel(away <= distance1 ? 0 : away <= distance2 ? 1 : away <= distance3 ? 2 : 3);
}
Dictionary<int, int> TextureLODControllerGroup::GetLODLevelStatistics() {
    Dictionary<int, int> counts;
    // Controllers still loading count under their old level, and a level that none has is absent
    // from the result.
    for (auto& one : LODControllers()) ++counts[one->currentLODLevel];
    return counts;
}

bool LODCameraController::IsReady() {
    // Fills in just what is empty, so references set by hand are kept.
    if (!lodGroup) lodGroup = GetComponent<TextureLODControllerGroup>();
    if (!targetCamera) targetCamera = Camera::Main();
    return lodGroup && targetCamera;
}
void LODCameraController::OnAwake() {
    BaseObject::OnAwake();
    IsReady();
}
void LODCameraController::OnEnable() {
    BaseObject::OnEnable();
    // A missing camera is not reported, since Update keeps looking for one.
    if (!IsReady() && !lodGroup) LogWarning("[LODCameraController] 找不到 TextureLODControllerGroup 组件: " + Name());
}
void LODCameraController::Update() {
    if (IsReady()) lodGroup->SetLODByDistance(targetCamera, lod1Distance, lod2Distance, lod3Distance);
}
void LODCameraController::SetDistances(float distance1, float distance2, float distance3) {
    lod1Distance = distance1;
    lod2Distance = distance2;
    lod3Distance = distance3;
}
