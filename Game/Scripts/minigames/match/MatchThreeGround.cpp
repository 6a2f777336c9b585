/*
 * Draws the ground of a board as an SVG made from the cells that have a piece, paints it in the
 * background and returns it as a sprite. The board is read before the wait, so later moves do not
 * change the picture.
 */
#include "minigames/match/MatchThreeGround.h"
#include "graphics/Sprite.h"
#include "minigames/match/MatchThreeRound.h"

Task<Ref<Sprite>> GenerateSprite(Ref<MatchThreeRound> round) {
    constexpr int Cell = 115, Rim = 40, Edge = 10, Corner = 15, Width = 9 * Cell + 2 * Rim;
    string cells, tiles[2];
    for (auto& piece : round->GetDataToList()) {
        if (!piece.id) continue;
        const auto [row, column] = piece.index;
        cells += Format("M{0} {1}h{2}v{2}h-{2}z", Rim + column * Cell, Rim + row * Cell, Cell);
        tiles[(row + column) % 2] +=
            Format("M{0} {1}h{2}v{2}h-{2}z", Rim + column * Cell + Corner, Rim + row * Cell + Corner, Cell - 2 * Corner);
    }
    string layers;
    // A stroke lies half inside its path, so twice the width reaches 40 outwards. The lowest layer
    // is moved down by 10 and shows as an edge.
    for (auto [color, outwards, down] : {std::tuple("#A87A70", Rim, Edge), {"#FFFAF0", Rim, 0}, {"#E3D2B6", 14, 0}})
        layers += Format("<path fill=\"{0}\" stroke=\"{0}\" stroke-width=\"{1}\" stroke-linejoin=\"round\" "
                         "transform=\"translate(0 {2})\" d=\"{3}\"/>",
            color, 2 * outwards, down, cells);
    for (int i : {0, 1})    // each a little sunk in
        for (auto [color, down] : {std::pair("#E6C3A3", 0), {i ? "#FFF4DE" : "#FBE7C8", 3}})
            layers += Format("<path fill=\"{0}\" stroke=\"{0}\" stroke-width=\"{1}\" stroke-linejoin=\"round\" d=\"{2}\" "
                             "transform=\"translate(0 {3})\"/>",
                color, 2 * Corner - 3 - down, tiles[i], down / 2.0f);
    const auto drawing =
        Drawing::FromSvg(Format("<svg viewBox=\"0 0 {0} {1}\">{2}</svg>", Width, Width + Edge, layers), "the ground of a board");
    auto picture = co_await InBackground<Picture>({nullptr, [drawing] {
        auto painted = drawing.Paint(Width, Width + Edge);
        painted.Unmultiply();
        return painted;
    }});
    co_return Sprite::Create(New<Texture>(std::move(picture), "MatchThreeGround"));
}
