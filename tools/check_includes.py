#!/usr/bin/python3
"""Refuses every #include that the table of floors (floors.txt) does not allow."""
import pathlib
import re
import sys

ROOT = pathlib.Path(__file__).resolve().parent.parent
INCLUDE = re.compile(r'^\s*#\s*include\s*(<([^>]+)>|"([^"]+)")')
# Headers of outside packages, by how their names begin.
OUTSIDE = {"SDL": "sdl2", "ft2build": "freetype2", "freetype/": "freetype2",
           "fontconfig/": "fontconfig", "cairo": "cairo", "cups/": "(cups)"}
# Only the host layer talks to the operating system.
SYSTEM = re.compile(r"^(sys/|linux/|unistd|fcntl|dirent|pwd|signal|poll|dlfcn|spawn|net/|arpa/|netinet/)")


def read_floors():
    floors = {}
    for line in (ROOT / "floors.txt").read_text().splitlines():
        if not re.match("[a-z]", line):
            continue
        name, folders, uses, packages = (cell.split() for cell in line.split("|"))
        floors[name[0]] = (folders, uses, packages)
    return floors


def allowed_folders(floors, name):
    folders, uses, _ = floors[name]
    result = list(folders)
    for floor in uses:
        result += allowed_folders(floors, floor)
    return result


def complaints(floors):
    for name, (folders, _, packages) in floors.items():
        allowed = allowed_folders(floors, name)
        files = [f for folder in folders for f in sorted((ROOT / folder).rglob("*.[ch]*"))]
        for path in files:
            for number, line in enumerate(path.read_text(errors="replace").splitlines(), 1):
                match = INCLUDE.match(line)
                if not match:
                    continue
                where = f"{path.relative_to(ROOT)}:{number}"
                own, outside = match.group(3), match.group(2)
                if own and not any(own.startswith(folder + "/") for folder in allowed):
                    yield f"{where}: {name} may not use {own}"
                if outside:
                    package = next((p for start, p in OUTSIDE.items() if outside.startswith(start)), None)
                    if package and package not in packages:
                        yield f"{where}: {name} may not use the package {package}"
                    if SYSTEM.match(outside) and not folders[0].startswith("host/"):
                        yield f"{where}: only host/ calls the operating system ({outside})"


found = list(complaints(read_floors()))
print("\n".join(found) or "includes: every floor uses only what it may")
sys.exit(1 if found else 0)
