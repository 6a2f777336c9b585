#pragma once
#include "config/CSVConfig.h"

struct AudioClip;

/// A sound of the game under its id: its files, and what may play instead of it or along with it.
struct AudioDataVO : Object {
    string GetResPath() const;    // one of its files, drawn anew each time; empty when it has none
    Ref<::AudioClip> AudioClip() const;
    bool HasThisClip();
    string GetPlayAudioId();    // itself or one of its variants
    Ref<AudioDataVO> GetPlayAudioData();
    float GetPitch() const { return Pitch == 0 ? 1 : Pitch; }
    const List<string>& GetAddAudioId() const { return AddAudioIdList; }

    string AudioId;
    List<string> ResPaths, AddAudioIdList;
    bool IsUIAudio = false;    // everywhere alike
    string AudioDesc;
    float Volume = 1, Pitch = 1;
    List<string> RandomAudioIdList;
private:
    bool initedHasThisClip = false, hasThisClip = false;
};

NAMES(AudioUseType, Inject, Equipment);

struct AudiosDataCfg : CSVConfig<AudioDataVO, AudiosDataCfg> {
    static constexpr const char* File = "Config/AudiosData";
    Ref<AudioDataVO> OnDecodeCSVHandle(const CSVLine& line, string& key) override;
    void OnParserEndHandle() override;
    string GetPathLink(const string& path) const { return pathLink.Get(path); }    // the id of a file's row
    Dictionary<string, List<string>>& GetMapAudioMap(const string& useType) { return audioMap[useType]; }
    List<string> GetLinkAudios(const string& useType, const string& audioId) { return GetMapAudioMap(useType).Get(audioId); }
    List<string> GetLinkInjects(const string& audioId) { return GetLinkAudios(AudioUseType::Inject, audioId); }
    List<string> GetLinkEquipments(const string& audioId) { return GetLinkAudios(AudioUseType::Equipment, audioId); }

    Dictionary<string, string> pathLink;
    Dictionary<string, Dictionary<string, List<string>>> audioMap;
};
