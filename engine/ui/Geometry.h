#pragma once

#include <vector>

#include "engine/math/Rect.h"

namespace engine::ui {

using Verts = std::vector<Vec3>;
using Uvs = std::vector<Vec2>;
using Colors = std::vector<Color>;

// What a widget looks like, in its own space: quads of four corners each, from the lower left over the upper left.
struct Geometry {
    std::vector<Vec3> Verts;
    std::vector<Vec2> Uvs;
    std::vector<Color> Colors;

    void Clear() {
        Verts.clear();
        Uvs.clear();
        Colors.clear();
    }
};

// Appends an upright quad.
inline void AddQuad(Verts& verts, Uvs& uvs, Colors& colors, const Rect& place, const Rect& picture,
                    const Color& color) {
    verts.insert(verts.end(), {{place.X, place.Y, 0},
                               {place.X, place.Top(), 0},
                               {place.Right(), place.Top(), 0},
                               {place.Right(), place.Y, 0}});
    uvs.insert(uvs.end(), {{picture.X, picture.Y},
                           {picture.X, picture.Top()},
                           {picture.Right(), picture.Top()},
                           {picture.Right(), picture.Y}});
    colors.insert(colors.end(), 4, color);
}
}
