"""Each locked button and place says what opens it: the module that TellLock or HomePlace names has a row, and that row a
text."""
import pathlib
import re
import sys

rows = [line.split("\t") for line in pathlib.Path("content/tables/SettingUnlockModel.tsv").read_text().splitlines()
        if not line.startswith("#")]
name, text = rows[0].index("ModelEnum"), rows[0].index("TipDesr")
known = {row[name] for row in rows[1:] if row[text]}
terms = {line.split("\t")[0] for path in pathlib.Path("content/texts").glob("*.tsv") for line in path.read_text().splitlines()}
wrong = [f"{row[name]}: there is no text Tip/{row[text]}" for row in rows[1:] if row[text] and f"Tip/{row[text]}" not in terms]
told = 0
for path in sorted(pathlib.Path("src").rglob("*.cpp")):
    named = r'{(?:\.page = )?"\w+", (?:\.module = )?"([^"]+)"' if path.stem == "HomePlace" else r'TellLock\("([^"]+)"\)'
    for module in re.findall(named, path.read_text()):
        told += 1
        if module not in known:
            wrong.append(f"{path}: nothing says what opens {module}")
if not told:
    wrong.append("TellLock is called differently now: mend this test")
print("\n".join(wrong) or "ok")
sys.exit(bool(wrong))
