"""Kills the game while the player is at home: the next start leads back there, not into the first battle."""
import os, subprocess, sys, tempfile, time

game = sys.argv[1]
patience = 250  # seconds; on a busy machine the start may take long
with tempfile.TemporaryDirectory() as folder:
    def play(steps):
        return subprocess.Popen([game, "--save", folder, "--size", "281x609", "--do", steps])

    first = play("tap _btnConfirm; tap popSetBtn; tap btnSetting; tap btnLevel; tap btnConfirm; wait txtGold; shot " + folder + "/home.png; wait 600")
    end = time.monotonic() + patience
    while time.monotonic() < end and first.poll() is None and not os.path.exists(folder + "/home.png"):
        time.sleep(0.1)
    reached = first.poll() is None and os.path.exists(folder + "/home.png")
    first.kill()
    first.wait()
    if not reached:
        sys.exit("The game ended before the player was at home")
    second = play("wait txtGold; wait 1; tap btn_play; wait popSetBtn")
    try:
        if second.wait(patience) != 0:
            sys.exit("The game didn't go on where it was killed")
    finally:
        second.kill()
