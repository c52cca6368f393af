#include <SDL.h>
#include <malloc.h>
#include <signal.h>
#include <unistd.h>

#include <cstdio>
#include <exception>

#include "app/Game.h"
#include "engine/app/App.h"
#include "engine/base/Log.h"
#include "engine/base/SaveFolder.h"
#include "engine/device/Preferences.h"
#include "engine/record/SqlDatabase.h"
#include "engine/text/Texts.h"

namespace {

void SayWhy(const std::string& why, bool isSeen) {
    std::fprintf(stderr, "%s\n", why.c_str());
    // Who has started the game by its icon sees no terminal.
    if (isSeen) SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, "Kelvrax", why.c_str(), nullptr);
}

}  // namespace

int main(int count, char** arguments) {
    using namespace kelvrax;
    // Pictures and tables come and go in large blocks. Else the heap takes them in after a while, and 90 MB stay with
    // it.
    mallopt(M_MMAP_THRESHOLD, 1 << 20);
    mallopt(M_TRIM_THRESHOLD, 8 << 20);  // else each frame gives its memory back and fetches it anew
    signal(SIGPIPE, SIG_IGN);  // whoever reads what the game prints may go before it does
    bool isSeen = false;
    try {
        const Options options = Options::Read(count, arguments);
        isSeen = options.script.empty();
        if (options.help) return std::fputs(Options::Help().c_str(), stdout) < 0;
        if (!options.saveFolder.empty()) engine::SaveFolder::Set(options.saveFolder);
        engine::SaveFolder::Lock();
        engine::Log::ToFile(engine::SaveFolder::Get() / "log.txt");
        Game(options).Run();
        if (engine::App::StartsAgain()) execv("/proc/self/exe", arguments);
        return 0;
    } catch (const engine::SqlFullDisk& error) {
        const std::string language = engine::Preferences::Get("language", engine::Texts::Language());
        SayWhy(engine::Texts::Get("common.file.trouble", language) + "\n" + error.what(), isSeen);
    } catch (const std::exception& error) {
        SayWhy(error.what(), isSeen);
    }
    return 1;
}
