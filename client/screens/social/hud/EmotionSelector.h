#pragma once

#include <functional>
#include <string>

#include "ui/TooltipBase.h"
#include "uikit/SelectableWidget.h"

namespace Logic::Social {
class Emoticon;
class Motion;
}
namespace engine::ui {
class Label;
class Sprite;
}
class KScrollView;
class NotificationControl;
class SelectableButton;
namespace UI::Util {
class PageIndexSprite;
}

namespace UI::EmotionSelector {

// A button for an emoticon: a picture over the avatar.
class EmoticonWidget : public SelectableWidget {
public:
    std::string Key;

    void Set(Logic::Social::Emoticon& emoticon, std::function<void()> clickButton);
    void SetEmpty();  // room for one more

    REFLECTED_COMPONENT(EmoticonWidget)

private:
    engine::Ref<engine::ui::Sprite> _iconSprite;
    engine::Ref<engine::ui::Sprite> _starMarkSprite;  // only where favourites are chosen
    engine::Ref<NotificationControl> _notification;
};

// A button for a motion of the avatar.
class MotionWidget : public SelectableWidget {
public:
    void Set(Logic::Social::Motion& motion, std::function<void()> clicked);
    void SetFavoritesClicked(std::function<void()> favoritesClicked);

    REFLECTED_COMPONENT(MotionWidget)

private:
    engine::Ref<engine::ui::Label> _textLabel;
    engine::Ref<engine::ui::Sprite> _starMarkSprite;
    engine::Ref<Selectable> _favoritesSelection;
    engine::Ref<NotificationControl> _notification;
};

// The player's favourite emoticons and motions, at hand. A tap shows them to everybody.
class EmotionSelector : public TooltipBase {
public:
    engine::Signal<> PenClicked;
    engine::Signal<const Logic::Social::Emoticon&> EmoticonClicked;  // it has been played

    static bool CanModify();  // players on their first islands can't choose favourites yet
    engine::SceneObject* FindNode(std::string_view key) const;  // null for one that is not here

    REFLECTED_COMPONENT(EmotionSelector)

protected:
    void OnAwake() override;
    void FillData() override;
    void UpdateLayout() override;
    void OnUpdate() override;

private:
    void UpdateEmoticons();
    void UpdateMotions();
    void UpdateNewSign();

    engine::Ref<engine::ui::Widget> _parentTarget;  // it opens above that
    engine::Ref<KScrollView> _emoticonGridList;     // pages of cells
    engine::Ref<UI::Util::PageIndexSprite> _emoticonPageIndexSprite;
    engine::Ref<KScrollView> _motionHolderList;
    engine::Ref<UI::Util::PageIndexSprite> _motionPageIndexSprite;
    engine::Ref<engine::SceneObject> _noMotionFavoritesAlram;
    engine::Ref<SelectableButton> _favoritesModifyButton;
    engine::Ref<SelectableButton> _penButton;
    engine::Ref<engine::SceneObject> _emotionNewSprite;
    engine::Ref<engine::SceneObject> _guide;  // tells once how to choose favourites; a tap takes it away
};
}
