#!/usr/bin/env python3
"""Moves the folders below src/ to where they belong: match/ is the match, app/ the application, and what knows no match
lies below both. All includes change, so run it while no branch is open, in a clean checkout:

    scripts/move_folders.py --dry      says what it would do, what its table doesn't name, and which includes would go up
    scripts/move_folders.py            does it (git mv, includes, floors, documents), and deletes itself; commit, then build and test

move_folders.md is the page about the new folders; it becomes docs/architecture.md.

Files are placed by rules, so that those which appeared since move too. The last rule that fits counts.
"""
import collections, os, re, subprocess, sys

dry = "--dry" in sys.argv
git = lambda *a: subprocess.check_output(("git",) + a, text=True)
tracked = git("ls-files").split("\n")[:-1]
if not any(f.startswith("src/game/") for f in tracked): sys.exit("There is no src/game/ here: the folders have moved already.")
sources = [f for f in tracked if f.startswith(("src/", "tests/", "bench/")) and f.endswith((".h", ".cpp"))]
text = {f: open(f, encoding="utf-8").read() for f in sources}
includes = lambda f: re.findall(r'^#include "([^"]+)"', text[f], re.M)

# ---- where files go. Paths below src/, without their endings ----

RULES = [
    # the match: whole folders first
    (r"game/match/(.+)", r"match/\1"),
    (r"game/benches/(.+)", r"match/kinds/benches/\1"),
    (r"game/tutorial/(.+)", r"match/kinds/tutorial/\1"),
    (r"game/play/(.+)", r"match/headless/\1"),
    (r"game/match/(full_match.*|shoot_out|resume|practice_match|drills|match_factory|set_up)", r"match/kinds/\1"),
    (r"game/match/(replay|moments|scenes|coach_recorder)", r"match/replay/\1"),
    (r"match/(snapshots|clip_files|transitions)", r"match/replay/\1"),
    (r"game/match/(difference|check_match|sync_checker)", r"match/checks/\1"),
    # the application
    (r"game/states/(.+)", r"app/\1"),
    (r"game/console/(.+)", r"app/console/\1"),
    (r"game/frames/(.+)", r"app/frames/\1"),
    (r"coach/frames", r"app/frames/coach_frames"),
    # trees and their leaves
    (r"ai/(leaves/.+)", r"match/\1"),
    (r"ai/(leaf_view|leaf_points|ai_param|register)", r"match/leaves/\1"),
    # touches of the ball, and running
    (r"modules/(passes|shots|tackles|ball_stops|dribble_touches|touch_areas|gestures|avoiding|contacts|goalkeeping)", r"match/touches/\1"),
    (r"match/decisions/(touches|touch_fit|area_checker|action_fit)", r"match/touches/\1"),
    (r"modules/arrivals", r"match/running/arrival_times"),
    (r"modules/(free_move|run_rules)", r"match/running/\1"),
    (r"match/player/(arrival|running|run_.+|free_move_states)", r"match/running/\1"),
    (r"modules/difficulty", r"match/team/difficulty"),
    (r"modules/ground_data", r"match/pitch/grounds"),
    (r"modules/register", r"match/register"),
    (r"modules/motion", r"animation/motions"),
    (r"modules/settings", r"resources/settings"),
    (r"match/owned", r"core/owned"),
    (r"match/touch_results", r"match/touches/touch_results"),
]

