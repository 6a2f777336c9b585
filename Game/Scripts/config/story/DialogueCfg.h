#pragma once
#include "config/CSVConfig.h"
#include "config/KeyRecords.h"

struct BehaviorContentData;
struct DialogueData;

ENUM(DialogueType, Talk, Head, Mind);
NAMES(DialogueMessageType, Click, Rest, DayTalk, FirstClick, Rain);
ENUM(LoadingSceneType, None, Expedition, Sports, Fishing);

/// For somebody who reads every word.
float SecondsToRead(const string& text);

/// An answer that the player can give.
struct DialogueSelectData : Object {
    string GetABCD() const;                // its letter, as the keys of its texts have it
    string MessageLC() const;              // in the current language
    Ref<::DialogueData> DialogueData();    // where it leads, each time anew

    int ConfigIndex = 0;
    string ConfigDialogueId;
    string Message;
    string Dialogue;    // the line that follows it
    List<Ref<PreConditionData>> Pres;
    List<Ref<BehaviorContentData>> SelectBehavior;
    Ref<::DialogueData> dialogueData;    // the last one made
};

/// One line of a talk.
struct DialogueVO : Object {
    string MessageLC() const;    // in the current language
    int TextCount() const { return Utf16Length(Message); }

    string DialogueId, SceneFocusObject;
    string DialogueObjectId;    // who speaks
    string Message, LinkAnimation;
    bool WaitBehaviorComplete = false;
    List<Ref<BehaviorContentData>> BehaviorContent;
    string NextDialogueId;
    List<Ref<DialogueSelectData>> SelectDatas;
    string SceneUnitId, UnitName;
    ::DialogueType DialogueType = ::DialogueType::Talk;
};
/// All talks. What a friend says by itself has an id such as Click_Tumbro_2.
struct DialogueCfg : CSVConfig<DialogueVO, DialogueCfg> {
    static constexpr const char* File = "Config/Dialogue/Dialogue";
    Ref<DialogueVO> OnDecodeCSVHandle(const CSVLine& line, string& key) override;
    void OnParserEndHandle() override;
    string TextPrefix() const override { return {}; }
    List<string> GetClickTalks(const string& unitId) const { return sceneUnitClickTalks.Get(unitId); }
    List<string> GetFirstClickTalks(const string& unitId) const { return sceneUnitFirstClickTalks.Get(unitId); }
    List<string> GetRestTalks(const string& unitId) const { return sceneUnitRestTalks.Get(unitId); }
    List<string> GetDayTalks(const string& unitId) const { return sceneUnitDayTalks.Get(unitId); }
    List<string> GetRainTalks(const string& unitId) const { return sceneUnitRainTalks.Get(unitId); }
    string GetHeadName(const string& dialogueObjectId) const;
    float SecondsToTell(const string& firstLine);    // to the end of the talk, whatever is answered

    Dictionary<string, List<string>> sceneUnitClickTalks, sceneUnitFirstClickTalks, sceneUnitRestTalks, sceneUnitDayTalks,
        sceneUnitRainTalks;
};

/// Who speaks.
struct DialogueObjectVO : Object {
    string ObjectNameLC() const;
    string DialogueObjectId;
    string HeadImageRes;    // below Icon/HeadImage/
    string ObjectName;
    string HeadImageEffect;    // a material around the portrait
};
struct DialogueObjectCfg : CSVConfig<DialogueObjectVO, DialogueObjectCfg> {
    static constexpr const char* File = "Config/Dialogue/DialogueObject";
    string TextPrefix() const override { return {}; }
    string GetHeadName(const string& id) { return id.empty() ? string() : GetData(id)->ObjectNameLC(); }
    Ref<Sprite> GetHeadImage(const string& id);
};

/// A comic that moves.
struct DynamicComicsVO : Object {
    string Id;
    List<string> FileName;    // one after the other
    string VideoName;
};
struct DynamicComicsCfg : CSVConfig<DynamicComicsVO, DynamicComicsCfg> {
    static constexpr const char* File = "Config/DynamicComics";
};

/// What there is to read while the island loads.
struct LoadingTipsVO : Object {
    string TipId, TipName, Desc;
    LoadingSceneType Scene = LoadingSceneType::None;
};
struct LoadingTipsCfg : CSVConfig<LoadingTipsVO, LoadingTipsCfg> {
    static constexpr const char* File = "Config/LoadingTips";
    void OnParserEndHandle() override;
    List<string> GetLoadingTips(LoadingSceneType scene) const { return loadingMap.Get(scene); }
    Dictionary<LoadingSceneType, List<string>> loadingMap;
};
