#!/usr/bin/env bash
# Does what README.md says, with its own text: installs the library from a build folder, then builds and runs
# the first program with the installed one.
set -euo pipefail
root=$(cd "$(dirname "$0")/.." && pwd)
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT

block() { sed -n "/^\`\`\`$1\$/,/^\`\`\`\$/p" "$root/README.md" | sed '1d;$d'; }
block cpp >"$work/circle.cpp"
block cmake >"$work/CMakeLists.txt"
diff "$root/examples/circle.cpp" "$work/circle.cpp"

cmake --install "$1" --prefix "$work/qel"
cmake -S "$work" -B "$work/build" -DCMAKE_PREFIX_PATH="$work/qel"
cmake --build "$work/build"
"$work/build/circle"
