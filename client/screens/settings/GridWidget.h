#pragma once

#include <vector>

#include "engine/objects/SceneObject.h"
#include "engine/ui/Widget.h"

class SettingItem;

// Rows of the settings that belong together: two beside each other on a screen that lies, one on a screen that stands.
class GridWidget : public engine::Component {
public:
    int GridNumber = 0;

    void Init(int gridNumber);
    void AddSettingItem(SettingItem& item);
    void DetachAllChilds(engine::SceneObject& root);
    void Reposition(int width);

    REFLECTED_COMPONENT(GridWidget)

private:
    engine::Ref<engine::SceneObject> _seperatorSprite;  // between the columns
    std::vector<engine::Ref<SettingItem>> _children;
};
