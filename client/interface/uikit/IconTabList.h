#pragma once

#include <optional>
#include <string_view>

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

// A strip of tabs. It tells which one was tapped; the window selects it, or does not.
//
//   tabs.BeginLoad(); tabs.Add("menu_Quest", T::_("퀘스트")); tabs.EndLoad();
class IconTabList : public engine::ui::Widget {
public:
    engine::Signal<int> Clicked;

    void BeginLoad();
    void Add(std::string_view icon, const SyncString& text);
    void EndLoad();
    void Select(int index);  // below 0 none
    void ClearSelection() { Select(-1); }
    IconTabWidget* Get(int index);
    void SetNotification(int index, bool isOn, Logic::Notification::Type type = {});
    void SetScrollViewMovement(engine::ui::ScrollMovement movement);
    // It stands beside the contents of a window, and lies above them while the screen is upright: from now on, too.
    void FitToScreen();
    KScrollView* ScrollView() const;

    void OnFirstFrame() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(IconTabList)

private:
    void Init();
    void FitTab(IconTabWidget& tab);

    engine::Ref<KScrollView> _scrollView;
    std::optional<engine::Vec2> _baseNodeSize;
    bool _resetPosition = true;  // the next filling begins at the first tab
    bool _isInit = false;
    bool _followsScreen = false;
};
}
