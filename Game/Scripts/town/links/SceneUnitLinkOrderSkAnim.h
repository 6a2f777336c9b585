#pragma once
#include "town/links/SceneUnitLinkWorkSkAnim.h"

struct NPCOrderSaveData;

/// The postbird: flies with each order that is delivered.
struct SceneUnitLinkOrderSkAnim : SceneUnitLinkWorkSkAnim {
    void OnEnable() override;
    void OnDisable() override;
    void InitUnit(const List<string>& unitIds, const List<Ref<LinkUnitBones>>& bones) override;
    void OnSubmitOrder(Ref<NPCOrderSaveData> order);
    void PlayOrderAnim();    // away until the board takes the next order

    string idle = "normal_idle";
    Ref<WorkAnimation> pelican;
protected:
    void StartTree() override;
private:
    void ComeBack();
};
