/*
 * Gives saved designs their identity, picture and limits, and looks after the lists that hold
 * them. A picture is shrunk until its text fits the save, and is decoded to a sprite when first
 * asked for. KeepWhatIsSound filters a design through SharedLayout before it trims the name,
 * description and picture. The disk data clears empty entries after loading, which the lookups by
 * id depend on.
 */
#include "town/designs/LandscapingDataDiskData.h"
#include "graphics/Picture.h"
#include "graphics/Sprite.h"
#include "localization/RichTagManager.h"
#include "net/Base64.h"
#include "town/designs/SharedLayout.h"
#include "town/map/BuildingSaveData.h"
#include "ui/InputTextWindow.h"
#include "util/GameUtils.h"

// The decoded sprite is left out; it can be made again from screenshotData.
DESCRIBE(LandscapingData, Object, landscapingUId, landscapingName, landscapingDescription, buildingSaveData, screenshotData,
    createTime, selectionSize, creatorUserId, isPublicShare, originalUId);
DESCRIBE(LandscapingDataDiskData, BaseDiskData, landscapingDataList, favoriteLandscapingList);

void LandscapingData::Created() {
    landscapingUId = GameUtils::NewGuid();
    createTime = DateTime::Now();
}

Ref<Sprite> LandscapingData::GetScreenshotSprite() {
    if (screenshot || screenshotData.empty()) return screenshot;
    // Text that isn't valid base64 becomes empty bytes. If no picture comes of them, screenshot
    // stays null and a later call tries again.
    if (auto picture = Texture::FromPng(FromBase64(screenshotData).value_or(""))) screenshot = Sprite::Create(picture);
    return screenshot;
}

// Each new pixel blends the four nearest old ones, measured from pixel centres. Going from 4 wide
// to 2, column 0 falls at 0.5 * 4 / 2 - 0.5 = 0.5, halfway between old columns 0 and 1. The clamp
// and the two std::min calls keep the edges inside the picture.
static Picture Smaller(const Picture& from, int width, int height) {
    Picture to(width, height);
    auto placeIn = [](int at, int size, int fromSize) {
        return std::clamp((float(at) + 0.5f) * float(fromSize) / float(size) - 0.5f, 0.0f, float(fromSize - 1));
    };
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const Vector2 place(placeIn(x, width, from.width), placeIn(y, height, from.height)), part = place - glm::floor(place);
            const int left = int(place.x), low = int(place.y), right = std::min(left + 1, from.width - 1),
                      high = std::min(low + 1, from.height - 1);
            auto mean = [&](unsigned char Pixel::* channel) {
                auto at = [&](int column, int row) { return float(from.At(column, row).*channel); };
                return RoundToInt(glm::mix(
                    glm::mix(at(left, low), at(right, low), part.x), glm::mix(at(left, high), at(right, high), part.x), part.y));
            };
            to.At(x, y) = Pixel(mean(&Pixel::r), mean(&Pixel::g), mean(&Pixel::b));
        }
    return to;
}
void LandscapingData::KeepPicture(const Picture& picture) {
    screenshotData.clear();
    if (picture.IsEmpty()) return;
    // The first round always runs, because the data was just cleared, and it never enlarges. Each
    // further round takes seven eighths of the width, for example 160, 140, 122, until the base64
    // text fits. Every round starts from the full picture, so blur doesn't build up, and the
    // height follows its proportions but stays at least 1.
    for (int width = std::min(picture.width, PictureWidth); screenshotData.empty() || screenshotData.size() > LongestPicture;
        width = width * 7 / 8)
        screenshotData = ToBase64(Smaller(picture, width, std::max(1, picture.height * width / picture.width)).ToSmallPng());
}

// Counts records by building, so two of 4101 and one of 4401 give 2 and 1. Without a layout the
// result is empty.
Dictionary<string, int> LandscapingData::NeededBuildings() const {
    Dictionary<string, int> needed;
    if (buildingSaveData)
        for (auto& [uid, record] : buildingSaveData->dynamicCellObjectSaveDatas)
            if (record) ++needed[record->buildingObjectId];
    return needed;
}

bool LandscapingData::KeepWhatIsSound() {
    // The checks work on a filtered copy and come before any assignment, so a refused design is
    // left unchanged. The count is taken after filtering: records that were dropped don't count
    // towards MostBuildings.
    const auto layout = buildingSaveData ? SharedLayout::CopyWhatFits(*buildingSaveData) : nullptr;
    if (!layout || layout->dynamicCellObjectSaveDatas.IsEmpty() || layout->dynamicCellObjectSaveDatas.Count() > MostBuildings ||
        !SharedLayout::IsSound(Vector2(selectionSize)))
        return false;
    selectionSize = selectionSize.ClampMin(1, 1);
    // Only the buildings and the offset are carried over, so ground, corner rotations, name and
    // code of the layout are left behind.
    buildingSaveData = New<BuildingSaveData>();
    buildingSaveData->dynamicCellObjectSaveDatas = layout->dynamicCellObjectSaveDatas;
    buildingSaveData->Offset = layout->Offset;
    // The rough cut comes first, because the loop below measures the whole name again for every
    // character it removes, which would take very long on a huge one.
    landscapingName = RichTagManager::WithoutTags(Utf16Cut(landscapingName, 0, LongestDescription));
    while (InputTextUI::GetTransCharNum(landscapingName) > LongestName)
        landscapingName = Utf16Cut(landscapingName, 0, Utf16Length(landscapingName) - 1);
    landscapingDescription = Utf16Cut(landscapingDescription, 0, LongestDescription);
    const string png = FromBase64(screenshotData).value_or("");
    // The size check stands before Picture::FromPng, so an oversized picture is discarded without
    // being decoded. A picture that passes is encoded again only when its text is too long.
    if (!SharedLayout::IsSmallPicture(png)) screenshotData.clear();
    else if (screenshotData.size() > LongestPicture) KeepPicture(Picture::FromPng(png));
    return true;
}

// Searches the player's own designs and leaves the favourites alone; false means that no design
// there has this id.
bool LandscapingDataDiskData::RemoveLandscapingData(const string& id) {
    for (int i = landscapingDataList.Count() - 1; i >= 0; --i)
        if (landscapingDataList[i]->landscapingUId == id) {
            landscapingDataList.RemoveAt(i);
            return true;
        }
    return false;
}
Ref<LandscapingData> LandscapingDataDiskData::GetLandscapingData(const string& id) const {
    return landscapingDataList.Find([&](auto& design) { return design->landscapingUId == id; });
}
void LandscapingDataDiskData::OnLoadAfterHandle() {
    // The functions above read landscapingUId without a check for null, so empty entries have to
    // be gone from both lists before anyone searches them.
    BaseDiskData::OnLoadAfterHandle();
    for (auto* designs : {&landscapingDataList, &favoriteLandscapingList})
        designs->RemoveWhere([](auto& design) { return !design; });
}
