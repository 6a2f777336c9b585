# What Debian brings. `libraries` carries all that engine and game use; Services/ asks for its own.
find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)
find_package(GTest QUIET)             # who only plays has neither this nor benchmark
function(find_by_pkg_config)
    foreach(name ${ARGN})
        pkg_check_modules(${name} REQUIRED IMPORTED_TARGET GLOBAL ${name})
    endforeach()
endfunction()

set(names sdl2 x11 wayland-client SDL2_image glesv2 egl freetype2 harfbuzz simdjson pugixml openal box2d imgui libsecret-1 openssl zlib)
find_by_pkg_config(${names})
pkg_check_modules(benchmark QUIET IMPORTED_TARGET GLOBAL benchmark)
list(TRANSFORM names PREPEND PkgConfig::)

add_library(libraries INTERFACE)
target_link_libraries(libraries INTERFACE ${names} Recast Detour DetourCrowd DetourTileCache stb Threads::Threads ${CMAKE_DL_LIBS})
target_include_directories(libraries SYSTEM INTERFACE /usr/include/recastnavigation /usr/include/stb)
