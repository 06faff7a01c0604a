#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "shared/Ability.h"
#include "ui/UIBase.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class Label;
class Widget;
}
class KWidgetScrollView;
class KeyValueLabel;
class UITitleWidget;

// Abilities that belong together, under a title. Those that all others build on can be explained.
class AbilityListWidget : public engine::Component {
public:
    struct Row {
        std::string Name;
        std::string Help;  // empty for none
        int Value = 0;
    };
    void Set(std::string_view title, const std::vector<Row>& rows, int width, int columns);
    engine::ui::Widget* Widget() const;

    void OnCreate() override;

    REFLECTED_COMPONENT(AbilityListWidget)

private:
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<KeyValueLabel> _rowBase;
    int _titleHeight = 52;
    ListObjectPool<KeyValueLabel> _rows;
    std::vector<Row> _shown;
};

// All that the player is good at, in numbers.
class CharacterStatusGroup : public UIBase {
public:
    std::string_view UriAttribute() const override { return "Status"; }

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(CharacterStatusGroup)

protected:
    bool TryOpen() override;
    void OnScreenResized() override;

private:
    void Refresh();

    engine::Ref<UITitleWidget> _titleWidget;
    engine::Ref<KWidgetScrollView> _scrollView;
    engine::Ref<AbilityListWidget> _listBase;
    ListObjectPool<AbilityListWidget> _lists;
};
