#pragma once

#include <functional>
#include <memory>
#include <string>

namespace engine {
class Texture;
}

// The album of the game's pictures in the device's gallery.
namespace PictureGallery {

// `onSaved` hears later whether it worked. The picture must not change until then.
void Save(std::shared_ptr<const engine::Texture> picture, std::string name,
          std::function<void(bool isSaved)> onSaved = {});

std::string NameOfNow();  // "2026-12-23 18-05-40", by the player's clock
}
