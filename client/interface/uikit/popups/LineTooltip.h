#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "ui/TooltipBase.h"
#include "uikit/ListObjectPool.h"

namespace engine {
struct Type;
}
namespace engine::ui {
class Label;
class Sprite;
}

// One line: a key, and a value at its right.
class LineTooltipItem : public engine::Component {
public:
    int Index = -1;  // of the line that it shows

    void Set(std::string_view key, std::string_view value);
    engine::ui::Label* KeyLabel() const;
    engine::ui::Label* ValueLabel() const;
    engine::ui::Widget* Widget() const;
    void LineActive(bool isShown);  // the rule below it
    void UpdateLayout(float padding);

    REFLECTED_COMPONENT(LineTooltipItem)

private:
    engine::Ref<engine::ui::Label> _keyLabel;
    engine::Ref<engine::ui::Label> _valueLabel;
    engine::Ref<engine::SceneObject> _splitLine;
};

// A tooltip with a title and lines. A line that has others below it shows them when it is tapped.
class LineTooltip : public TooltipBase {
public:
    struct LineData {
        std::string Key;
        std::string Value;
        std::vector<LineData> Children;
    };

    void Set(std::string title, const std::string& comment);
    void Set(std::string title, const std::vector<std::string>& keys, const std::vector<std::string>& values);
    void Set(std::string title, const std::vector<LineData>& lines);
    // Everything that a record holds, for the people who make the game.
    void SetObject(const engine::Type& type, const void* object);
    template <class T>
    void SetObject(const T& object) {
        SetObject(T::Reflection, &object);
    }

    // The line at that place with all below it; the index goes on to what follows them.
    LineData LineStructToDetailLine(std::size_t& index) const;

    int MaxWidth = 0;  // of a line in the next showing; 0 for any

    REFLECTED_COMPONENT(LineTooltip)

protected:
    void OnAwake() override;
    void FillData() override;
    void UpdateLayout() override;
    void OnHide() override;

private:
    struct LineStruct {
        std::string Key;
        std::string Value;
        int ChildCount = 0;  // they follow, each with its own behind it
        bool HideChild = true;
    };
    void Add(const LineData& line);
    void OnClickLine(int index);
    float FitLine(const LineTooltipItem& item) const;

    engine::Ref<engine::ui::Sprite> _bg;
    engine::Ref<engine::ui::Widget> _titleWidget;
    engine::Ref<engine::ui::Sprite> _titleBG;
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<LineTooltipItem> _lineItem;
    int _minWidth = 0;
    float _key_value_min_margin = 0;
    std::string _defaultPlusMacker = "+";
    std::string _defaultMinusMacker = "-";

    ListObjectPool<LineTooltipItem> _lineItems;
    int _lineVPadding = 0;
    int _lineHPadding = 0;
    std::string _title;
    std::vector<LineStruct> _lines;
};