# Parts of a class are named after it, as team_frame.cpp is. Old place, new name. They come last.
RENAMED = {
    "game/match/": {"logic_frame": "match_frame", "authority": "match_authority", "commands": "match_commands", "creation": "match_creation",
                    "play_modes": "match_play_modes", "referee": "match_referee", "set_pieces": "match_set_pieces",
                    "substitutions": "match_substitutions", "moments": "match_moments", "replay": "match_replay", "scenes": "match_scenes",
                    "resume": "full_match_resume", "shoot_out": "full_match_shoot_out"},
    "game/tutorial/": {"judging": "tutorial_judging", "pauses": "tutorial_pauses", "placing": "tutorial_placing", "step_flow": "tutorial_steps"},
    "match/player/": {"frame": "player_frame", "creation": "player_creation", "awareness": "player_awareness", "looking": "player_looking",
                      "stamina": "player_stamina", "motion_driver": "player_motion_driver", "motion_revision": "player_motion_revision"},
    "match/ball/": {"frame": "football_frame", "kick": "football_kick", "ball_path": "football_path", "touch_rules": "football_touches",
                    "path_corrections": "ball_predictor_corrections"},
    "match/team/": {"creation": "team_creation", "calculators": "team_calculators", "substitutions": "team_substitutions",
                    "formation_changes": "team_formation_changes", "throw_in": "team_throw_in"},
}
DEFAULTS = {"modules/": "match/touches/", "ai/": "match/leaves/"}      # for new files there that read the match

stem = lambda f: f[4:].rsplit(".", 1)[0]
move, ruled = {}, set()
stems = sorted({stem(f) for f in sources if f.startswith("src/")})
for s in stems:
    for pattern, to in RULES:
        if re.fullmatch(pattern, s):
            move[s] = re.sub(pattern, to, s)
            ruled.add(s)
headers = {stem(f) for f in sources if f.endswith(".h")}
for place, names in RENAMED.items():
    for name, new in names.items():
        s = place + name
        if s not in stems: print(f"no longer there: {s}")
        elif s in headers: print(f"has a header of its own now, and keeps its name: {s}")
        else:
            move[s] = move.get(s, s).rsplit("/", 1)[0] + "/" + new
            ruled.add(s)

# ---- the floors after the move ----

FLOORS = """
math              math                                                         -
core              core                                                         math
serialization     serialization                                                core
football          football                                                     serialization
config            config                                                       football
modules           modules                                                      config
ai                ai                                                           football
animation         animation                                                    modules
match             match                                                        animation,ai
coach             coach                                                        match
platform          platform                                                     football
scripting         scripting                                                    football
transport         net/transport,net/http,net/protocol                          football
engine            engine                                                       serialization
engine_backends   engine/backends                                              engine
resources         resources                                                    coach,engine,platform,scripting,transport
presentation      presentation,modules/show                                    resources
online            net/services,modules/lobby,platform/services                 resources
ui                ui                                                           presentation,online
tools             tools                                                        ui
app               app                                                          tools
""".strip()

folders, may = {}, {}
for line in FLOORS.split("\n"):
    name, rooms, uses = line.split()
    for room in rooms.split(","): folders[room] = name
    may[name] = {name}.union(*(may[u] for u in uses.split(",") if u != "-"))

def library(path):
    """Of a path below src/, with or without an ending."""
    while "/" in path:
        path = path.rsplit("/", 1)[0]
        if path in folders: return folders[path]
    return None

def moved(path):
    """The new place of an included path, which keeps its ending."""
    name, dot, ending = path.rpartition(".")
    return move.get(name, name) + dot + ending

exists = {f[4:] for f in sources if f.startswith("src/")}
changed = True
while changed:                                       # a module or a leaf that reads the match belongs to it
    changed = False
    for s in stems:
        old = next((d for d in DEFAULTS if s.startswith(d) and not s.startswith(("modules/lobby/", "modules/show/"))), None)
        if not old or s in move: continue
        own = library(s)
        files = [f for f in sources if f.startswith("src/") and stem(f) == s]
        if any(library(moved(i)) not in may[own] for f in files for i in includes(f) if i in exists):
            move[s] = DEFAULTS[old] + s[len(old):]
            changed = True

report = collections.defaultdict(list)
for s in sorted(set(move) - ruled): report["placed by the general rule, since they read the match"].append(f"{s} -> {move[s]}")
for s in stems:
    if s not in move and s.startswith("game/"): report["NOT COVERED: still in game/"].append(s)
taken = collections.Counter(move.get(s, s) for s in stems)
for s, count in taken.items():
    if count > 1: report["NAMES THAT MEET"].append(s)

# ---- tests and benchmarks follow their subject ----

