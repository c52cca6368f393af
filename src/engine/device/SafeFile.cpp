/*
 * Reads and writes whole files through POSIX handles, and deals with damaged ones. Write fills a
 * neighbour ending in ".new", flushes it and renames it over the target; WriteTwice does so for
 * the file and then for its copy. ReadEither tries the two in the same order and moves each one
 * that its reader rejects out of the way with KeepAside.
 */
#include "engine/device/SafeFile.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <system_error>

#include "engine/base/Log.h"

namespace kelvrax::engine {
namespace {

// Owns one open handle. Failing calls go through Check, which turns errno into an exception that
// names the path.
class File {
public:
    File(const std::filesystem::path& path, int flags)
        : path_(path), handle_(open(path.c_str(), flags | O_CLOEXEC, 0600)) {
        // When this throws, the destructor doesn't run, so there is no close of a handle that was
        // never opened.
        Check(handle_);
    }
    ~File() { close(handle_); }
    File(const File&) = delete;
    File& operator=(const File&) = delete;

    std::size_t Read(char* to, std::size_t size) { return static_cast<std::size_t>(Check(read(handle_, to, size))); }
    void Write(std::string_view content) {
        // write may take only a part of what it is given, so the rest is offered again until
        // nothing is left.
        while (!content.empty())
            content.remove_prefix(static_cast<std::size_t>(Check(write(handle_, content.data(), content.size()))));
    }
    void Flush() { Check(fsync(handle_)); }
    // Else who has played as root once could never read it again as themselves.
    void GiveToOwnerOf(const std::filesystem::path& folder) {
        struct stat known {};
        if (geteuid() != 0 || stat(folder.c_str(), &known) != 0) return;
        [[maybe_unused]] const int refused = fchown(handle_, known.st_uid, known.st_gid);  // not every disk has owners
    }

private:
    ssize_t Check(ssize_t result) const {
        if (result < 0) throw std::system_error(errno, std::generic_category(), path_.string());
        return result;
    }
    std::filesystem::path path_;
    int handle_;
};

}  // namespace

std::string SafeFile::Read(const std::filesystem::path& path) {
    File file(path, O_RDONLY);
    std::string content;
    char block[65536];
    while (const std::size_t size = file.Read(block, sizeof block)) content.append(block, size);
    return content;
}

void SafeFile::Write(const std::filesystem::path& path, std::string_view content) {
    std::filesystem::path fresh = path;
    fresh += ".new";
    {
        File file(fresh, O_WRONLY | O_CREAT | O_TRUNC | O_NOFOLLOW);  // a link would give away what it leads to
        file.GiveToOwnerOf(path.parent_path());
        file.Write(content);
        // The content has to be on the disk before the rename; otherwise the new name could lead
        // to an unfinished file after a power cut.
        file.Flush();
    }
    std::filesystem::rename(fresh, path);
}

void SafeFile::WriteTwice(const std::filesystem::path& path, std::string_view content) {
    Write(path, content);
    // The copy is touched only when the first file is complete, so at least one of the two is
    // whole at any moment.
    Write(path.string() + ".copy", content);
}

bool SafeFile::ReadEither(const std::filesystem::path& path, const std::function<void(const std::string&)>& read) {
    for (const std::filesystem::path& file : {path, std::filesystem::path(path.string() + ".copy")}) {
        if (!std::filesystem::exists(file)) continue;
        const std::string content = Read(file);  // a disk that refuses is no damage
        try {
            read(content);
            return true;
        } catch (const std::exception&) {
            KeepAside(file);
        }
    }
    return false;
}

void SafeFile::KeepAside(const std::filesystem::path& path) {
    std::filesystem::path aside = path;
    // `aside` starts as the path itself, so an existing file enters the loop: "a.json" becomes
    // "a-damaged-1.json", or "a-damaged-2.json" when the first is taken.
    for (int i = 1; std::filesystem::exists(aside); ++i)
        aside.replace_filename(fmt::format("{}-damaged-{}{}", path.stem().string(), i, path.extension().string()));
    std::error_code ignored;
    std::filesystem::rename(path, aside, ignored);
    Log::Error("{} is of no use as it is; it was put aside as {}", path.string(), aside.string());
}

}  // namespace kelvrax::engine
