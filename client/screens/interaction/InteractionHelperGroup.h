#pragma once

#include <vector>

#include "progression/todos/BesideToDos.h"
#include "ui/UIBase.h"
#include "uikit/ListObjectPool.h"

class InteractionHelperLabel;
class InteractionObject;
class Selectable;

// Names everything around the player that he can touch, when he asks for it by a button of the HUD. A tap on a name
// does the same as one on the thing.
class InteractionHelperGroup : public UIBase {
public:
    void Show();
    void Hide();
    bool IsShow() const { return _isShow; }

    void OnFirstFrame() override;
    void OnLateFrame() override;
    void OnScreenResized() override;

    REFLECTED_COMPONENT(InteractionHelperGroup)

private:
    void SetShow(bool isShow);
    void RefreshHelpers();
    void UpdateLabels();
    void ArrangeLabels();
    void OnClickHelperLabel(const InteractionHelperLabel& label);

    engine::Ref<Selectable> _searchButton;
    engine::Ref<InteractionHelperLabel> _baseHelper;
    float _refreshPeriod = 0.5f;  // seconds

    BesideToDos _besideToDos;
    ListObjectPool<InteractionHelperLabel> _helpers;
    float _refreshAt = 0;
    bool _isShow = false;
};
