/*
 * Ties one film player to one texture widget; both references are reflected fields, and
 * OnFirstFrame joins the two.
 */
#pragma once

#include "engine/objects/Component.h"

namespace engine {
class FilmPlayer;
}
namespace engine::ui {
class TextureWidget;
}

// Shows the film that a player plays.
class MediaPlayer2UITexture : public engine::Component {
public:
    void OnFirstFrame() override;

    REFLECTED_COMPONENT(MediaPlayer2UITexture)

private:
    engine::Ref<engine::FilmPlayer> _mediaPlayer;
    engine::Ref<engine::ui::TextureWidget> _texture;
};