def reach(f, seen):
    """Paths below src/ that a test includes, also by its helpers."""
    for i in includes(f):
        if i in exists: seen.add(moved(i))
        elif "tests/" + i in text: reach("tests/" + i, seen)
    return seen

files = {}                                           # whole paths, old to new
for f in sources:
    if f.startswith("src/"):
        if stem(f) in move: files[f] = "src/" + move[stem(f)] + f[f.rindex("."):]
        continue
    place = re.match(r"(tests|bench)/(\w+)/\w+\.cpp$", f)
    if not place or place[2] not in may: continue
    needed = {library(i) for i in reach(f, set())} - {None}
    fits = [home for home in may if home in needed and needed <= may[home]]        # the table goes upward
    homes = [home for home in fits if place[2] == "match" and home in ("modules", "animation", "ai")]
    if not needed <= may[place[2]]: homes = fits
    if homes:
        files[f] = f.replace(f"/{place[2]}/", f"/{homes[0]}/", 1)
        report["tests that move"].append(f"{f} -> {files[f]}")
    elif needed - may[place[2]] - {"engine_backends"}: report["TESTS THAT NEED MORE THAN ONE LIBRARY STANDS ON"].append(f"{f}: {sorted(needed - may[place[2]])}")

# ---- who would include upward ----

for f in sources:
    if not f.startswith("src/") or f.startswith("src/main/"): continue
    new = files.get(f, f)[4:]
    for i in includes(f):
        other = library(moved(i))
        if other not in may.get(library(new), ()): report["INCLUDES THAT GO UP"].append(f"{new} ({library(new)}) includes {moved(i)} ({other})")

for title, lines in report.items():
    print(f"\n== {title}: {len(lines)}")
    print("\n".join("  " + line for line in lines))

# ---- texts that name a place: documents, comments, scripts ----

FOLDERS = {"game/match/": "match/", "game/benches/": "match/kinds/benches/", "game/tutorial/": "match/kinds/tutorial/",
           "game/play/": "match/headless/", "game/states/": "app/", "game/console/": "app/console/", "game/frames/": "app/frames/",
           "ai/leaves/": "match/leaves/"}
places = re.compile(r"(?<![\w/])((?:src/)?)(" + "|".join(map(re.escape, sorted(move, key=len, reverse=True))) + r")(?![\w/])")
rooms = re.compile(r"(?<![\w/])((?:src/)?)(" + "|".join(map(re.escape, FOLDERS)) + ")")
bare = collections.defaultdict(list)                 # "referee.cpp" to the old places of that name that is no more
for s in move:
    if move[s].rsplit("/", 1)[1] != s.rsplit("/", 1)[1]: bare[s.rsplit("/", 1)[1]].append(s)
names = re.compile(r"(?<![\w/])(" + "|".join(bare) + r")(?=\.cpp\b)")

# What no rule gets right: after all others. A missing one is said, and has to be written by hand.
BY_HAND = {
    "src/game/states/game_manager.h": [("tells the order of the start, and what is still to join it.", "tells the order of the start.")],
    "src/game/match/logic_frame.cpp": [("tells what each part is for, and which steps are still to come.", "tells what each part is for.")],
    "src/match/player/input.h": [("/// Seconds until a finished charge is played.", "/// Seconds for which a finished charge has waited to be played.")],
    "docs/coach_mode.md": [("| `frames.h`, `clips.h` | frames and records of a run; the tables of highlight clips |", "| `clips.h` | the tables of highlight clips |"),
                           ("`src/app/coach_battle_state.h` plays them", "`src/app/frames/coach_frames.h` has frames and records of a run. `src/app/coach_battle_state.h` plays them")],
    "docs/running.md": [("`KinematicsLogicUpdate`, `frame.cpp`", "`KinematicsLogicUpdate`, `player_frame.cpp`"), ("`LogicUpdate`: `stamina.cpp`", "`LogicUpdate`: `player_stamina.cpp`")],
    "src/game/tutorial/tutorial_match.h": [
        ("tutorial_match.cpp   steps, set-ups, and what others ask      tutorial_judging.cpp   what an attempt has come to",
         "tutorial_match.cpp     steps, set-ups, and what others ask      tutorial_judging.cpp   what an attempt has come to"),
        ("tutorial_placing.cpp          everybody to his place                   tutorial_pauses.cpp    pauses, guides, demonstrations",
         "tutorial_placing.cpp   everybody to his place                   tutorial_pauses.cpp    pauses, guides, demonstrations"),
        ("tutorial_steps.cpp        from one", "tutorial_steps.cpp     from one")],
}

