#pragma once

#include <string_view>

#include "core/Point2.h"
#include "uikit/SelectableWidget.h"

namespace engine::ui {
class Label;
class Sprite;
}

// What a standard button shows: a text or an icon, with room around it. SelectableButton makes and drives it.
class PresetButton : public SelectableWidget {
public:
    enum class Style { Solid, SolidSmall, SolidPopup, Border, BorderSmall, BorderPopup, Alert };
    REFLECTED_MEMBER_ENUM(Style)
    enum class Effect { None, Emphasis };
    REFLECTED_MEMBER_ENUM(Effect)

    // False when the template has no place for it. The one that is set last is shown; a font size of 0 keeps the
    // template's.
    bool SetText(std::string_view text, int fontSize = 0);
    bool SetIcon(std::string_view icon, int size = 0);
    void SetBorderless(bool isBorderless);

    // As large as the content needs, within bounds; a bound below 1 is none.
    Point2 GetPreferredSize(int minWidth, int maxWidth, int minHeight, int maxHeight);
    UISound::ClickType ClickSoundType() const { return _clickSoundType; }

    REFLECTED_COMPONENT(PresetButton)

protected:
    void OnInit() override;

private:
    void UpdateContent();

    engine::Ref<engine::ui::Sprite> _iconSprite;
    engine::Ref<engine::ui::Label> _textLabel;
    engine::Ref<engine::ui::Widget> _border;
    int _leftPadding = 10;
    int _rightPadding = 10;
    int _bottomPadding = 10;
    int _topPadding = 10;
    UISound::ClickType _clickSoundType = UISound::ClickType::ButtonDefault;
    int _iconSize = 0;
    Point2 _prevSize;
};
