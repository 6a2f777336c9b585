/*
 * Loads the build record on first use and shares that one object; stamping it changes memory only,
 * so the caller has to save it.
 */
#include "config/settings/BuildVerShowData.h"
#include "util/GameUtils.h"

DESCRIBE(BuildVerShowData, BaseScriptableObject, BuildTime, SaveDataVer);

Ref<BuildVerShowData> BuildVerShowData::Instance() {
    static PerGame<Ref<BuildVerShowData>> instance;
    if (!instance) instance = Load<BuildVerShowData>("Config/BuildVerShowData");
    return instance;
}
void BuildVerShowData::SetBuildTime() { BuildTime = GameUtils::TimeTool::GetTimeFileName(); }
