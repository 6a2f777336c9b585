set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_CXX_SCAN_FOR_MODULES OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)

# How the framework and the town are compiled: they change all day, and without optimizing they build in two thirds of the time.
# So is the network, whose libraries take longest. The rest of the engine is always -O2, so the daily build plays smoothly;
# ./bench measures what players get.
set(OPTIMIZE -O0 CACHE STRING "-O2 for players")

# Everything goes through here, so that the precompiled headers and the files that use them agree.
set(flags -pthread -fwrapv -g1 -gno-column-info -fno-omit-frame-pointer -ffile-compilation-dir=${CMAKE_SOURCE_DIR}
    -Wall -Wextra -Wno-unused-parameter -Wno-missing-field-initializers -Wno-missing-designated-field-initializers -Wno-invalid-offsetof)
# A newer system's libraries may bring new warnings. They stop CI, not somebody who wants to play.
option(STRICT "a warning is an error" OFF)
if(STRICT)
    list(APPEND flags -Werror)
endif()
if(SANITIZE)
    list(APPEND flags -fsanitize=address,undefined -fno-sanitize-recover=undefined)
    add_link_options(-fsanitize=address,undefined)
endif()
add_compile_options(${flags})
add_link_options(-fuse-ld=mold -Wl,--as-needed)

# Large pages for the compiler's own memory save a quarter of its time.
# ccache finds objects again from every build directory. It needs these settings to work with a precompiled header.
find_program(CCACHE ccache)
if(NOT CMAKE_CXX_COMPILER_LAUNCHER)
    set(CMAKE_CXX_COMPILER_LAUNCHER env GLIBC_TUNABLES=glibc.malloc.hugetlb=1:glibc.malloc.top_pad=67108864)
    if(CCACHE)
        list(APPEND CMAKE_CXX_COMPILER_LAUNCHER CCACHE_SLOPPINESS=pch_defines,time_macros CCACHE_PCH_EXTSUM=1 CCACHE_NOHASHDIR=1 CCACHE_DEPEND=1 ${CCACHE})
    endif()
endif()
