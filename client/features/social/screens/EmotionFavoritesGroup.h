/*
 * Declares a screen with a page of motions and a page of emoticons, switched by a tab index, and
 * with a preview for the motions. Clicks on a motion and on its favourite mark are handled apart.
 */
#pragma once

#include "ui/UIBase.h"
#include "uikit/ListObjectPool.h"

namespace Logic::Social {
// Declared by name only, as this header uses these types just through references and engine::Ref;
// a source file that works with them has to include their headers.
class Emoticon;
class Motion;
}
namespace UI::Control {
class IconTabList;
}
namespace engine::ui {
class Label;
class TextureWidget;
}
class KGridScrollView;
class PlayerBehavior;
class UIModelRender;

namespace UI {

// Where the player chooses which emoticons and motions he wants at hand. Motions are shown by his own figure.
class EmotionFavoritesGroup : public UIBase {
public:
    std::string_view UriAttribute() const override { return "Emotion"; }

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(EmotionFavoritesGroup)

protected:
    bool TryOpen() override;
    bool TryClose() override;
    void OnScreenResized() override;

private:
    void SelectTab(int index);
    void Refresh(bool reset);
    void ShowMotions();
    void ShowEmoticons();
    void ClickMotion(Logic::Social::Motion& motion);
    void ClickFavorite(Logic::Social::Motion& motion);
    // Static, unlike the overload for motions, so it has no access to the lists or the preview of
    // a particular screen.
    static void ClickFavorite(Logic::Social::Emoticon& emoticon);
    void PlayMotion(const Logic::Social::Motion& motion);
    void MakePreview();

    engine::Ref<UI::Control::IconTabList> _tabList;
    engine::Ref<engine::SceneObject> _pageMotions;
    engine::Ref<engine::SceneObject> _pageEmoticons;
    engine::Ref<KGridScrollView> _motionList;  // the favourites first
    engine::Ref<KGridScrollView> _emoticonList;
    engine::Ref<engine::ui::TextureWidget> _playerPreview;
    engine::Ref<engine::ui::Label> _previewLabel;

    int _tab = 0;
    engine::Ref<UIModelRender> _render;
    engine::Ref<PlayerBehavior> _model;
};
}
