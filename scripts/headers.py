#!/usr/bin/env python3
"""How long a developer waits for the game after a change: compiles all of it, then adds up what includes each header."""
import collections, glob, os, re, resource, subprocess

build = "build/headers"                              # its own: always the same options, and nobody else builds there
subprocess.run(["cmake", "-S", ".", "-B", build, "-G", "Ninja"], check=True, stdout=subprocess.DEVNULL)
make_game = ["ninja", "-C", build, "--quiet", "game"]
subprocess.run(make_game, check=True)
for part in "engine", "network", "framework", "gamecode":
    for file in glob.glob(f"{build}/CMakeFiles/{part}.dir/**/*.o", recursive=True):
        os.remove(file)
before = resource.getrusage(resource.RUSAGE_CHILDREN)
subprocess.run(make_game, check=True, env={**os.environ, "CCACHE_DISABLE": "1"})
after = resource.getrusage(resource.RUSAGE_CHILDREN)
work = after.ru_utime + after.ru_stime - before.ru_utime - before.ru_stime

seconds = {}
for line in open(f"{build}/.ninja_log").readlines()[1:]:
    begin, end, _, output, _ = line.split("\t")
    if output == "game" or re.match(r"CMakeFiles/(engine|network|framework|gamecode)\.dir/", output) and os.path.exists(f"{build}/{output}"):
        seconds[output] = int(end) - int(begin)
share = work / sum(seconds.values())                 # other programs only make it last longer
seconds = {output: time * share for output, time in seconds.items()}

headers = collections.Counter()
for entry in subprocess.run(["ninja", "-C", build, "-t", "deps"], capture_output=True, text=True, check=True).stdout.split("\n\n"):
    output, *files = entry.split("\n    ")
    for file in files:
        if "/Game/Scripts/" in file and file.endswith(".h"):
            headers[file.split("/Game/Scripts/")[1]] += seconds.get(output.split(":")[0], 0) / os.cpu_count()

found = [(f"a change of {header}", time, 15) for header, time in headers.most_common(5)]
slowest = max(seconds.keys() - {"game"}, key=seconds.get)
found.append((f"a change of one .cpp, at worst {os.path.basename(slowest)[:-2]}", seconds[slowest], 5))
found.append(("all from nothing", sum(time for output, time in seconds.items() if output != "game") / os.cpu_count(), 300))
over = 0
for what, time, most in found:
    time += seconds["game"]                          # it is linked, too
    over += time > most
    print(f"{'OVER' if time > most else 'within':7} {what}: {time:.1f} s until the game plays, at most {most} s")
print(f"{len(found) - over} within, {over} over")
