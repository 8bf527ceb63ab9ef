#!/usr/bin/env bash
# Builds the game and starts it: ./play.sh --help
set -euo pipefail
cd "$(dirname "$0")"
scripts/build.sh release --target football_program >&2
[ $# -gt 0 ] || set -- --boot Login                    # the lobby first, as players see it
exec build/release/football "$@"
