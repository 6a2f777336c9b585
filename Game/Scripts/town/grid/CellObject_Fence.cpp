/*
 * Joins pieces of fence of the same kind by stretching and turning small connectors between them.
 * A piece draws just its connectors up and to the right; the ones on its left and below it are
 * drawn by those neighbours. UpdateFence therefore renews the piece's own links first and then has
 * these two renew theirs.
 */
#include "town/grid/CellObject_Fence.h"
#include "town/grid/GridSystem.h"
#include "town/map/SceneBuildModule.h"

DESCRIBE(CellObject_Fence, CellObject, (upHasActive), (rightHasActive));

constexpr float Reachable = 0.75f;    // cells
constexpr float MostSlant = 15;       // degrees

// The probes name cells to search, but the choice is made by real positions, offsets included. A
// piece 0.5 straight above is taken; one a whole cell away is beyond 0.75, and one at (0.5, 0.5)
// slants by 45 degrees. Null means that no piece fits.
Ref<CellObject_Fence> CellObject_Fence::GetClosestLinkCellObject(const std::array<Point2D, 6>& probes, Vector2 direction) const {
    auto layout = GridSystem::Layout(::BuildingType::SceneObject);
    Ref<CellObject_Fence> best;
    float bestDistance = std::numeric_limits<float>::max();
    if (layout)
        for (auto& probe : probes)
            for (auto& object : layout->GetICellObjectsByPoint(Point() + probe)) {
                auto other = As<CellObject_Fence>(object);
                if (!IsOfMyKind(other)) continue;
                const Vector2 way = other->LeftDownPos() - LeftDownPos();
                const float distance = glm::length(way);
                // Two pieces in the same spot have no direction, so the division is avoided and
                // the slant counts as 0. The clamp keeps rounding from pushing the cosine past 1,
                // where acos gives NaN.
                const float slant =
                    distance < 1e-15f ? 0 : glm::degrees(std::acos(std::clamp(glm::dot(way, direction) / distance, -1.0f, 1.0f)));
                // With equal distances the piece found first stays, so the order of the probes
                // decides.
                if (slant > MostSlant || distance > Reachable || distance >= bestDistance) continue;
                best = other;
                bestDistance = distance;
            }
    return best;
}
Ref<CellObject_Fence> CellObject_Fence::GetLinkCellObjectByUpPoint() const {
    return GetClosestLinkCellObject({{{0, 0}, {0, 1}, {-1, 1}, {1, 1}, {-1, 0}, {1, 0}}}, {0, 1});
}
Ref<CellObject_Fence> CellObject_Fence::GetLinkCellObjectByRightPoint() const {
    return GetClosestLinkCellObject({{{0, 0}, {1, 0}, {1, 1}, {1, -1}, {0, 1}, {0, -1}}}, {1, 0});
}
Ref<CellObject_Fence> CellObject_Fence::GetLinkCellObjectByLeftPoint() const {
    return GetClosestLinkCellObject({{{0, 0}, {-1, 0}, {-1, 1}, {-1, -1}, {0, 1}, {0, -1}}}, {-1, 0});
}
Ref<CellObject_Fence> CellObject_Fence::GetLinkCellObjectByDownPoint() const {
    return GetClosestLinkCellObject({{{0, 0}, {0, -1}, {-1, -1}, {1, -1}, {-1, 0}, {1, 0}}}, {0, -1});
}

bool CellObject_Fence::HasLinkCellObjectByPoint(Point2D cell) const {
    return IsOfMyKind(As<CellObject_Fence>(SceneBuildModule->GetCellObjectByPoint(cell)));
}

void CellObject_Fence::Reach(const Ref<Entity>& connector, const Ref<CellObject_Fence>& other, float straight, bool isUp) const {
    connector->SetActive(bool(other));
    if (!other) return;
    const Vector2 way = other->LeftDownPos() - LeftDownPos();
    // The connector is half a cell long at scale 1, hence the 2: a distance of 0.5 gives scale 1,
    // and 0.75 gives 1.5.
    const float length = 2 * glm::length(way);
    // The angle at which the connector already points is taken off. For a piece straight above,
    // atan2 gives 90, and 90 - 90 leaves it unturned.
    connector->localRotation = {0, 0, glm::degrees(std::atan2(way.y, way.x)) - straight};
    connector->localScale = isUp ? Vector3(1, length, 1) : Vector3(length, 1, 1);
}

void CellObject_Fence::UpdateIsLink(bool isActive) {
    if (!upHasActive || !rightHasActive)
        return LogError("CellObject_Fence: {0} 的 upHasActive 或 rightHasActive 未设置！", Name());
    // When inactive both links become null, which also makes Reach hide the connectors.
    const auto above = isActive ? GetLinkCellObjectByUpPoint() : nullptr,
               right = isActive ? GetLinkCellObjectByRightPoint() : nullptr;
    upCellObject = above;
    rightCellObject = right;
    Reach(upHasActive, above, 90, true);
    Reach(rightHasActive, right, 0, false);
}

void CellObject_Fence::UpdateFence(bool isActive) {
    UpdateIsLink(isActive);
    const auto left = GetLinkCellObjectByLeftPoint(), below = GetLinkCellObjectByDownPoint();
    leftCellObject = left;
    downCellObject = below;
    // These neighbours stay even when this piece goes, so they are updated as active. Calling
    // UpdateIsLink and not UpdateFence keeps the update from running on along the whole fence.
    if (left) left->UpdateIsLink(true);
    if (below) below->UpdateIsLink(true);
}
