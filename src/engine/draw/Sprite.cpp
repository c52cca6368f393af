/*
 * Passes calls on to one shared SpriteStudio, which is made at first use for the folder "content"
 * and replaced as a whole by ReadFrom.
 */
#include "engine/draw/Sprite.h"

#include "engine/draw/SpriteStudio.h"

namespace kelvrax::engine {
namespace {

// Hands out the pointer itself, so that ReadFrom can put another studio in its place.
std::unique_ptr<SpriteStudio>& Studio() {
    static auto studio = std::make_unique<SpriteStudio>("content");
    return studio;
}

}  // namespace

// Gives null for an unknown name and reports it; Has asks the same without a report.
const Sprite* Sprites::Find(std::string_view name) {
    const Sprite* sprite = Studio()->Find(name);
    if (!sprite) Studio()->ReportUnknown(name);
    return sprite;
}

bool Sprites::Has(std::string_view name) {
    return Studio()->Find(name) != nullptr;
}
std::vector<const Sprite*> Sprites::All() {
    return Studio()->All();
}
std::vector<std::string> Sprites::Parts(const Sprite& sprite) {
    return Studio()->Parts(sprite);
}
const Sprite& Sprites::Cut(const Sprite& sprite, std::size_t firstPart, std::size_t endPart) {
    return Studio()->Cut(sprite, firstPart, endPart);
}
void Sprites::Want(const Sprite& sprite, float width) {
    Studio()->Want(sprite, width);
}
int Sprites::Missing() {
    return Studio()->Missing();
}
void Sprites::Wait() {
    Studio()->Wait();
}
void Sprites::ReleaseUnused() {
    Studio()->ReleaseUnused();
}
void Sprites::SetScale(float pixelsPerUnit) {
    Studio()->SetScale(pixelsPerUnit);
}
float Sprites::Scale() {
    return Studio()->Scale();
}
void Sprites::ReadFrom(const std::filesystem::path& content) {
    // The new studio is complete before the old one goes, so if its constructor throws, the old
    // one stays in use.
    Studio() = std::make_unique<SpriteStudio>(content);
}
void Sprites::Collect() {
    Studio()->Collect();
}

}  // namespace kelvrax::engine
