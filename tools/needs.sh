# Sourced by ./play and ./test: makes sure of what .NET packages can't bring along.
# On Debian and its kin it installs what is missing when it may; else it names the packages.

export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1 DOTNET_SKIP_WORKLOAD_INTEGRITY_CHECK=1 DOTNET_SYSTEM_GLOBALIZATION_INVARIANT=1

# It keeps packages and notes in the user's folder, and does nothing without one.
[ -w "${HOME-}" ] || export DOTNET_CLI_HOME=$PWD/desktop/bin/home

needs() {
    local why
    if ! why=$(dotnet --version 2>&1); then         # global.json tells it which one
        ! command -v dotnet >/dev/null || echo "$why" >&2
        echo "please install the .NET 10 SDK: the package dotnet-sdk-10.0, or from https://dot.net" >&2
        return 1
    fi
    command -v dpkg-query >/dev/null || return 0

    local missing=() package
    for package in libgl1 libgl1-mesa-dri libegl1 libegl-mesa0 libxrandr2; do
        dpkg-query -W -f '${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || missing+=("$package")
    done
    [ -n "$(find /usr/share/fonts /usr/local/share/fonts ~/.local/share/fonts ~/.fonts \
        \( -iname '*cjk*' -o -iname 'wqy*' -o -iname '*sourcehan*' -o -iname '*droidsansfallback*' \) -print -quit 2>/dev/null)" ] \
        || missing+=(fonts-noto-cjk)
    [ ${#missing[@]} -gt 0 ] || return 0

    local root=()
    [ "$(id -u)" = 0 ] || root=(sudo -n)
    if "${root[@]}" true 2>/dev/null; then
        echo "installing ${missing[*]}" >&2
        export DEBIAN_FRONTEND=noninteractive
        { "${root[@]}" apt-get -qq update && "${root[@]}" apt-get -qq install -y --no-install-recommends "${missing[@]}"; } >&2 && return 0
    fi
    # It may do without, with another driver or font in an unusual place.
    echo "please install what is missing: sudo apt install ${missing[*]}" >&2
}
