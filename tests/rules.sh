#!/bin/sh
# Finds lines that break a rule which no compiler checks. Prints nothing when all is well.
cd "$(dirname "$0")/../src" || exit 1

# g++ 12 destroys such temporaries twice. Give them a name on the line before.
grep -rnE 'co_(await|yield)[^;]*\{' . && exit 1

# The engine knows nothing of the game.
grep -rn '#include "' engine | grep -v '"engine/' && exit 1

# A header includes only folders to the left of its own, so that no two need each other. Sources may include all.
layers='engine/files engine/math engine/input engine/platform engine/scene engine/content engine/physics
  engine/navigation engine/animation engine/audio engine/ui engine/render core localisation level weapons soldiers vehicles
  places ai battle modes ui player maps mods game services ads campaign scripting editor'
grep -rn '^#include "' --include='*.h' -- * | awk -F '[:"]' -v layers="$(echo $layers)" '
  function Folder(path) { split(path, part, "/"); return part[1] == "engine" ? part[1] "/" part[2] : part[1] }
  BEGIN { for (i = split(layers, name, " "); i; --i) place[name[i]] = i }
  !place[Folder($1)] { print $1 ": its folder is not among the layers in tests/rules.sh"; next }
  place[Folder($4)] > place[Folder($1)] { print $0 ": " Folder($1) " may not need " Folder($4) }' | grep . && exit 1

# Who fights doesn't know who watches, and nobody knows who works around the game: they listen (docs/architecture.md,
# "Who watches a battle"). Sources include only their own group of folders and those above it. Game.cpp registers all.
groups='engine
  core localisation level weapons soldiers vehicles places ai battle modes
  ui player maps mods game
  services ads campaign scripting editor'
grep -rn '^#include "' --exclude=Game.cpp -- */ | awk -F '"' -v groups="$groups" '
  BEGIN { for (i = split(groups, line, "\n"); i; --i) for (k = split(line[i], name, " "); k; --k) group[name[k]] = i }
  { split($1, from, "/"); split($2, to, "/") }
  group[to[1]] > group[from[1]] { print $0 ": " from[1] " may not know " to[1] }' | grep . && exit 1

# A side of a bot's mind is known to nobody but his controller.
grep -rn '"ai/mind/' . | grep -vE '^./ai/(mind/|bots/AiActorController.cpp)' && exit 1

# Nor a side of a weapon to anybody but the weapon.
grep -rn '"weapons/parts/' . | grep -v '^./weapons/' && exit 1

# The linker would silently mix up two classes of one name.
grep -rhoE '^(class|struct) [A-Za-z]+( final)?( :.*)?$' engine --include='*.h' | sed -E 's/^(class|struct) ([A-Za-z]+).*/\2/' |
  sort | uniq -d | sed 's/$/: two classes of the engine have this name/' | grep . && exit 1

# Everybody's code is laid out by the same tool.
cd .. || exit 1
find src tests tools bench -name '*.cpp' -o -name '*.h' | xargs clang-format --dry-run -Werror 2>&1 | head -n 20 | grep . && exit 1
exit 0
