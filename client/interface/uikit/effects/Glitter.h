#pragma once

#include <memory>

#include "engine/ui/Widget.h"

namespace engine::ui {
class TextureWidget;
}

namespace WidgetEffect {

// A shine that passes over a picture every two seconds, over all of them at once.
class Glitter : public engine::Component {
public:
    static void On(engine::ui::Widget& widget);
    static void Off(engine::ui::Widget& widget);

    void OnFirstFrame() override;
    void OnFrame() override;
    void OnDestroy() override;

    REFLECTED_COMPONENT(Glitter)

private:
    void Attach(engine::ui::Widget& target);
    void Detach();
    engine::ui::TextureWidget& Overlay();
    void CopyGeometry();
    void UpdateRect();

    engine::Ref<engine::ui::TextureWidget> _texture;  // lies over the picture
    std::shared_ptr<engine::Material> _material;
    engine::Ref<engine::ui::Widget> _target;
    bool _isGone = false;  // it is destroyed at the end of this frame
};
}
