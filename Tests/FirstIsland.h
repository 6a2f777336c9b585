/*
 * Builds a scene of bare pictures under one grid laid flat: ground and sea, buildings copied from
 * templates, ruins laid out by patterns, and animals put together from parts. The constructor does
 * it all and ends by pointing the camera at the island. Places are counted in cells and turned
 * into units by Cell. Under the objects entity they are doubled as well, because it is scaled by
 * half.
 */
#pragma once
#include "graphics/Camera.h"
#include "graphics/GroundMap.h"
#include "graphics/Screen.h"
#include "resources/Resources.h"

#include <pugixml.hpp>

/// The pictures of the first morning, straight from its map and tables, without the town's code: for drawing and measuring.
struct FirstIsland {
    static constexpr float Cell = 2.56f;

    explicit FirstIsland(int copies = 1) {
        grid = New<Entity>("Grid");
        // Turns the map's x and y into the world's x and z, so that Look can speak of the same
        // cells.
        grid->localRotation = {90, 0, 0};
        objects = New<Entity>("Objects", grid);
        objects->localScale = Vector3(0.5f);
        map = FromJson<Value>(*LoadText("Config/DefaultMap")).To<Value::Fields>();
        // The land comes first: AddBuildings asks its ground which cells ruins still cover.
        ReadLand();
        // Copies lie exactly upon each other. They multiply the buildings and ruins, not the land
        // or the animals.
        for (int i = 0; i < copies; ++i) {
            AddBuildings();
            AddRuins();
        }
        AddFriends();
        camera = New<Entity>("Camera")->AddComponent<Camera>();
        camera->entity->tag = "MainCamera";
        Look(50.4f, 40, 28, 45);
    }

    /// Over a cell, so many cells away, looking down by so many degrees.
    void Look(float x, float y, float distance, float pitch) {
        const float angle = glm::radians(pitch);
        // Steps back from the cell against the line of sight. The constructor's 28 cells at 45
        // degrees put the camera 19.8 cells up and 19.8 back, at z 20.2 for y 40.
        const Vector3 forward{0, -std::sin(angle), std::cos(angle)};
        camera->entity->localPosition = (Vector3(x, 0, y) - forward * distance) * Cell;
        camera->entity->localRotation = {pitch, 0, 0};
        camera->fieldOfView = 30;
    }
    static void MakeNight() {
        // This light belongs to the whole scene, not to one island.
        SceneLight::Set({0.46f, 0.54f, 0.80f});
        SceneLight::Night(1);
    }

    Ref<Entity> grid, objects;
    Ref<Camera> camera;
    // Buildings, crops and pieces of ruins placed so far, copies included; the animals are not
    // counted.
    int count = 0;

private:
    static string Field(const Value::Fields& row, const string& name) { return row.Get(name).ToText(); }
    static Vector2 Point(const Value& value) {
        auto fields = value.To<Value::Fields>();
        return {fields.Get("x").To<float>(), fields.Get("y").To<float>()};
    }

    void ReadLand() {
        auto ground = grid->AddComponent<GroundMap>();
        ground->SetSize(96, 96);
        // Nine parts of 32 by 32 cells cover the 96 by 96 of the map, each standing at its own
        // first cell.
        for (int y = 0; y < 96; y += 32)
            for (int x = 0; x < 96; x += 32) {
                auto part = New<Entity>("ground", grid);
                part->localPosition = Vector3(x, y, 0) * Cell;
                ground->Show(part, {x, y, 32, 32});
            }
        ground->AddKind({.name = "Meadow",
            .chunk = "ground/chunk_meadow",
            .strewn = {"ground/strew_1", "ground/strew_2", "ground/strew_3", "ground/strew_4", "ground/strew_5", "ground/strew_6",
                "ground/strew_7", "ground/strew_8"}});
        // Keep this order: the masks below name bits 1 and 7 outright, and these names follow the
        // meadow, from wild at 1 to water at 7. A kind without an edge picture gets an empty name
        // for it.
        for (string name : {"wild", "earth", "grass", "sand", "road", "shelltile", "water"})
            ground->AddKind({name, {"ground/" + name, "ground/" + name + "_b", "ground/" + name + "_c"},
                FindFile("ground/" + name + "_edge", ".svg") ? "ground/" + name + "_edge" : ""});
        pugi::xml_document document;
        document.load_file(FindFile("Config/Scene/IslandLand", ".asset")->c_str());
        for (auto row : document.select_nodes("//IslandLandRow")) {
            const int y = row.node().attribute("y").as_int();
            const string cells = row.node().attribute("cells").value();
            for (int x = 0; x < int(cells.size()); ++x)
                ground->Set(x, y,
                    cells[size_t(x)] == '.'   ? 0
                    : cells[size_t(x)] == 'R' ? 3
                    : cells[size_t(x)] == 'w' ? 1 | 1u << 7
                                              : 1);
        }
        for (auto& painted : map["groundObjectSaveDatas"].To<Value::Items>()) {
            auto fields = painted.To<Value::Fields>();
            const Vector2 at = Point(fields["point"]);
            unsigned kinds = 1;
            // Bit 0 is set already, so a layer of kind 0 or of an unknown one adds nothing. The
            // first seven characters of groundId are cut off before the name is looked up.
            for (auto& layer : fields["blendDatas"].To<Value::Items>())
                if (int kind = ground->KindOf(ToLower(Field(layer.To<Value::Fields>(), "groundId").substr(7))); kind > 0)
                    kinds |= 1u << kind;
            ground->Set(int(at.x), int(at.y), kinds);
        }
        auto sea = grid->AddComponent<SeaMap>();
        sea->size = Vector2(96 * Cell);
    }

