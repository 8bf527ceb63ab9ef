#!/usr/bin/env bash
# Installs what is missing of the named groups in packages.txt: scripts/install.sh build match
# Asks no package source when nothing is missing.
set -euo pipefail
cd "$(dirname "$0")/.."

if ! command -v apt-get > /dev/null; then
    echo "Cannot install packages: there is no apt-get here. Debian 12 is what this is made for." >&2
    exit 1
fi
wanted=$(for group in "$@"; do
    awk -v group="[$group]" '/^\[/ {inside = $1 == group; next} inside && NF {print $1}' packages.txt
done)
installed=$(dpkg-query -W -f '${db:Status-Status} ${Package}\n' $wanted 2> /dev/null || true)
missing=()
for package in $wanted; do
    grep -qxF "installed $package" <<< "$installed" || missing+=("$package")
done
[ ${#missing[@]} = 0 ] && exit 0

asRoot=()
if [ "$(id -u)" != 0 ]; then
    if ! command -v sudo > /dev/null; then
        echo "These packages are missing, and there is no sudo to install them: ${missing[*]}" >&2
        exit 1
    fi
    asRoot=(sudo)
fi
echo "Installing ${missing[*]}" >&2

# The lock, because two checkouts may miss the same package at the same time. Old package lists are no reason to stop.
if ! ${asRoot[@]+"${asRoot[@]}"} flock /var/lib/apt/lists bash -c '
    export DEBIAN_FRONTEND=noninteractive
    apt-get update -qq
    apt-get install -qq -y --no-install-recommends -o DPkg::Lock::Timeout=600 -o Dpkg::Use-Pty=0 "$@" > /dev/null
' install "${missing[@]}"; then
    echo "Could not install ${missing[*]}: apt-get says why above. Is this machine online?" >&2
    exit 1
fi
