#!/usr/bin/env bash
# relative.sh PROJECT/ COMPILER...: names files from the build folder, build/PRESET. The cache does so by itself, but not for the
# precompiled headers of clang, and then nothing that was compiled for one checkout serves another.
project=$1
shift
exec "${@/#"$project"/../../}"
