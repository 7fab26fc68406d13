#!/usr/bin/env python3
"""Refuses an #include that points up the house, or at a room that its own room can't use.

The build writes a line for each room into rooms.txt: its folder, then the rooms that it may use.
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
for room in mayUse:
    for file in sorted(pathlib.Path(room).rglob("*")):
        if file.suffix not in (".h", ".cpp"):
            continue
        for number, line in enumerate(file.read_text().splitlines(), 1):
            include = re.match(r'\s*#\s*include\s*"([^"]+)"', line)
            target = include and roomOf(include[1])
            if target and target not in mayUse[room]:
                print(f"{file}:{number}: {room} may not use {target}")
                wrong += 1
sys.exit(1 if wrong else 0)
