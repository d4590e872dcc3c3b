#!/usr/bin/python3
"""Refuses a name or a number that two texts have, a text that nobody uses (text_id.h), and words
that are shown without being one."""
import collections
import pathlib
import re
import sys

ROOT = pathlib.Path(__file__).resolve().parent.parent
FOLDERS = ["framework", "data", "maker", "app", "importer"]
SHOWN_WORDS = re.compile(r"\b(?:ShowText|SetText|SetLabel|FormatArgs|Announce|AddItem|Create|"
                         r"MessageBox\w+)\([^;{}\"]*((?<!')\"(?!\.|%)[^\"]*[a-z]{2}[^\"]*\")")


def complaints(sources):
    sources = {path: re.sub(r"//.*", "", source) for path, source in sources.items()}
    used = set(re.findall(r"\btext::(k\w+)", "\n".join(sources.values())))
    places = collections.defaultdict(list)
    for path, source in sources.items():
        owner = "the import utility's" if path.parts[0] == "importer" else "the"
        for number in re.findall(r'\{\s*(\d{4,}),\s*"', source):
            places[f"{owner} number {number}"].append(path)
        if path.name != "texts.h":
            for words in SHOWN_WORDS.findall(source):
                yield f"{path}: {words} belongs in a texts.h"
            continue
        for name in re.findall(r"inline constexpr \w+ (k\w+)", source):
            places[f"the name {name}"].append(path)
            if name not in used:
                yield f"{path}: nobody uses {name}"
    for what, paths in places.items():
        if len(paths) > 1:
            yield f"{' and '.join(map(str, paths))}: {what} is given twice"


files = [f for folder in FOLDERS for f in sorted((ROOT / folder).rglob("*.[ch]*"))]
found = list(complaints({f.relative_to(ROOT): f.read_text(errors="replace") for f in files}))
print("\n".join(found) or "texts: each has its own name and number, and a use")
sys.exit(1 if found else 0)
