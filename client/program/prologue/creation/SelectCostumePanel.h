#pragma once

#include <vector>

#include "engine/events/Signal.h"
#include "engine/objects/Component.h"

namespace engine::ui {
class Slider;
}
class CreateCharacterData;
class KGridScrollView;
class KScrollView;
class SelectableButton;

// How a new character looks and sounds. What there is to decide is sorted into categories; below stands what to choose
// from.
class SelectCostumePanel : public engine::Component {
public:
    engine::Signal<> Changed;  // the character looks otherwise now

    void Show(CreateCharacterData& data);

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(SelectCostumePanel)

private:
    void SelectCategory(int index);
    void SelectItem(int index);
    void ShowBodySize();
    void ShowClothes();

    engine::Ref<KScrollView> _categories;
    engine::Ref<KScrollView> _items;
    engine::Ref<KGridScrollView> _choices;
    engine::Ref<KScrollView> _clothes;  // whole, torn, or none
    engine::Ref<engine::ui::Slider> _bodySizeSelector;
    engine::Ref<SelectableButton> _randomButton;

    CreateCharacterData* _data = nullptr;
    int _category = 0;
    int _item = 0;            // of those shown
    std::vector<int> _shown;  // the items of the category that this character has
};
