/*
 * Puts a league in front of a shop item's other conditions: a player below UnlockRankType is told
 * which league he needs, and otherwise the base item answers.
 */
#include "config/animals/AnimalSportShopCfg.h"
#include "config/animals/RankTypeItemCfg.h"
#include "localization/LocalizationManager.h"
#include "races/AnimalSportsMeetingModule.h"

DESCRIBE(AnimalSportShopVO, BaseShopItemVO, UnlockRankType);
DESCRIBE(AnimalSportShopCfg, BaseConfig);

string AnimalSportShopVO::WhatIsMissing() const {
    if (ModuleControl::AnimalSportsMeetingModule->RankType() < UnlockRankType)
        return Format(Localized("需要{0}段位"), RankTypeItemCfg::Instance()->GetRankTypeName(UnlockRankType));
    return BaseShopItemVO::WhatIsMissing();
}
