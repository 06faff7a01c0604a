#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "core/KUtility.h"
#include "progression/todos/ToDoCollection.h"
#include "sound/SoundTypes.h"
#include "ui/UIBase.h"
#include "uikit/ListObjectPool.h"
#include "uikit/SelectableWidget.h"

namespace engine::ui {
class Label;
class Sprite;
class Tweener;
}
class KScrollView;

// An entry of the to-do list: the face of who asks.
class ToDoIconNode : public SelectableWidget {
public:
    ToDoCollection* Collection = nullptr;

    void Set(ToDoCollection& collection);
    void RereshSeasonInfo();

    REFLECTED_COMPONENT(ToDoIconNode)

private:
    engine::Ref<engine::ui::Sprite> _portrait;
    engine::Ref<engine::SceneObject> _messageOnly;
    engine::Ref<engine::ui::Sprite> _seasonSprite;
};

// A step of an entry, with its check mark and how far it is.
class ToDoCheckBoxControl : public engine::ui::Widget, public engine::ui::TouchHandler {
public:
    ToDoBase* Todo = nullptr;

    void SetToDo(ToDoBase& todo);
    void ShowUpdatedFeedBack();

    void OnClick() override;

    REFLECTED_COMPONENT(ToDoCheckBoxControl)

private:
    engine::Ref<engine::SceneObject> _unchecked;
    engine::Ref<engine::SceneObject> _checked;
    engine::Ref<engine::ui::Label> _text;
    engine::Ref<engine::SceneObject> _progress;
    engine::Ref<engine::ui::Label> _progressText;
    engine::Ref<engine::ui::Sprite> _progressBar;
};

// All steps of the picked entry.
class ToDoDetailWidget : public engine::ui::Widget {
public:
    ToDoCollection* Collection = nullptr;

    void Set(ToDoCollection& collection);
    void ShowUpdatedFeedBack(const ToDoBase& todo);

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(ToDoDetailWidget)

private:
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<engine::ui::Label> _disableLabel;  // why it can't be done here
    engine::Ref<ToDoCheckBoxControl> _checkBoxBase;
    engine::Ref<engine::SceneObject> _helpButton;
    ListObjectPool<ToDoCheckBoxControl> _checkBoxPool;
};

// What the player has to do next, at the edge of the screen. The column slides away when it is not wanted; what stands
// beside it moves along.
class ToDoListGroup : public UIBase {
public:
    engine::Signal<bool> IconVisibleChanged;
    static inline int Width = 0;

    // `listener` hears how far the column is hidden: 0 when it is shown, 1 when it is gone.
    void AddWidthOnChanged(engine::Component& owner, std::function<void(float)> listener);
    void ShowIcons(bool visible);
    bool IsIconsVisible() const { return _isIconVisible && Visible(); }

    int WidthAt(float height) const;  // what it takes at that height of the screen, whose middle is 0

    ToDoCollection* SelectNode(int index, bool toggle);
    // The steps of the picked entry leave their place to something else, until all who hide them show them again.
    void ShowDetails(bool isShown, std::string_view key);

    void OnFirstFrame() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(ToDoListGroup)

protected:
    void OnScreenResized() override;

private:
    void OnListUpdated(int selectIndex);
    void OnAdded(ToDoCollection& collection, bool immediately);
    void OnRemoved(ToDoCollection& collection, bool immediately);
    void OnContextUpdated(ToDoCollection& collection, ToDoBase* todo, bool textOnly);
    int IndexOf(const ToDoCollection& collection) const;  // of its icon; -1 when it has none
    void Select(const ToDoCollection& collection);
    void OnNodeClicked(ToDoIconNode& node);
    static bool HasNewNotice();
    void UpdateBadge();
    void FitColumn();
    void PlaceDetails();
    void Slide();
    void FadeNodes();
    void ReturnToPicked();
    float HiddenShare() const { return Visible() ? _iconsVisibleRatio : 1; }

    engine::Ref<engine::ui::Widget> _handle;
    engine::Ref<engine::SceneObject> _notificationSprite;
    engine::Ref<engine::ui::Widget> _column;
    engine::Ref<KScrollView> _scrollView;
    AudioClipType _todoAddedAudio;
    AudioClipType _todoRemovedAudio;
    engine::Ref<ToDoDetailWidget> _detailWidget;
    engine::Ref<::VisibleController> _detailRoom;
    engine::Ref<engine::ui::Widget> _closeBtn;
    engine::Ref<engine::ui::Widget> _noticeButton;

    engine::Signal<float> _widthRatioChanged;
    DelayedFunction _updatedWidthRatioFunc{[this] { _widthRatioChanged(HiddenShare()); }};
    float _addedAudioPlayTime = 0;  // neither sound comes more often than once a second
    float _removedAudioPlayTime = 0;
    float _iconsVisibleRatio = 1;  // 0 when the column is shown
    float _lastNodeAlpha = 1;
    float _returnTime = 0;  // 0 when nothing has just been announced
    bool _isIconVisible = false;
    bool _hasRoomForDetails = true;
};
