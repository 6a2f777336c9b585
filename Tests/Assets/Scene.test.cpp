/*
 * Walks the building table row by row and looks up each template, first as a piece inside the
 * shared templates file, then as a file of its own. Size and skins are compared for pieces of the
 * shared file alone. Faults gather in one string that must end empty, so a single run tells them
 * all.
 */
#include "config/CSV.h"
#include "resources/Checker.h"
#include <gtest/gtest.h>

// A table whose text cannot be loaded becomes one of empty text.
static Ref<CSV> Table(const string& name) { return New<CSV>(name, LoadText("Config/" + name, ".csv").value_or("")); }

/// Tables and templates of the town must agree: what can be built has a template as large as its floor, with all its skins.
TEST(Assets, BuildingsAreAsTheirTablesSay) {
    const auto file = FindFile("Scene/SceneObject/templates", ".xml");
    ASSERT_TRUE(file);
    const auto markup = Markup::Of(*file);
    const auto skins = Table("BuildingObject/BuildingObject_Skin"), buildings = Table("BuildingObject/BuildingObject_SceneInfo");
    string faults;
    for (auto& row : buildings->LineDatas()) {
        const string resource = row.Get("BuildingRes"), id = row.Get("BuildingId");
        if (resource.empty() || row.Get("BuildingTag").starts_with("DiKuai")) continue;    // grounds are painted
        auto* piece = markup->Find(resource);
        if (!piece && !FindFile("Scene/SceneObject/" + resource, ".xml")) {
            faults += Format("{0}: there is no template Scene/SceneObject/{1}\n", id, resource);
            continue;
        }
        if (!piece) continue;
        const auto* size = piece->Place("size");
        // Both start at 1 by 1, so a piece without a size counts as one cell. A FloorSpace of
        // "3#2" is parsed as "3 2".
        Vector2 floor(1), space(1);
        TypeOf<Vector2>().Parse(&floor, Replace(row.Get("FloorSpace"), "#", " "));
        if (size) TypeOf<Vector2>().Parse(&space, size->value);
        if (space != floor)
            faults += Format("{0}:{1}: {2} is {3} cells large, its FloorSpace says {4}\n", ShortFileName(*file), piece->line,
                resource, ToText(space), ToText(floor));
        for (auto& skin : Split(row.Get("SkinList"), ";", true))
            for (auto& name : Split(skins->GetValueByLineAndRow(skin, "SkinRes"), ";", true)) {
                // It calls itself for the children, so a skin may lie at any depth, or be the
                // piece itself. A lambda cannot call itself by name without the std::function.
                const std::function<bool(const Piece&)> has = [&](const Piece& part) {
                    return part.name == name ||
                           std::any_of(part.children.begin(), part.children.end(), [&](auto& child) { return has(*child); });
                };
                if (!has(*piece))
                    faults += Format("{0}:{1}: {2} lacks the skin {3}\n", ShortFileName(*file), piece->line, resource, name);
            }
    }
    EXPECT_EQ(faults, "");
}
