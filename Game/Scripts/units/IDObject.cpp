#include "units/IDObject.h"
#include "frame/LevelManager.h"
#include "frame/Visitor.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"

DESCRIBE(IDObject, BaseObject, id, (idType));
DESCRIBE(SceneUnitIDObject, IDObject, (sceneUnit));
DESCRIBE(ActionPoint, IDObject);

void IDObject::OnAwake() {
    BaseObject::OnAwake();
    if (Visitor::IsReady()) ModuleControl::UnitModule->AddIdObject(this);
}
void IDObject::OnDestroy() {
    BaseObject::OnDestroy();
    if (Visitor::IsReady()) ModuleControl::UnitModule->RemoveIdObject(this);
}

string IDObject::Prefix() const {
    switch (idType) {
    case IDType::Point: return "P";
    case IDType::SceneUnit: return "U";
    case IDType::Tween: return "T";
    case IDType::Spine: return "S";
    case IDType::Fishing: return "F";
    case IDType::UI: return "UIPoint";
    default: return {};
    }
}
string GameMath::GetLevelPrefix() { return Visitor::Level()->CurrentLevel(); }
string GameMath::AssignId(const string& prefix, const string& id, bool linksToLevel) {
    if (!linksToLevel) return prefix + "_" + id;
    return GetLevelPrefix() + "_" + (prefix.empty() ? "" : prefix + "_") + id;
}
/// All but those of the interface belong to their level.
string IDObject::AssignId(const string& shortId) const {
    return GameMath::AssignId(Prefix() + ExpPrefix(), shortId, idType != IDType::UI);
}
string IDObject::GetIdWithoutFix() const {
    const size_t last = id.rfind('_');
    return last == string::npos ? string() : id.substr(last + 1);
}
void IDObject::SetId(const string& value) {
    if (value == id) return;
    if (Visitor::IsReady()) ModuleControl::UnitModule->RemoveIdObject(this);
    id = value;
    if (Visitor::IsReady()) ModuleControl::UnitModule->AddIdObject(this);
}
void IDObject::IdType(IDType value) {
    idType = value;
    OnIDTypeChanged();
}

void SceneUnitIDObject::OnEnable() {
    IDObject::OnEnable();
    if (!sceneUnit) sceneUnit = GetComponent<::SceneUnit>();
    if (Visitor::IsReady()) ModuleControl::UnitModule->AddIdObject(this);
}
