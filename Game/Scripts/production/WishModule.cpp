#include "production/WishModule.h"
#include "production/WishDiskData.h"

static const Supply<WishModule> module(&NewAs<WishModule>);

void WishModule::AddCompleteWishWaitBuilding(const string& buildingId) { WishDiskData()->AddWishBuilding(buildingId); }
const List<string>& WishModule::GetWishList() const { return WishDiskData()->GetWishBuildingList(); }
