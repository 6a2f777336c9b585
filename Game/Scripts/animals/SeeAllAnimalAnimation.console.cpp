/*
 * Puts a motion preview into the debug console. Each time the console asks for the list, it is
 * built anew: it offers only to open while no figures stand, and otherwise the playable motions
 * and closing. Opening makes one unit for each row of SceneUnitCfg and sets them in a grid around
 * followTarget. Choosing a motion stores its name in playAniamtion and plays it on the figures
 * that have it.
 */
#include "animals/SeeAllAnimalAnimation.h"
#include "config/units/SceneUnitCfg.h"
#include "devtools/console/GameDebugUI.h"

DESCRIBE(PlayAnimalAnimationPreviewContainer, BaseContainer);
DESCRIBE(SeeAllAnimalAnimation, BaseObject, playAnimalAnimationPreviewContainer, followTarget);

Vector3 PlayAnimalAnimationPreviewContainer::PlaceOf(int index, int count) {
    constexpr float Width = 6, Height = 7;
    // For 12 units, sqrt(16) gives 4 columns and (12 + 3) / 4 gives 3 rows; index 5 is then column
    // 1, row 1, at x = 6 - 9 = -3 and y = 7 - 7 = 0. A count of 0 would divide by zero, but
    // OnSetDataComplete does not call this for an empty container.
    const int columns = ToInt(std::ceil(std::sqrt(float(count) * 4 / 3))), rows = (count + columns - 1) / columns;
    return {float(index % columns) * Width - float(columns - 1) * Width / 2,
        float(rows - 1) * Height / 2 - float(index / columns) * Height, 0};
}
void PlayAnimalAnimationPreviewContainer::OnSetData(Ref<SceneUnit> unit, string id) {
    unit->sceneUnitId = id;
    unit->isLoadAI = false;
    unit->Init(false);
    unit->StopAI();
}
void PlayAnimalAnimationPreviewContainer::OnSetDataComplete() {
    for (int i = 0; i < Count(); ++i) objects[i]->entity->localPosition = PlaceOf(i, Count());
}
void PlayAnimalAnimationPreviewContainer::ShowAll(Vector3 middle) {
    if (!pattern) pattern = LoadTemplate("Prefabs/Scene/SceneUnit");
    Parent()->Position(middle);
    SetDatas(SceneUnitCfg::Instance()->ConfigList().Select([](auto& row) { return row->SceneUnitId; }));
}

List<Ref<SceneUnit>> PlayAnimalAnimationPreviewContainer::Figures() const {
    List<Ref<SceneUnit>> figures;
    for (auto& unit : objects)
        if (unit) {
            // A group is replaced by its children, so motions are looked up and played on them and
            // not on the group.
            if (unit->HasChildGroup()) figures.AddRange(unit->ChildUnits());
            else figures.Add(unit);
        }
    return figures;
}
// One figure with the motion is enough to list it, so Play has to ask each figure again.
List<Ref<PlayUnitAnimationData>> PlayAnimalAnimationPreviewContainer::CanPlayAnimationNames() const {
    const auto figures = Figures();
    return SceneUnitCfg::Instance()->GetAnimationMap().Where(
        [&](auto& motion) { return figures.Any([&](auto& unit) { return unit->animCtl->HasAnimation(motion->animtionName); }); });
}
void PlayAnimalAnimationPreviewContainer::Play() const {
    for (auto& unit : Figures())
        if (unit->animCtl->HasAnimation(playAniamtion)) unit->PlayAction(playAniamtion);
}

void PlayAnimalAnimationPreviewContainer::AddEntries(DebugEntries& page, const Action<>& open, const Action<>& close) {
    // This must come before the check for emptiness, or dead entries would hide the way to open
    // the preview.
    objects.RemoveWhere([](auto& unit) { return !unit; });    // they went with the town
    if (objects.IsEmpty()) return page.Add("动画预览/开启", open);
    for (auto& motion : CanPlayAnimationNames())
        page.Add("动画预览/播放/" + (motion->showName.empty() ? motion->animtionName : motion->showName),
            {open.TargetObject(), [this, name = motion->animtionName] {
            playAniamtion = name;
            Play();
        }});
    page.Add("动画预览/关闭", close);
}

void SeeAllAnimalAnimation::OnAwake() {
    BaseObject::OnAwake();
    auto tool = New<KeyDebugTool>();
    tool->name = "动画预览";
    tool->keyCode = KeyCode::Keypad6;
    tool->dropdownSelectDatas = {nullptr, [self = Weak(this)] {
        auto page = New<DebugEntries>();
        if (auto preview = self.Lock())
            preview->playAnimalAnimationPreviewContainer.AddEntries(*page, {preview, &SeeAllAnimalAnimation::LoadAllUnit},
                {preview, [preview = preview.pointer] { preview->playAnimalAnimationPreviewContainer.Clear(); }});
        return page->all;
    }};
    GameDebugUI::AddDebugKey(tool);
}
