#pragma once
#include "config/CSVConfig.h"
#include "config/animals/RankType.h"

struct AnimData;
struct LCParticipateAnimal;
struct ParticipateInfo;

/// A team that nobody owns. The services begin with these.
struct ParticipateAnimal_AIVO : Object {
    void AddData(const Ref<AnimData>& animal) { ParticipateAnimals.Add(animal); }
    string UsernameID, Avatar, Username;
    int Integral = 0;
    ::RankType RankType = ::RankType::None;
    List<Ref<AnimData>> ParticipateAnimals;    // five
};

/// The stored teams of a league: two lists of the same length.
struct RankInfo : Object {
    List<string> participateAnimalKeyIds;    // their rows
    List<int> integralList;                  // their points
};

/// The computer's teams, and the opponents that the services know: all that other players have left there. The first
/// search asks for them.
struct ParticipateAnimal_AICfg : CSVConfig<ParticipateAnimal_AIVO, ParticipateAnimal_AICfg> {
    static constexpr const char* File = "Config/Animal/ParticipateAnimal_AI";
    Ref<ParticipateAnimal_AIVO> OnDecodeCSVHandle(const CSVLine& line, string& key) override;

    bool IsFinish() const { return isFinish; }
    void InitLCRankInfo();
    Task<> ReInitRankInfo();    // asks the services anew
    /// Somebody of about as many points. None: there is nobody, or the services have been silent for ten seconds.
    Task<Ref<ParticipateInfo>> GetSuitableOpponent(RankType rankType, int integral);
    Ref<RankInfo> GetSuitableOpponent(RankType rankType) const;
    List<string> GetSuitableOpponentIndex(int integral, const Ref<RankInfo>& league) const;
    Ref<::LCParticipateAnimal> GetLCInfo(const string& objectId) const { return LCParticipateAnimal.Get(objectId); }
    Ref<ParticipateInfo> GetDataByNet(const string& objectId);
    void SetInfo(const Ref<::LCParticipateAnimal>& row, const Ref<RankInfo>& league) const;

    Dictionary<string, Ref<::LCParticipateAnimal>> LCParticipateAnimal;
    Ref<RankInfo> bronzeInfo = New<RankInfo>(), silverInfo = New<RankInfo>(), goldInfo = New<RankInfo>(),
                  platinumInfo = New<RankInfo>(), diamond = New<RankInfo>();
private:
    bool isFinish = false;
    Task<> loading;
};
