#pragma once

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"
#include "uikit/SyncString.h"

namespace engine::ui {
class Label;
class Widget;
}

// A row with a key at its left and a value at its right. It keeps the room around them that its layout shows, and wraps
// one of them where it gets too long.
class KeyLabelBase : public engine::Component {
public:
    KeyLabelBase& SetKey(const SyncString& key);

    // Without a limit (0) both are written on one line.
    engine::Vec2 GetPreferredSize(int limitWidth = 0);
    void UpdateLayout(int width = 0);  // 0 takes the preferred width
    engine::Vec2 GetKeyLabelPrintedSize() const;
    engine::ui::Widget* Widget();

    // How much of the room above and below is left; setting the key or the value takes it back to 1.
    float TopBottomPaddingRatio() const { return _topBottomPaddingRatio <= 0 ? 1 : _topBottomPaddingRatio; }
    void SetTopBottomPaddingRatio(float ratio) { _topBottomPaddingRatio = ratio; }

    REFLECTED_COMPONENT(KeyLabelBase)

protected:
    void Init();
    engine::ui::Label* ValueLabel() const;
    void MeasureValue();  // after the label has got its text
    static void Unwrap(engine::ui::Label& label);

private:
    static engine::Vec2 SizeOf(engine::ui::Label* label);
    void Narrow(engine::ui::Label& label, engine::Vec2& size, float width) const;

    engine::Ref<engine::ui::Label> _valueLabel;
    engine::Ref<engine::ui::Label> _keyLabel;
    int _minWidth = 0;
    bool _useMinHeight = false;
    int _minHeight = 0;
    int _keyValueMargin = 0;

    engine::Ref<engine::ui::Widget> _widget;
    float _topPadding = 0;
    float _bottomPadding = 0;
    float _leftPadding = 0;
    float _rightPadding = 0;
    float _topBottomPaddingRatio = 0;
    bool _isInit = false;
    engine::Vec2 _defaultKeySize{0};  // on one line; 0 for an empty text
    engine::Vec2 _defaultValueSize{0};
};
