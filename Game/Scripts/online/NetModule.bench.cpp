#include "Tests/Budget.h"
#include "account/service/NetDataModule.h"
#include "account/service/SQLCMDTool.h"
#include "account/service/UserModule.h"
#include "frame/Visitor.h"
#include "online/NetModule.h"
#include "resources/Resources.h"
#include "save/DataFactory.h"
#include "save/SaveDataManager.h"
#include "town/map/BuildingDiskData.h"
#include <thread>

using namespace WendleGameService;

namespace {
/// Takes every row, and has none.
struct OpenHanded : NetDataModule {
    Task<RequestOverData> Send(string apiKey, Ref<JsonRequest> request) override {
        // Remembers the largest request, so the measurement can check that a full save really went
        // out.
        saved = std::max(saved, request->jsonData.size());
        co_await NextFrame();
        // Creating a row gives back an id and succeeds; everything else gets an empty list, so
        // searches find nothing.
        const string body =
            apiKey == NetAPIKey::SQLCreate ? R"({"code":"200","data":[{"objectId":"n1"}]})" : R"({"code":"200","data":[]})";
        co_return RequestOverData{.message = WebReply{.status = 200, .body = body}, .responseText = body};
    }
    size_t saved = 0;
};
// A fixed time, so the clock sends no request of its own.
struct Clock : NetModule {
    Task<string> GetNetWorkTimeString() override { co_return "1777629600"; }
};
}    // namespace

/// The longest frame while a changed town of 1 MB is saved and sent, in milliseconds.
static double LongestFrameOfASave() {
    ModuleControl::NetModule = Ref<NetModule>(New<Clock>());
    auto net = New<OpenHanded>();
    Visitor::NetDataModule = Ref<NetDataModule>(net);
    Visitor::user->SetUserData(New<UserInfoData>());
    Visitor::user->CurrentUserInfo->userId = "a1";
    Visitor::user->IsLoginOnline(true);
    auto store = New<LightweightSaveData>();
    Visitor::SaveData()->Default(store);
    store->LoadData();
    store->RegisterSubData(GameSubSaveData::Instance());
    auto load = ModuleControl::NetModule->InitPlayerSaveData();
    while (!load.IsDone()) Frame::Step();

    auto records = DataFactory::Instance();
    const auto island = LoadText("Config/DefaultMap");
    // Parsed anew for each slot, so the eight maps are separate objects.
    for (int slot = 0; slot < 8; ++slot)
        records->buildingDiskData->buildingSaveDatas[slot] = FromJson<Ref<BuildingSaveData>>(*island);
    Frame::isVirtual = false;    // frames wait for no worker, as in play
    double least = 100;          // of the saves: what else the machine does is no fault of ours
    for (int save = 0; save < 8; ++save) {
        double longest = 0;
        // Marks every record as changed before each round, else the later rounds would have
        // nothing to save. FindRecord wants the key without its first 12 characters.
        for (auto& key : DataFactory::GetSaveDataKey()) DataFactory::FindRecord(key.substr(12))->SetDirty();
        // 200 frames with a pause of a millisecond give the workers time to finish. The pause
        // comes after the measurement and is not counted.
        for (int i = 0; i < 200; ++i) {
            const auto begin = std::chrono::steady_clock::now();
            Frame::Step();
            const double took = std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - begin).count();
            longest = std::max(longest, took);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        least = std::min(least, longest);
    }
    Frame::isVirtual = true;
    // A save that was not sent or was too small would give a fine figure that means nothing, so it
    // counts as an error.
    if (net->saved < 1'000'000) throw Error("only {0} bytes were sent", net->saved);
    return least;
}
static Budget saving{"ms of the longest frame that saves 1 MB", {.figure = LongestFrameOfASave, .most = 2}};
