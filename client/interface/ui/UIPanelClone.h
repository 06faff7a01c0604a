#pragma once

#include <vector>

#include "engine/objects/Component.h"
#include "engine/render/DrawList.h"

namespace engine::ui {
class Panel;
}

// Draws a panel, and all panels below it, a second time at its own place: a live copy, as large as its own scale says.
// It lies where the panel lies that the copy's object belongs to.
class UIPanelClone : public engine::Component, private engine::Drawable {
public:
    engine::ui::Panel* Target() const;
    void SetTarget(engine::ui::Panel* panel);

    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(UIPanelClone)

private:
    void InitPanels();
    void AddPanel(engine::ui::Panel* panel);
    void RemovePanel(engine::ui::Panel* panel);
    void AddDraws(const engine::Camera& camera, engine::DrawList& list) override;

    engine::Ref<engine::ui::Panel> _target;
    std::vector<engine::Ref<engine::ui::Panel>> _panels;  // the target and those below it, while they are shown
};