def renamed(path, line):
    line = places.sub(lambda m: m[1] + move[m[2]], line)
    line = rooms.sub(lambda m: m[1] + FOLDERS[m[2]], line)
    def name(m):
        here = [s for s in bare[m[1]] if path.startswith("src/" + s.rsplit("/", 1)[0] + "/")]
        others = [s for s in stems if s.endswith("/" + m[1])]
        fits = here if len(here) == 1 else others
        if len(fits) > 1: report["more than one has this name: look"].append(f"{path}: {line.strip()}")
        return m[1] if len(fits) > 1 else move[fits[0]].rsplit("/", 1)[1]
    return names.sub(name, line)

report.clear()
written = {}                                         # old paths to new texts
for f in tracked:
    if f.startswith(("data/", "scripts/move_folders")) or f in ("src/floors.txt", "docs/architecture.md"): continue
    try: old = text[f] if f in text else open(f, encoding="utf-8").read()
    except UnicodeDecodeError: continue
    lines, block = [], []
    for line in old.split("\n"):
        include = re.match(r'#include "([^"]+)"(.*)', line) if f in text else None
        if include:
            path = include[1]
            path = moved(path) if path in exists else files.get("tests/" + path, "tests/" + path)[6:] if "tests/" + path in text else path
            block.append(f'#include "{path}"{include[2]}')
            continue
        lines += sorted(block)                       # as the code does: by name, in each block
        block = []
        new = renamed(f, line)
        if new != line: report["texts that name a place"].append(f"{f}: {new.strip()}")
        lines.append(new)
    lines += sorted(block)
    new = "\n".join(lines)
    for a, b in BY_HAND.get(f, ()):
        if a not in new and b not in new: report["TO BE WRITTEN BY HAND"].append(f"{f}: {a}")
        new = new.replace(a, b)
    if new != old: written[f] = new

table = open("src/floors.txt", encoding="utf-8").read()
written["src/floors.txt"] = "".join(line for line in table.splitlines(True) if line.startswith("#")) + FLOORS + "\n"
written["docs/architecture.md"] = open("scripts/move_folders.md", encoding="utf-8").read()

there = {files.get(f, f) for f in tracked}
for f in sources:
    for i in re.findall(r'^#include "([^"]+)"', written.get(f, text[f]), re.M):
        if not {"src/" + i, "tests/" + i, files.get(f, f).rsplit("/", 1)[0] + "/" + i} & there:
            report["INCLUDES THAT LEAD NOWHERE"].append(f"{f}: {i}")

for title, lines in report.items():
    print(f"\n== {title}: {len(lines)}")
    print("\n".join("  " + line for line in lines))
print(f"\n{len(files)} files move, {len(written)} change")
if dry: sys.exit()

# ---- do it ----

if git("status", "--porcelain").strip(): sys.exit("The worktree is not clean: nothing was done.")
for f, new in written.items(): open(f, "w", encoding="utf-8").write(new)
for f, new in files.items():
    os.makedirs(os.path.dirname(new), exist_ok=True)
    git("mv", f, new)
for folder, _, _ in os.walk("src", topdown=False):
    if not os.listdir(folder): os.rmdir(folder)
git("rm", "-qf", "scripts/move_folders.py", "scripts/move_folders.md")
git("add", "-A")
left = subprocess.run(["git", "grep", "-nE", r"(^|[^a-z_/])(src/)?(game/(match|states|console|frames|play|benches|tutorial)|ai/leaves|coach/frames)\b", "--", ":!data"],
                      capture_output=True, text=True).stdout
print("\nOld names that are left:\n" + left if left else "\nNo old name is left.")
