// Sends what a Painter has collected to OpenGL ES 2, with one shader for everything. Needs a current context, which
// the window makes.
#pragma once

#include <memory>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Texture.h"

namespace kelvrax::engine {

class Renderer {
public:
    Renderer();  // throws when the driver can't do what is needed
    ~Renderer();
    Renderer(const Renderer&) = delete;
    Renderer& operator=(const Renderer&) = delete;

    bool Upload(const Painter& frame);  // the pixels it needs; false: all were there already
    void Draw(const Painter& frame);
    std::unique_ptr<Texture> Read(int width, int height) const;  // what was drawn; before the window shows it

private:
    // The driver's copy ends below the last row that was written. Without a graphics card it fills all it is asked for,
    // and for a page that is mostly empty that takes longer than everything else until the first picture.
    struct Page {
        Ref<const Texture> texture;  // empty: it is gone, and for a while another one can have its place
        unsigned name;
        int width = 0, height = 0;
        int spareFor = 0;  // frames
    };
    struct Target {  // where a group's picture is drawn; one for each that lies inside of another
        unsigned framebuffer = 0, texture = 0;
        Vec2 size;
    };
    Page& Find(const Texture& texture);
    bool Upload(Page& page);
    void MakeRoom(Page& page, int height);
    void SendTriangles(const Painter& frame);
    void BeginGroup(std::size_t depth, Vec2 screen, const Rect& area);
    void Use(unsigned texture, float stretch) const;

    unsigned program_ = 0, vertices_ = 0, indices_ = 0;
    std::vector<Page> pages_;
    std::vector<Target> targets_;
};

}  // namespace kelvrax::engine
