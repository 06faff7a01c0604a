#pragma once

#include "clans/EmblemAtlas.h"
#include "engine/objects/Component.h"

namespace engine::ui {
class TextureWidget;
}

// Shows a tribe's emblem in the widget on its object, and follows it when it changes.
class EmblemTexture : public engine::Component {
public:
    // Cells come from ClanSystem::GetEmblem. For NoEmblem the widget gives way to `placeholder`; without one it keeps
    // what it shows.
    static void Set(engine::ui::TextureWidget* widget, const Point2& cell, engine::SceneObject* placeholder = nullptr);

    void OnCreate() override;

    REFLECTED_COMPONENT(EmblemTexture)

private:
    void Draw();

    Point2 _cell = EmblemAtlas::NoEmblem;
};
