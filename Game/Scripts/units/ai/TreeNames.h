#pragma once

/// Variables that code sets in behaviour trees.
NAMES(BehaviorTreeKey, BuildingId, OrderNpc, Target, SceneUnits, SceneUnitId, ScenePerformance);
/// What a building's work and its tree tell each other.
NAMES(BDWorkEventName, EndWork, ChangeWorkAnim, StopWorkSkAnim, SubmitOrder);
