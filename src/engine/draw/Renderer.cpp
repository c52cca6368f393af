/*
 * Keeps the driver's textures in step with the pages that a painted frame refers to, then replays
 * the frame's batches as triangles. Upload comes before Draw, since it makes the entries in pages_
 * that Draw looks up. The driver may hold fewer rows than a texture has, so the shader gets a
 * factor that corrects the vertical texel position. Groups are drawn into screen-sized textures in
 * targets_, indexed by how deep they are nested, and then painted like a picture into what
 * surrounds them.
 */
#include "engine/draw/Renderer.h"

#include <GLES2/gl2.h>

#include <bit>
#include <stdexcept>

namespace kelvrax::engine {
namespace {

// Positions count in pixels from the top left: on a screen 1000 high, y = 250 becomes 1 - 0.5 =
// 0.5. Texel positions refer to the texture's full height; stretch turns them into shares of the
// rows that the driver has.
constexpr const char* VertexShader = R"(
uniform vec2 screen;
uniform float stretch;
attribute vec2 position, texel;
attribute vec4 color, flash;
varying highp vec2 at;
varying lowp vec4 tint, glow;
void main() {
    gl_Position = vec4(position.x / screen.x * 2.0 - 1.0, 1.0 - position.y / screen.y * 2.0, 0.0, 1.0);
    at = vec2(texel.x, texel.y * stretch);
    tint = color;
    glow = flash;
})";

// A texel x below -0.5 stands for plain white, so areas without a picture need no other shader.
// The flash greys the colour by its alpha, then adds light as far as the texel is opaque. It isn't
// scaled by the tint's alpha, so a picture that fades needs a flash that fades with it.
constexpr const char* FragmentShader = R"(
precision mediump float;
uniform sampler2D page;
varying highp vec2 at;
varying lowp vec4 tint, glow;
void main() {
    vec4 texel = at.x < -0.5 ? vec4(1.0) : texture2D(page, at);
    vec3 color = texel.rgb * tint.rgb;
    color = mix(color, vec3(dot(color, vec3(0.3, 0.59, 0.11))), glow.a);
    gl_FragColor = vec4(color + glow.rgb * texel.a, texel.a * tint.a);
})";

// The index here is the location for which SendTriangles sets a pointer, so both must keep the
// same order.
constexpr const char* Attributes[] = {"position", "texel", "color", "flash"};

GLuint Compile(GLenum kind, const char* source) {
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    GLint done = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &done);
    if (done) return shader;
    char text[1000] = "";
    glGetShaderInfoLog(shader, sizeof text, nullptr, text);
    throw std::runtime_error(fmt::format("The graphics driver refuses a shader: {}", text));
}

GLuint NewTexture() {
    GLuint name = 0;
    glGenTextures(1, &name);
    glBindTexture(GL_TEXTURE_2D, name);
    // The default filter needs mipmaps, and there are none; without this the texture would count
    // as incomplete.
    for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
        glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
    // ES 2 samples textures whose sides aren't powers of two only with this wrapping.
    for (const GLenum wrap : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glTexParameteri(GL_TEXTURE_2D, wrap, GL_CLAMP_TO_EDGE);
    return name;
}

constexpr int KeepsSpare = 600;  // frames; until a scene that is entered shows all its pictures

// While a buffer is bound, OpenGL takes these pointer arguments as byte offsets into it.
const void* Offset(std::size_t bytes) {
    return reinterpret_cast<const void*>(bytes);
}

}  // namespace

Renderer::Renderer() {
    program_ = glCreateProgram();
    for (const GLuint shader : {Compile(GL_VERTEX_SHADER, VertexShader), Compile(GL_FRAGMENT_SHADER, FragmentShader)}) {
        glAttachShader(program_, shader);
        glDeleteShader(shader);
    }
    // Locations take effect when the program is linked, so this has to come first.
    for (GLuint i = 0; i < std::size(Attributes); ++i) glBindAttribLocation(program_, i, Attributes[i]);
    glLinkProgram(program_);
    GLint done = 0;
    glGetProgramiv(program_, GL_LINK_STATUS, &done);
    if (!done) throw std::runtime_error("The graphics driver can't link the shader.");
    glGenBuffers(1, &vertices_);
    glGenBuffers(1, &indices_);
}

