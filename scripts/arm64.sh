#!/usr/bin/env bash
# Lays out Debian's 64-bit Arm build of the [match] packages in build/arm64-debian, for cmake/arm64.cmake.
# A folder of its own, so that it needs no rights and changes no package of this machine.
set -euo pipefail
cd "$(dirname "$0")/.."
packages=$(awk '/^\[/ {inside = $1 == "[match]"; next} inside && NF {print $1}' packages.txt)
root=$PWD/build/arm64-debian
[ "$(cat "$root/packages" 2> /dev/null)" = "$packages" ] && exit 0

rm -rf "$root"
mkdir -p "$root"/apt/{lists,archives}/partial
touch "$root/apt/status"
export APT_CONFIG=$root/apt/apt.conf
cat > "$APT_CONFIG" <<END
APT::Architecture "arm64";
APT::Architectures { "arm64"; };
APT::Sandbox::User "";
Dir::State "$root/apt";
Dir::State::status "$root/apt/status";
Dir::Cache "$root/apt";
END
apt-get update -qq
apt-get install -qq -y --no-install-recommends --download-only $packages > /dev/null
# The compiler brings the headers of its own C library. Those of another version, which a security update makes, don't
# go with them.
rm "$root"/apt/archives/{libc6-dev,linux-libc-dev}_*.deb
for archive in "$root"/apt/archives/*.deb; do dpkg-deb --extract "$archive" "$root"; done
rm -r "$root/apt"
echo "$packages" > "$root/packages"
