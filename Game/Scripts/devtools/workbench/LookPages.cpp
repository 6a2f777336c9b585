/*
 * Drives five demonstration pages: a stepped slider, effects on a figure, areas with levels of
 * detail, a blurred background and a ground to paint on. Where a page has an OnStart, it builds
 * the objects that the button methods then share, so it must run before them. The areas and blur
 * pages also change state in shared modules, and take it back in OnDisable. On the ground page an
 * edit goes to the map first, then to the chunk's debug entries and last to the text.
 */
#include "devtools/workbench/LookPages.h"
#include "animation/BaseAnimationSystem.h"
#include "devtools/workbench/BlurParent.h"
#include "devtools/workbench/TextureLOD.h"
#include "graphics/Camera.h"
#include "graphics/Mesh.h"
#include "graphics/Screen.h"
#include "progress/ObjectStateModule.h"
#include "resources/Device.h"
#include "tweens/Tweeners.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/widgets/ColliderArea.h"
#include "ui/widgets/DragUIController.h"
#include "ui/widgets/VokUISlider.h"
#include "units/CreatureEffectSystem.h"

DESCRIBE(BarsPage, BaseObject, steps, barValue, Back, Forth, ShowValue);
DESCRIBE(LooksPage, BaseObject, friendFigure, SetColor, SetEmission, SetOutline, OpenGhost, Vanish, ResetLook);
DESCRIBE(AreasPage, BaseObject, ring, glow, eye, rabbit, inside, levelLabel, house, houses, Zoom, Unlock, CountInside, Light);
DESCRIBE(BlurPage, BaseObject, blur, behind, screenSized, StayAlive, ReTackSc);
DESCRIBE(GroundPage, BaseObject, ground, chunkInfo, Remember, SaveAll);

void BarsPage::ShowValue(float value) { barValue->ChangeText(Format("{0:0.00}", value)); }
// The qualified name calls the progress bar's own OnPan directly, so an override in the slider is
// passed over. Only the sign of way tells back from forth.
void BarsPage::Pan(float way) { steps->VokUIProgressBar::OnPan({way, 0}); }

// ---- looks

void LooksPage::OnStart() {
    StaticObject::OnStart();
    friendFigure->GetComponent<TweenPosition>()->Stop(true);
    // Init is given the page itself, whose AnimSystem() returns this object. So the system and its
    // skeleton are both in place before the effects are set up.
    animSystem = New<BaseSpineAnimSystem>();
    animSystem->skAnim = friendFigure;
    effects = New<CreatureEffectSystem>();
    effects->Init(this);
}
void LooksPage::SetColor() { effects->TweenAnimationColor("Rain", 0.3f, Color(), {0.6f, 0.75f, 0.95f}); }
void LooksPage::SetEmission() { effects->TweenAnimationEmission(0.3f, 0, 1); }
void LooksPage::SetOutline() { effects->SetOutLine(); }
void LooksPage::OpenGhost() {
    // "Gallery" is the key under which ResetLook closes the ghost again.
    effects->OpenGhost("Gallery", {Color(0.5f, 0.7f, 1)});
    friendFigure->AnimationName("normal_walk");
    friendFigure->GetComponent<TweenPosition>()->PlayForward();
}
void LooksPage::Vanish() {
    auto effect = New<ShaderEffectKeyData>();
    effect->variableName = "_TweenValue";
    // Only the end value and the duration are given; the other fields of the key data keep their
    // defaults.
    effect->endValue = 1;
    effect->duration = 1;
    effects->PlayShaderEffect("TumbroSimpleLitMask", effect);
}
// Takes back colour, emission, outline and ghost one by one. "Rain" and "Gallery" must stay the
// same words as in SetColor and OpenGhost, or the reset would speak of other keys.
void LooksPage::ResetLook() {
    effects->SetAnimationMainColor("Rain", Color());
    effects->SetAnimationEmission(0);
    effects->CloseOutLine();
    effects->CloseGhost("Gallery");
    friendFigure->AnimationName("normal_idle");
    friendFigure->GetComponent<TweenPosition>()->Stop(true);
}

// ---- areas

