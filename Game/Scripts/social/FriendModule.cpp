#include "social/FriendModule.h"

static const Supply<FriendModule> module(&NewAs<FriendModule>);

Task<> FriendModule::RemoveMarkWatering(List<string> farmUIds) {
    for (auto& farm : farmUIds) WateredFarm.Remove(farm);
    co_return;
}
