/*
 * Compares the guild's current league with the last known one when the window opens, then shows
 * the matching banner and text with the league's icon and name, and plays a sound for a rise.
 */
#include "guild/season/GuildRankTipWindow.h"
#include "config/guild/GuildCfg.h"
#include "graphics/Sprite.h"
#include "guild/GuildModule.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"

void GuildRankTipWindow::OnShowing(Ref<IUIParam> param) {
    WindowOf::OnShowing(param);
    const auto guild = GuildModule->GetCacheInfoData();
    // A higher RankType counts as a better league. Without a guild the present one is Bronze, and
    // a last value below Bronze is raised to it, so Bronze against such a value is neither a rise
    // nor a fall.
    const RankType now = guild ? guild->League() : RankType::Bronze,
                   before = std::max(GuildModule->GetLastGuildRankType(), RankType::Bronze);
    const bool hasRisen = now > before, hasFallen = now < before;
    const auto part = [this](const char* name) { return Asset()->Find(name); };
    part("riseTipObj")->SetActive(hasRisen);
    part("fallTipObj")->SetActive(hasFallen);
    part("confetti")->SetActive(hasRisen);
    if (hasRisen) AudioModule->PlayEffect(AudioKey::Effect_Ribbon_Cutting);

    const auto league = GuildSeasonRankRewardsCfg::Instance()->GetData(NameOf(now));
    part("rankIcon")->GetComponent<Image>()->sprite = league->GetSprite();
    part("rankTypeLabel")->GetComponent<LocalizationLabel>()->ChangeText(league->Name);
    part("descLabel")
        ->GetComponent<LocalizationLabel>()
        ->ChangeText(Localized(hasRisen    ? "您的公会评级已提升！\n请继续保持，解锁更好的奖励。"
                               : hasFallen ? "您的公会评级已下降，\n快去完成公会任务来获得积分吧！"
                                           : "您保持住了公会评级，\n差一点就能跟进一步了！"));
}
