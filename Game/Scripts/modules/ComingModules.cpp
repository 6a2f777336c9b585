/*
 * Hands Supply a maker for each of the placeholder modules listed here, by static objects that do
 * their work in their constructors. Nothing calls them by name afterwards.
 */
#include "modules/ComingModules.h"
#include "save/Records.h"

// Only the address of a maker is passed at start-up, so no module is made by these lines
// themselves.
static const Supply<AchievementModule> achievement(&NewAs<AchievementModule>);
static const Supply<MiniGameModule> miniGame(&NewAs<MiniGameModule>);
static const Supply<AnimalSportsMeetingModule> sportsMeeting(&NewAs<AnimalSportsMeetingModule>);
static const Supply<FishingModule> fishing(&NewAs<FishingModule>);
static const Supply<GachaModule> gacha(&NewAs<GachaModule>);
static const Supply<BuiltInGameModule> builtInGame(&NewAs<BuiltInGameModule>);
static const Supply<BattlePassModule> battlePass(&NewAs<BattlePassModule>);
static const Supply<GuildModule> guild(&NewAs<GuildModule>);
static const Supply<AdventureModule> adventure(&NewAs<AdventureModule>);
static const Supply<EmailModule> email(&NewAs<EmailModule>);
static const Supply<SocialModule> social(&NewAs<SocialModule>);
static const Supply<ChatModule> chat(&NewAs<ChatModule>);
static const Supply<AnalyticsModule> analytics(&NewAs<AnalyticsModule>);
static const Supply<EveningPartyModule> eveningParty(&NewAs<EveningPartyModule>);
static const Supply<TutorialModule> tutorial(&NewAs<TutorialModule>);

// Turning the record's Ref into one of its base needs the full class, so the body stands here
// beside save/Records.h.
Ref<BaseTaskDiskData> GuildModule::C_TaskDiskData() const { return GuildTaskDiskData(); }
