/*
 * Has sprites drawn in the background and puts the finished pictures on pages. Want decides how
 * fine a sprite must be and Ask queues a job; Work draws it and leaves a result, which Collect
 * hands to Place on the main thread. The mutex guards jobs_, results_ and closing_, but the
 * threads read an entry's recipe without it, so a recipe mustn't change once it is entered. A
 * result is used only if its round and its detail are still the current ones.
 */
#include "engine/draw/SpriteStudio.h"

#include "engine/base/Log.h"
#include "engine/base/MainThread.h"

namespace kelvrax::engine {
namespace {

constexpr unsigned MostThreads = 8;
constexpr float FinestPicture = 1200;  // pixels from side to side, of those that are shown larger than they are
constexpr float Blurred = 1.2f;        // how much a picture may be enlarged before anybody sees it

// A page is sent to the graphics card in whole rows: a larger one would take longer than a frame.
constexpr int PageSize = 2048;
// 524288 pixels: a picture of 800 by 700 has more and gets a page of its own, one of 700 by 700 is
// packed.
constexpr std::int64_t Large = PageSize * PageSize / 8;  // pixels
constexpr std::int64_t EachFrame = Large;                // pixels that are taken over at once, and one picture more
constexpr std::size_t MostPages = 6;                     // until they are packed anew in the middle of a scene
constexpr std::size_t MostLarge = 64 << 20;  // bytes of large pictures, before those that nobody has seen lately go

std::int64_t PixelsOf(const SpritePixels& picture) {
    return std::int64_t{picture.width} * picture.height;
}

std::size_t BytesOf(const Texture& page) {
    return page.Pixels().size_bytes();
}

// The border is packed too but left out of texels: 66 by 34 pixels at 100, 200 give 101, 201, 64,
// 32. Repack reckons back from this, so both must change together.
void Put(Sprite& sprite, int width, int height, const Atlas::Place& place) {  // width and height with the border
    sprite.page = place.page;
    sprite.texels = {static_cast<float>(place.x + 1), static_cast<float>(place.y + 1), static_cast<float>(width - 2),
                     static_cast<float>(height - 2)};
}

}  // namespace

SpriteStudio::SpriteStudio(const std::filesystem::path& content) : artist_(content / "art"), atlas_(PageSize) {
    for (SpriteRecipe& recipe : SpriteList::Read(content / "sprites")) Enter(std::move(recipe));
}

SpriteStudio::~SpriteStudio() {
    {
        const std::lock_guard lock(mutex_);
        // Set under the lock, or a thread that has just tested it and isn't asleep yet would miss
        // the call. Queued jobs are dropped; a picture that is being drawn is finished before join
        // returns.
        closing_ = true;
    }
    work_.notify_all();
    for (std::thread& thread : threads_) thread.join();
}

SpriteStudio::Entry& SpriteStudio::Enter(SpriteRecipe recipe) {
    auto entry = std::make_unique<Entry>();
    entry->sprite.name = recipe.name;
    entry->sprite.size = recipe.size;
    entry->sprite.slice = recipe.slice;
    entry->recipe = std::move(recipe);
    // The key is a view of the name inside the entry. Entries live on the heap and are never
    // removed, so the keys and the pointers in jobs hold while the vector grows.
    byName_.emplace(entry->sprite.name, entry.get());
    return *entries_.emplace_back(std::move(entry));
}

const Sprite* SpriteStudio::Find(std::string_view name) const {
    const auto found = byName_.find(name);
    return found == byName_.end() ? nullptr : &found->second->sprite;
}

void SpriteStudio::ReportUnknown(std::string_view name) {
    if (unknown_.emplace(name).second) Log::Error("There is no sprite '{}'.", name);
}

std::vector<const Sprite*> SpriteStudio::All() const {
    std::vector<const Sprite*> all;
    for (const auto& entry : entries_)
        if (!entry->cut) all.push_back(&entry->sprite);
    return all;
}

std::vector<std::string> SpriteStudio::Parts(const Sprite& sprite) const {
    std::vector<std::string> ids;
    for (const SpritePart& part : byName_.find(sprite.name)->second->recipe.parts) ids.push_back(part.id);
    return ids;
}

const Sprite& SpriteStudio::Cut(const Sprite& sprite, std::size_t first, std::size_t end) {
    const SpriteRecipe& whole = byName_.find(sprite.name)->second->recipe;
    // With 5 parts, 1 to 9 is clipped to 1 to 5 and enters 'hero#1-5'. A range of no parts or of
    // all gives back the sprite itself.
    end = std::min(end, whole.parts.size());
    if (first >= end || end - first == whole.parts.size()) return sprite;
    const std::string name = fmt::format("{}#{}-{}", sprite.name, first, end);
    if (const Sprite* known = Find(name)) return *known;
    SpriteRecipe recipe = whole;
    recipe.name = name;
    recipe.parts.assign(whole.parts.begin() + static_cast<std::ptrdiff_t>(first),
                        whole.parts.begin() + static_cast<std::ptrdiff_t>(end));
    Entry& entry = Enter(std::move(recipe));
    entry.cut = true;
    return entry.sprite;
}

// --- drawing

void SpriteStudio::Want(const Sprite& sprite, float width) {
    sprite.used = true;
    const auto found = byName_.find(sprite.name);
    if (found == byName_.end()) return;
    Entry& entry = *found->second;
    const float detail = DetailFor(entry.recipe, width);
    if (entry.asked && detail <= entry.detail) return;
    entry.detail = std::max(entry.detail, detail);
    Ask(entry);
}

// In steps, so that what grows slowly isn't drawn again all the time.
float SpriteStudio::DetailFor(const SpriteRecipe& recipe, float width) const {
    const float pixels = scale_ * recipe.resolution,
                most = FinestPicture / (std::max(recipe.size.x, recipe.size.y) * pixels);
    // A square sprite of 100 units at scale 2 has 200 pixels; shown 500 wide, 2.5 is wanted. 1.5
    // enlarged by 1.2 reaches only 1.8, so 2.25 is chosen.
    const float wanted = std::min(width / (recipe.size.x * pixels), most);
    float detail = 1;
    while (detail * Blurred < wanted) detail *= 1.5f;
    return detail;
}

void SpriteStudio::Ask(Entry& entry) {
    entry.asked = true;
    // Counts the jobs of this round that Collect hasn't seen; two for the same entry count twice.
    ++missing_;
    {
        const std::lock_guard lock(mutex_);
        jobs_.push_back({&entry, scale_, entry.detail, round_});
    }
    static const unsigned most = std::clamp(std::thread::hardware_concurrency(), 1u, MostThreads);  // read from a file
    if (threads_.size() < most) threads_.emplace_back([this] { Work(); });
    work_.notify_one();
}

void SpriteStudio::Work() {
    std::unique_lock lock(mutex_);
    while (true) {
        work_.wait(lock, [this] { return closing_ || !jobs_.empty(); });
        if (closing_) return;
        const Job job = jobs_.front();
        jobs_.pop_front();
        lock.unlock();
        Result result{.entry = job.entry, .detail = job.detail, .round = job.round};
        // What goes wrong travels as text in the result: an exception that left the thread would
        // end the program, and Collect must still count the job off missing_.
        try {
            const SpritePixels& picture = result.picture = artist_.Draw(job.entry->recipe, job.scale * job.detail);
            if (PixelsOf(picture) > Large) {  // here, because fresh memory takes long
                result.own = std::make_unique<Texture>(picture.width, picture.height);
                result.own->Write(0, 0, picture.width, picture.height, picture.pixels.data(), picture.width);
                // Width and height stay, because Collect sorts and counts by them.
                result.picture.pixels = {};
            }
        } catch (const std::exception& error) {
            result.problem = error.what();
        }
        lock.lock();
        // Only the first result posts a Collect, which takes all that have gathered by then. The
        // test stands before the push and under the same lock, so no result is left without one.
        if (results_.empty()) MainThread::Post(Sprites::Collect);
        results_.push_back(std::move(result));
        done_.notify_one();
    }
}

void SpriteStudio::Collect() {
    std::vector<Result> results;
    {
        const std::lock_guard lock(mutex_);
        results.swap(results_);
    }
    // The highest first, because these pack best.
    std::sort(results.begin(), results.end(),
              [](const Result& a, const Result& b) { return a.picture.height > b.picture.height; });
    std::int64_t taken = 0;
    for (auto next = results.begin(); next != results.end(); ++next) {
        // Tested before a picture is taken, so at least one gets through, however large. The rest
        // goes back and still counts as missing, which keeps Wait going.
        if (taken > EachFrame) {
            const std::lock_guard lock(mutex_);
            if (results_.empty()) MainThread::Post(Sprites::Collect);
            std::move(next, results.end(), std::back_inserter(results_));
            return;
        }
        Result& result = *next;
        taken += PixelsOf(result.picture);
        // Must come before the count: SetScale has set missing_ to 0 and no longer counts jobs of
        // older rounds.
        if (result.round != round_) continue;  // the window has changed meanwhile; it is being drawn again
        --missing_;
        if (result.detail != result.entry->detail) continue;  // a finer one is on its way
        if (result.problem.empty()) {
            Place(result);
        } else {
            // The entry stays asked, so Want doesn't try the same detail again in every frame.
            Log::Error("{}: sprite '{}' can't be drawn: {}", result.entry->recipe.where, result.entry->sprite.name,
                       result.problem);
        }
    }
}

void SpriteStudio::Wait() {
    while (missing_ > 0) {
        {
            std::unique_lock lock(mutex_);
            done_.wait(lock, [this] { return !results_.empty(); });
        }
        Collect();
    }
}

void SpriteStudio::SetScale(float scale) {
    // Written so that NaN is refused too.
    if (scale == scale_ || !(scale > 0)) return;
    scale_ = scale;
    ++round_;
    // Queued jobs are cleared below and running ones belong to an older round, so nothing is
    // missing until Ask counts anew. The round must rise before that, as Ask copies it into the
    // jobs.
    missing_ = 0;
    {
        const std::lock_guard lock(mutex_);
        jobs_.clear();
    }
    for (const auto& entry : entries_)
        if (entry->asked) Ask(*entry);
}

// --- pages

void SpriteStudio::Place(Result& result) {
    Entry& entry = *result.entry;
    const SpritePixels& picture = result.picture;
    Sprite& sprite = entry.sprite;
    sprite.inside = picture.inside;
    // Otherwise DropLargeUnused would throw out the very picture that has just come.
    sprite.used = true;
    if (result.own) return PlaceLarge(result);
    outgrown_ |= sprite.page != nullptr;
    entry.own.reset();
    sprite.page = nullptr;  // its own page is gone, and what is packed anew below is read from where it was
    auto place = atlas_.AddToPages(picture.width, picture.height, picture.pixels.data(), picture.width);
    if (!place) {
        // Packing anew pays only if it wins room. DropUnused stands first so that it runs even
        // when outgrown_ is set; if neither helps, the pages go beyond MostPages.
        if (atlas_.PageCount() >= MostPages && (DropUnused() || outgrown_)) Repack();
        place = atlas_.Add(picture.width, picture.height, picture.pixels.data(), picture.width);
    }
    Put(sprite, picture.width, picture.height, *place);
}

void SpriteStudio::PlaceLarge(Result& result) {
    Entry& entry = *result.entry;
    outgrown_ |= entry.sprite.page != nullptr && !entry.own;
    entry.own = std::move(result.own);
    Put(entry.sprite, entry.own->Width(), entry.own->Height(), {entry.own.get(), 0, 0});
    DropLargeUnused();
}

// Whatever has been painted since the last large picture came stays.
void SpriteStudio::DropLargeUnused() {
    std::size_t bytes = 0;
    for (const auto& entry : entries_)
        if (entry->own) bytes += BytesOf(*entry->own);
    if (bytes <= MostLarge) return;
    for (const auto& entry : entries_) {
        if (!entry->own) continue;
        if (!entry->sprite.used) Drop(*entry);
        // The marks start afresh, so that the next time shows what has been wanted since. If
        // everything is in use, the limit is exceeded.
        entry->sprite.used = false;
    }
}

void SpriteStudio::ReleaseUnused() {
    if (DropUnused() || outgrown_ || atlas_.PageCount() > 1) Repack();
    for (const auto& entry : entries_) entry->sprite.used = false;
}

void SpriteStudio::Drop(Entry& entry) {
    entry.sprite.page = nullptr;
    entry.own.reset();
    // Lets the next Want ask for it again.
    entry.asked = false;
    entry.detail = 1;
}

bool SpriteStudio::DropUnused() {
    bool any = false;
    for (const auto& entry : entries_) {
        if (!entry->sprite.page || entry->sprite.used) continue;
        // Asked before Drop, which resets own. Only packed pictures leave gaps that a Repack can
        // close; a page of its own is simply freed.
        any |= !entry->own;
        Drop(*entry);
    }
    return any;
}

// Moves all pictures together on fresh pages. They needn't be drawn again: the old pages are still there.
void SpriteStudio::Repack() {
    outgrown_ = false;
    std::vector<Sprite*> sprites;
    for (const auto& entry : entries_)
        if (entry->sprite.page && !entry->own) sprites.push_back(&entry->sprite);
    std::sort(sprites.begin(), sprites.end(),
              [](const Sprite* a, const Sprite* b) { return a->texels.h > b->texels.h; });
    // Must live to the end of the loop, as the sprites still point to its pages.
    const Atlas old = std::exchange(atlas_, Atlas(PageSize));
    for (Sprite* sprite : sprites) {
        const int x = static_cast<int>(sprite->texels.x) - 1, y = static_cast<int>(sprite->texels.y) - 1;
        const int width = static_cast<int>(sprite->texels.w) + 2, height = static_cast<int>(sprite->texels.h) + 2;
        const int pitch = sprite->page->Width();
        Put(*sprite, width, height,
            atlas_.Add(width, height, sprite->page->Pixels().data() + static_cast<std::ptrdiff_t>(y) * pitch + x,
                       pitch));
    }
}

}  // namespace kelvrax::engine
