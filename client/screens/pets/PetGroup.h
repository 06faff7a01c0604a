#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "messages/entities/Pet.h"
#include "pets/PetDetails.h"
#include "pets/PetListWidget.h"
#include "ui/UIBase.h"

class RectLayoutComponent;
class Selectable;

// All pets of the player: to look at them, to call one or send it home, and to let one go for good. It asks the server
// whenever it opens, and after everything that it has brought about.
class PetGroup : public UIBase {
public:
    std::string_view UriAttribute() const override { return "Pet"; }

    void Open() override;
    void Open(const std::string& petId);  // beginning with that one

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(PetGroup)

protected:
    bool TryClose() override;

private:
    using Pets = std::vector<Messages::Pet>;

    void RefreshPetList();
    void SetPetList(const Pets* pets);
    void OnPetSelect(const Messages::Pet& pet);
    void RefreshPetCountLabel();
    void OnClickPetCountButton();
    void OnPetActionClicked(PetListWidget::PetAction action, const Messages::Pet& pet);
    void OnPetActionSuccess();
    void AskRelease(const Messages::Pet& pet);

    engine::Ref<engine::ui::Widget> _mainWidget;
    engine::Ref<PetListWidget> _petList;
    engine::Ref<PetPreviewWidget> _petPreview;
    engine::Ref<PetInfoWidget> _petInfoWidget;
    engine::Ref<engine::ui::Widget> _noData;
    engine::Ref<RectLayoutComponent> _mainLayout;
    engine::Ref<engine::ui::Label> _petCountLabel;
    engine::Ref<Selectable> _petCountButton;
    std::string _selectedPetId;
    Pets _pets;
};
