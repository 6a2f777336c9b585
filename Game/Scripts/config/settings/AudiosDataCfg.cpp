/*
 * Picks what to play for an audio id. GetPlayAudioId draws among the row and its variants,
 * GetPlayAudioData looks up the drawn id, and AudioClip loads one of a row's files, drawn anew at
 * each call. The table also links each path back to a row's id.
 */
#include "config/settings/AudiosDataCfg.h"
#include "audio/AudioClip.h"
#include "core/Whim.h"
#include "sound/AudioModule.h"
#include "util/VokTool.h"

DESCRIBE(AudioDataVO, Object, AudioId, ResPaths, AudioDesc, Volume, Pitch, IsUIAudio, AddAudioIdList, RandomAudioIdList);
DESCRIBE(AudiosDataCfg, BaseConfig);

string AudioDataVO::GetResPath() const {
    const Whim whim;
    return ResPaths.IsEmpty() ? string() : "Audios/" + VokTool::GetRandomValueFromList(ResPaths);
}
Ref<AudioClip> AudioDataVO::AudioClip() const {
    const string path = GetResPath();
    if (path.empty()) return nullptr;
    auto module = ModuleControl::AudioModule.Get();
    // Without an audio module the clip is loaded directly.
    return module ? module->GetAudioClip(path) : Load<::AudioClip>(path);
}
bool AudioDataVO::HasThisClip() {
    // The first answer is kept, a failed load too, and it rests on the one file drawn then.
    if (!std::exchange(initedHasThisClip, true)) hasThisClip = bool(AudioClip());
    return hasThisClip;
}
string AudioDataVO::GetPlayAudioId() {
    const int variants = RandomAudioIdList.Count();
    if (variants == 0) return AudioId;
    const Whim whim;
    // With 3 variants the draw runs from 0 to 2, or to 3 when the row has a clip itself; 3 then
    // stands for the row.
    const int pick = Random(0, variants + (!ResPaths.IsEmpty() && HasThisClip() ? 1 : 0));
    return pick == variants ? AudioId : RandomAudioIdList[pick];
}
Ref<AudioDataVO> AudioDataVO::GetPlayAudioData() { return AudiosDataCfg::Instance()->GetData(GetPlayAudioId()); }

Ref<AudioDataVO> AudiosDataCfg::OnDecodeCSVHandle(const CSVLine& line, string& key) {
    auto row = CSVConfig::OnDecodeCSVHandle(line, key);
    row->IsUIAudio = line.GetBool("IsUIAudio");
    return row;
}
void AudiosDataCfg::OnParserEndHandle() {
    pathLink.Clear();
    // A path named by two rows links to the later one; the keys lack the "Audios/" that GetResPath
    // puts in front.
    for (auto& row : ConfigList())
        for (auto& path : row->ResPaths) pathLink[path] = row->AudioId;
}
