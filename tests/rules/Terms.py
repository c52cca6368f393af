"""What the code says by a term of its own stands in content/texts; else players read the term, in English."""
import pathlib, re, sys
TEXT = r'"((?:[^"\\]|\\.)*)"'
SAYS = re.compile(rf'\b(?:Texts::Get|SetTerm|ShowTip|ShowNoAnswer)\(((?:\s*{TEXT})+)\s*[,)]')
terms = {line.split("\t")[0] for path in pathlib.Path("content/texts").glob("*.tsv") for line in path.read_text().splitlines()}
wrong = []
for path in pathlib.Path("src").rglob("*.cpp"):
    for said in SAYS.finditer(source := path.read_text()):
        term = "".join(re.findall(TEXT, said[1])).replace('\\"', '"')
        names = ["Tip/" + term] + [term.split("/", part)[-1] for part in range(term.count("/") + 1)]
        if not terms.intersection(names):
            wrong.append(f"{path}:{source.count(chr(10), 0, said.start()) + 1}: there is no term '{term}'")
print("\n".join(wrong) or "ok")
sys.exit(bool(wrong))
