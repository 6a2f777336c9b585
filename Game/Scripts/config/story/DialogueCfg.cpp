/*
 * Decodes the talk tables and answers questions about them. The columns lettered A to F become the
 * answers of a line, and once all rows are in, lines with ids such as Click_Tumbro_2 are filed by
 * kind and friend. SecondsToTell follows lines and answers to find how long the slowest way
 * through a talk takes to read. Loading tips are grouped by their scene in the same step after
 * parsing.
 */
#include "config/story/DialogueCfg.h"
#include "config/story/BehaviorContentData.h"
#include "graphics/Sprite.h"
#include "localization/LocalizationManager.h"
#include "util/DictionaryEx.h"

DESCRIBE(DialogueVO, Object, DialogueId, SceneFocusObject, DialogueObjectId, Message, LinkAnimation, WaitBehaviorComplete,
    BehaviorContent, NextDialogueId, SceneUnitId, UnitName, DialogueType);
DESCRIBE(DialogueCfg, BaseConfig);
DESCRIBE(DialogueObjectVO, Object, DialogueObjectId, HeadImageRes, ObjectName, HeadImageEffect);
DESCRIBE(DialogueObjectCfg, BaseConfig);
DESCRIBE(DynamicComicsVO, Object, Id, FileName, VideoName);
DESCRIBE(DynamicComicsCfg, BaseConfig);
DESCRIBE(LoadingTipsVO, Object, TipId, TipName, Desc, Scene);
DESCRIBE(LoadingTipsCfg, BaseConfig);

float SecondsToRead(const string& text) {
    static constexpr float PerWord = 1 / 7.0f, PerLetter = 1 / 20.0f, ToGoOn = 0.5f;    // a Chinese character is a word
    float seconds = ToGoOn;
    // Seven Chinese characters take 1.5 seconds with the pause, ten Latin letters take 1. An empty
    // text still costs the half second.
    for (auto character : ToCharacters(text)) seconds += character >= 0x2E80 ? PerWord : PerLetter;
    return seconds;
}

string DialogueVO::MessageLC() const {
    // The key is made from the id, so a line with a new DialogueId needs its translations under
    // the new key.
    return LocalizationManager::Instance()->CheckLocalization(Message, "dialogue_Message_" + DialogueId);
}

Ref<DialogueVO> DialogueCfg::OnDecodeCSVHandle(const CSVLine& line, string& key) {
    auto row = CSVConfig::OnDecodeCSVHandle(line, key);
    for (char letter = 'A'; letter <= 'F'; ++letter) {
        const string message = line.GetString(string("SelectMessage") + letter);
        if (message.empty()) continue;
        auto option = New<DialogueSelectData>();
        // Counts the answers kept, not the columns: if only A and C are filled, C gets 1.
        option->ConfigIndex = row->SelectDatas.Count();
        option->ConfigDialogueId = row->DialogueId;
        option->Message = message;
        option->Dialogue = line.GetString(string("SelectDialogue") + letter);
        option->Pres = ConfigUtil::ParserToKeyDatas<PreConditionData>(line.GetString(string("SelectPre") + letter));
        option->SelectBehavior =
            ConfigUtil::ParserToKeyDatas<BehaviorContentData>(line.GetString(string("SelectBehavior") + letter));
        row->SelectDatas.Add(option);
    }
    return row;
}
void DialogueCfg::OnParserEndHandle() {
    const Dictionary<string, Dictionary<string, List<string>>*> kinds{{DialogueMessageType::Click, &sceneUnitClickTalks},
        {DialogueMessageType::FirstClick, &sceneUnitFirstClickTalks}, {DialogueMessageType::Rest, &sceneUnitRestTalks},
        {DialogueMessageType::DayTalk, &sceneUnitDayTalks}, {DialogueMessageType::Rain, &sceneUnitRainTalks}};
    // A reload would otherwise keep ids that the new table no longer has.
    for (auto& [kind, talks] : kinds) talks->Clear();
    for (auto& row : ConfigList()) {
        const auto parts = Split(row->DialogueId, "_");
        // An id without an underscore has no friend to file it under, and a first part that is no
        // known kind is passed over.
        if (parts.size() > 1)
            if (auto* talks = kinds.Get(parts[0])) DictionaryEx::AddCEList(*talks, parts[1], row->DialogueId);
    }
}
float DialogueCfg::SecondsToTell(const string& firstLine) {
    // The end of a branch, and the only stop of the recursion: a talk must not lead back to one of
    // its earlier lines.
    if (firstLine.empty() || !HasData(firstLine)) return 0;
    const auto row = GetData(firstLine);
    string text = row->MessageLC();
    float longest = SecondsToTell(row->NextDialogueId);
    for (auto& answer : row->SelectDatas) {
        // The texts of all answers count, since the player may read each before choosing, but of
        // the ways on only the longest does: ways of 4 and 9 seconds add 9.
        text += answer->MessageLC();
        longest = std::max(longest, SecondsToTell(answer->Dialogue));
    }
    return SecondsToRead(text) + longest;
}
string DialogueCfg::GetHeadName(const string& dialogueObjectId) const {
    // The error is only logged; the call below then gives an empty name for the empty id.
    if (dialogueObjectId.empty()) LogError("未配置角色Id");
    return DialogueObjectCfg::Instance()->GetHeadName(dialogueObjectId);
}

string DialogueObjectVO::ObjectNameLC() const {
    return LocalizationManager::Instance()->CheckLocalization(ObjectName, "dialogueObject_ObjectName_" + DialogueObjectId);
}
Ref<Sprite> DialogueObjectCfg::GetHeadImage(const string& id) {
    // Hero is its own file name and needs no row in the table; other ids take theirs from
    // HeadImageRes.
    return id.empty() ? nullptr : Load<Sprite>("Icon/HeadImage/" + (id == "Hero" ? id : GetData(id)->HeadImageRes));
}

void LoadingTipsCfg::OnParserEndHandle() {
    // Tips are appended below, so a second load without this would list each of them twice.
    loadingMap.Clear();
    for (auto& row : ConfigList()) loadingMap[row->Scene].Add(row->TipId);
}
