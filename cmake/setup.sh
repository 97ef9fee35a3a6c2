# Shared by ./play and ./test, which source it: brings this machine and a build up to date.
set -euo pipefail
trap 'exit 130' INT # otherwise a short command can swallow a Ctrl-C; a $(...) still does, so ./play starts without one
cd "${BASH_SOURCE[0]%/*}/.."

say() { echo "== $*"; }

# install_packages [tests]: installs the missing packages of cmake/packages.txt; with "tests", also those that only tests
# need. Doesn't prompt when none is missing.
install_packages() {
    command -v dpkg-query >/dev/null || { say "Not a Debian system: cmake/packages.txt lists what has to be there"; return; }
    local as_root=() names installed missing=() name
    read -rd '' names < <(sed 's/#.*//' cmake/packages.txt |
        awk -v tests="${1:-}" 'NF && (tests || $2 != "tests:") { print $1 }') || true
    # LLVM before 19 and Boost 1.74 are too old.
    read -rd '' installed < <(dpkg-query -W -f '${db:Status-Status} ${Package} ${Version}\n' \
        ${names//|/ } libboost1.74-dev 2>/dev/null |
        sed -nE '/ 1:1[0-8][^0-9]/d; / libboost-dev 1\.74/d; s/^installed ([^ ]*).*/\1/p') || true
    [ ! -d build/boost ] || installed+=$'\nlibboost1.81-dev'
    for name in $names; do
        grep -qxE "$name" <<<"$installed" || missing+=("$name")
    done
    [ ${#missing[@]} = 0 ] && return

    say "Installing from Debian: ${missing[*]%%|*}"
    if [ "$(id -u)" != 0 ]; then
        command -v sudo >/dev/null || { say "That needs root, and there is no sudo here"; exit 1; }
        as_root=(sudo)
    fi
    "${as_root[@]}" apt-get -qq update || true # fails for any broken source, needed or not
    for i in "${!missing[@]}"; do
        for name in ${missing[i]//|/ }; do
            [ -n "$(apt-cache show "$name" 2>/dev/null)" ] && break
        done
        missing[i]=$name
        if [ "$name" = libboost1.81-dev ] && grep -qx libboost1.74-dev <<<"$installed"; then
            unpack_boost
            unset "missing[i]"
        fi
    done
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get -qq -o DPkg::Lock::Timeout=300 \
        install --no-install-recommends --no-remove "${missing[@]}" >/dev/null || {
        say "This tells what is in the way, and asks: ${as_root[*]:+sudo }apt-get install --no-install-recommends ${missing[*]}"
        exit 1
    }
}

# For a machine with the Boost of Debian 12, which is too old: both can't be installed, and others may need the old one.
unpack_boost() {
    rm -rf build/boost.new
    mkdir -p build/boost.new
    (cd build/boost.new && apt-get -qq -o APT::Sandbox::User=root download libboost1.81-dev && dpkg -x ./*.deb . && rm ./*.deb)
    mv build/boost.new build/boost
}

# A compiler takes up to half a GB, and more of them than there is room for would stand still for ever.
limit_compilers() {
    local memory processors
    read -r _ memory _ < <(grep MemAvailable /proc/meminfo) || return 0
    read -r processors < <(nproc)
    local most=$((memory / 500000))
    [ "$most" -gt "$processors" ] || export CMAKE_BUILD_PARALLEL_LEVEL=${CMAKE_BUILD_PARALLEL_LEVEL:-$((most ? most : 1))}
}

# build PRESET [TARGET...]
build() {
    local preset=$1; shift
    local foreign=
    read -r foreign < <(find build "build/$preset" ! -uid "$EUID" ! -writable -printf '%H\n' -quit -o -path build -prune 2>/dev/null) || true
    if [ "$foreign" ] && [ -O . ] && [ -w . ]; then
        say "$PWD/$foreign holds files of root or somebody else: delete that folder, and start again"
        exit 1
    fi
    mkdir -p "build/$preset"
    [ -z "$foreign" ] && [ -w "build/$preset" ] || return 0 # somebody else has built it, and we only play

    if [ "$*" = programs ]; then install_packages; else install_packages tests; fi
    (
        flock 9 # two builds in one folder would spoil each other's files
        local home fresh=
        read -r home < <(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "build/$preset/CMakeCache.txt" 2>/dev/null) || true
        [ "$home" -ef . ] || fresh=--fresh # a copied checkout would go on building the sources of the old one
        if [ "$fresh" ] || [ CMakePresets.json -nt "build/$preset/build.ninja" ] ||
            [ /var/lib/dpkg/status -nt "build/$preset/build.ninja" ]; then
            # Afresh if that fails, since a new release of Debian may have taken the compiler away.
            cmake --preset "$preset" $fresh &>/dev/null || cmake --preset "$preset" --fresh >/dev/null
            touch "build/$preset/build.ninja"
        fi
        say "Building ($preset)"
        limit_compilers
        cmake --build "build/$preset" --target "${@:-all}"
    ) 9>"build/$preset/lock"
}

# run_tests PRESET [PATTERN...]: all tests, or those whose name matches one of the patterns
run_tests() {
    local preset=$1; shift
    set -- "${@%% #*}" # behind it, ctest names the parameter's value, with parentheses
    local patterns; patterns=$(IFS='|' && echo "${*:-.}")
    # Two jobs for each processor, or one with a sanitizer, since clients that are too slow miss their deadlines.
    # tests/CMakeLists.txt says how many jobs a test takes.
    local jobs; jobs=$(nproc)
    [[ $preset = *san ]] || jobs=$((jobs * 2))
    ctest --test-dir "build/$preset" --output-on-failure --no-tests=error -j "$jobs" -R "$patterns"
}
