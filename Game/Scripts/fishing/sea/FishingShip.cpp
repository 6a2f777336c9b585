#include "fishing/sea/FishingShip.h"
#include "config/fishing/GearCfg.h"
#include "graphics/Particles.h"

DESCRIBE(FishingShip, BaseObject, shipId, moveBias, deckPos, storage, forwardSprayParticle, backwardSprayParticle);
DESCRIBE(FishingSceneMoveAnchor, BaseObject, (anchorTip));

Ref<::FishingShipVO> FishingShip::GetFishingShipVO() const { return FishingShipCfg::Instance()->GetData(shipId); }

// ---- not written yet
void FishingShip::MoveLeft(bool) {}
void FishingShip::MoveRight(bool) {}
void FishingShip::OnTakeShip() {}
void FishingSceneMoveAnchor::InitAnchors() {}
Vector3 FishingSceneMoveAnchor::GetAnchorByShipId(const string&) const { return Vector3(0); }
void FishingSceneMoveAnchor::CreateAnchor(const string&) {}
void FishingSceneMoveAnchor::RemoveAnchor() {}
