#include <SDL.h>
#include <malloc.h>
#include <signal.h>
#include <unistd.h>

#include <cstdio>
#include <system_error>

#include "app/Game.h"
#include "engine/app/App.h"
#include "engine/base/Log.h"
#include "engine/base/SaveFolder.h"
#include "engine/device/Preferences.h"
#include "engine/device/SavedVersion.h"
#include "engine/record/SqlDatabase.h"
#include "engine/text/Texts.h"
#include "ui/LanguageNormalizeUtility.h"

namespace {

using namespace kelvrax;

std::string PlayersLanguage() {
    try {
        return engine::Preferences::Get("language", engine::Texts::Language());
    } catch (const std::exception&) {  // there is no save folder
        return engine::Texts::Language();
    }
}

// Who has started the game by its icon sees no terminal.
void SayWhy(const std::exception& error, bool isSeen, const char* term = "") {
    std::fprintf(stderr, "%s\n", error.what());
    if (!isSeen) return;
    std::string why = error.what();
    if (*term) why = engine::Texts::Get(term, PlayersLanguage()) + "\n" + why;
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, "Kelvrax", why.c_str(), nullptr);
}

}  // namespace

int main(int count, char** arguments) {
    // Pictures and tables come and go in large blocks. Else the heap takes them in after a while, and 90 MB stay with
    // it.
    mallopt(M_MMAP_THRESHOLD, 1 << 20);
    mallopt(M_TRIM_THRESHOLD, 8 << 20);  // else each frame gives its memory back and fetches it anew
    signal(SIGPIPE, SIG_IGN);            // whoever reads what the game prints may go before it does
    bool isSeen = false;
    try {
        const Options options = Options::Read(count, arguments);
        isSeen = options.script.empty();
        if (options.help) return std::fputs(Options::Help().c_str(), stdout) < 0;
        if (!options.language.empty())
            engine::Texts::SetLanguage(LanguageNormalizeUtility::EditionLanguage = options.language);
        if (!options.saveFolder.empty()) engine::SaveFolder::Set(options.saveFolder);
        engine::SaveFolder::Lock();
        engine::Log::ToFile(engine::SaveFolder::Get() / "log.txt");
        Game(options).Run();
        if (engine::App::StartsAgain()) execv("/proc/self/exe", arguments);
        return 0;
    } catch (const engine::FolderInUse& error) {
        SayWhy(error, isSeen, "common.file.running");
    } catch (const engine::SavedByLater& error) {
        SayWhy(error, isSeen, "There is a new version available, please update now!");
    } catch (const std::system_error& error) {
        SayWhy(error, isSeen, "common.file.trouble");
    } catch (const engine::SqlError& error) {
        SayWhy(error, isSeen, "common.file.trouble");
    } catch (const std::exception& error) {
        SayWhy(error, isSeen);
    }
    return 1;
}
