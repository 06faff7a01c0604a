/*
 * Offers a column of buttons and reports the chosen one by its caller's number. The caller runs
 * BeginLoad, then Add for each button, then EndLoad; _indexList and the pool grow in step, so a
 * position in one is valid in the other. Both the click handler and Get translate through that
 * pairing.
 */
#include "map/MapActionButtonSelector.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Widget.h"
#include "uikit/SelectableButton.h"

REFLECT_COMPONENT(MapActionButtonSelector, TooltipBase, FIELDS(_baseButton, _margin), CALLS())

void MapActionButtonSelector::OnAwake() {
    SoundType = UISound::GroupType::NoSound;
    _list.SetBase(_baseButton);
    _list.Init([this](SelectableButton& button) {
        button.Clicked.Add(*this, [this, &button] {
            // The number is read before Hide and Selected, since a listener may load new buttons
            // and so clear _indexList.
            const int index = _indexList[static_cast<std::size_t>(_list.IndexOf(&button))];
            Hide();
            Selected(index);
        });
    });
}

void MapActionButtonSelector::BeginLoad() {
    Object().SetActive(true);  // its buttons are made now
    _indexList.clear();
    _list.BeginLoad();
}

void MapActionButtonSelector::Add(int index, std::string_view icon, std::string_view text) {
    _indexList.push_back(index);
    _list.GetNext()->SetText(engine::Concat("[icon=", icon, "] ", text));
}

engine::SceneObject* MapActionButtonSelector::Get(int index) const {
    const auto found = std::ranges::find(_indexList, index);
    return IsVisible() && found != _indexList.end() ? &_list[static_cast<int>(found - _indexList.begin())]->Object()
                                                    : nullptr;
}

void MapActionButtonSelector::UpdateLayout() {
    // With buttons 60 high and a margin of 12, the step is 72. Three buttons make a height of 228,
    // with centres 42, 114 and 186 above area.Y, so the first has the lowest y.
    const int step = _baseButton->Widget()->Height() + _margin;
    const int height = _list.Count() * step + _margin;
    Widget().SetHeight(height);
    const engine::Rect area = Widget().LocalRect();
    for (int i = 0; i < _list.Count(); ++i)
        _list[i]->Object().Place().SetLocalPosition(
            {area.Center().x, area.Y + static_cast<float>(_margin + i * step) + static_cast<float>(step - _margin) / 2,
             0});
}
