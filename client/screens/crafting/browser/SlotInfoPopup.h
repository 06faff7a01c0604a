#pragma once

#include <string>
#include <vector>

#include "engine/ui/Widget.h"
#include "gamedata/Sources.h"
#include "items/TagFilter.h"
#include "ui/TooltipBase.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class Label;
}
class KeyValueLabel;
class SelectableButton;

namespace UI {

// A line that tells where something comes from. Recipes in it are links.
class SlotSourceItem : public engine::ui::Widget {
public:
    int Set(std::string_view text, int limitWidth);  // how wide it wants to be

    REFLECTED_COMPONENT(SlotSourceItem)

private:
    engine::Ref<engine::ui::Label> _textLabel;
};

// What goes into a slot of a recipe or a building, and where such things come from.
class SlotInfoPopup : public TooltipBase {
public:
    struct Slot {
        std::string Name;
        int Level = 0;
        Logic::Item::OrTagFilter Tags;
        Logic::Item::OrTagFilter Materials;
        std::vector<Yaml::SlotSourceInfo> SourceInfos;
    };
    void Set(Slot slot) { _slot = std::move(slot); }  // then Show

    // The whole interface but these is blurred until the popup goes.
    void BlurAllBut(std::initializer_list<engine::SceneObject*> objects);

    bool DragLock() const override { return true; }

    static std::string SourceText(const Yaml::SlotSourceInfo& info, int level);  // empty for an unknown kind

    REFLECTED_COMPONENT(SlotInfoPopup)

protected:
    void OnAwake() override;
    void FillData() override;
    void UpdateLayout() override;

private:
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<KeyValueLabel> _levelLabel;
    engine::Ref<KeyValueLabel> _materialLabel;
    engine::Ref<KeyValueLabel> _tagLabel;
    engine::Ref<SlotSourceItem> _source;
    engine::Ref<SelectableButton> _searchButton;
    int _minWidth = 360;
    int _maxWidth = 560;

    ListObjectPool<SlotSourceItem> _slotSources;
    Slot _slot;
    int _width = 0;
};
}
