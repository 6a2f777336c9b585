#include "Folder.h"
#include <cstdlib>

string Folder::Default() {
    auto* data = getenv("XDG_DATA_HOME");
    auto* home = getenv("HOME");
    if ((!data || !*data) && (!home || !*home)) throw std::runtime_error("no home folder; say --data FOLDER");
    return (data && *data ? string(data) : string(home) + "/.local/share") + "/tumbrovale/services";
}
