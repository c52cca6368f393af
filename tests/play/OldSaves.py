"""Saves of earlier versions lead home: the account, the server's file and the player's file are all found."""
import os, pathlib, re, shutil, subprocess, sys, tempfile

game = sys.argv[1]
for save in sorted(pathlib.Path("tests/data/saves").iterdir()):
    with tempfile.TemporaryDirectory() as folder:
        shutil.copytree(save, folder, dirs_exist_ok=True)
        number = next(pathlib.Path(folder).glob("kelvrax_*.db")).name
        ended = subprocess.run([game, "--save", folder, "--size", "281x609", "--do", "wait txtGold; wait 1"], timeout=250)
        log = pathlib.Path(folder, "log.txt").read_text()
        trouble = re.findall(r".*(?:can't be read|is of no use|damaged|didn't open).*", log)
        if ended.returncode or trouble or len(list(pathlib.Path(folder).glob("kelvrax_*.db"))) != 1:
            sys.exit(f"{save}: {number} isn't found any more\n" + "\n".join(trouble))