Renderer::~Renderer() {
    for (const Page& page : pages_) glDeleteTextures(1, &page.name);
    for (const Target& target : targets_) {
        glDeleteFramebuffers(1, &target.framebuffer);
        glDeleteTextures(1, &target.texture);
    }
    glDeleteBuffers(1, &vertices_);
    glDeleteBuffers(1, &indices_);
    glDeleteProgram(program_);
}

// The reference holds only until the next call, since adding a page may move the others.
Renderer::Page& Renderer::Find(const Texture& texture) {
    const auto known =
        std::find_if(pages_.begin(), pages_.end(), [&](const Page& page) { return page.texture.Get() == &texture; });
    if (known != pages_.end()) return *known;
    return pages_.emplace_back(Page{texture, NewTexture()});
}

bool Renderer::Upload(Page& page) {
    const Texture& texture = *page.texture;
    Texture::Rows rows = texture.TakeChanged();
    // Room grows in powers of two: with 600 rows written of 2048, 1024 are asked for, which last
    // until more than that are written. bit_ceil(0) is 1, so a page with nothing written still has
    // a height by which Draw can divide.
    if (texture.Written().to > page.height || page.height == 0) {
        const auto needed = static_cast<unsigned>(texture.Written().to);
        MakeRoom(page, std::min(static_cast<int>(std::bit_ceil(needed)), texture.Height()));
        // The storage that MakeRoom gives holds none of this texture's rows, so those sent earlier
        // have to go along again.
        rows = texture.Written();
    }
    if (rows.from == rows.to) return false;
    glBindTexture(GL_TEXTURE_2D, page.name);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, rows.from, texture.Width(), rows.to - rows.from, GL_RGBA, GL_UNSIGNED_BYTE,
                    texture.Pixels().data() + static_cast<std::ptrdiff_t>(rows.from) * texture.Width());
    return true;
}

// To fetch fresh memory takes far longer than to fill it.
void Renderer::MakeRoom(Page& page, int height) {
    const int width = page.texture->Width();
    const auto spare = std::find_if(pages_.begin(), pages_.end(), [=](const Page& other) {
        return !other.texture && other.width == width && other.height >= height;
    });
    if (spare != pages_.end()) {
        // The spare entry gets the page's former name and storage in exchange and keeps its age,
        // so it is still deleted in time. The height taken over may exceed the one asked for;
        // stretch makes up for that.
        std::swap(page.name, spare->name);
        std::swap(page.width, spare->width);
        std::swap(page.height, spare->height);
        return;
    }
    page.width = width;
    page.height = height;
    glBindTexture(GL_TEXTURE_2D, page.name);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
}

bool Renderer::Upload(const Painter& frame) {
    std::erase_if(pages_, [](Page& page) {
        // The count rises only while the texture is gone, so an entry goes at its 601st call in
        // that state.
        const bool goes = !page.texture && ++page.spareFor > KeepsSpare;
        if (goes) glDeleteTextures(1, &page.name);
        return goes;
    });
    bool any = false;
    // With || instead of |= the pages after the first changed one would not be uploaded.
    for (const Painter::Batch& batch : frame.Batches())
        if (batch.page) any |= Upload(Find(*batch.page));
    return any;
}

// Leaves both buffers bound: the pointers refer to the vertex buffer that is bound when they are
// set, and glDrawElements reads from the bound index buffer.
void Renderer::SendTriangles(const Painter& frame) {
    const auto& vertices = frame.Vertices();
    const auto& indices = frame.Indices();
    glBindBuffer(GL_ARRAY_BUFFER, vertices_);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices.size() * sizeof vertices[0]), vertices.data(),
                 GL_STREAM_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices_);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof indices[0]), indices.data(),
                 GL_STREAM_DRAW);
    constexpr GLsizei size = sizeof(Painter::Vertex);
    glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, size, Offset(offsetof(Painter::Vertex, x)));
    glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, size, Offset(offsetof(Painter::Vertex, u)));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, size, Offset(offsetof(Painter::Vertex, color)));
    glVertexAttribPointer(3, 4, GL_UNSIGNED_BYTE, GL_TRUE, size, Offset(offsetof(Painter::Vertex, flash)));
    for (GLuint i = 0; i < std::size(Attributes); ++i) glEnableVertexAttribArray(i);
}

