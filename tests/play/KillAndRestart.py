"""Kills the game while the player is at home: the next start leads back there, not into the first battle."""
import os, subprocess, sys, tempfile, time

game = sys.argv[1]
with tempfile.TemporaryDirectory() as folder:
    def play(steps):
        return subprocess.Popen([game, "--save", folder, "--size", "281x609", "--do", steps])

    first = play("tap _btnConfirm; tap btnHome; wait txtGold; shot " + folder + "/home.png; wait 60")
    for _ in range(600):
        if os.path.exists(folder + "/home.png") or first.poll() is not None:
            break
        time.sleep(0.1)
    reached = first.poll() is None
    first.kill()
    first.wait()
    if not reached:
        sys.exit("The game ended before the player was at home")
    if play("wait txtGold; wait 1; tap btn_play; wait btnHome").wait(120) != 0:
        sys.exit("The game didn't go on where it was killed")
