#include "animals/AnimalModule.h"
#include "animals/AnimalDiskData.h"
#include "config/items/BuffCfg.h"
#include "graphics/Sprite.h"

DESCRIBE(AnimalDiskData, BaseDiskData);

static const Supply<AnimalModule> module(&NewAs<AnimalModule>);

Ref<Sprite> AnimalModule::GetAvatarByAvatarId(const string& avatarId) const { return Load<Sprite>("Icon/SceneUnit/" + avatarId); }
