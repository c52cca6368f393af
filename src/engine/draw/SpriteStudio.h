// Keeps all sprites and has their pixels drawn on a few threads. Finished pictures are packed onto as few pages as
// possible; those that fill a screen have one of their own. Packing them anew takes long, so a full page gets a
// neighbour until the scene changes. Everything but the two queues between the threads belongs to the main thread.
#pragma once

#include <condition_variable>
#include <deque>
#include <filesystem>
#include <memory>
#include <mutex>
#include <set>
#include <string>
#include <string_view>
#include <thread>
#include <unordered_map>
#include <vector>

#include "engine/draw/Atlas.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/SpriteArtist.h"

namespace kelvrax::engine {

class SpriteStudio {
public:
    explicit SpriteStudio(const std::filesystem::path& content);
    ~SpriteStudio();
    SpriteStudio(const SpriteStudio&) = delete;
    SpriteStudio& operator=(const SpriteStudio&) = delete;

    // As Sprites has them.
    const Sprite* Find(std::string_view name) const;
    void ReportUnknown(std::string_view name);
    std::vector<const Sprite*> All() const;
    std::vector<std::string> Parts(const Sprite& sprite) const;
    const Sprite& Cut(const Sprite& sprite, std::size_t first, std::size_t end);
    void Want(const Sprite& sprite, float width);
    int Missing() const { return missing_; }
    void Wait();
    void ReleaseUnused();
    float Scale() const { return scale_; }
    void SetScale(float scale);

    void Collect();  // takes over what the threads have finished, as much as a frame has time for

private:
    struct Entry {
        Sprite sprite;
        SpriteRecipe recipe;
        float detail = 1;  // how much finer than its size asks for
        bool asked = false;
        bool cut = false;              // some parts of another one
        std::unique_ptr<Texture> own;  // its page, if it is large
    };
    struct Job {
        Entry* entry;
        float scale, detail;
        int round;
    };
    struct Result {
        Entry* entry;
        float detail;
        int round;
        SpritePixels picture;
        std::unique_ptr<Texture> own;  // of a large picture
        std::string problem;
    };

    Entry& Enter(SpriteRecipe recipe);
    float DetailFor(const SpriteRecipe& recipe, float width) const;
    void Ask(Entry& entry);
    void Work();  // each thread
    void Place(Result& result);
    void PlaceLarge(Result& result);
    void DropLargeUnused();
    bool DropUnused();
    static void Drop(Entry& entry);
    void Repack();

    SpriteArtist artist_;
    std::vector<std::unique_ptr<Entry>> entries_;
    std::unordered_map<std::string_view, Entry*> byName_;
    std::set<std::string, std::less<>> unknown_;
    Atlas atlas_;
    float scale_ = 1;
    int round_ = 0;  // counts the changes of scale
    int missing_ = 0;
    bool outgrown_ = false;  // pictures that have been replaced still take room

    std::mutex mutex_;
    std::condition_variable work_, done_;
    std::deque<Job> jobs_;
    std::vector<Result> results_;
    bool closing_ = false;
    std::vector<std::thread> threads_;
};

}  // namespace kelvrax::engine
