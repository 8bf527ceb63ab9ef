#!/usr/bin/env bash
# Builds everything and runs all tests, or those that the arguments for ctest choose: ./test.sh -R math
set -euo pipefail
cd "$(dirname "$0")"
scripts/build.sh release
exec ctest --test-dir build/release --output-on-failure --timeout 300 -j "${JOBS:-$(nproc)}" "$@"
