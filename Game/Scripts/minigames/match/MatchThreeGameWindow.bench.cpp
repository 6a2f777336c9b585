#include "Tests/FullTown.h"
#include "Tests/MatchGround.h"
#include "core/Log.h"

namespace {

/// Milliseconds of the longest frame while a whole board goes up, falls anew and goes on by itself, without the driver's drawing.
double LongestFrameOfACascade() {
    LongestFrame frame;
    for (int game = 0; game < 4; game++) {
        Core::BeginFreshGame();
        LogSink::isVerbose = false;
        MatchGround ground("24", CalmBoardWith({{{4, 4}, 'L'}, {{4, 5}, 'L'}}), 20, 1000000);
        for (int i = 0; i < 30; i++) PlayFrame();    // pictures are painted, letters too
        ground.Do({{4, 4}, {4, 5}});
        while (ground.Control()->IsRuning()) frame.Measure(PlayFrame);
        frame.EndRound();
    }
    Core::BeginFreshGame();
    return frame.calmest;
}
const Budget cascade{"ms of the longest frame of a cascade", {.figure = LongestFrameOfACascade, .most = 4}};

}    // namespace
