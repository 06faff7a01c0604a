#pragma once

#include <string_view>

namespace engine::ui {
class TextureWidget;
}

// Shows the picture of an event as soon as it has come. Events bring their own: it may be newer than the program.
// Without one nothing changes; without a texture neither.
void ShowEventPicture(engine::ui::TextureWidget* texture, std::string_view name);
