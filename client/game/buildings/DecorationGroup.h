#pragma once

#include <vector>

#include "engine/math/Vectors.h"
#include "ui/UIBase.h"

// Small marks of the interface that stay over things in the world, such as the sign over one's own building site.
class DecorationGroup : public UIBase {
public:
    struct Option {
        engine::Vec3 UIOffset{0};
        engine::Vec3 WorldOffset{0};
    };

    // A copy of the pattern that goes with `parent`, until Stop, or until that is gone or switched off.
    engine::SceneObject* Register(engine::SceneObject& parent, const engine::SceneObject* pattern,
                                  const Option& option);
    void Stop(const engine::SceneObject* decoration);

    engine::SceneObject* SiteIcon() const { return _siteIcon; }  // the pattern for sites

    void OnLateFrame() override;

    REFLECTED_COMPONENT(DecorationGroup)

private:
    struct Item {
        engine::Ref<engine::SceneObject> Parent;
        engine::Ref<engine::SceneObject> Decoration;
        DecorationGroup::Option Option;
    };

    engine::Ref<engine::SceneObject> _siteIcon;
    std::vector<Item> _items;
};
