#!/usr/bin/env python3
"""Refuses an #include that points up the house, or at a room that its own room can't use; and a second class of a name.

The build writes a line for each room into rooms.txt: its folder, then the rooms that it may use.

Where one program holds two classes of a name, the linker takes their inline functions for the same, and objects of
one end as if they were the other.
"""
import pathlib
import re
import sys

mayUse = {}
for line in open(sys.argv[1]):
    room, *below = line.split()
    mayUse[room] = {room, *below}


def roomOf(path):
    return next((room for room in mayUse if path.startswith(room + "/")), None)


wrong = 0
classes = {}
for room in mayUse:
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
            if re.match(r"namespace \{|\}  // namespace$", line):
                isLocal = line.startswith("namespace")
            named = re.match(r"(?:class|struct) (\w+)(?: final)? (?::|\{)", line)
            if named and not isLocal:
                first = classes.setdefault(named[1], f"{file}:{number}")
                if first != f"{file}:{number}":
                    print(f"{file}:{number}: there is a {named[1]} in {first} already")
                    wrong += 1
sys.exit(1 if wrong else 0)
