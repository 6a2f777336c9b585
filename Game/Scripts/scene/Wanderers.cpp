/*
 * Keeps weather and small animals around the player's view. AroundTheView moves its object with
 * the camera, and OnDryLand refuses particles that would touch water. Wanderers creates its
 * animals once in OnAwake, spreads their homes over an area that repeats like tiles, and shows
 * each at the copy of its home nearest to the view. Update only moves presence between 0 and 1;
 * the placing is done in Wander, which hangs on Screen::BeforePicture while the component is
 * enabled.
 */
#include "scene/Wanderers.h"
#include "graphics/Particles.h"
#include "graphics/Screen.h"
#include "outings/Outing.h"
#include "scene/CameraModule.h"
#include "scene/CameraMoveControl.h"
#include "scene/ClimateModule.h"
#include "scene/DayNightModule.h"
#include "town/grid/CellLayout.h"
#include "town/grid/GridSystem.h"
#include "town/ground/GroundObjectMap.h"
#include "town/ground/IslandLand.h"
#include "town/map/SceneBuildModule.h"

DESCRIBE(Wanderers, BaseObject, animal, count, area, height, reach, pace, flaps, glows, home, hours, (margin));

DESCRIBE(AroundTheView, BaseObject, isInTheAir);
DESCRIBE(OnDryLand, BaseObject);

void AroundTheView::OnEnable() {
    BaseObject::OnEnable();
    Update();
}
void AroundTheView::Update() {
    if (Outing::IsAway()) {    // there one looks from the side, not down on the ground
        if (auto camera = isInTheAir ? Camera::Main() : nullptr)
            entity->Position({Vector2(camera->entity->Position()), entity->Parent()->Position().z});
    } else if (auto rig = CameraModule->MoveControl()) entity->Position(rig->entity->Position());
}

void OnDryLand::OnAwake() {
    BaseObject::OnAwake();
    GetComponent<ParticleSystem>()->mayBegin = [](Vector3 place, float size) {
        const auto layout = SceneBuildModule->GetCellLayout(BuildingType::GroundObject);
        const auto ground = GroundObjectMap::Instance();
        if (!layout || !ground) return false;
        for (int corner = 0; corner < 4; ++corner) {
            // Tests the corners of a square around the place, size / 2 to each side in x and z;
            // one bad corner is enough to refuse.
            const Vector3 at = layout->GetPoint(place + size / 2 * Vector3(corner % 2 ? 1 : -1, 0, corner / 2 ? 1 : -1));
            const Point2D cell{ToInt(at.x), ToInt(at.y)};
            if (IslandLand::Instance()->At(cell.x, cell.y) != '1' || ground->GetGroundLinkData(cell)->HasWater) return false;
        }
        return true;
    };
}

constexpr float Cell = 5.12f;      // below the island's objects
constexpr float ComingTime = 3;    // seconds until all are there, or gone

void Wanderers::OnAwake() {
    BaseObject::OnAwake();
    Dice dice{7};
    for (int i = 0; i < count; ++i) {
        // One in each strip, so that there are never many at one place
        One one{.entity = Instantiate(animal, entity)};
        // With a count of 8 and an area.x of 32 a strip is 4 wide, and animal 2 gets an x between
        // 8.4 and 11.6.
        one.home = {area.x * (float(i) + dice.Roll(0.1f, 0.9f)) / float(count), area.y * dice.Roll(0.0f, 1.0f)};
        one.phase = dice.Roll(0.0f, 6.28f);
        one.body = one.entity->Find("body");
        one.entity->SetActive(false);
        all.push_back(one);
    }
}

void Wanderers::OnEnable() {
    BaseObject::OnEnable();
    Screen::BeforePicture() += {this, &Wanderers::Wander};
}
void Wanderers::OnDisable() {
    BaseObject::OnDisable();
    Screen::BeforePicture() -= {this, &Wanderers::Wander};
}

bool Wanderers::IsHome(Vector2 place) const {
    const auto layout = GridSystem::Layout(BuildingType::SceneObject);
    if (!layout) return false;
    const Vector3 cell = layout->GetPoint(entity->ToWorld({place.x * Cell, place.y * Cell, 0}));
    const auto isAt = [&](float x, float y) {
        const char ground = IslandLand::Instance()->At(ToInt(cell.x + x), ToInt(cell.y + y));
        return home == WandererHome::Land ? ground == '1' : ground == 'w' || ground == '.';
    };
    // With a margin, the four points at that distance along the axes must fit too; the diagonals
    // are not asked.
    return isAt(0, 0) && (margin == 0 || (isAt(margin, 0) && isAt(-margin, 0) && isAt(0, margin) && isAt(0, -margin)));
}

void Wanderers::Update() {
    const bool isTime = DayNightModule->IsDay() == (hours == WandererHours::Day) &&
                        !(home == WandererHome::Land && ClimateModule->IsOn("Drizzle"));
    // A change of hours midway turns it around where it stands, without a jump.
    presence = std::clamp(presence + (isTime ? 1 : -1) * Frame::deltaTime / ComingTime, 0.0f, 1.0f);
}
void Wanderers::Wander() {
    const auto camera = CameraModule->MoveControl();
    // After presence has reached 0 one more pass is let through, in which Move hides the animals;
    // from then on areGone saves the work.
    if (!camera || (presence <= 0 && areGone)) return;
    areGone = presence <= 0;
    const Vector2 view = Vector2(entity->ToLocal(camera->entity->Position())) / Cell;
    for (auto& one : all) Move(one, view);
}

void Wanderers::Move(One& one, Vector2 view) {
    // Shifts the home by whole areas towards the view: with home.x 5, area.x 32 and view.x 40, 35
    // / 32 rounds to 1 and the place is 37.
    const Vector2 place = one.home + area * glm::round((view - one.home) / area);
    // The ground is asked only when the home jumps to another tile, not in each frame.
    if (place != one.checked) {
        one.checked = place;
        one.isAtHome = IsHome(place);
    }
    one.entity->SetActive(one.isAtHome && presence > 0);
    if (!one.entity->IsActive()) return;
    // In 20 pi the factors 1, 2.3, 0.8, 1.7 and 3.1 make 10, 23, 8, 17 and 31 whole waves, so
    // starting over shows no jump.
    constexpr double Round = 20 * glm::pi<double>();    // of all the waves below
    const float turn = float(std::fmod(Frame::time * double(pace), Round)) + one.phase;
    const Vector2 now = place + reach * Vector2(std::sin(turn) + 0.4f * std::sin(turn * 2.3f),
                                            0.6f * std::cos(turn * 0.8f) + 0.3f * std::sin(turn * 1.7f));
    if (std::abs(now.x - one.last.x) > 1e-4f) one.side = now.x < one.last.x ? 1 : -1;    // pictures look to the left
    one.last = now;
    one.entity->localPosition = Vector3(now, -height - 0.15f * std::sin(turn * 3.1f)) * Cell;
    if (!one.body) return;
    // Half a wave is one flap: the absolute sine repeats after pi, so this too starts over without
    // a jump.
    const float beat = float(std::fmod(Frame::time * double(flaps), 1)) * 3.14159f;
    const float wings = flaps > 0 ? 0.35f + 0.65f * std::abs(std::sin(beat + one.phase)) : 1;
    // A light swells evenly, while wings narrow in x only and are mirrored by side. Presence makes
    // both grow and shrink as they come and go.
    one.body->localScale = (glows ? Vector3(wings) : Vector3(one.side * wings, 1, 1)) * presence;
}
