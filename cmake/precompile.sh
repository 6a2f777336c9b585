#!/bin/bash
# precompile.sh HEADER OUTPUT COMPILER FLAGS..: several builds may ask at once. One works, the others wait and find it done.
set -euo pipefail
header=$1 output=$2
shift 2
mkdir -p "$(dirname "$output")"
exec 9>"$output.lock"
flock 9

is_fresh() {    # every file that went into it is still there and came before it: packages bring files with old times
    [[ -s $output && -s $output.d ]] || return 1
    local files changed
    mapfile -t files < <(sed 's/^[^:]*: *//; s/\\$//' "$output.d" | xargs printf '%s\n')
    changed=$(find -L "${files[@]}" -newercm "$output.d" -print -quit 2>&1) && [[ -z $changed ]]
}
is_fresh && exit

new=$output.$$
trap 'rm -f "$new" "$new".*' EXIT
touch "$new.begin"
"$@" -x c++-header "$header" -o "$new" -Xclang -fno-pch-timestamp -fpch-instantiate-templates -MD -MQ "$output" -MF "$new.d"
if ! cmp -s "$new" "$output"; then      # the same bytes keep their time: nothing that uses them is built again
    sha256sum <"$new" >"$new.sum"
    rm -f "$output.sum"
    mv "$new" "$output"
    mv "$new.sum" "$output.sum"
fi
touch -r "$new.begin" "$new.d"
mv "$new.d" "$output.d"
