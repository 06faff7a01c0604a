#pragma once

#include <functional>
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "ui/TooltipBase.h"
#include "uikit/ListObjectPool.h"
#include "uikit/SyncString.h"
#include "uikit/labels/KeyValueLabel.h"

namespace engine::ui {
class Label;
}
class SelectableButton;

// Tells about a place of the charts: a title, rows with texts or gauges, and a button to do something about it.
class InfoTooltip : public TooltipBase {
public:
    using Gauge = KeyGaugeLabel::Gauge;

    void SetTitle(SyncString text);
    void SetSubtitle(SyncString text);
    void SetInfo(std::size_t index, SyncString key, std::variant<SyncString, Gauge> value);  // or the next one
    // With the id of an island, there is a second button that shows it on the map site.
    void SetButton(std::string text, std::string regionId, std::function<void()> onClick);
    SelectableButton* Button() const { return _button; }

    REFLECTED_COMPONENT(InfoTooltip)

protected:
    void OnAwake() override;
    void OnHide() override;
    void FillData() override;
    void UpdateLayout() override;

private:
    struct KeyValuePair {
        SyncString Key;
        std::variant<SyncString, Gauge> Value;
    };

    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<engine::ui::Label> _subTitleLabel;
    engine::Ref<KeyValueLabel> _textLabelBase;
    engine::Ref<KeyGaugeLabel> _gaugeLabelBase;
    engine::Ref<engine::ui::Widget> _infoSeparatorBase;  // between rows
    engine::Ref<SelectableButton> _button;
    engine::Ref<SelectableButton> _mapsButton;
    int _minWidth = 320;
    int _maxWidth = 560;
    std::string _mapsAddress;  // of the map site

    SyncString _title;
    SyncString _subTitle;
    std::vector<KeyValuePair> _infoList;
    std::string _buttonText;
    std::function<void()> _onClickButton;
    std::string _regionId;
    ListObjectPool<KeyValueLabel> _textLabels;
    ListObjectPool<KeyGaugeLabel> _gaugeLabels;
    ListObjectPool<engine::ui::Widget> _infoSeparators;
    std::vector<KeyLabelBase*> _infoLabels;  // in their order
};
