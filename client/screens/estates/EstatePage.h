#pragma once

#include <optional>

#include "engine/objects/Component.h"
#include "messages/buildings/Estate.h"

namespace engine::ui {
class Label;
class Sprite;
}
class EstateGroup;
class EstateInfoWidget;
class EstateMenuWidget;
class SelectableButton;

// One estate in the window of estates, the player's own or his tribe's, with all that he can do about it. Without one,
// it tells what estates are good for and offers to declare one.
class EstatePage : public engine::Component {
public:
    using OwnerType = Shared::Estate::OwnerType;

    void Show(OwnerType type, const std::optional<Messages::EstateLicense>& info, int largestSize);
    void Hide();
    engine::SceneObject* DelcarePrivateEstateButton() const;

    void OnCreate() override;

    REFLECTED_COMPONENT(EstatePage)

private:
    void ShowMenu();
    bool CanManageClanEstate() const;
    EstateGroup* Parent() const;

    void EstateExpand();
    void EstateLicenses();
    void EstateRemove();
    void EstateExtend();

    engine::Ref<engine::SceneObject> _emptyPage;
    engine::Ref<engine::ui::Sprite> _emptyIcon;
    engine::Ref<engine::ui::Label> _commentLabel;
    engine::Ref<SelectableButton> _declareButton;
    engine::Ref<engine::SceneObject> _estatePage;
    engine::Ref<EstateInfoWidget> _infoWidget;
    engine::Ref<EstateMenuWidget> _menuWidget;

    OwnerType _type = OwnerType::Invalid;
    std::optional<Messages::EstateLicense> _license;
    int _largestSize = 0;
};
