#pragma once

#include <vector>

#include "engine/events/Signal.h"
#include "ui/TooltipBase.h"
#include "uikit/ListObjectPool.h"

class SelectableButton;

// The other things that a button of the map can do, one above the other.
class MapActionButtonSelector : public TooltipBase {
public:
    engine::Signal<int> Selected;  // by the number that its button was added with

    void BeginLoad();
    void Add(int index, std::string_view icon, std::string_view text);
    void EndLoad() { _list.EndLoad(); }

    int Count() const { return _list.Count(); }
    engine::SceneObject* Get(int index) const;  // null when it is not there

    REFLECTED_COMPONENT(MapActionButtonSelector)

protected:
    void OnAwake() override;
    void UpdateLayout() override;

private:
    engine::Ref<SelectableButton> _baseButton;
    int _margin = 12;
    ListObjectPool<SelectableButton> _list;
    std::vector<int> _indexList;
};