void AreasPage::OnStart() {
    BaseObject::OnStart();
    // The corners span 340 by 314 around the middle. Both triangles share the diagonal from corner
    // 0 to corner 2, and uv lays the picture over the square exactly once.
    auto square = New<Mesh>("square");
    square->vertices = {{-170, -157, 0}, {-170, 157, 0}, {170, 157, 0}, {170, -157, 0}};
    square->uv = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    square->triangles = {0, 1, 2, 0, 2, 3};
    house->GetComponent<MeshFilter>()->mesh = square;
    house->material = New<Material>(Shader::Find("Unlit/Texture"));
    house->material->MainTexture(Load<Texture>("building/HoneyCottage"));
    eye->GetComponent<Camera>()->Enabled(false);    // only its place counts
    // Read once at the start; a later change of the page's scale isn't followed.
    rabbit->GetComponent<DragUIController>()->parentZoom = entity->WorldScale().x;
    Zoom(0);
}
void AreasPage::OnDisable() {
    // The unlock is kept in ObjectStateModule under LockId and not in the page, so it is taken
    // back before the page goes.
    Unlock(false);
    BaseObject::OnDisable();
}
void AreasPage::Update() {
    // currentLODLevel is used as the index without a check, so it has to stay within 0 to 3. A
    // fifth level needs a fifth word here.
    static const char* words[] = {"全图", "简图一", "简图二", "简图三"};
    levelLabel->ChangeText(words[house->GetComponent<TextureLODController>()->currentLODLevel]);
}
void AreasPage::Zoom(float distance) {
    // The eye's camera is off, so the house is shrunk by hand to look farther away: distance 0
    // gives scale 1, 200 gives 0.5 and 600 gives 0.25. The distance must stay above -200, where
    // the divisor reaches zero.
    eye->localPosition.z = -distance;
    house->entity->localScale = Vector3(200 / (200 + distance));
}
void AreasPage::Unlock(bool isUnlocked) { ObjectStateModule->SetUnlock(LockId, isUnlocked); }
void AreasPage::CountInside() { inside->ChangeText(Format("进来了 {0} 位", ring->EnterSceneObjects().Count())); }
// A text that can't be read as a colour gives the default Color().
void AreasPage::Light(string color) { glow->GetComponent<Image>()->color = Color::Parse(color).value_or(Color()); }

// ---- blur

void BlurPage::OnStart() {
    BaseObject::OnStart();
    // The scene and its camera are both placed from this one offset; moving just one of them would
    // leave the camera looking at nothing.
    const Vector3 far(0, 5000, 0);
    scene = New<Entity>("BlurPage");
    scene->Position(far);
    scene->AddComponent<SpriteRenderer>()->sprite = Load<Sprite>("scene/menu_5_town");
    auto walker = New<Entity>("walker", scene);
    auto figure = walker->AddComponent<SkeletonAnimation>();
    figure->skeletonData = Load<SkeletonData>("SceneUnit/Fox/Fox_SkeletonData");
    // Puts the fox in front of the town picture, whose order is left at its default.
    figure->sortingOrder = 1;
    // Comes after the skeleton data, from which it builds, and before the animation is named.
    figure->Initialize();
    figure->AnimationName("normal_walk");
    auto way = walker->AddComponent<TweenPosition>();
    // Both ends have the same height, so the fox walks 11 units level, and PingPong sends him back
    // again.
    way->from = {-5, -3.8f, 0};
    way->to = {6, -3.8f, 0};
    way->duration = 4;
    way->style = VokTweenerStyle::PingPong;
    auto eye = New<Entity>("eye");
    eye->Position(far + Vector3(0, 0, -100));
    blur->topuiCamer = eye->AddComponent<Camera>();
    blur->topuiCamer->isOrthographic = true;
    blur->topuiCamer->orthographicSize = 5.4f;
    screenSized->Position({Screen::Size() * 0.5f, 0});
    // The scene is hidden and shown as a whole, and the walker goes with it as its child. Update
    // looks at the same active state.
    Listen(UIExtensionModule->UIEvent, UIEventName::LodHideAll, {this, [this] { scene->SetActive(false); }});
    Listen(UIExtensionModule->UIEvent, UIEventName::LodSetBack, {this, [this] { scene->SetActive(true); }});
    StartRoutine(Begin());
}
Routine BlurPage::Begin() {
    // One frame passes with the new scene and camera in place before the blur is asked for.
    // TestBlur is set ahead of the check, and OnDisable clears it after its own check.
    co_await NextFrame();
    WindowManager::TestBlur = true;
    UIExtensionModule->CheckBulre(true);
}
void BlurPage::OnDisable() {
    UIExtensionModule->SetIsGlobalDny(false);
    UIExtensionModule->CheckBulre(false);
    WindowManager::TestBlur = false;
    // The scene and the camera's entity were made without a parent, so they wouldn't go with the
    // page. The tests for null cover a page that is disabled before OnStart has made them.
    if (scene) scene->Destroy();
    if (blur->topuiCamer) Ref<Entity>(blur->topuiCamer->entity)->Destroy();
    BaseObject::OnDisable();
}
void BlurPage::Update() {
    // While the scene is hidden, no new picture is assigned to behind.
    if (scene->IsActive()) behind->texture = Screen::SoftPicture();
}
void BlurPage::StayAlive(bool isAlive) {
    // This setting belongs to the module and outlives a click, which is why OnDisable sets it to
    // false.
    UIExtensionModule->SetIsGlobalDny(isAlive);
    UIExtensionModule->TakeSc(false);
}
void BlurPage::ReTackSc() { UIExtensionModule->ReTackSc(); }

