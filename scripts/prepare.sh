# Shared by ./play, ./test and ./bench: help, packages, building. They source it.
set -euo pipefail
root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd -P)
build=${BUILT_IN:-$root/build/daily}         # a command that calls another one has built already, and says where
options=()

packages=(
    clang-19 cmake ninja-build mold pkg-config python3
    libsdl2-dev libx11-dev libwayland-dev libsdl2-image-dev libgles-dev libegl-dev libgl1-mesa-dri libglm-dev libfreetype-dev libharfbuzz-dev zlib1g-dev fonts-noto-cjk fonts-dejavu-core
    libsimdjson-dev libpugixml-dev libsqlite3-dev libssl-dev libsecret-1-dev
    librecast-dev libbox2d-dev libopenal-dev libstb-dev libimgui-dev
)
extras=(libdecor-0-plugin-1-cairo)           # title bars on GNOME's Wayland. They come with what is missing, and stop nobody who lacks them
tools=(ccache libgtest-dev libgmock-dev libbenchmark-dev nlohmann-json3-dev)      # who only plays needs none of them
boost='1\.(8[1-9]|9[0-9])'                   # each Debian has a version of its own
clang=$(command -v clang++-{19..39} | head -1 || true) clang=${clang##*-}      # 19, or the next one where a Debian has it no more

# The comment at the top of a command is its help.
show_help() { sed -n '2,/^[^#]/s/^# \{0,1\}//p' "$0"; }

install_missing() {
    command -v dpkg-query >/dev/null || { echo "This is no Debian. Needed are: ${packages[*]}, boost 1.81 or newer"; return; }
    local installed missing=() package version as_root=() install
    packages=("${packages[@]/-19/-${clang:=19}}")
    installed=$(dpkg-query -W -f '${Package} ${db:Status-Status}\n' "${packages[@]}" 'libboost-json1*-dev' 2>/dev/null || true)
    for package in "${packages[@]}"; do
        grep -qx "$package installed" <<<"$installed" || missing+=("$package")
    done
    grep -qxE "libboost-json$boost-dev installed" <<<"$installed" || missing+=(boost)
    (( ${#missing[@]} )) || return 0

    echo "Installing what is missing: ${missing[*]}"
    (( EUID == 0 )) || as_root=("$(command -v sudo || echo false)")
    "${as_root[@]}" apt-get update -qq || true           # without a network the last lists will do
    if [[ " ${missing[*]} " == *" clang-19 "* ]]; then
        clang=$(apt-cache pkgnames clang- | sed -nE 's/^clang-(19|[23][0-9])$/\1/p' | sort -V | head -1)
        missing=("${missing[@]/-19/-${clang:=19}}")
    fi
    if [[ ${missing[-1]} == boost ]]; then
        version=$(apt-cache pkgnames libboost-json | sed -nE "s/^libboost-json($boost)-dev$/\1/p" | sort -V | head -1)
        missing[-1]=libboost${version:=1.81}-dev
        missing+=("libboost-json$version-dev")
    fi
    install=("${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -qq -y --no-install-recommends)
    "${install[@]}" "${missing[@]}" >/dev/null ||
        { echo "This needs a network and root. By hand: apt-get update && apt-get install ${missing[*]}"; exit 1; }
    "${install[@]}" "${extras[@]}" &>/dev/null || true
}

# A build knows its place by heart: in a copied or moved folder it would build the old one.
make_room() {
    local home free needed=700 place                     # MB
    home=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$build/CMakeCache.txt" 2>/dev/null || true)
    if [[ -n $home && $home != "$root" ]]; then
        ! rm -rf "$root/build" 2>/dev/null || echo "This was built in $home. Here all is built anew."
    fi
    mkdir -p "$build" 2>/dev/null || true
    for place in "$build" "$build"/{build.ninja,.ninja_log}; do
        [[ -w $place || ( ! -e $place && -w $build ) ]] || {
            echo "You may not write to $place. If somebody else has built here: sudo rm -r $root/build. Or copy all to a folder of your own."
            exit 1
        }
    done
    (( $# )) || needed=1200
    free=$(df --output=avail -BM "$build" | tail -1 | tr -dc 0-9)
    [[ -e $build/game ]] || (( free >= needed )) || { echo "A build takes $needed MB, but there are only $free left for $build."; exit 1; }
}

# build [TARGET..]: everything without a target
build() {
    [[ -z ${BUILT_IN:-} ]] || return 0
    (( $# )) || packages+=("${tools[@]}")
    install_missing
    make_room "$@"
    options+=("-DSTRICT=${CI:-OFF}")
    # An update of the system may have taken away the compiler that this was built with.
    local compiler quiet=()
    compiler=$(sed -n 's/^CMAKE_CXX_COMPILER:[A-Z]*=//p' "$build/CMakeCache.txt" 2>/dev/null || true)
    [[ -z $compiler ]] || command -v "$compiler" >/dev/null || rm -rf "$build"/{CMakeCache.txt,CMakeFiles,build.ninja}
    # The options may have changed since, and who has only played had no tests to build.
    if [[ $(cat "$build/options" 2>/dev/null) != "${options[*]}" ]] || ! grep -qs "^build ${1:-services_tests}:" "$build/build.ninja"; then
        cmake -S "$root" -B "$build" -G Ninja "${options[@]}" >/dev/null
        echo "${options[*]}" >"$build/options"
    fi
    [[ -t 1 ]] || quiet=(--quiet)
    ninja -C "$build" "${quiet[@]}" "$@"
}
