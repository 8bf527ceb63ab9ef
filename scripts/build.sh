#!/usr/bin/env bash
# Builds one preset of CMakePresets.json, installing what that needs: scripts/build.sh release [--target NAME]
# JOBS limits how many compilers run at once.
set -euo pipefail
cd "$(dirname "$0")/.."
preset=$1
shift

scripts/install.sh build match
cmake --preset "$preset" > /dev/null
exec cmake --build "build/$preset" ${JOBS:+-j "$JOBS"} "$@"
