#pragma once

#include <functional>
#include <string>
#include <vector>

#include "ui/TooltipBase.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class Label;
}

class StringSelectItemWidget : public engine::Component, public engine::ui::TouchHandler {
public:
    engine::Signal<StringSelectItemWidget&> Clicked;
    engine::Signal<engine::Vec2> Draged;

    void SetText(const std::string& text);
    void SetColor(const engine::Color& color);
    void SetBold(bool isBold);
    void EnableSeparator(bool isShown);
    float TextWidth() const;
    engine::ui::Widget* Widget() const;

    void OnClick() override { Clicked(*this); }
    void OnDrag(engine::Vec2 delta) override { Draged(delta); }

    REFLECTED_COMPONENT(StringSelectItemWidget)

private:
    engine::Ref<engine::ui::Label> _label;
    engine::Ref<engine::SceneObject> _separator;
};

// A list of texts that drops down, or rises, from where the caller puts it. A tap chooses.
class StringSelector : public TooltipBase {
public:
    void Set(std::vector<std::string> items, std::function<void(int)> onSelected, bool isDown);
    int MinWidth = 0;  // of the next showing

    // Of entries that are shown.
    void AlignItem(int index);  // while it shows: that line lies beside what was touched
    void SetItemColor(int index, const engine::Color& color);
    void SetItemBold(int index, bool isBold);

    bool DragLock() const override { return _dragLock; }
    void SetDragLock(bool isLocked) override { _dragLock = isLocked; }
    void OnDrag(engine::Vec2 delta) override;

    REFLECTED_COMPONENT(StringSelector)

protected:
    void OnAwake() override;
    void FillData() override;
    void UpdateLayout() override;
    void OnHide() override;

private:
    void Choose(const StringSelectItemWidget& item);

    engine::Ref<StringSelectItemWidget> _item;
    int _verticalPadding = 0;
    bool _dragLock = true;
    ListObjectPool<StringSelectItemWidget> _list;
    std::vector<std::string> _items;
    std::function<void(int)> _onSelected;
    bool _isDown = true;
};
