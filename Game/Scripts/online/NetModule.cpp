#include "online/NetModule.h"
#include "net/Web.h"
#include "online/LCUserData.h"
#include "script/Program.h"

static const Supply<NetModule> module(&NewAs<NetModule>);

Task<bool> NetModule::TestLink() {
    if (!Program::services.empty()) {
        auto request = New<WebRequest>("POST", Program::services + "/cloud-storage/common/server/getServerTimestamp", "{}");
        request->patience = 5;
        canLinkNetWork = (co_await request->Send()).status != 0;
    }
    co_return canLinkNetWork;
}

Task<Ref<LCUserData>> NetModule::GetPlayerLC() { co_return New<LCUserData>(); }
