# Shared by ./play, ./test and ./bench: help, packages, building. They source it.
set -euo pipefail
root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)
build=${BUILT_IN:-$root/build/daily}         # a command that calls another one has built already, and says where
options=()

packages=(
    clang-19 cmake ninja-build mold ccache pkg-config python3
    libsdl2-dev libsdl2-image-dev libgles-dev libegl-dev libgl1-mesa-dri libglm-dev libfreetype-dev libharfbuzz-dev zlib1g-dev fonts-noto-cjk fonts-dejavu-core
    libsimdjson-dev libpugixml-dev libboost1.81-dev libboost-json1.81-dev libsqlite3-dev libssl-dev libsecret-1-dev
    librecast-dev libbox2d-dev libopenal-dev libstb-dev libimgui-dev
    libgtest-dev libgmock-dev libbenchmark-dev nlohmann-json3-dev
)

# The comment at the top of a command is its help.
show_help() { sed -n '2,/^[^#]/s/^# \{0,1\}//p' "$0"; }

install_missing() {
    command -v dpkg-query >/dev/null || { echo "This is no Debian. Needed are: ${packages[*]}"; return; }
    local installed missing=() package as_root=()
    installed=$(dpkg-query -W -f '${Package} ${db:Status-Status}\n' "${packages[@]}" 2>/dev/null || true)
    for package in "${packages[@]}"; do
        grep -qx "$package installed" <<<"$installed" || missing+=("$package")
    done
    (( ${#missing[@]} )) || return 0

    echo "Installing what is missing: ${missing[*]}"
    if (( EUID )); then
        command -v sudo >/dev/null || { echo "Please run this as root first: apt-get update && apt-get install ${missing[*]}"; exit 1; }
        as_root=(sudo)
    fi
    "${as_root[@]}" apt-get update -qq
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -qq -y --no-install-recommends "${missing[@]}" >/dev/null
}

# build [TARGET..]: everything without a target
build() {
    [[ -z ${BUILT_IN:-} ]] || return 0
    install_missing
    if [[ ! -f $build/build.ninja || $(cat "$build/options" 2>/dev/null) != "${options[*]}" ]]; then      # they may have changed since
        cmake -S "$root" -B "$build" -G Ninja "${options[@]}" >/dev/null
        echo "${options[*]}" >"$build/options"
    fi
    local quiet=()
    [[ -t 1 ]] || quiet=(--quiet)
    ninja -C "$build" "${quiet[@]}" "$@"
}
