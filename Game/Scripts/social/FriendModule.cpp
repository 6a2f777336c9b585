#include "social/FriendModule.h"
#include "resources/Device.h"
#include "ui/TopMiddleMessage.h"

static const Supply<FriendModule> module(&NewAs<FriendModule>);

Task<> FriendModule::RemoveMarkWatering(List<string> farmUIds) {
    for (auto& farm : farmUIds) WateredFarm.Remove(farm);
    co_return;
}
void FriendModule::CopyNumberId(const string& numberId) {
    Device::Clipboard(numberId);
    TopMiddleMessage::Show("复制岛民证成功！");
}
