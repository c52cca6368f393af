"""The rules of a battle ask its owner. The records of the player who has signed in are read by ThisPlayer, by results,
screens and developers' tools, and by nobody else in src/battle: two battles can run at once, and one is a rival's."""
import pathlib
import re
import sys

MAY = re.compile(r"(results|screens|developer)/|level/ThisPlayer\.")
PLAIN = {f"data/player/{name}.h" for name in (  # what things are, not what this player has
    "equipment/EquipSets", "relics/RelicSets", "rewards/RewardsDto", "talents/FightingCapacity",
    "talents/FortressSource", "talents/Loadout", "talents/MemberFortressDto", "talents/TalentDtos")}

REACHES = re.compile(r"\b(Loadout::OfPlayer\(|Records<&|Collection<\w)")  # also through somebody else's header

wrong = []
for path in sorted(pathlib.Path("src/battle").rglob("*.[hc]*")):
    if not MAY.match(path.relative_to("src/battle").as_posix()):
        text = re.sub(r"//.*", "", path.read_text())
        wrong += [f"{path}: {found} is the player's; ask Level().Owner()" for found in REACHES.findall(text)]
        includes = re.findall(r'^#include "(data/player/[^"]+)"', text, re.M)
        wrong += [f"{path}: {include} is the player's; ask Level().Owner()" for include in includes if include not in PLAIN]
print("\n".join(wrong) or "ok")
sys.exit(bool(wrong))
