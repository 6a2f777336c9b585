#include "fishing/fish/FishGroupArea.h"
#include "config/fishing/FishCfg.h"
#include "physics/Physics2D.h"

DESCRIBE(FishGroupArea, BaseObject, fishUnitId, count, inRadius, outRadius, randomSpeed, usePointPath, strugglePointCount, struggleType, fishState, needShow, spineTimeScale,
         fishCreatedTrans, struggleColl);

Ref<::BoxCollider2D> FishGroupArea::BoxCollider2D() const { return GetComponent<::BoxCollider2D>(); }
Ref<::FishUnitVO> FishGroupArea::FishUnitVO() const { return FishUnitCfg::Instance()->GetData(fishUnitId); }

// ---- not written yet
void FishGroupArea::CreateFishGroup(int) {}
void FishGroupArea::RefreshGroups() {}
void FishGroupArea::RefreshFishAreas() {}
void FishGroupArea::DeleteAllFish() {}
void FishGroupArea::Rename() {}
Vector2 FishGroupArea::SelectRandomPointInArea() const { return {0, 0}; }
