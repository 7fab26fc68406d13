#!/usr/bin/env python3
"""Refuses an #include that points up the house, or at a room that its own room can't use; folders of a room that use
each other in a circle; a call of what only a room above defines; and a second class of a name.

The build writes a line for each room into rooms.txt: its folder, then the rooms that it may use. The rooms' libraries
lie beside it. Tests link without what's above their room: they'd crash at such a call.

Where one program holds two classes of a name, the linker takes their inline functions for the same, and objects of
one end as if they were the other.
"""
import graphlib
import pathlib
import re
import subprocess
import sys

# Declared low and defined high on purpose: see DESIGN.md.
CENTRAL = (
    "vorlix::VorlixSystem::",
    "typeinfo for vorlix::VorlixSystem",  # the sanitizers ask for it
    "vorlix::GameData::NowActivityType(",
)
# Their folders know each other.
ENTWINED = ("engine/base", "sport", "app/devices")

mayUse = {}
for line in open(sys.argv[1]):
    room, *below = line.split()
    mayUse[room] = {room, *below}


def roomOf(path):
    return next((room for room in mayUse if path.startswith(room + "/")), None)


wrong = 0
classes = {}
for room in mayUse:
    folders = {}  # and those that they use
    for file in sorted(pathlib.Path(room).rglob("*")):
        if file.suffix not in (".h", ".cpp"):
            continue
        isLocal = False
        for number, line in enumerate(file.read_text().splitlines(), 1):
            include = re.match(r'\s*#\s*include\s*"([^"]+)"', line)
            target = include and roomOf(include[1])
            if target and target not in mayUse[room]:
                print(f"{file}:{number}: {room} may not use {target}")
                wrong += 1
            if target == room and not re.search(r"_(test|bench)\.", file.name):
                used = pathlib.Path(include[1]).parent
                if used != file.parent:
                    folders.setdefault(file.parent, set()).add(used)
            if re.match(r"namespace \{|\}  // namespace$", line):
                isLocal = line.startswith("namespace")
            named = re.match(r"(?:class|struct) (\w+)(?: final)? (?::|\{)", line)
            if named and not isLocal:
                first = classes.setdefault(named[1], f"{file}:{number}")
                if first != f"{file}:{number}":
                    print(f"{file}:{number}: there is a {named[1]} in {first} already")
                    wrong += 1
    try:
        graphlib.TopologicalSorter(folders).prepare()
    except graphlib.CycleError as circle:
        if room not in ENTWINED:
            print("These folders use each other in a circle:", *circle.args[1])
            wrong += 1

libraries = {room: pathlib.Path(sys.argv[1]).with_name(f"lib{room.replace('/', '_')}.a") for room in mayUse}
listings = {
    room: subprocess.Popen(["nm", "--extern-only", "--portability", "--no-sort", library], stdout=subprocess.PIPE, text=True)
    for room, library in libraries.items()
    if library.exists()
}
definedIn = {}
needed = []  # room, source, symbol
for room, listing in listings.items():
    for line in listing.stdout:
        symbol, _, kind = line.partition(" ")
        if not kind:
            source = symbol.partition("[")[2].partition(".o]")[0]
        elif kind[0] == "U":
            needed.append((room, source, symbol))
        else:
            definedIn.setdefault(symbol, set()).add(room)
high = [one for one in needed if one[2] in definedIn and not definedIn[one[2]] & mayUse[one[0]]]
names = subprocess.run(["c++filt"], input="\n".join(one[2] for one in high), stdout=subprocess.PIPE, text=True).stdout
for (room, source, symbol), name in zip(high, names.splitlines()):
    if not name.startswith(CENTRAL):
        print(f"{room}, {source}: {name} is defined in {' and '.join(definedIn[symbol])}")
        wrong += 1
sys.exit(1 if wrong else 0)
