// A disk that fails for SQLite: at one write, at all from then on, as a full or a read-only one does, or like a power
// cut, which keeps what was flushed and any part of what came after. It counts writes, so that a test can let each of
// them fail in turn:
//     for (int write = 0; disk.Fails(write, FaultyDisk::Once) ...)
#pragma once

#include <sqlcipher/sqlite3.h>

#include <cstring>
#include <filesystem>
#include <fstream>
#include <map>
#include <random>
#include <string>
#include <vector>

// Makes itself SQLite's default VFS and passes each call on to the former default, failing it
// first where the chosen fault says so. Set starts the count, and writes, truncations, syncs and
// deletions use it up in Fails. Under PowerCut the first touch of a path copies its file into
// flushed_, later writes are listed beside the copy, and a sync takes a new copy; StartAgain
// rebuilds the files from these. SQLite's callbacks carry no object, so they find it through
// The(): only one disk can live at a time, and connections must be opened and closed within its
// life.
class FaultyDisk {
public:
    enum Fault { None, Once, Full, ReadOnly, PowerCut };

    FaultyDisk() {
        The() = this;
        real_ = sqlite3_vfs_find(nullptr);
        // What isn't replaced below stays the real disk's own function, working on this copy.
        vfs_ = *real_;
        vfs_.zName = "faulty";
        // SQLite allocates this many bytes for each open file: ours first, and the real VFS's file
        // right behind it.
        vfs_.szOsFile = static_cast<int>(sizeof(File)) + real_->szOsFile;
        vfs_.xOpen = Open;
        vfs_.xDelete = Delete;
        sqlite3_vfs_register(&vfs_, 1);
    }
    ~FaultyDisk() {
        sqlite3_vfs_unregister(&vfs_);
        sqlite3_vfs_register(real_, 1);
        The() = nullptr;
    }
    FaultyDisk(const FaultyDisk&) = delete;
    FaultyDisk& operator=(const FaultyDisk&) = delete;

    // From now on; `write` is counted from here.
    void Set(Fault fault, int write = 0) {
        fault_ = fault;
        untilFault_ = write;
        happened_ = false;
        // What the files hold at their next touch then counts as flushed.
        flushed_.clear();
    }
    bool Happened() const { return happened_; }

    // What the files hold when the machine starts again. They must be closed.
    void StartAgain(unsigned seed) {
        fault_ = None;
        std::mt19937 chance(seed);
        for (const auto& [path, state] : flushed_) {
            if (path.ends_with("-shm")) continue;
            // The file was new and never flushed, so its name may be lost as well: it goes in half
            // of the cases.
            if (!state.existed && chance() % 2) {
                std::filesystem::remove(path);
                continue;
            }
            std::string content = state.content;
            for (const Write& write : state.since) {
                if (chance() % 2) continue;
                // Half of the writes are lost. Of the others three in four are kept whole, the
                // rest up to a random byte: of 4096 bytes, 0 to 4096 remain.
                const std::size_t kept = chance() % 4 ? write.bytes.size() : chance() % (write.bytes.size() + 1);
                // If an earlier write was lost, the gap before this one is filled with zero bytes.
                if (content.size() < write.offset + kept) content.resize(write.offset + kept);
                content.replace(write.offset, kept, write.bytes, 0, kept);
            }
            std::ofstream(path, std::ios::binary | std::ios::trunc) << content;
        }
        flushed_.clear();
    }

private:
    struct Write {
        std::size_t offset;
        std::string bytes;
    };
    struct State {
        bool existed = false;
        std::string content;       // that was flushed
        std::vector<Write> since;  // but not yet flushed
    };
    // SQLite knows only the base, which must stay the first member for the casts back to File to
    // hold. The path isn't copied: SQLite keeps it valid until the file is closed, and passes null
    // for a nameless temporary file.
    struct File {
        sqlite3_file base;
        const char* path;
        sqlite3_file* Real() { return reinterpret_cast<sqlite3_file*>(this + 1); }
    };

    static FaultyDisk*& The() {
        static FaultyDisk* disk = nullptr;
        return disk;
    }

    // Whether this write fails.
    bool Fails() {
        // With Set(Once, 2) two calls pass and the third fails, after which the fault is None
        // again. The other faults stay, and as the count is used up, each later call fails too.
        if (fault_ == None || untilFault_-- > 0) return false;
        happened_ = true;
        if (fault_ == Once) fault_ = None;
        return true;
    }
    // Must be called before the file changes, as the first call for a path takes what is there as
    // flushed. A missing file gives empty content and existed = false.
    State& StateOf(const char* path) {
        const auto [found, isNew] = flushed_.try_emplace(path);
        if (isNew) {
            std::ifstream file(path, std::ios::binary);
            found->second = {file.good(), {std::istreambuf_iterator(file), {}}, {}};
        }
        return found->second;
    }
    bool Remembers(const char* path) const { return fault_ == PowerCut && path; }

