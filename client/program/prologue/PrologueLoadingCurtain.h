#pragma once

#include "uikit/curtains/LoadingCurtainGroup.h"

namespace engine::ui {
class Label;
class Widget;
}

// Says where and when the story goes on: at the start of the prologue, and once more when a new player first sees the
// islands.
class PrologueLoadingCurtain : public LoadingCurtainBase {
public:
    bool IsFirst() const override { return LoadingCurtainGroup::IsFirstPlayAfterCreatePlayer; }
    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(PrologueLoadingCurtain)

private:
    struct YearInfo {
        engine::Ref<engine::ui::Widget> Parent;
        engine::Ref<engine::ui::Label> Title;
        engine::Ref<engine::ui::Label> Year;
        REFLECTED
    };

    engine::Routine Show();
    engine::Routine WarnOfMobileData();
    engine::Routine WaitForTap();  // not for long

    YearInfo _yearInfo;
    engine::Ref<engine::ui::Widget> _downloadWarning;
    bool _isTap = false;
};
