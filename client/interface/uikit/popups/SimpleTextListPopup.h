#pragma once

#include <string>
#include <vector>

#include "ui/TooltipBase.h"

namespace engine::ui {
class Label;
}
class KScrollView;

// A title over a list of texts, with everything behind it blurred.
class SimpleTextListPopup : public TooltipBase {
public:
    void Set(std::string title, std::vector<std::string> list);

    bool DragLock() const override { return true; }
    void OnEnable() override;

    REFLECTED_COMPONENT(SimpleTextListPopup)

protected:
    void OnAwake() override;
    void FillData() override;
    void UpdateLayout() override;
    void OnShow() override;
    void OnHide() override;

private:
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<KScrollView> _kScrollView;  // its nodes hold a label called "Label"
    std::string _title;
    std::vector<std::string> _textList;
};
