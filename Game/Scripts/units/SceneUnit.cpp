#include "units/SceneUnit.h"
#include "flow/BehaviorActionModule.h"
#include "frame/Visitor.h"
#include "navigation/Navigation.h"
#include "units/TumbroRole.h"
#include "units/UnitModule.h"

DESCRIBE(BaseSceneUnit, BaseObject);
DESCRIBE(SceneUnit, BaseSceneUnit, (sceneUnitId), (isLoadAI), (isCanClick));
DESCRIBE(TumbroRole, SceneUnit);

bool BaseSceneUnit::IsReachable(Vector3 point) const { return bool(Navigation::Sample(point)); }
void BaseSceneUnit::StopMove() { if (auto agent = GetComponent<NavMeshAgent>()) agent->ResetPath(); }
void BaseSceneUnit::SetPosition(Vector3 point, bool look) {
    StopMove();
    if (look && point.x != entity->Position().x) entity->localScale.x = std::copysign(entity->localScale.x, point.x - entity->Position().x);
    if (auto agent = GetComponent<NavMeshAgent>(); !agent || !agent->Warp(point)) entity->Position(point);
}
void BaseSceneUnit::MoveToPoint(Vector3 point, bool isRecheck) {
    auto agent = GetComponent<NavMeshAgent>();
    if (!agent) return;
    if (!agent->Enabled()) agent->Enabled(true);
    if (agent->IsOnNavMesh()) agent->SetDestination(point);
    else if (isRecheck) BehaviorActionModule::Instance()->NextFrame({Weak(this), [this, point] { MoveToPoint(point, false); }});
}

void SceneUnit::OnAwake() {
    BaseSceneUnit::OnAwake();
    if (Visitor::IsReady()) UnitModule->AddUnit(this);
}
void SceneUnit::OnDestroy() {
    BaseSceneUnit::OnDestroy();
    if (Visitor::IsReady()) UnitModule->RemoveUnit(this);
}
void TumbroRole::FadeTo(Vector3 place) { SetPosition(place, true); }
