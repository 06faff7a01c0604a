#pragma once

#include <string>

#include "ui/UITitleWidget.h"
#include "uikit/NestedTemplateLinker.h"

// For screens that others make: where one wants the shared title bar: { "UITitle": { "_template": "common/TitleBar",
// "_titleName": "가방" } }
class UITitle : public NestedTemplateLinker<UITitleWidget> {
public:
    void OnFirstFrame() override;

    REFLECTED_COMPONENT(UITitle)

private:
    std::string _titleName;  // in Korean
};
