#pragma once

struct MatchThreeRound;
struct Sprite;

/// The ground under a board: all its cells joined, with a cream rim. 40 wider than the cells, and 10 more below. It
/// takes some frames.
Task<Ref<Sprite>> GenerateSprite(Ref<MatchThreeRound> round);
