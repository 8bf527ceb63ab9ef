#!/usr/bin/env bash
set -euo pipefail
cd "$(dirname "$0")"
cmake --preset release > /dev/null
cmake --build build/release --target football_program
exec build/release/football "$@"
