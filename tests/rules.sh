#!/bin/sh
# Finds lines that break a rule which no compiler checks. Prints nothing when all is well.
cd "$(dirname "$0")/../src" || exit 1

# g++ 12 destroys such temporaries twice. Give them a name on the line before.
grep -rnE 'co_(await|yield)[^;]*\{' . && exit 1

# The engine knows nothing of the game.
grep -rn '#include "' engine | grep -v '"engine/' && exit 1

# The linker would silently mix up two classes of one name.
grep -rhoE '^(class|struct) [A-Za-z]+( final)?( :.*)?$' engine --include='*.h' | sed -E 's/^(class|struct) ([A-Za-z]+).*/\2/' |
  sort | uniq -d | sed 's/$/: two classes of the engine have this name/' | grep . && exit 1

# Everybody's code is laid out by the same tool.
cd .. || exit 1
find src tests tools bench -name '*.cpp' -o -name '*.h' | xargs clang-format --dry-run -Werror 2>&1 | head -n 20 | grep . && exit 1
exit 0