    /// The pictures of a template, without its code.
    static void CopyPictures(const Entity& from, const Ref<Entity>& to) {
        to->localPosition = from.localPosition;
        to->localRotation = from.localRotation;
        to->localScale = from.localScale;
        if (auto picture = from.GetComponent<SpriteRenderer>()) {
            auto copy = to->AddComponent<SpriteRenderer>();
            copy->sprite = picture->sprite;
            copy->material = picture->material;
            copy->alpha = picture->alpha;
            copy->sortingLayer = picture->sortingLayer;
        }
        for (auto& child : from.Children())
            if (child->IsActive() && child->name != "input") CopyPictures(*child, New<Entity>(child->name, to));
    }
    Ref<Entity> Put(const string& path, float x, float y, bool isMirrored) {
        auto made = LoadTemplate(path);
        if (!made) return nullptr;
        auto object = New<Entity>(made->name, objects);
        CopyPictures(*made, object);
        // Replaces the place and scale that CopyPictures took from the template's root. Cell 10
        // becomes 51.2 here, which the halved parent brings back to 25.6.
        object->localPosition = Vector3(x, y, 0) * Cell * 2.0f;
        object->localScale = Vector3(1);
        if (isMirrored) object->localScale.x = -1;
        ++count;
        return object;
    }

    void AddBuildings() {
        const auto lines = Split(*LoadText("Config/BuildingObject/BuildingObject_SceneInfo"), "\n");
        const auto columns = Split(lines[0], ",");
        // Finds a column by its heading. Headings are trimmed, as a split at "\n" can leave a "\r"
        // on the last one.
        auto column = [&](string_view name) {
            return size_t(
                std::find_if(columns.begin(), columns.end(), [&](auto& text) { return Trim(text) == name; }) - columns.begin());
        };
        Dictionary<string, std::pair<string, Vector2>> kinds;
        for (auto& line : lines) {
            const auto cells = Split(line, ",");
            // A building's line begins with a digit, which passes over the headings. The cast is
            // needed because isdigit must not get a negative char.
            if (cells.size() < columns.size() || cells[0].empty() || !std::isdigit((unsigned char)cells[0][0])) continue;
            const auto size = Split(cells[column("FloorSpace")], "#");
            // "3#2" gives 3 by 2, and a lone "3" gives 3 by 3, since first and last are then the
            // same. What is no number counts as 1.
            kinds[cells[0]] = {cells[column("BuildingRes")],
                {ParseNumber<float>(size[0]).value_or(1), ParseNumber<float>(size.back()).value_or(1)}};
        }
        auto ground = grid->GetComponent<GroundMap>();
        for (auto& [number, value] : map["dynamicCellObjectSaveDatas"].To<Value::Fields>()) {
            auto fields = value.To<Value::Fields>();
            const Vector2 at = Point(fields["point"]) + Point(fields["offset"]);
            if (ground->Get(int(at.x), int(at.y)) & 2) continue;    // still hidden under ruins
            const auto [name, size] = kinds.Get(fields["buildingObjectId"].ToText());
            // The map gives a corner, the template stands at its middle: a 3 by 2 building at 10,
            // 20 goes to 11.5, 21.
            Put("Scene/SceneObject/" + name, at.x + size.x / 2, at.y + size.y / 2, fields["flip"].To<bool>());
            if (name == "Field") Put("Scene/Farm/Farm_1101", at.x + size.x / 2, at.y + size.y / 2, false);
        }
    }

