/*
 * Picks the services' folder: below XDG_DATA_HOME if that is an absolute path, else below HOME,
 * and throws without either.
 */
#include "Folder.h"
#include <cstdlib>

string Folder::Default() {
    auto* data = getenv("XDG_DATA_HOME");
    auto* home = getenv("HOME");
    const bool isData = data && *data == '/';    // as the game sees it
    if (!isData && (!home || !*home)) throw std::runtime_error("no home folder; say --data FOLDER");
    return (isData ? string(data) : string(home) + "/.local/share") + "/tumbrovale/services";
}
