// Modules that have a name but no work yet.
#include "account/AccountService.h"
#include "progress/TimeModule.h"
#include "scene/ClimateModule.h"
#include "scene/DayNightModule.h"
#include "views/AudioModule.h"
#include "views/VokAssetModule.h"

static const Supply<TimeModule> time_(&NewAs<TimeModule>);
static const Supply<ClimateModule> climate(&NewAs<ClimateModule>);
static const Supply<DayNightModule> dayNight(&NewAs<DayNightModule>);
static const Supply<AudioModule> audio(&NewAs<AudioModule>);
static const Supply<VokAssetModule> assets(&NewAs<VokAssetModule>);
static const Supply<WendleGameService::UserModule> user(&NewAs<WendleGameService::UserModule>);
static const Supply<WendleGameService::TrackingPointModule> tracking(&NewAs<WendleGameService::TrackingPointModule>);
