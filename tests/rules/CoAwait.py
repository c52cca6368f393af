"""co_await stands in a statement of its own: the compiler gets most other forms wrong without a warning.
A lambda that awaits holds nothing: what it captured may be gone when it goes on."""
import pathlib
import re
import sys

# These two copy nothing into the lambda; those that do are destroyed twice.
HARMLESS_LAMBDA = re.compile(r"\[(&|this)\] ?(\([^()]*\) ?)?\{[^{}]*\}")
HOLDING_TASK = re.compile(r"\[[^\[\]]+\] ?(\([^()]*\) ?)?(mutable )?-> ?(engine::)?Task<")
ALONE = re.compile(r"(co_return |(const )?[\w:<>,*& .\[\]>-]+ = )?co_await [^?{}]+;")


def code(text):
    """the text without comments and the contents of strings, with the same lines"""
    keep_lines = lambda match: '""' + "\n" * match[0].count("\n") if match[0][0] == '"' else "\n" * match[0].count("\n")
    return re.sub(r'//[^\n]*|/\*.*?\*/|"(?:\\.|[^"\\\n])*"', keep_lines, text, flags=re.S)


def statement(text, at):
    """from the end of the statement or block before it, to its own end"""
    start = max(text.rfind(mark, 0, at) for mark in ";{}") + 1
    depth, end = 0, at
    while end < len(text) and (text[end] != ";" or depth > 0):
        depth += {"{": 1, "}": -1}.get(text[end], 0)
        end += 1
    return " ".join(text[start:end + 1].split())


def broken(text):
    text = code(text)
    for match in HOLDING_TASK.finditer(text):
        yield text.count("\n", 0, match.start()) + 1, match[0]
    for match in re.finditer(r"\bco_await\b(?!\()", text):
        if re.search(r"operator\s*$", text[:match.start()]):
            continue
        words = HARMLESS_LAMBDA.sub("lambda", statement(text, match.start()))
        words = re.sub(r"^((if|while|for|switch) \(((?!co_await).)*\) |else )+", "", words)
        if not ALONE.fullmatch(words) or "co_await" in words.split("co_await", 1)[1]:
            yield text.count("\n", 0, match.start()) + 1, words


GOOD = ["co_await f(x);", "const auto r = co_await f(x);", "r.a[1] = co_await f(x);", "co_return co_await f(x);",
        "if (a > b) co_await f();", "else co_await f();", "co_await Until([&] { return a ? b : c; });",
        "Click(b, [this] { return Buy(); });", "Run([](int count) -> engine::Task<> { Buy(); }(5));"]
BAD = ["if (co_await ok()) return;", "switch (co_await n()) {}", "co_await send(Request{.id = 5});", "co_await send({1, 2});",
       "co_await f([s] { s(); });", "auto x = P{co_await a()};", "auto r = a ? co_await f() : 0;", "f(co_await a());", "Click(b, [this]() -> Task<> { Buy(); });",
       "co_await f(a ? 1 : 2);", "auto r = 1 + co_await f();", "while (!co_await done()) {}", "co_await f(co_await g());"]

wrong = [f"not found: {line}" for line in BAD if not list(broken("{ " + line + " }"))]
wrong += [f"found, but fine: {line}" for line in GOOD if list(broken("{ " + line + " }"))]
for folder in ("src", "server", "tests", "tools", "bench"):
    for path in sorted(pathlib.Path(folder).rglob("*")):
        if path.suffix in (".h", ".cpp"):
            wrong += [f"{path}:{line}: {words}" for line, words in broken(path.read_text())]
if wrong:
    print("The game would crash here, or worse. Write `const auto answer = co_await Send(ask);`, a statement of its own,\n"
          "and make `ask` before it when that takes braces, a ? or a lambda that copies something. In place of a lambda\n"
          "that captures and awaits, write a member function, Click(btnBuy, &Shop::Buy):", *wrong, sep="\n")
sys.exit(bool(wrong))
