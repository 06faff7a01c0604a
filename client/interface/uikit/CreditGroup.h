#pragma once

#include <string>
#include <vector>

#include "ui/UIBase.h"

namespace engine::ui {
class Label;
}
class KWidgetScrollView;

// Who made the game: a text that scrolls by itself and closes at its end.
class CreditGroup : public UIBase {
public:
    struct CreditFile {
        std::string Locale;
        std::string File;  // a text among the client's resources
        REFLECTED
    };

    std::string_view UriAttribute() const override { return "Credit"; }

    void OnFirstFrame() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(CreditGroup)

protected:
    bool TryOpen() override;

private:
    void Touched();
    std::string Text() const;  // empty when there is none

    engine::Ref<KWidgetScrollView> _scrollView;
    engine::Ref<engine::ui::Label> _credits;
    engine::Ref<engine::SceneObject> _touchBox;
    engine::Ref<engine::ui::Widget> _closeButton;  // appears with the first tap; the second one closes
    float _scrollSpeed = 100;
    float _waitStartDuration = 1;
    float _waitFinishDuration = 3;
    float _touchPauseDuration = 1;
    std::vector<CreditFile> _creditFiles;

    bool _isScrolling = false;  // by the player's finger
    float _startTimer = 0;
    float _finishTimer = 0;
    float _pauseTimer = 0;
};
