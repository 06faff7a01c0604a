#pragma once

#include <memory>

#include "engine/math/Rect.h"

namespace engine {

class Material;
class RenderTexture;
class Texture;

// Copies a picture over the whole of another, through a material that gets it as "_MainTex": one pass of its shader, or
// all of them. Without a material the pixels are copied as they are. No target means the screen.
// A render texture of several samples a pixel may be copied onto itself.
void CopyPicture(const std::shared_ptr<Texture>& source, Texture* target, const Material* material = nullptr,
                 int pass = -1);

// Changes a whole picture by a material that gets it as "_MainTex". That waits for the next plain copy of the picture,
// which spares a pass over all of it, or until somebody draws over it.
void ChangePicture(const std::shared_ptr<RenderTexture>& picture, std::shared_ptr<const Material> material);
void ApplyChange(Texture* picture);  // now, if one waits

// Draws a material over the whole of a picture. That waits in the same way, and comes after the change.
void CoverPicture(const std::shared_ptr<RenderTexture>& picture, std::shared_ptr<const Material> material);

// Draws a single rectangle at once. `place` goes from 0 to 1 across the target, `uv` across the picture.
void DrawQuad(Texture* target, const Material& material, int pass = -1, const Rect& place = {0, 0, 1, 1},
              const Rect& uv = {0, 0, 1, 1});
}