    void AddRuins() {
        Dictionary<string, List<std::pair<string, std::array<float, 4>>>> patterns;
        string current;
        for (auto& line : Split(*LoadText("nature/ruins"), "\n")) {
            const auto words = Split(Trim(line), " ", true);
            // A line of two words opens a pattern, so "Forest 5x4" is kept as "Forest5x4", the key
            // put together again below. Lines of five words add a piece to it: its name, its place
            // across and deep, its size, and whether it is mirrored.
            if (words.size() == 2) current = words[0] + words[1];
            if (words.size() != 5 || words[0] == "#") continue;
            std::array<float, 4> numbers{};
            for (size_t i = 0; i < 4; ++i) numbers[i] = ParseNumber<float>(words[i + 1]).value_or(0);
            patterns[current].Add({words[0], numbers});
        }
        pugi::xml_document document;
        document.load_file(FindFile("Config/Scene/SceneObstacleConfig", ".asset")->c_str());
        for (auto found : document.select_nodes("//ObstacleInfo")) {
            const string kind = found.node().attribute("path").value();
            // These stay when an attribute is missing: pugixml then gives an empty text, and
            // reading from that changes nothing.
            int x = 0, y = 0, wide = 1, high = 1;
            std::istringstream(found.node().attribute("position").value()) >> x >> y;
            std::istringstream(found.node().attribute("size").value()) >> wide >> high;
            const float across = wide <= 5 ? 5 : 7, deep = wide <= 5 ? 4 : 6;
            for (auto& [piece, numbers] : patterns.Get(kind + (wide <= 5 ? "5x4" : "7x6"))) {
                auto foot = New<Entity>(piece, objects);
                // Stretches the pattern to the obstacle's true size: a piece at 2.5 of 5 lies 1.5
                // cells in when the obstacle is 3 wide.
                foot->localPosition =
                    Vector3(float(x) + numbers[0] * float(wide) / across, float(y) + numbers[1] * float(high) / deep, 0) * Cell *
                    2.0f;
                // Undoes the half scale of the parent, so that the sizes below count in full.
                foot->localScale = Vector3(2);
                auto shadow = AddPicture(foot, "shadow/round", SortingLayer::Shadow);
                shadow->entity->localScale = Vector3(numbers[2] * (kind == "Forest" || kind == "Temple" ? 1.3f : 0.8f));
                auto picture = AddPicture(foot, "nature/" + piece, SortingLayer::Default);
                // Against the grid's 90 degrees this leaves a tilt of 30, so the picture stands up
                // from the ground while its shadow stays flat.
                picture->entity->localRotation = {-60, 0, 0};
                picture->entity->localScale = {numbers[3] != 0 ? -numbers[2] : numbers[2], numbers[2], 1};
                ++count;
            }
        }
    }

    static Ref<SpriteRenderer> AddPicture(const Ref<Entity>& parent, const string& picture, SortingLayer layer) {
        auto renderer = New<Entity>(picture, parent)->AddComponent<SpriteRenderer>();
        renderer->sprite = Load<Sprite>(picture);
        renderer->sortingLayer = layer;
        return renderer;
    }

    void AddFriends() {
        struct Friend {
            const char* name;
            float x, y;
            bool looksRight;
        };
        for (auto& [name, x, y, looksRight] : {Friend{"Tumbro", 48.4f, 37.3f, false}, {"Fox", 49.6f, 45.4f, false},
                 {"Rabbit", 42.5f, 34.4f, true}, {"Duck", 34.6f, 35.4f, false}}) {
            auto foot = New<Entity>(name, objects);
            foot->localPosition = Vector3(x, y, 0) * Cell * 2.0f;
            foot->localScale = Vector3(2);
            AddPicture(foot, "shadow/round", SortingLayer::Shadow)->entity->localScale = Vector3(0.75f);
            auto avatar = New<Entity>("avatar", foot);
            avatar->localRotation = {-60, 0, 0};
            if (looksRight) avatar->localScale.x = -1;
            // The parts share one spot and one layer; "Fox" and "tail" make "animal/Fox/Fox_tail".
            for (const char* part : {"tail", "arm_far", "leg_far", "leg_near", "body", "head", "eyes", "arm_near"})
                AddPicture(avatar, Format("animal/{0}/{0}_{1}", name, part), SortingLayer::Default);
        }
    }

    // The parsed default map, read by ReadLand for painted ground and by AddBuildings for what
    // stands on it.
    Value::Fields map;
};
