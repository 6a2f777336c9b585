#pragma once
#include "town/links/SceneUnitLinkWorkSkAnim.h"

/// A bear who goes out, brings something home, shows it, and goes again.
struct SceneUnitLinkPangGouXiong : SceneUnitLinkWorkSkAnim {
    void OnDestroy() override;
    void OnInit() override;
    void InitUnit(const List<string>& unitIds, const List<Ref<LinkUnitBones>>& bones) override;
    void PlayStartWorkSkAnim() override;
    void PlayEndWorkSkAnim() override { CheckWorkAnim(); }
    void ChooseNoRepeatingIndex();

    string workstart1 = "act_workstart", workstart2 = "act_workstart2", workend1 = "act_workend", workend2 = "act_workend2";
    string workidle1 = "act_workidle", workidle2 = "act_workidle2";
    string idle2 = "normal_idle2", idle3 = "normal_idle3", idle4 = "normal_idle4";
    string walkin = "normal_walkin", walk2 = "normal_walk2", walk3 = "normal_walk3", walk4 = "normal_walk4";
    List<string> outAnims, idleAnims, backAnims;    // of one number belong together
    List<string> takeAnims, showAnims;              // these too
    int animIndex = -1;                             // of what he carries
    Ref<WorkAnimation> bear;
protected:
    void OnFade(Ref<SpineEventData> event) override;
private:
    enum { Body, Hands };    // tracks
    void Show(int out);
    void GoBack(int out);
    void Play(const string& body, const string& hands, const Action<>& ended) const;
    void StartAgain();
};
