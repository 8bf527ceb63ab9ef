#!/usr/bin/env bash
# Plays a match without each file of its data in turn, beginning with the walk-on, and tells how it went: "plays", "refused",
# "STUCK" or "CRASH". Tables lose their rows, other files are taken away. For whoever changes rules: what a match cannot do
# without belongs into src/match/requirements.cpp or neededTables().
#     scripts/missing_data.sh [PATTERN]        e.g. match/formation; builds nothing
set -uo pipefail
cd "$(dirname "$0")/../build/release"
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT
cp -r package "$work/whole"
echo '{"like": "derby", "skipOpenShow": false}' > "$work/whole/assets/matches/walk_on.json"
printf '\x40\0\0\0\0' > "$work/none"                  # a packed table without rows

try() {   # file
    local package=$work/$BASHPID verdict=plays
    cp -al "$work/whole" "$package"
    rm "$package/assets/$1"
    case $1 in config/*) cp "$work/none" "$package/assets/$1" ;; esac
    timeout 300 ./football --package "$package" --play walk_on --frames 3500 > "$package.log" 2>&1
    case $? in
        0) ;;
        1) verdict="refused  $(grep -m1 -A1 'football: ' "$package.log" | tail -1 | cut -c1-150)"
           grep -q STUCK "$package.log" && verdict="STUCK    $(grep -m1 -o 'STUCK.*' "$package.log")" ;;
        *) verdict=CRASH ;;
    esac
    printf '%-60s %s\n' "$1" "$verdict"
    rm -rf "$package" "$package.log"
}
export -f try
export work
(cd "$work/whole/assets" && find config/match ai_configs otherdata goalconfig.json LocalSettings matchwalls -type f) |
    grep -i "${1:-.}" | sort | xargs -P "${JOBS:-2}" -I{} bash -c 'try {}'
