#include "Tests/Budget.h"
#include <sys/wait.h>

/// The whole game with its services, as a story plays it: 0 when no step fails.
static double PlayTenMinutes() {
    const string build = std::filesystem::read_symlink("/proc/self/exe").parent_path().string();
    const string command = Format("'{0}/conductor' --game '{0}/game' --services '{0}/Services/services' --script "
                                  "Tests/Play/Steps/TenMinutes.play --size 480x270 >&2",
        build);
    return WEXITSTATUS(std::system(command.c_str()));
}
static const Budget tenMinutes{"ten minutes of play with a frame of more than 50 ms", {.figure = PlayTenMinutes, .most = 0}};
