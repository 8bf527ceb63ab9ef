#!/usr/bin/env bash
# Builds the game and starts it: ./play.sh --help
set -euo pipefail
cd "$(dirname "$0")"
scripts/build.sh release --target football_program >&2
exec build/release/football "$@"
