/*
 * Fills one choice node as a plain colour, a text, a picture or a face, setting plate, picture and
 * text together so that nothing of an earlier use remains.
 */
#include "prologue/creation/CostumeChoice.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TextureWidget.h"

REFLECT_COMPONENT(CostumeChoice, engine::Component, FIELDS(_plate, _picture, _text), CALLS())

void CostumeChoice::Show(const engine::Color& plate, bool hasPicture, std::string_view text) {
    _plate->SetColor(plate);
    _picture->Object().SetActive(hasPicture);
    _text->SetText(text);
}

void CostumeChoice::ShowPicture(std::shared_ptr<engine::Texture> picture) {
    Show(Plain, true, {});
    // Cleared first, so that no material from an earlier use alters the texture.
    _picture->SetMaterial(nullptr);
    _picture->SetMainTexture(std::move(picture));
}

void CostumeChoice::ShowFace(const PortraitBuilder::Argument& face) {
    Show(Plain, true, {});
    PortraitBuilder::Set(face, *_picture);
}
