#pragma once

#include "uikit/curtains/LoadingCurtainBase.h"

// A plain cover that stays until it is told to go.
class BlankLoadingCurtain : public LoadingCurtainBase {
public:
    void Close() { SetState(LoadingState::Closing); }

    void OnEnable() override;

    REFLECTED_COMPONENT(BlankLoadingCurtain)

private:
    engine::Routine Cover();
};
