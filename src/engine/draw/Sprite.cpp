#include "engine/draw/Sprite.h"

#include <condition_variable>
#include <set>
#include <thread>

#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/draw/Atlas.h"
#include "engine/draw/SpriteArtist.h"
#include "engine/draw/SpriteList.h"

namespace kelvrax::engine {
namespace {

// Large enough for all pictures of a scene. Small windows need less, and drivers without a graphics card fill every page first.
int PageFor(float scale) { return scale > 0.6f ? 4096 : 2048; }

constexpr float FinestPicture = 1200;  // pixels from side to side, of those that are shown larger than they are
constexpr float Blurred = 1.2f;        // how much a picture may be enlarged before anybody sees it

// All sprites, and the threads that draw them. Everything but the two queues belongs to the main thread.
class Studio {
public:
    explicit Studio(const std::filesystem::path& content) : artist_(content / "art"), atlas_(PageFor(1)) {
        for (SpriteRecipe& recipe : SpriteList::Read(content / "sprites")) Enter(std::move(recipe));
    }

    ~Studio() {
        {
            const std::lock_guard lock(mutex_);
            closing_ = true;
        }
        work_.notify_all();
        for (std::thread& thread : threads_) thread.join();
    }

    const Sprite* Find(std::string_view name) const {
        const auto found = byName_.find(name);
        return found == byName_.end() ? nullptr : &found->second->sprite;
    }

    void ReportUnknown(std::string_view name) {
        if (unknown_.emplace(name).second) Log::Error("There is no sprite '{}'.", name);
    }

    std::vector<const Sprite*> All() const {
        std::vector<const Sprite*> all;
        for (const auto& entry : entries_)
            if (!entry->cut) all.push_back(&entry->sprite);
        return all;
    }

    std::vector<std::string> Parts(const Sprite& sprite) const {
        std::vector<std::string> ids;
        for (const SpritePart& part : byName_.find(sprite.name)->second->recipe.parts) ids.push_back(part.id);
        return ids;
    }

    const Sprite& Cut(const Sprite& sprite, std::size_t first, std::size_t end) {
        const SpriteRecipe& whole = byName_.find(sprite.name)->second->recipe;
        end = std::min(end, whole.parts.size());
        if (first >= end || end - first == whole.parts.size()) return sprite;
        const std::string name = fmt::format("{}#{}-{}", sprite.name, first, end);
        if (const Sprite* known = Find(name)) return *known;
        SpriteRecipe recipe = whole;
        recipe.name = name;
        recipe.parts.assign(whole.parts.begin() + static_cast<std::ptrdiff_t>(first), whole.parts.begin() + static_cast<std::ptrdiff_t>(end));
        Entry& entry = Enter(std::move(recipe));
        entry.cut = true;
        return entry.sprite;
    }

    void Want(const Sprite& sprite, float width) {
        sprite.used = true;
        const auto found = byName_.find(sprite.name);
        if (found == byName_.end()) return;
        Entry& entry = *found->second;
        const float detail = DetailFor(entry, width);
        if (entry.asked && detail <= entry.detail) return;
        entry.detail = std::max(entry.detail, detail);
        Ask(entry);
    }

    int Missing() const { return missing_; }

    void Wait() {
        while (missing_ > 0) {
            {
                std::unique_lock lock(mutex_);
                done_.wait(lock, [this] { return !results_.empty(); });
            }
            Collect();
        }
    }

    // Takes over what the threads have finished. The highest first, because these pack best.
    void Collect() {
        std::vector<Result> results;
        {
            const std::lock_guard lock(mutex_);
            results.swap(results_);
        }
        std::sort(results.begin(), results.end(), [](const Result& a, const Result& b) { return a.picture.height > b.picture.height; });
        for (Result& result : results) {
            if (result.round != round_) continue;  // the window has changed meanwhile; it is being drawn again
            --missing_;
            if (result.detail != result.entry->detail) continue;  // a finer one is on its way
            if (result.problem.empty()) {
                Place(result.entry->sprite, result.picture);
            } else {
                Log::Error("{}: sprite '{}' can't be drawn: {}", result.entry->recipe.where, result.entry->sprite.name, result.problem);
            }
        }
    }

    void ReleaseUnused() {
        DropUnused();
        for (const auto& entry : entries_) entry->sprite.used = false;
    }

    float Scale() const { return scale_; }
    void SetScale(float scale) {
        if (scale == scale_ || !(scale > 0)) return;
        scale_ = scale;
        ++round_;
        missing_ = 0;
        {
            const std::lock_guard lock(mutex_);
            jobs_.clear();
        }
        if (atlas_.Empty()) atlas_ = Atlas(PageFor(scale));
        for (const auto& entry : entries_)
            if (entry->asked) Ask(*entry);
    }

private:
    struct Entry {
        Sprite sprite;
        SpriteRecipe recipe;
        float detail = 1;  // how much finer than its size asks for
        bool asked = false;
        bool cut = false;  // some parts of another one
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
        std::string problem;
    };

    Entry& Enter(SpriteRecipe recipe) {
        auto entry = std::make_unique<Entry>();
        entry->sprite.name = recipe.name;
        entry->sprite.size = recipe.size;
        entry->sprite.slice = recipe.slice;
        entry->recipe = std::move(recipe);
        byName_.emplace(entry->sprite.name, entry.get());
        return *entries_.emplace_back(std::move(entry));
    }