// ---- ground

constexpr int GroundWidth = 8, GroundHeight = 6;
// The side of a cell in the ground's local units. The map's size and the search for the touched
// cell both use it, so they agree; the whole ground is 704 by 528.
constexpr float GroundCell = 88;

void GroundPage::OnStart() {
    VokUIInput::OnStart();
    map = ground->AddComponent<GroundMap>();
    map->SetSize(GroundWidth, GroundHeight, GroundCell);
    // The cell values below count on this order: bit 0 is sand, the ground OnPointerDown returns
    // to.
    for (auto& [name, tiles] : Dictionary<string, List<string>>{{"沙滩", {"ground/sand", "ground/sand_b"}},
             {"草地", {"ground/grass", "ground/grass_b"}}, {"泥地", {"ground/earth", "ground/earth_b"}},
             {"石板路", {"ground/road", "ground/road_b"}}, {"贝壳砖", {"ground/shelltile", "ground/shelltile_b"}}})
        map->AddKind({.name = name, .tiles = tiles});
    // One bit for each kind. The two left columns carry only bit 0, in row 2 as well, because x is
    // asked first. The rest of row 2 carries bits 0, 1 and 3, and the other cells bits 0 and 1.
    for (int y = 0; y < GroundHeight; ++y)
        for (int x = 0; x < GroundWidth; ++x) map->Set(x, y, x < 2 ? 1 : y == 2 ? 0b1011 : 0b11);
    const GroundArea all{0, 0, GroundWidth, GroundHeight};
    map->Show(ground, all);
    chunk = New<GroundChunk>(map, all);
    ShowInfo();
}
/// One more ground on the cell; the last one is followed by bare sand.
void GroundPage::OnPointerDown(Ref<PointerEvent> event) {
    // Rounding down comes before the cast to int. A touch at x = -44 gives -0.5 and then -1, which
    // is refused; a plain cast would make it 0 and paint the first column. A touch at x = 200
    // falls into column 2.
    const Vector2 place = glm::floor(Vector2(ground->ToLocal(Vector3(event->position, 0))) / GroundCell);
    if (place.x < 0 || place.y < 0 || place.x >= GroundWidth || place.y >= GroundHeight) return;
    touched = {int(place.x), int(place.y)};
    // Takes the highest bit and moves one up; gaps below stay open. With five kinds 0b1011 gets 16
    // and becomes 0b11011. At the next touch the new bit is 32, and 32 >> 5 isn't zero, so the
    // cell goes back to 1.
    const unsigned carried = map->Get(touched.x, touched.y), next = std::bit_floor(carried) << 1;
    map->Set(touched.x, touched.y, next >> map->KindCount() ? 1 : carried | next);
    // The entries were filled from the map as it was, so they are built anew after Set.
    if (chunk->debugMode) chunk->InitializeDebugTextureMap();
    ShowInfo();
}
void GroundPage::Remember(bool isOn) {
    // The flag changes first, so that the rebuilding already runs under the new mode, when
    // switching off too.
    chunk->debugMode = isOn;
    chunk->InitializeDebugTextureMap();
    ShowInfo();
}
void GroundPage::ShowInfo() {
    string text = chunk->GetChunkInfo() + "\n" + chunk->GetDebugModeInfo();
    // No entry for the cell means no extra line, not an error.
    if (auto entry = chunk->FindDebugTextureEntry(touched))
        text += Format("\n{0} {1}", touched.ToText(), Join(entry->blendGroundDatas, "、"));
    chunkInfo->ChangeText(text);
}
void GroundPage::SaveAll() {
    const auto folder = std::filesystem::path(Device::LocalFolder()) / "GroundChunks";
    // Makes missing parent folders too and accepts a folder that is already there, so saving again
    // is fine.
    std::filesystem::create_directories(folder);
    chunkInfo->ChangeText(
        Format("存了 {0} 张图片：\n{1}", chunk->SaveAllAtlasTextures(folder.string(), "Gallery"), folder.string()));
}
