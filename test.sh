#!/usr/bin/env bash
set -euo pipefail
cd "$(dirname "$0")"
cmake --preset release > /dev/null
cmake --build build/release ${JOBS:+-j "$JOBS"}
exec ctest --test-dir build/release --output-on-failure -j "${JOBS:-$(nproc)}" "$@"
