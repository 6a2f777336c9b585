#pragma once
#include <csignal>
#include <sys/resource.h>

/// Until it ends no file gets longer than a few bytes, as on a full disk.
struct SmallDisk {
    SmallDisk() {
        std::signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &usual);
        const rlimit small{5, usual.rlim_max};
        setrlimit(RLIMIT_FSIZE, &small);
    }
    ~SmallDisk() { setrlimit(RLIMIT_FSIZE, &usual); }
    SmallDisk(const SmallDisk&) = delete;
    rlimit usual{};
};
