#pragma once

#include <string>
#include <utility>
#include <vector>

#include "player/EntityRef.h"
#include "ui/TooltipBase.h"
#include "uikit/ListObjectPool.h"
#include "uikit/labels/KeyValueLabel.h"

namespace engine::ui {
class Label;
}
class Artifact;

// Floats above the raft, and tells what it is made of and how much of that is there.
class TutorialBoatTooltip : public TooltipBase {
public:
    using Rows = std::vector<std::pair<std::string, std::string>>;

    void Set(Artifact& target, std::string title, Rows rows);

    REFLECTED_COMPONENT(TutorialBoatTooltip)

protected:
    void OnAwake() override;
    void FillData() override;
    void UpdateLayout() override;
    void OnUpdate() override;

private:
    engine::Ref<engine::ui::Widget> _titleWidget;
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<KeyValueLabel> _rowBase;
    int _minWidth = 300;
    engine::Vec3 _offset{0};  // in the interface

    EntityRef<Artifact> _target;
    std::string _title;
    Rows _commentList;
    ListObjectPool<KeyValueLabel> _rows;
};
