#pragma once

#include <map>
#include <utility>

#include "core/Observable.h"
#include "interaction/InteractionMenu.h"
#include "progression/todos/BesideToDos.h"
#include "ui/UIBase.h"
#include "uikit/ListObjectPool.h"

class ContextActionButton;

// A row of buttons for what can be done where the player stands, without tapping anything: drinking from a river, or a
// dash while he runs.
class ContextActionGroup : public UIBase {
public:
    using Interaction = InteractionData::Interaction;

    Utils::Observable<bool> IsShow;  // there is anything to do

    void RefreshActionList();
    void SetActionCooltime(Interaction verb, double since, double until);         // server time
    engine::SceneObject* GetActionTransform(Interaction verb, int& index) const;  // its button and place; or null

    void OnFirstFrame() override;
    void OnScreenResized() override;

    REFLECTED_COMPONENT(ContextActionGroup)

private:
    void PlaceRow();
    void OnClickMenuButton(const InteractionMenuData& entry);

    engine::Ref<ContextActionButton> _actionButtonBase;
    std::vector<engine::Vec3> _actionSlotPositions;
    ListObjectPool<ContextActionButton> _actionButtons;
    BesideToDos _besideToDos;
    std::map<Interaction, std::pair<double, double>> _cooltimes;
    float _touchLockTime = 0;  // a second tap before that is one too many
};
