#!/bin/sh
# Finds lines that break a rule which no compiler checks. Prints nothing when all is well.
cd "$(dirname "$0")/../src" || exit 1

# g++ 12 destroys such temporaries twice. Give them a name on the line before.
grep -rnE 'co_(await|yield)[^;]*\{' . && exit 1

# The engine knows nothing of the game.
grep -rn '#include "' engine | grep -v '"engine/' && exit 1

# Includes name folders to the left of their own, so that no two need each other.
layers='engine/files engine/math engine/input engine/platform engine/scene engine/content engine/physics
  engine/navigation engine/animation engine/audio engine/ui engine/render core localisation level weapons soldiers vehicles
  places ai battle modes ui player maps mods game menus services ads campaign scripting editor'
# Sources may name these as well. Each closes a circle: take one away where you can, add none. Who fights (core to
# modes) knows nobody who watches, and the game (up to "game") nobody who works around it: they listen to events
# (docs/architecture.md, "Who watches a battle").
circles='core>battle level>battle weapons>soldiers weapons>vehicles weapons>ai weapons>battle soldiers>vehicles
  soldiers>places soldiers>ai soldiers>battle soldiers>modes vehicles>places vehicles>ai vehicles>battle places>ai
  places>battle places>modes ai>battle ai>modes ui>player ui>maps ui>game player>game maps>game mods>game'
grep -rn '^#include "' --exclude=Game.cpp -- */ | awk -F '[:"]' -v layers="$(echo $layers)" -v circles="$(echo $circles)" '
  function Folder(path) { split(path, part, "/"); return part[1] == "engine" ? part[1] "/" part[2] : part[1] }
  BEGIN { for (i = split(layers, name, " "); i; --i) place[name[i]] = i
          for (i = split(circles, name, " "); i; --i) known[name[i]] }
  $1 ~ /^engine.*cpp$/ { next }
  { from = Folder($1); to = Folder($4) }
  !place[from] { print $1 ": its folder is not among the layers in tests/rules.sh"; next }
  place[to] > place[from] && !($1 ~ /cpp$/ && (from ">" to) in known) { print $0 ": " from " may not need " to }' | grep . && exit 1

# A side of a bot's mind is known to nobody but his controller.
grep -rn '"ai/mind/' . | grep -vE '^./ai/(mind/|bots/AiActorController.cpp)' && exit 1

# Nor a side of a weapon or a soldier to anybody but themselves.
grep -rn '"weapons/parts/' . | grep -v '^./weapons/' && exit 1
grep -rn '"soldiers/sides/' . | grep -v '^./soldiers/' && exit 1

cd .. || exit 1

# The linker would silently mix up two classes of one name, unless they stand in anonymous namespaces.
find src tests tools bench -name '*.h' -o -name '*.cpp' | sort | xargs awk '
  FNR == 1 || /^} \/\/ namespace$/ { isHidden = 0 }
  /^namespace$/ { isHidden = 1 }
  !isHidden && /^(class|struct) [A-Za-z]+( final)?( :.*)?$/ {
    if (known[$2]) print FILENAME ":" FNR ": " $2 " is also the name of a class in " known[$2]
    known[$2] = FILENAME
  }' | grep . && exit 1

# Everybody's code is laid out by the same tool; other versions of it have another taste.
case $(clang-format --version) in *"version 14."*) ;; *) echo "The layout isn't checked: it takes clang-format 14."; exit 0 ;; esac
find src tests tools bench -name '*.cpp' -o -name '*.h' | xargs clang-format --dry-run -Werror 2>&1 | head -n 20 | grep . &&
  echo "tools/format lays out whatever you have changed." && exit 1
exit 0
