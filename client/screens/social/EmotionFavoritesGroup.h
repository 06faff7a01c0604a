#pragma once

#include <string>

#include "ui/UIBase.h"

namespace Logic::Social {
class Emoticon;
class Motion;
}
namespace UI::Control {
class IconTabList;
}
namespace UI::EmotionSelector {
class MotionWidget;
}
namespace engine::ui {
class TextureWidget;
}
class KScrollView;
class PlayerBehavior;
class UIModelRender;

namespace UI {

class EmotionContentWidget;

// Where the player chooses which emoticons and motions he wants at hand. Motions are shown by his own figure.
class EmotionFavoritesGroup : public UIBase {
public:
    std::string_view UriAttribute() const override { return "Emotion"; }

    void OnFirstFrame() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(EmotionFavoritesGroup)

protected:
    bool TryOpen() override;
    bool TryClose() override;
    void OnScreenResized() override;

private:
    void SelectTab(int index);
    void Refresh(bool reset);
    template <class Emotions, class Fill>
    static EmotionContentWidget& ShowGroups(KScrollView& list, const Emotions& emotions, std::string_view title,
                                            Fill fill);
    void ShowMotions();
    void ShowEmoticons();
    void ClickMotion(Logic::Social::Motion& motion);
    void ClickFavorite(Logic::Social::Motion& motion);
    static void ClickFavorite(Logic::Social::Emoticon& emoticon);
    void PlayMotion(const Logic::Social::Motion& motion);
    void FillMotion(EmotionSelector::MotionWidget& cell, Logic::Social::Motion& motion);
    void ShowShortcut();
    void ShowNews();
    void MakePreview();
    void FitPreview();

    engine::Ref<UI::Control::IconTabList> _tabList;
    engine::Ref<engine::SceneObject> _pageMotions;
    engine::Ref<engine::SceneObject> _pageEmoticons;
    engine::Ref<KScrollView> _motionList;  // two groups each: the favourites, then the others
    engine::Ref<KScrollView> _emoticonList;
    engine::Ref<engine::ui::TextureWidget> _playerPreview;
    engine::Ref<EmotionSelector::MotionWidget> _favoriteShortcut;  // the motion that the figure shows

    int _tab = 0;
    std::string _shownMotion;  // its key
    float _listWidth = 0;      // that the cells were laid out for
    engine::Ref<UIModelRender> _render;
    engine::Ref<PlayerBehavior> _model;
};
}
