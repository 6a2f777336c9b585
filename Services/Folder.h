#pragma once
#include "Basics.h"

/// Where the services keep their files, and find each other.
struct Folder {
    static string Default();
    static string AddressFile(const string& folder) { return folder + "/address"; }    // of those that run there now
};
