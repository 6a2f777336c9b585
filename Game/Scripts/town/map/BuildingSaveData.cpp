/*
 * Copies layouts, rids them of null records and rescues what is readable from damaged JSON.
 * ReadWhatFits splits the text into named parts and reads them one by one under Guard, so a broken
 * part or record costs only itself.
 */
#include "town/map/BuildingSaveData.h"
#include "graphics/Texture.h"
#include "town/ground/GroundObjectSaveData.h"

DESCRIBE(BuildingSaveData, Object, groundObjectSaveDatas, groundCornerRotate, staticCellObjectSaveDatas,
    dynamicCellObjectSaveDatas, buildingName, Offset, isShare, imageSaveTextureId, hasSaveBuildingSaveData, code, mapVerNumber);

// A deep copy by way of JSON: it shares no records with this layout and carries only the fields
// listed in DESCRIBE, so no ground textures.
Ref<BuildingSaveData> BuildingSaveData::Copy() const { return FromJson<Ref<BuildingSaveData>>(ToJson(*this)); }
bool BuildingSaveData::IsEmpty() const {
    return groundObjectSaveDatas.IsEmpty() && dynamicCellObjectSaveDatas.IsEmpty() && staticCellObjectSaveDatas.IsEmpty();
}

void BuildingSaveData::RemoveBrokenRecords() {
    // Null grounds are still in the list here, hence the check. Null layers removed from a ground
    // are not part of the logged count.
    for (auto& ground : groundObjectSaveDatas)
        if (ground) ground->blendDatas.RemoveWhere([](auto& layer) { return !layer; });
    int gone = groundObjectSaveDatas.RemoveWhere([](auto& ground) { return !ground; });
    gone += dynamicCellObjectSaveDatas.RemoveWhere([](auto& uid, auto& record) { return !record; });
    gone += staticCellObjectSaveDatas.RemoveWhere([](auto& uid, auto& record) { return !record; });
    if (gone > 0) LogWarning("布局中有 {0} 条空记录，已忽略", gone);
}

// ---- a damaged one

using Parts = Dictionary<string, UnreadJson>;

template <class T> static void ReadPart(const Parts& parts, const char* name, T& value) {
    // FromJson fails before the assignment, so a missing or unreadable part leaves value as it
    // was.
    if (auto* part = parts.Find(name)) Guard([&] { value = FromJson<T>(part->text); });
}
template <class T> static void ReadPart(const Parts& parts, const char* name, List<Ref<T>>& records) {
    List<UnreadJson> each;
    ReadPart(parts, name, each);
    // Of three records with a broken second, the first and third are kept, and the third moves up
    // to index 1.
    for (auto& part : each) Guard([&] { records.Add(FromJson<Ref<T>>(part.text)); });
}
template <class T> static void ReadPart(const Parts& parts, const char* name, Dictionary<string, Ref<T>>& records) {
    Parts each;
    ReadPart(parts, name, each);
    // The right side is evaluated first, so a record that fails leaves no empty key behind.
    for (auto& [uid, part] : each) Guard([&] { records[uid] = FromJson<Ref<T>>(part.text); });
}

Ref<BuildingSaveData> BuildingSaveData::ReadWhatFits(string_view json) {
    Parts parts;
    // Null comes back only if the text cannot even be split into parts. Otherwise there is a
    // layout, perhaps an empty one.
    if (!Guard([&] { parts = FromJson<Parts>(json); })) return nullptr;
    auto layout = New<BuildingSaveData>();
    // The names must match those in DESCRIBE. Fields not read here, such as Offset, isShare and
    // code, keep their defaults.
    ReadPart(parts, "groundObjectSaveDatas", layout->groundObjectSaveDatas);
    ReadPart(parts, "groundCornerRotate", layout->groundCornerRotate);
    ReadPart(parts, "staticCellObjectSaveDatas", layout->staticCellObjectSaveDatas);
    ReadPart(parts, "dynamicCellObjectSaveDatas", layout->dynamicCellObjectSaveDatas);
    ReadPart(parts, "buildingName", layout->buildingName);
    ReadPart(parts, "mapVerNumber", layout->mapVerNumber);
    layout->RemoveBrokenRecords();
    return layout;
}
