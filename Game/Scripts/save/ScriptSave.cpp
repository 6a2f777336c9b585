// What the play has come to: expect save < 200, in KB; tell save records; tell diary, for stories of weeks
#include "config/CSVConfig.h"
#include "config/progress/ObjectUnlockCfg.h"
#include "items/ItemModule.h"
#include "net/Gzip.h"
#include "player/PlayerModule.h"
#include "progress/StatisticsDiskData.h"
#include "save/DataFactory.h"
#include "script/Diary.h"
#include "script/Program.h"
#include "script/Script.h"
#include "tasks/TaskDiskData.h"
#include "town/designs/LandscapingDataDiskData.h"
#include "town/map/BuildingDiskData.h"
#include "town/map/PlayerBuildingDiskData.h"

static int Kilobytes(size_t bytes) { return int((bytes + 1023) / 1024); }

/// All of it as it travels, as the services keep it, and as it waits on this device while they don't answer.
static size_t SizeOfSave() {
    size_t size = 0;
    for (auto& [name, text] : DataFactory::GetSaveJsonDataMap()) size += Gzip::Pack(text).size();
    return size;
}
/// As the game reads it.
static size_t SizeOfTexts() {
    size_t size = 0;
    for (auto& [name, text] : DataFactory::GetSaveJsonDataMap()) size += text.size();
    return size;
}
/// Of these texts, what he has kept beside his island: each layout is a whole one, each design has its picture.
static size_t SizeOfLayouts() {
    size_t size = ToJson(DataFactory::Instance()->LandscapingDataDiskData).size();
    for (auto& [slot, layout] : DataFactory::Instance()->buildingDiskData->buildingSaveDatas)
        if (slot > 0 && layout) size += ToJson(layout).size();
    return size;
}
static const ScriptEye save("save", [](const string& what) -> Value {
    if (what != "records") return Kilobytes(SizeOfSave());
    string large;
    for (auto& [name, text] : DataFactory::GetSaveJsonDataMap())
        if (text.size() > 4096) large += Format("{0} {1}; ", name.substr(name.find('_') + 1), text.size() / 1024);
    return large;
});

/// Without what is still in their journals.
static int KilobytesOfServices() {
    size_t size = 0;
    for (auto& entry : std::filesystem::directory_iterator(Program::servicesFolder))
        if (entry.path().extension() == ".db") size += entry.file_size();
    return int(size / 1024);
}
static int MegabytesHeld() {
    std::ifstream status("/proc/self/status");
    int kilobytes = 0;
    for (string word; status >> word;)
        if (word == "VmRSS:") status >> kilobytes;
    return kilobytes / 1024;
}
static const ScriptEye diary("diary", [](const string&) -> Value {
    const auto records = DataFactory::Instance();
    const auto& tasks = records->TaskDiskData;
    return ToJson(Dictionary<string, int>{{"level", ModuleControl::PlayerModule->GetLevel()},
        {"coins", ModuleControl::ItemModule->GetItemCount(ItemId::Coin)},
        {"shells", ModuleControl::ItemModule->GetItemCount(ItemId::Shell)},
        {"earned", records->statisticsDiskData->GetNumber("GetItem", ItemId::Coin)},
        {"tasks", tasks->collectEndTaskEventList.Count()},
        {"ahead", tasks->runingTaskList.Count() + records->GameStageDiskData->runingTaskList.Count()},
        {"comfort", ModuleControl::PlayerModule->GetLivability()},
        {"buildings", records->PlayerBuildingDiskData->linkBuildingDatas.Count()}, {"save", Kilobytes(SizeOfSave())},
        {"texts", Kilobytes(SizeOfTexts() - SizeOfLayouts())}, {"layouts", Kilobytes(SizeOfLayouts())},
        {"services", KilobytesOfServices()}, {"memory", MegabytesHeld()}});
});

/// A table has been met when the save knows one of its rows.
static List<string> AllTables() {
    return BaseConfig::AllInstances().Select([](auto& table) { return table->FileName(); }).Where([](auto& file) {
        return !file.empty();
    });
}
static List<string> MetTables() {
    std::set<string> words;
    for (auto& [name, text] : DataFactory::GetSaveJsonDataMap()) {
        string word;
        for (char sign : text + " ") {
            if (std::isalnum(static_cast<unsigned char>(sign))) word += sign;
            else if (!word.empty()) words.insert(std::exchange(word, {}));
        }
    }
    return AllTables().Where([&](auto& file) {
        const auto rows = BaseConfig::ReadCSV(file);
        return rows && std::any_of(rows->LineDatas().begin(), rows->LineDatas().end(),
                           [&](auto& row) { return words.contains(row.cells[0]); });
    });
}
static const DiaryKind tables("table", &AllTables, &MetTables);

static const DiaryKind unlocks(
    "unlock", [] { return ObjectUnlockCfg::Instance()->ConfigList().Select([](auto& row) { return row->UnlockId; }); }, [] {
        return ObjectUnlockCfg::Instance()->ConfigList().Where([](auto& row) { return row->IsUnlocked(); }).Select([](auto& row) {
            return row->UnlockId;
        });
    });