    static int Open(sqlite3_vfs*, const char* path, sqlite3_file* opened, int flags, int* outFlags) {
        auto* file = reinterpret_cast<File*>(opened);
        // Null methods tell SQLite that there is nothing to close, which holds if the real open
        // fails.
        file->base.pMethods = nullptr;
        file->path = path;
        // Before the real open, which may create the file and so hide that it was new.
        if (The()->Remembers(path)) The()->StateOf(path);
        if (The()->fault_ == ReadOnly && flags & SQLITE_OPEN_MAIN_DB)
            flags = SQLITE_OPEN_MAIN_DB | SQLITE_OPEN_READONLY;
        const int result = The()->real_->xOpen(The()->real_, path, file->Real(), flags, outFlags);
        if (!file->Real()->pMethods) return result;
        // All open files share this table and each open fills it again. That works because each
        // entry asks R(f) for the methods of its own file, which may differ between a database and
        // its journal.
        static sqlite3_io_methods methods;
        methods = *file->Real()->pMethods;
        methods.xClose = [](sqlite3_file* f) { return R(f)->pMethods->xClose(R(f)); };
        methods.xRead = [](sqlite3_file* f, void* to, int size, sqlite3_int64 at) {
            return R(f)->pMethods->xRead(R(f), to, size, at);
        };
        methods.xWrite = WriteTo;
        methods.xTruncate = [](sqlite3_file* f, sqlite3_int64 size) {
            if (The()->Fails()) return SQLITE_IOERR_TRUNCATE;
            return R(f)->pMethods->xTruncate(R(f), size);
        };
        methods.xSync = Flush;
        methods.xFileSize = [](sqlite3_file* f, sqlite3_int64* size) { return R(f)->pMethods->xFileSize(R(f), size); };
        methods.xLock = [](sqlite3_file* f, int lock) { return R(f)->pMethods->xLock(R(f), lock); };
        methods.xUnlock = [](sqlite3_file* f, int lock) { return R(f)->pMethods->xUnlock(R(f), lock); };
        methods.xCheckReservedLock = [](sqlite3_file* f, int* out) {
            return R(f)->pMethods->xCheckReservedLock(R(f), out);
        };
        methods.xFileControl = [](sqlite3_file* f, int what, void* value) {
            return R(f)->pMethods->xFileControl(R(f), what, value);
        };
        methods.xSectorSize = [](sqlite3_file* f) { return R(f)->pMethods->xSectorSize(R(f)); };
        methods.xDeviceCharacteristics = [](sqlite3_file*) { return 0; };  // it promises nothing
        methods.xShmMap = [](sqlite3_file* f, int page, int size, int extend, void volatile** to) {
            // The count goes down here only for a full disk and a growing index; other faults
            // leave this call uncounted.
            if (extend && The()->fault_ == Full && The()->Fails()) return SQLITE_IOERR_SHMSIZE;
            return R(f)->pMethods->xShmMap(R(f), page, size, extend, to);
        };
        methods.xShmLock = [](sqlite3_file* f, int offset, int n, int how) {
            return R(f)->pMethods->xShmLock(R(f), offset, n, how);
        };
        methods.xShmBarrier = [](sqlite3_file* f) { R(f)->pMethods->xShmBarrier(R(f)); };
        methods.xShmUnmap = [](sqlite3_file* f, int remove) { return R(f)->pMethods->xShmUnmap(R(f), remove); };
        methods.iVersion = 2;  // without memory maps, which would pass by here
        file->base.pMethods = &methods;
        return result;
    }
    static sqlite3_file* R(sqlite3_file* file) { return reinterpret_cast<File*>(file)->Real(); }

    static int WriteTo(sqlite3_file* f, const void* bytes, int size, sqlite3_int64 at) {
        auto* file = reinterpret_cast<File*>(f);
        // Fails has already set Once back to None, so a single failure reports a full disk, as a
        // power cut does.
        if (The()->Fails()) return The()->fault_ == ReadOnly ? SQLITE_READONLY : SQLITE_FULL;
        if (The()->Remembers(file->path))
            The()
                ->StateOf(file->path)
                .since.push_back({static_cast<std::size_t>(at),
                                  std::string(static_cast<const char*>(bytes), static_cast<std::size_t>(size))});
        return R(f)->pMethods->xWrite(R(f), bytes, size, at);
    }
    static int Flush(sqlite3_file* f, int flags) {
        auto* file = reinterpret_cast<File*>(f);
        if (The()->Fails()) return SQLITE_IOERR_FSYNC;
        if (The()->Remembers(file->path)) {
            State& state = The()->StateOf(file->path);
            std::ifstream stream(file->path, std::ios::binary);
            // The whole file is read again instead of applying the listed writes, so truncations
            // count too. After a failed sync the list stays, and its writes can still be lost.
            state = {true, {std::istreambuf_iterator(stream), {}}, {}};
        }
        return R(f)->pMethods->xSync(R(f), flags);
    }
    static int Delete(sqlite3_vfs*, const char* path, int flush) {
        if (The()->Fails()) return SQLITE_IOERR_DELETE;
        // The remembered content outlives the deletion, so StartAgain can bring the file back.
        if (The()->Remembers(path)) The()->StateOf(path);
        return The()->real_->xDelete(The()->real_, path, flush);
    }

    sqlite3_vfs* real_;
    sqlite3_vfs vfs_;
    Fault fault_ = None;
    int untilFault_ = 0;
    bool happened_ = false;
    std::map<std::string, State> flushed_;
};
