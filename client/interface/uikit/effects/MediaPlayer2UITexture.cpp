/*
 * Hands the textures that a film player announces through NewTexture to a texture widget,
 * listening from the first frame on.
 */
#include "uikit/effects/MediaPlayer2UITexture.h"

#include "engine/film/FilmPlayer.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/TextureWidget.h"

REFLECT_COMPONENT(MediaPlayer2UITexture, engine::Component, FIELDS(_mediaPlayer, _texture), CALLS())

void MediaPlayer2UITexture::OnFirstFrame() {
    _mediaPlayer->NewTexture.Add(
        *this, [this](const std::shared_ptr<engine::Texture>& texture) { _texture->SetMainTexture(texture); });
}
