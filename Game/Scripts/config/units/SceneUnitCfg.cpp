/*
 * Finds what belongs to a unit by its id: skeletons for town, sport and work, skins, icon, unlock
 * level and walking values. The three skeleton getters share LoadFigure(), which goes from the
 * unit's row to a resource path. Skins are grouped once the table is parsed, while the list of
 * motions is filled when first asked for. An NPC has no looks of its own here, but borrows the row
 * of the unit that now stands for it.
 */
#include "config/units/SceneUnitCfg.h"
#include "animals/AnimalModule.h"
#include "config/progress/LevelCfg.h"
#include "figures/SkeletonData.h"
#include "town/links/SceneBuildLinkModule.h"
#include "util/DictionaryEx.h"

DESCRIBE(TaskOverrideBehavior, BaseKeyData, taskEventId, behaviorName);
DESCRIBE(ClickUnitAnimation, BaseKeyData, clickSquence);
DESCRIBE(SceneUnitVO, Object, SceneUnitId, SceneUnitName, OtherName, (ClickUnitAnimation), SkeletonRes, Rarity, SkinName,
    AnimalId, AvatarId, IsNPC, OverrideAIData, TaskOverrideBehavior, GreetAudioId, ExpeditionSize, NotManual, NotWalkable,
    NoBuildingLink, PartyRewardDefault, ChildGroup, Index, SpecialAnims);
DESCRIBE(SceneUnitCfg, BaseConfig);
DESCRIBE(SceneUnitAIVO, Object, SceneUnitId, Speed, MoveDistanceMin, MoveDistanceMax, EmojiSpeed);
DESCRIBE(SceneUnitAICfg, BaseConfig);
DESCRIBE(NpcVO, Object, NPCId, NPCName);
DESCRIBE(NpcCfg, BaseConfig);

// The unit must have a row, as its SkeletonRes names both folder and file. Units with the same
// SkeletonRes load from the same path.
static Ref<SkeletonData> LoadFigure(const string& folder, const string& unitId) {
    const string name = SceneUnitCfg::Instance()->GetData(unitId)->SkeletonRes;
    // Folder "SceneUnit/Work" and name "Cat" give "SceneUnit/Work/Cat/Cat_SkeletonData".
    return Load<SkeletonData>(Format("{0}/{1}/{1}_SkeletonData", folder, name));
}
Ref<SkeletonData> SceneUnitCfg::GetSceneUnitAni(const string& unitId) { return LoadFigure("SceneUnit", unitId); }
Ref<SkeletonData> SceneUnitCfg::GetSportUnitAni(const string& unitId) { return LoadFigure("SceneUnit/Sport", unitId); }
Ref<SkeletonData> SceneUnitCfg::GetWorkUnitAni(const string& unitId) { return LoadFigure("SceneUnit/Work", unitId); }
Ref<SkeletonData> SceneUnitVO::GetUnitAni() const { return SceneUnitCfg::Instance()->GetUnitAni(SceneUnitId); }
Ref<SkeletonData> SceneUnitVO::GetWorkUnitAni() const { return SceneUnitCfg::Instance()->GetWorkUnitAni(SceneUnitId); }
Ref<Sprite> SceneUnitVO::GetIcon() const { return ModuleControl::AnimalModule->GetAvatarByAvatarId(AvatarId); }

void SceneUnitCfg::OnParserEndHandle() {
    amimalSkins.Clear();
    // Groups the rows by animal, so that GetAnimalSkins() finds all its looks without a walk
    // through the table.
    for (auto& row : ConfigList()) DictionaryEx::AddCEList(amimalSkins, row->AnimalId, row->SceneUnitId);
}
int SceneUnitCfg::GetUnlockLevel(const Ref<SceneUnitVO>& unit) const {
    return LevelCfg::Instance()->GetSceneUnitUnlockLevel(unit->SceneUnitId);
}
const List<Ref<PlayUnitAnimationData>>& SceneUnitCfg::GetAnimationMap() {
    // Filled on the first call only; without this test each call would add the nine motions again.
    // The text before each name is the one to show, the other is the animation to play.
    if (playUnitAnimationDatas.IsEmpty())
        for (auto& [showName, name] :
            {std::pair("高兴", "act_emoji_happy"), {"悲伤", "act_emoji_grieve"}, {"愤怒", "act_emoji_anger"},
                {"惊讶", "act_emoji_surprise"}, {"爱心", "act_emoji_heart"}, {"打招呼", "act_greet"}, {"互动动画1", "act_click1"},
                {"互动动画2", "act_click2"}, {"互动动画3", "act_click3"}}) {
            auto data = playUnitAnimationDatas.Add(New<PlayUnitAnimationData>());
            data->showName = showName;
            data->animtionName = name;
        }
    return playUnitAnimationDatas;
}

float SceneUnitAICfg::GetSceneUnitSpeed(const string& unitId) {
    // Find() lets a missing row be told apart and answered with -1, so callers must test for that
    // before they use the speed.
    auto row = csvData.Find(unitId);
    return row ? row->Speed : -1;
}
// Has no such answer for a missing row: the unit must be in the table.
std::pair<float, float> SceneUnitAICfg::GetSceneUnitMoveDistanceMinMax(const string& unitId) {
    auto row = GetData(unitId);
    return {row->MoveDistanceMin, row->MoveDistanceMax};
}

// NPCId says who it is, not how it looks. The link module gives the unit id in use for it, and
// that id leads to the row, so the answer can change during play.
Ref<SceneUnitVO> NpcVO::GetSceneUnitVO() const {
    return SceneUnitCfg::Instance()->GetData(ModuleControl::SceneBuildLinkModule->GetUseingSceneUnitIdByAnimalIdentityId(NPCId));
}
