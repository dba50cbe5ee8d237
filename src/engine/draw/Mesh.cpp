/*
 * Draws a strip of quads between pairs of corners, each quad taking over the last two corners of
 * the one before, and maps each corner's uv from a share of the picture to the picture's place in
 * its texture.
 */
#include "engine/draw/Mesh.h"

#include "engine/draw/Texture.h"

void Mesh::Draw(Batcher& batcher) {
    const Picture* picture = image.Get();
    if (!picture) return;
    const auto cornerAt = [&](std::size_t i) {
        Corner corner = corners[i];
        corner.uv = picture->uv.min + (picture->uv.max - picture->uv.min) * corner.uv;
        return corner;
    };
    // Six corners give two quads, fewer than four give none, and a last corner without a partner
    // is left out.
    for (std::size_t i = 0; i + 3 < corners.size(); i += 2) {
        batcher.Quad(*picture->texture, cornerAt(i), cornerAt(i + 2), cornerAt(i + 3), cornerAt(i + 1));
    }
}

Rect Mesh::Bounds() {
    if (corners.empty()) return {};
    Rect area{corners[0].position, corners[0].position};
    for (const Corner& corner : corners) area.Include(corner.position);
    return area;
}

void Mesh::Describe(Class<Mesh>& c) {
    c.Include<Drawable>();
    c.Field("image", &Mesh::image);
}

REGISTER(Mesh);