    // In steps, so that what grows slowly isn't drawn again all the time.
    float DetailFor(const Entry& entry, float width) const {
        const SpriteRecipe& recipe = entry.recipe;
        const float pixels = scale_ * recipe.resolution, most = FinestPicture / (std::max(recipe.size.x, recipe.size.y) * pixels);
        const float wanted = std::min(width / (recipe.size.x * pixels), most);
        float detail = 1;
        while (detail * Blurred < wanted) detail *= 1.5f;
        return detail;
    }

    void Ask(Entry& entry) {
        entry.asked = true;
        ++missing_;
        {
            const std::lock_guard lock(mutex_);
            jobs_.push_back({&entry, scale_, entry.detail, round_});
        }
        if (threads_.size() < std::clamp(std::thread::hardware_concurrency(), 1u, 8u)) threads_.emplace_back([this] { Work(); });
        work_.notify_one();
    }

    void Work() {
        std::unique_lock lock(mutex_);
        while (true) {
            work_.wait(lock, [this] { return closing_ || !jobs_.empty(); });
            if (closing_) return;
            const Job job = jobs_.front();
            jobs_.pop_front();
            lock.unlock();
            Result result{.entry = job.entry, .detail = job.detail, .round = job.round};
            try {
                result.picture = artist_.Draw(job.entry->recipe, job.scale * job.detail);
            } catch (const std::exception& error) {
                result.problem = error.what();
            }
            lock.lock();
            if (results_.empty()) MainThread::Post(CollectFinished);
            results_.push_back(std::move(result));
            done_.notify_one();
        }
    }

    static void CollectFinished();

    void Place(Sprite& sprite, const SpritePixels& picture) {
        sprite.inside = picture.inside;
        sprite.used = true;
        auto place = atlas_.AddToPages(picture.width, picture.height, picture.pixels.data(), picture.width);
        if (!place) {
            DropUnused();  // before another page divides the scene
            place = atlas_.Add(picture.width, picture.height, picture.pixels.data(), picture.width);
        }
        Put(sprite, picture.width, picture.height, *place);
    }

    // Moves the other pictures together. They need no drawing: the pages are still there.
    void DropUnused() {
        std::vector<Sprite*> kept;
        bool dropped = false;
        for (const auto& entry : entries_) {
            if (!entry->sprite.page) continue;
            if (entry->sprite.used) {
                kept.push_back(&entry->sprite);
            } else {
                entry->sprite.page = nullptr;
                entry->asked = false;
                dropped = true;
            }
        }
        if (!dropped) return;
        std::sort(kept.begin(), kept.end(), [](const Sprite* a, const Sprite* b) { return a->texels.h > b->texels.h; });
        const Atlas old = std::exchange(atlas_, Atlas(PageFor(scale_)));
        for (Sprite* sprite : kept) {
            const int x = static_cast<int>(sprite->texels.x) - 1, y = static_cast<int>(sprite->texels.y) - 1;
            const int width = static_cast<int>(sprite->texels.w) + 2, height = static_cast<int>(sprite->texels.h) + 2;
            const int pitch = sprite->page->Width();
            Put(*sprite, width, height, atlas_.Add(width, height, sprite->page->Pixels().data() + static_cast<std::ptrdiff_t>(y) * pitch + x, pitch));
        }
    }

    static void Put(Sprite& sprite, int width, int height, const Atlas::Place& place) {
        sprite.page = place.page;
        sprite.texels = {static_cast<float>(place.x + 1), static_cast<float>(place.y + 1), static_cast<float>(width - 2), static_cast<float>(height - 2)};
    }

    SpriteArtist artist_;
    Atlas atlas_;
    std::vector<std::unique_ptr<Entry>> entries_;
    std::map<std::string, Entry*, std::less<>> byName_;
    std::set<std::string, std::less<>> unknown_;
    float scale_ = 1;
    int round_ = 0;  // counts the changes of scale
    int missing_ = 0;

    std::mutex mutex_;
    std::condition_variable work_, done_;
    std::deque<Job> jobs_;
    std::vector<Result> results_;
    bool closing_ = false;
    std::vector<std::thread> threads_;
};

std::unique_ptr<Studio>& TheStudio() {
    static auto studio = std::make_unique<Studio>("content");
    return studio;
}

void Studio::CollectFinished() { TheStudio()->Collect(); }

}  // namespace

const Sprite* Sprites::Find(std::string_view name) {
    const Sprite* sprite = TheStudio()->Find(name);
    if (!sprite) TheStudio()->ReportUnknown(name);
    return sprite;
}

bool Sprites::Has(std::string_view name) { return TheStudio()->Find(name) != nullptr; }
std::vector<const Sprite*> Sprites::All() { return TheStudio()->All(); }
std::vector<std::string> Sprites::Parts(const Sprite& sprite) { return TheStudio()->Parts(sprite); }
const Sprite& Sprites::Cut(const Sprite& sprite, std::size_t firstPart, std::size_t endPart) {
    return TheStudio()->Cut(sprite, firstPart, endPart);
}
void Sprites::Want(const Sprite& sprite, float width) { TheStudio()->Want(sprite, width); }
int Sprites::Missing() { return TheStudio()->Missing(); }
void Sprites::Wait() { TheStudio()->Wait(); }
void Sprites::ReleaseUnused() { TheStudio()->ReleaseUnused(); }
void Sprites::SetScale(float pixelsPerUnit) { TheStudio()->SetScale(pixelsPerUnit); }
float Sprites::Scale() { return TheStudio()->Scale(); }
void Sprites::ReadFrom(const std::filesystem::path& content) { TheStudio() = std::make_unique<Studio>(content); }

}  // namespace kelvrax::engine