// Groups must begin and end in pairs. That keeps depth from falling below zero and leaves
// framebuffer 0 bound, on which the next Draw and Read work.
void Renderer::Draw(const Painter& frame) {
    const Vec2 screen = frame.Screen();
    glViewport(0, 0, static_cast<int>(screen.x), static_cast<int>(screen.y));
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);  // colours are premultiplied; those without alpha add light

    glUseProgram(program_);
    glUniform2f(glGetUniformLocation(program_, "screen"), screen.x, screen.y);
    SendTriangles(frame);
    std::size_t depth = 0;
    for (const Painter::Batch& batch : frame.Batches()) {
        if (batch.grouping == Painter::Grouping::Begins) {
            BeginGroup(depth++, screen, batch.area);
            continue;
        }
        // The end of a group draws as well: for the inner one of two, depth falls from 2 to 1,
        // targets_[0] is drawn into again, and targets_[1] is the picture on the batch's
        // triangles.
        if (batch.grouping == Painter::Grouping::Ends) {
            --depth;
            glBindFramebuffer(GL_FRAMEBUFFER, depth > 0 ? targets_[depth - 1].framebuffer : 0);
            Use(targets_[depth].texture, 1);
        } else if (batch.page) {
            const auto page = std::find_if(pages_.begin(), pages_.end(),
                                           [&](const Page& known) { return known.texture.Get() == batch.page; });
            if (page == pages_.end()) continue;  // released since the frame was painted
            // With 1024 of 2048 rows in the driver this gives 2, so row 512, at 0.25 of the
            // texture, is read at 0.5.
            Use(page->name, static_cast<float>(page->texture->Height()) / static_cast<float>(page->height));
        }
        glDrawElements(GL_TRIANGLES, batch.indexCount, GL_UNSIGNED_INT,
                       Offset(static_cast<std::size_t>(batch.firstIndex) * 4));
    }
}

void Renderer::Use(unsigned texture, float stretch) const {
    glBindTexture(GL_TEXTURE_2D, texture);
    glUniform1f(glGetUniformLocation(program_, "stretch"), stretch);
}

void Renderer::BeginGroup(std::size_t depth, Vec2 screen, const Rect& area) {
    // Depth rises by one at a time, so one more target is enough. Targets stay for later frames
    // and get new storage only when the screen's size changes.
    if (depth == targets_.size()) {
        Target& added = targets_.emplace_back(Target{.texture = NewTexture()});
        glGenFramebuffers(1, &added.framebuffer);
    }
    Target& target = targets_[depth];
    glBindFramebuffer(GL_FRAMEBUFFER, target.framebuffer);
    if (target.size != screen) {
        target.size = screen;
        glBindTexture(GL_TEXTURE_2D, target.texture);
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, static_cast<int>(screen.x), static_cast<int>(screen.y), 0, GL_RGBA,
                     GL_UNSIGNED_BYTE, nullptr);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, target.texture, 0);
    }
    glEnable(GL_SCISSOR_TEST);
    // The scissor counts from the bottom: on a screen 1000 high, an area whose Top() is 300 starts
    // at 700. Outside the area the target keeps what earlier groups left there, so a group mustn't
    // be shown beyond it.
    glScissor(static_cast<int>(area.x), static_cast<int>(screen.y - area.Top()), static_cast<int>(area.w),
              static_cast<int>(area.h));
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
    glDisable(GL_SCISSOR_TEST);
}

std::unique_ptr<Texture> Renderer::Read(int width, int height) const {
    std::vector<std::uint32_t> pixels(static_cast<std::size_t>(width) * height);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    auto picture = std::make_unique<Texture>(width, height);
    // OpenGL delivers the bottom row first; with a height of 3, rows 0, 1, 2 go to 2, 1, 0.
    for (int row = 0; row < height; ++row)
        picture->Write(0, height - 1 - row, width, 1, pixels.data() + static_cast<std::ptrdiff_t>(row) * width, width);
    return picture;
}

}  // namespace kelvrax::engine
