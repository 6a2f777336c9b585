/*
 * Reads the seasons, rewards and tasks of the battle pass and adds what the plain columns don't
 * give: numbered description lines, the level of the main reward, and tasks sorted by week and
 * season. The season table needs at least one row before the reward table finishes parsing.
 */
#include "config/tasks/BattlePassCfg.h"
#include "localization/LocalizationManager.h"
#include "tasks/BattlePassModule.h"
#include "tasks/BattlePassTaskModule.h"

DESCRIBE(BattlePassVO, Object, BattlePassId, BattlePassName, MainRewardType, MainRewardId, AdvancedRewards, TopCurrency,
    TopAvatarFrame);
DESCRIBE(BattlePassCfg, BaseConfig);
DESCRIBE(BattlePassRewardVO, Object, RewardId, Level, FreeReward, AdvancedReward);
DESCRIBE(BattlePassRewardCfg, BaseConfig);
DESCRIBE(BattlePassTaskVO, BaseTaskEventVO, Exp, DateType, Repeating, UIShowGroupId);
DESCRIBE(BattlePassTaskCfg, BaseConfig);

List<string> BattlePassVO::GetTopDescs() const {
    List<string> lines;
    // The number is taken before the line is added: the second line of pass S1 uses the key
    // battlePass_TopDesc2_S1.
    for (auto& line : TopDescs) lines.Add(Localized(line, Format("battlePass_TopDesc{0}_{1}", lines.Count() + 1, BattlePassId)));
    return lines;
}
Ref<BattlePassVO> BattlePassCfg::OnDecodeCSVHandle(const CSVLine& line, string& key) {
    auto row = CSVConfig::OnDecodeCSVHandle(line, key);
    row->TopAnimal = ItemCount::Of(line.GetString("TopAnimal"), 1);
    for (int i = 1;; ++i) {
        // Reading stops at the first missing or blank column, so a TopDesc3 behind a blank
        // TopDesc2 is not read.
        const auto* text = line.data->Find(Format("TopDesc{0}", i));
        if (!text || text->empty()) return row;
        row->TopDescs.Add(*text);
    }
}

void BattlePassRewardCfg::OnParserEndHandle() {
    const string wanted = BattlePassCfg::Instance()->ConfigList()[0]->MainRewardId;
    // The first reward row whose advanced gifts contain the item decides the level.
    const auto row =
        ConfigList().Find([&](auto& one) { return one->AdvancedReward.Any([&](auto& item) { return item->ItemId == wanted; }); });
    if (row) mainRewardLevel = row->Level;
}

BattlePassTaskCfg::BattlePassTaskCfg()
    : BaseTaskEventCfg("Config/BattlePass/BattlePassTask",
          [] { return Ref<BaseTaskEventModule>(ModuleControl::BattlePassTaskModule.Get()); }) {}
Ref<BattlePassTaskVO> BattlePassTaskCfg::OnDecodeCSVHandle(const CSVLine& line, string& key) {
    auto row = BaseTaskEventCfg::OnDecodeCSVHandle(line, key);
    // Follows the base call, which reads the row, and replaces the table's own CompleteByAuto, so
    // Repeating alone decides.
    row->CompleteByAuto = row->Repeating;
    return row;
}
void BattlePassTaskCfg::OnParserEndHandle() {
    BaseTaskEventCfg::OnParserEndHandle();
    // Rows of type None land in neither list.
    const auto of = [this](BattlePassDateType type) {
        return ConfigList().Where([type](auto& row) { return row->DateType == type; });
    };
    weeklyTasks = of(BattlePassDateType::Week);
    seasonTasks = of(BattlePassDateType::Season);
}
