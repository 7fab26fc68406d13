#!/usr/bin/env python3
"""Shows what benchmarks measured, each figure beside its aim. Ends with 1 when one was missed.

It reads Google Benchmark's CSV. The aim stands in the label: "aim: under 3 ms".
"""
import csv
import re
import sys

UNITS = {"ns": 1e-9, "us": 1e-6, "ms": 1e-3, "s": 1}


def shown(seconds):
    unit = next((u for u in UNITS if seconds < 999.5 * UNITS[u]), "s")
    return f"{seconds / UNITS[unit]:.3g} {unit}"


missed = 0
print(f"{'FIGURE':<40}{'MEASURED':>10}   AIM")
for row in csv.DictReader(sys.stdin):
    name, _, kind = row["name"].partition("/")
    label = row["label"] or ""
    # Work of other threads, like a software renderer's, shows in the real time only.
    time = float(row["real_time" if "_time" in kind else "cpu_time"] or 0) * UNITS[row["time_unit"] or "s"]
    aim = re.search(r"aim: under ([0-9.]+) (\w+)", label)
    if row["error_occurred"] == "true":
        result, verdict, label = "-", "FAILED: ", row["error_message"]
    else:
        result = shown(time)
        verdict = "MISSED: " if aim and time > float(aim[1]) * UNITS[aim[2]] else ""
    missed += bool(verdict)
    print(f"{name:<40}{result:>10}   {verdict}{label.replace('aim: ', '')}", flush=True)
if missed:
    print(f"{missed} missed")
sys.exit(missed > 0)
