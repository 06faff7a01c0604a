#pragma once

#include <optional>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/ui/DragScrollView.h"
#include "uikit/ListObjectPool.h"
#include "uikit/Notification.h"
#include "uikit/SelectableWidget.h"
#include "uikit/SyncString.h"

namespace engine::ui {
class Label;
class Sprite;
}
class KScrollView;

namespace UI::Control {

template <class Value>
concept Enumerator = std::is_enum_v<Value>;

// A tab with a picture and a text, and a mark for news.
class IconTabWidget : public SelectableWidget {
public:
    void Set(std::string_view icon, const SyncString& text);
    void SetNotification(bool isOn, Logic::Notification::Type type = {});
    void SetSeparators(engine::ui::ScrollMovement movement);

    REFLECTED_COMPONENT(IconTabWidget)

private:
    engine::Ref<engine::ui::Sprite> _iconSprite;
    engine::Ref<engine::ui::Label> _textLabel;
    engine::Ref<engine::ui::Sprite> _notification;
    engine::Ref<engine::SceneObject> _verticalSeparator;
    engine::Ref<engine::SceneObject> _horizontalSeparator;
    std::optional<float> _textY;  // below a picture
};

// A strip of tabs: down the side of a wide screen, along the head of a tall one. It tells which one was tapped; the
// window selects it, or does not. Tabs go by their place or by what they stand for, an enumerator.
//
//   tabs.OnChosen(*this, &MailGroup::ShowCategory);
//   tabs.BeginLoad(); tabs.Add(Category::Letters, "mail_Letters", T::_("편지")); tabs.EndLoad();
//   tabs.Select(Category::Letters);
class IconTabList : public engine::ui::Widget {
public:
    engine::Signal<int> Clicked;
    template <class Owner, class Answer, class Value>
    void OnChosen(Owner& owner, Answer (Owner::*choose)(Value)) {
        Clicked.Add(owner, [this, &owner, choose](int index) { (owner.*choose)(ValueAt<Value>(index)); });
    }

    void BeginLoad();
    void Add(std::string_view icon, const SyncString& text) { AddFor(static_cast<int>(_values.size()), icon, text); }
    template <Enumerator Value>
    void Add(Value value, std::string_view icon, const SyncString& text) {
        AddFor(static_cast<int>(value), icon, text);
    }
    void EndLoad();

    void Select(int index);  // below 0 none
    void Reveal(int index);  // scrolls there
    template <Enumerator Value>
    void Select(Value value) {
        Select(IndexOf(value));
    }
    void ClearSelection() { Select(-1); }
    IconTabWidget* Get(int index);
    template <Enumerator Value>
    int IndexOf(Value value) const {  // -1 when no tab stands for it
        return FindValue(static_cast<int>(value));
    }
    template <class Value>
    Value ValueAt(int index) const {
        return static_cast<Value>(_values.at(static_cast<std::size_t>(index)));
    }
    void SetNotification(int index, bool isOn, Logic::Notification::Type type = {});
    template <Enumerator Value>
    void SetNotification(Value value, bool isOn, Logic::Notification::Type type = {}) {
        SetNotification(IndexOf(value), isOn, type);
    }
    void SetScrollViewMovement(engine::ui::ScrollMovement movement);
    KScrollView* ScrollView() const;

    void OnEnable() override;
    void OnFirstFrame() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(IconTabList)

private:
    void Init();
    void AddFor(int value, std::string_view icon, const SyncString& text);
    int FindValue(int value) const;
    void FitToScreen();
    void FitTab(IconTabWidget& tab);

    engine::Ref<KScrollView> _scrollView;
    std::optional<engine::Vec2> _baseNodeSize;
    std::vector<int> _values;  // what the tabs stand for
    int _selected = -1;
    bool _resetPosition = true;  // the next filling begins at the first tab
    bool _isInit = false;
};
}
