#include "Tests/Budget.h"
#include "Tests/MatchPlayers.h"
#include "minigames/match/MatchThreeStartGameDataPrefab.h"

namespace {

/// A poor player's walk home, with all its steps. Ten thousand of them measure a new board within seconds.
void Walk(benchmark::State& state) {
    const auto board =
        LoadTemplate("MiniGame/MatchThree/Board_24")->GetComponent<MatchThreeStartGameDataPrefab>()->GetStartGridDatas();
    unsigned long long seed = 0;
    for (auto _ : state) {
        auto round = New<MatchThreeRound>();
        round->Start(board, {129, 129, 129, 129}, 28, 54300, ++seed);
        MatchPlayer player{.dice = {seed}};
        while (!round->GameEnd()) player.Play(*round);
    }
}
const Budget walk{"a whole walk on the largest board, without pictures", {.work = Walk, .seconds = 0.001}};

}    // namespace
