"""What players' files hold is found again only under its name and with its type. tests/data/stored.txt lists both.
New lines pass. When a line is lost, renamed or of another type:
  1. convert what old files hold, in a StartStep(StartTurn::Migrations, ...) beside the records, with a test;
  2. write the list anew: python3 tests/rules/Stored.py --write
The second step alone also takes up what is new since the last time, so that it is watched, too."""
import pathlib
import re
import sys

LIST = pathlib.Path("tests/data/stored.txt")
SAME = {"int": "int32", "std::int32_t": "int32", "std::int64_t": "int64", "std::string": "text", "rec::Bytes": "bytes",
        "rec::Time": "time", "DateTime": "time"}


def split(text, at):
    """At the top level only: not within brackets of any kind."""
    parts, depth, part = [], 0, ""
    for letter in text:
        depth += (letter in "<({[") - (letter in ">)}]")
        if letter == at and depth == 0:
            parts.append(part.strip())
            part = ""
        else:
            part += letter
    return [p for p in parts + [part.strip()] if p]


def body(text, start):
    """What stands between the brace at `start` and its end."""
    depth = 0
    for i in range(start, len(text)):
        depth += (text[i] == "{") - (text[i] == "}")
        if depth == 0:
            return text[start + 1:i]
    return ""


def read_struct(text, owner):
    """The declared types of all members, and the names that FIELDS lists."""
    fields = re.search(r"\bFIELDS(?:_AFTER)?\(([^)]*)\)", text)
    if not fields:
        return None
    names = [n.strip() for n in fields[1].split(",")]
    base = names.pop(0) if "FIELDS_AFTER" in fields[0] else None
    types = {}
    for line in split(text[:fields.start()], ";"):
        member = re.match(r"((?:const )?[\w:]+(?:<.*?>+)?(?:::\w+)?)\s+(?=\w)(.*)$", line, re.S)
        if member and not member[1].startswith(("using", "struct", "static", "friend", "return")):
            for name in split(member[2], ","):
                types[re.match(r"\w*", name)[0]] = member[1]
    return {"base": base, "names": names, "types": types, "owner": owner}


structs, enums, stored, values = {}, {}, [], []
for path in sorted(pathlib.Path("src").rglob("*.[hc]*")):
    code = re.sub(r"//[^\n]*", "", path.read_text())
    for found in re.finditer(r"\bstruct (\w+)(?: final)?\s*(?::\s*(?:public )?([\w:]+)\s*)?\{", code):
        inside = body(code, found.end() - 1)
        struct = read_struct(inside, path)
        if struct:
            struct["parent"] = (found[2] or "").split("::")[-1]
            structs.setdefault(found[1], []).append(struct)
            key = re.search(r'Stored = "([^"]+)"', inside)
            if key:
                stored.append((key[1], struct))
    for found in re.finditer(r"NAMED_ENUM\((\w+),([^;]*?)\)\s*(?=\n|$)", code):
        enums.setdefault(found[1], []).append([re.match(r"\w+", e.strip())[0] for e in found[2].split(",") if e.strip()])
    for found in re.finditer(r'\b(Value|PerSeason|Latest)<(.*?)>((?:\s*\w*\s*\{\s*"[^"]+"\s*\},?)+)', code):
        kind = {"PerSeason": "std::map<std::int64_t, {}>", "Latest": "std::map<std::string, {}>"}.get(found[1], "{}")
        values += [(key, kind.format(found[2]), path) for key in re.findall(r'"([^"]+)"', found[3])]


def near(kinds, path):
    """Of several with one name the one in the same file or, failing that, in the nearest folder."""
    return max(kinds, key=lambda s: len(pathlib.Path(*[a for a, b in zip(s["owner"].parts, path.parts) if a == b]).parts))


def describe(name, kind, path, within=()):
    """A line for each number, text and so on that is stored under the name."""
    kind = kind.removeprefix("const ").strip()
    outer = re.match(r"(?:std::|rec::)?(vector|list|set|map|unordered_map|optional|shared_ptr|array)<(.*)>$", kind, re.S)
    if outer:
        inner = split(outer[2], ",")
        mark = "{}" if "map" in outer[1] else "" if outer[1] in ("optional", "shared_ptr") else "[]"
        yield from describe(name + mark, inner[1] if "map" in outer[1] else inner[0], path, within)
        return
    plain = kind.split("::")[-1]
    if kind in SAME or plain not in structs:
        if plain in enums:
            for enumerator in enums[plain][0]:
                enumerators.add(f"{plain}::{enumerator}")
            kind = plain
        yield f"{name} {SAME.get(kind, kind)}"
    elif plain in within:
        yield f"{name} {plain}"
    else:
        yield from members(name, near(structs[plain], path), (*within, plain))


def type_of(member, struct):
    if member in struct["types"] or struct["parent"] not in structs:
        return struct["types"].get(member, "?")
    return type_of(member, near(structs[struct["parent"]], struct["owner"]))


def members(name, struct, within=()):
    if struct["base"] and struct["base"].split("::")[-1] in structs:
        yield from members(name, near(structs[struct["base"].split("::")[-1]], struct["owner"]), within)
    for member in struct["names"]:
        yield from describe(f"{name}.{member}", type_of(member, struct), struct["owner"], within)


enumerators = set()
now = {line for key, struct in stored for line in members(key, struct)}
now |= {line for key, kind, path in values for line in describe(f"value {key}", kind, path)}
now |= enumerators
if "--write" in sys.argv:
    LIST.write_text("\n".join(sorted(now)) + "\n")
lost = sorted(set(LIST.read_text().splitlines()) - now)
if lost:
    print("Players' files hold what this version doesn't look for:\n  " + "\n  ".join(lost) + "\n\n" + __doc__)
print(f"{len(now)} names; {len(now) - len(set(LIST.read_text().splitlines()))} new ones aren't watched yet")
sys.exit(bool(lost))
