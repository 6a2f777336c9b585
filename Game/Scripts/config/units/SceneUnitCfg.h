/*
 * Holds the rows for friends, their walking and the NPCs, with the tables that look them up. A
 * SceneUnitVO is one look of an animal, and several can share an AnimalId, which is how the skins
 * are grouped. Skeleton getters on a row only pass its id on to SceneUnitCfg. Walking values lie
 * in a table of their own under the same SceneUnitId, and an NpcVO reaches its SceneUnitVO through
 * the unit now in use.
 */
#pragma once
#include "config/CSVConfig.h"
#include "config/KeyRecords.h"

struct SkeletonData;

/// "M203#Rest": how a friend behaves while that task runs.
struct TaskOverrideBehavior : BaseKeyData {
    string taskEventId, behaviorName;
};

/// "act_click1#act_click2": what tap after tap shows.
struct ClickUnitAnimation : BaseKeyData {
    // Takes parts until none is left, so a sequence may have any length; the example above gives a
    // list of two.
    void OnRead() override {
        for (int i = 0; HasData(i); ++i) clickSquence.Add(GetString(i));
    }
    // Writes the names in list order, so that reading them back gives the same sequence.
    void OnWrite() override {
        for (auto& name : clickSquence) WriteData(name);
    }
    List<string> clickSquence;
};

/// A friend, in one of its skins.
struct SceneUnitVO : Object {
    Ref<SkeletonData> GetUnitAni() const;
    Ref<SkeletonData> GetWorkUnitAni() const;
    Ref<Sprite> GetIcon() const;

    string SceneUnitId, SceneUnitName;
    List<string> OtherName;
    // The member has the name of its type, hence the leading colons; inside this struct the bare
    // name means the list.
    List<Ref<::ClickUnitAnimation>> ClickUnitAnimation;
    string SkeletonRes;
    ::Rarity Rarity = ::Rarity::White;
    string SkinName;
    // Key of amimalSkins: rows with the same value are skins of one animal.
    string AnimalId;    // who it is, whatever it wears
    // GetIcon() looks the picture up by this, not by SceneUnitId.
    string AvatarId;
    bool IsNPC = false, OverrideAIData = false;
    List<Ref<::TaskOverrideBehavior>> TaskOverrideBehavior;
    string GreetAudioId;
    float ExpeditionSize = 0;
    bool NotManual = false, NotWalkable = false, NoBuildingLink = false;
    List<Ref<ItemCount>> PartyRewardDefault;
    List<string> ChildGroup;
    int Index = 0;
    List<string> SpecialAnims;
};

// One motion on offer: showName is the text for people, animtionName the name of the animation.
struct PlayUnitAnimationData : Object {
    string showName, animtionName;
};

struct SceneUnitCfg : CSVConfig<SceneUnitVO, SceneUnitCfg> {
    static constexpr const char* File = "Config/SceneUnit";
    void OnParserEndHandle() override;
    Ref<SkeletonData> GetSceneUnitAni(const string& unitId);
    // Same as GetSceneUnitAni(): the figure from the plain folder, not the one for sport or work.
    Ref<SkeletonData> GetUnitAni(const string& unitId) { return GetSceneUnitAni(unitId); }
    Ref<SkeletonData> GetSportUnitAni(const string& unitId);
    Ref<SkeletonData> GetWorkUnitAni(const string& unitId);
    // Depends on OnParserEndHandle(), which fills the dictionary.
    List<string> GetAnimalSkins(const string& animalId) const { return amimalSkins.Get(animalId); }
    int GetUnlockLevel(const Ref<SceneUnitVO>& unit) const;       // 0: no level brings it
    const List<Ref<PlayUnitAnimationData>>& GetAnimationMap();    // the motions that a talk can show

    // From AnimalId to the SceneUnitIds of its skins; rebuilt whenever the table is parsed.
    Dictionary<string, List<string>> amimalSkins;
    // Empty until GetAnimationMap() is first called, and kept from then on.
    List<Ref<PlayUnitAnimationData>> playUnitAnimationDatas;
};

/// How a friend walks about.
struct SceneUnitAIVO : Object {
    // An EmojiSpeed of 0, as in a row that leaves it out, or below counts as 1; 0.5 stays 0.5.
    float GetEmojiSpeed() const { return EmojiSpeed > 0 ? EmojiSpeed : 1; }
    string SceneUnitId;
    float Speed = 0, MoveDistanceMin = 0, MoveDistanceMax = 0, EmojiSpeed = 0;
};
struct SceneUnitAICfg : CSVConfig<SceneUnitAIVO, SceneUnitAICfg> {
    static constexpr const char* File = "Config/SceneUnit/SceneUnitAI";
    float GetSceneUnitSpeed(const string& unitId);    // -1: it has no row
    std::pair<float, float> GetSceneUnitMoveDistanceMinMax(const string& unitId);
};

struct NpcVO : Object {
    Ref<SceneUnitVO> GetSceneUnitVO() const;    // as it looks now
    // Asks for the current unit on each call, so the icon follows a change of skin.
    Ref<Sprite> GetIcon() const { return GetSceneUnitVO()->GetIcon(); }
    string NPCId, NPCName;
};
struct NpcCfg : CSVConfig<NpcVO, NpcCfg> {
    static constexpr const char* File = "Config/npc";
};
