#pragma once

#include <string>
#include <vector>

#include "ui/UIBase.h"

class UIModelViewer;

// Models as other screens show them. On an upright phone it is one of those that are made for landscape.
class DevelopmentModels : public UIBase {
public:
    REFLECTED_COMPONENT(DevelopmentModels)

protected:
    bool TryOpen() override;

private:
    std::vector<engine::Ref<UIModelViewer>> _viewers;
    std::vector<std::string> _paths;  // of the model in each viewer
};
