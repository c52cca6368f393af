// Plain vectors, rectangles and colours. y points up everywhere outside the form markup; angles are degrees,
// counter-clockwise.
#pragma once

#include <cmath>
#include <cstdint>
#include <optional>
#include <string_view>

namespace kelvrax::engine {

struct Vec2 {
    float x = 0, y = 0;
    friend Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
    friend Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
    friend Vec2 operator*(Vec2 a, float f) { return {a.x * f, a.y * f}; }
    // Scales each axis by itself; this is no dot product.
    friend Vec2 operator*(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }
    friend bool operator==(Vec2 a, Vec2 b) = default;
    float Length() const { return std::hypot(x, y); }
};

struct Vec3 {
    float x = 0, y = 0, z = 0;
    Vec3() = default;
    constexpr Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    // Not explicit, so a Vec2 can be given where a Vec3 is wanted. The way back loses z and has to
    // be asked for with Flat.
    constexpr Vec3(Vec2 v, float z = 0) : x(v.x), y(v.y), z(z) {}
    friend Vec3 operator+(Vec3 a, Vec3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend Vec3 operator-(Vec3 a, Vec3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend Vec3 operator*(Vec3 a, float f) { return {a.x * f, a.y * f, a.z * f}; }
    friend bool operator==(Vec3 a, Vec3 b) = default;
    float Length() const { return std::sqrt(x * x + y * y + z * z); }
    Vec2 Flat() const { return {x, y}; }
};

struct Rect {  // x, y: the corner with the smallest values
    float x = 0, y = 0, w = 0, h = 0;
    float Right() const { return x + w; }
    float Top() const { return y + h; }
    Vec2 Center() const { return {x + w / 2, y + h / 2}; }
    // The right and top edges are outside, so a point on the border of two neighbours belongs to
    // one: with x from 0 to 10 and 10 to 20, 10 is in the second. A rectangle without width or
    // height contains nothing.
    bool Contains(Vec2 p) const { return p.x >= x && p.x < x + w && p.y >= y && p.y < y + h; }
    // Rectangles that merely touch don't intersect.
    bool Intersects(const Rect& o) const { return x < o.Right() && o.x < Right() && y < o.Top() && o.y < Top(); }
    friend bool operator==(const Rect&, const Rect&) = default;
};

struct Color {  // 0 to 1, not premultiplied
    float r = 1, g = 1, b = 1, a = 1;
    // Takes 0xRRGGBB and ignores higher bits: 0xff8000 becomes 1, 128/255, 0.
    static constexpr Color Hex(std::uint32_t rgb, float a = 1) {
        return {static_cast<float>(rgb >> 16 & 255) / 255, static_cast<float>(rgb >> 8 & 255) / 255,
                static_cast<float>(rgb & 255) / 255, a};
    }
    static std::optional<Color> Parse(std::string_view text);  // "#fff" or "#ffffff", also with alpha
    // None of these operators clamps, so results may leave 0 to 1, and differences may be
    // negative. Alpha is treated like the other channels: c * 0.5f is also half as opaque.
    friend Color operator+(Color x, Color y) { return {x.r + y.r, x.g + y.g, x.b + y.b, x.a + y.a}; }
    friend Color operator-(Color x, Color y) { return {x.r - y.r, x.g - y.g, x.b - y.b, x.a - y.a}; }
    friend Color operator*(Color c, float f) { return {c.r * f, c.g * f, c.b * f, c.a * f}; }
    friend Color operator*(Color x, Color y) { return {x.r * y.r, x.g * y.g, x.b * y.b, x.a * y.a}; }
    friend bool operator==(const Color&, const Color&) = default;
};

// A 2D transform: p -> (a p.x + c p.y + x, b p.x + d p.y + y).
struct Affine {
    // The defaults leave every point where it is.
    float a = 1, b = 0, c = 0, d = 1, x = 0, y = 0;
    Vec2 operator*(Vec2 p) const { return {a * p.x + c * p.y + x, b * p.x + d * p.y + y}; }
    // The right one is applied first. A shift by 10 times a scale by 2 takes x = 1 to 12; the
    // other way round it gives 22.
    Affine operator*(const Affine& o) const {
        return {a * o.a + c * o.b, b * o.a + d * o.b,     a * o.c + c * o.d,
                b * o.c + d * o.d, a * o.x + c * o.y + x, b * o.x + d * o.y + y};
    }
    Affine Inverse() const {
        const float det = a * d - b * c;
        // A transform that flattens the plane has no inverse. The result then takes every point to
        // the origin, without a division by zero.
        if (det == 0) return {0, 0, 0, 0, 0, 0};
        const float i = 1 / det;
        // The last two undo the shift after the scale: with a = 2, d = 1, x = 10 the inverse has a
        // = 0.5, x = -5, and takes 12 back to 1.
        return {d * i, -b * i, -c * i, a * i, (c * y - d * x) * i, (b * x - a * y) * i};
    }
};

}  // namespace kelvrax::engine
