"""The engine knows nothing of the game: its files include only system headers and other engine files."""
import pathlib
import re
import sys

wrong = []
for path in pathlib.Path("src/engine").rglob("*"):
    if path.suffix not in (".h", ".cpp"):
        continue
    for number, line in enumerate(path.read_text().splitlines(), 1):
        include = re.match(r'\s*#\s*include\s+"([^"]+)"', line)
        if include and not include[1].startswith("engine/"):
            wrong.append(f"{path}:{number}: {include[1]}")
print("\n".join(wrong) or "ok")
sys.exit(bool(wrong))
