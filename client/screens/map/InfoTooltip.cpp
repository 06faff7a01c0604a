/*
 * Builds a tooltip whose size follows its content. The setters only store data and mark the
 * tooltip as changed; FillData moves that data into labels, pooled rows and buttons, and
 * UpdateLayout measures and stacks them. The layout relies on FillData having run, since it reads
 * the row pointers in _infoLabels and the active flags of the buttons. OnHide drops the rows and
 * the click handler, so they don't carry over to the next place.
 */
#include "map/InfoTooltip.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "text/T.h"
#include "ui/UIUtility.h"
#include "uikit/SelectableButton.h"

using L10N::T;

REFLECT_COMPONENT(InfoTooltip, TooltipBase,
                  FIELDS(_titleLabel, _subTitleLabel, _textLabelBase, _gaugeLabelBase, _infoSeparatorBase, _button,
                         _mapsButton, _minWidth, _maxWidth, _mapsAddress),
                  CALLS())

void InfoTooltip::OnAwake() {
    _textLabels.SetBase(_textLabelBase);
    _textLabels.Init();
    _gaugeLabels.SetBase(_gaugeLabelBase);
    _gaugeLabels.Init();
    _infoSeparators.SetBase(_infoSeparatorBase);
    _infoSeparators.Init();
    _button->Clicked.Add(*this, [this] {
        // The handler is copied before the call, because it may hide the tooltip, and OnHide would
        // then empty _onClickButton while it is still running.
        if (const auto onClick = _onClickButton)
            onClick();
    });
    _mapsButton->SetText(T::_("셀보라 맵스"));
    _mapsButton->Clicked.Add(
        *this, [this] { UIUtility::OpenUrl(T::_("셀보라 맵스"), engine::Concat(_mapsAddress, '/', _regionId)); });
}

void InfoTooltip::SetTitle(SyncString text) {
    _title = std::move(text);
    MarkAsChanged();
}

void InfoTooltip::SetSubtitle(SyncString text) {
    _subTitle = std::move(text);
    MarkAsChanged();
}

void InfoTooltip::SetInfo(std::size_t index, SyncString key, std::variant<SyncString, Gauge> value) {
    // Rows can be replaced or added at the end, but leave no holes: with two rows, 0 and 1
    // replace, 2 appends and 3 is ignored.
    if (index > _infoList.size())
        return;
    if (index == _infoList.size())
        _infoList.emplace_back();
    _infoList[index] = {std::move(key), std::move(value)};
    MarkAsChanged();
}

void InfoTooltip::SetButton(std::string text, std::string regionId, std::function<void()> onClick) {
    _buttonText = std::move(text);
    _regionId = std::move(regionId);
    _onClickButton = std::move(onClick);
    MarkAsChanged();
}

void InfoTooltip::OnHide() {
    TooltipBase::OnHide();
    _title = _subTitle = {};
    _infoList.clear();
    _buttonText.clear();
    _onClickButton = {};
}

void InfoTooltip::FillData() {
    Object().SetActive(true);  // its buttons are made now
    _title.ShowIn(*_titleLabel);
    _subTitle.ShowIn(*_subTitleLabel);
    _subTitleLabel->Object().SetActive(_subTitle.HasText());
    // Texts and gauges come from separate pools, so this list alone keeps their common order for
    // the layout.
    _infoLabels.clear();
    _textLabels.BeginLoad();
    _gaugeLabels.BeginLoad();
    for (const KeyValuePair& info : _infoList) {
        if (const auto* text = std::get_if<SyncString>(&info.Value))
            _infoLabels.push_back(&_textLabels.GetNext()->Set(info.Key, *text));
        else
            _infoLabels.push_back(&_gaugeLabels.GetNext()->Set(info.Key, std::get<Gauge>(info.Value)));
    }
    _textLabels.EndLoad();
    _gaugeLabels.EndLoad();
    _button->Object().SetActive(!_buttonText.empty());
    _button->SetText(_buttonText);
    _mapsButton->Object().SetActive(!_regionId.empty() && !_mapsAddress.empty());
}

// One below the other, as broad as the broadest.
void InfoTooltip::UpdateLayout() {
    constexpr float Margin = 20, Gap = 10, RowGap = 4;
    float width = std::max(_titleLabel->PrintedSize().x, _subTitleLabel->PrintedSize().x);
    for (KeyLabelBase* row : _infoLabels)
        width = std::max(width, row->GetPreferredSize(_maxWidth).x);
    if (!_buttonText.empty())
        width = std::max(width, static_cast<float>(_button->GetPreferredSize().x));
    // Margins are added before the limits apply. With limits of 320 and 560, content 300 wide
    // gives 340, 260 gives 320 and 600 gives 560.
    width = std::clamp(width + 2 * Margin, static_cast<float>(_minWidth), static_cast<float>(_maxWidth));

    std::vector<std::pair<engine::ui::Widget*, float>> parts;  // with the room above them
    parts.emplace_back(_titleLabel, Margin);
    if (_subTitle.HasText())
        parts.emplace_back(_subTitleLabel, RowGap);
    for (KeyLabelBase* row : _infoLabels) {
        // Rows get their final width first, as their height is measured further down.
        row->UpdateLayout(static_cast<int>(width));
        // The first row is set off by Gap and the others by RowGap, which is also how the placing
        // loop finds where separators belong.
        parts.emplace_back(row->Widget(), row == _infoLabels.front() ? Gap : RowGap);
    }
    // A hidden button takes no room. The map button has no say in the width above; it is only
    // stretched to fit, to 360 in a tooltip 400 wide.
    for (SelectableButton* button : {_button.Get(), _mapsButton.Get()})
        if (button->Object().OwnActive()) {
            button->SetDimensions(static_cast<int>(width - 2 * Margin), button->Widget()->Height());
            parts.emplace_back(button->Widget(), Gap);
        }

    const auto heightOf = [](engine::ui::Widget* part) {
        auto* label = dynamic_cast<engine::ui::Label*>(part);
        return label ? label->PrintedSize().y : part->LocalSize().y;
    };
    // This first Margin is the one at the bottom. A title 30 high on its own gives 20 + 20 + 30 =
    // 70.
    float height = Margin;
    for (const auto& [part, above] : parts)
        height += above + heightOf(part);
    // The new size must be set before LocalRect is read, or the parts would be placed by the old
    // one.
    Widget().SetDimensions(static_cast<int>(width), static_cast<int>(height));
    const engine::Rect area = Widget().LocalRect();
    float top = area.Top();
    _infoSeparators.BeginLoad();
    for (const auto& [part, above] : parts) {
        // Comparing floats exactly works because the same constant was stored. The subtitle shares
        // RowGap and is left out by name, so three rows get two lines, each in the middle of its
        // gap.
        if (above == RowGap && part != _subTitleLabel) {
            engine::ui::Widget& line = *_infoSeparators.GetNext();
            line.SetWidth(static_cast<int>(width - 2 * Margin));
            line.Place().SetLocalPosition({area.Center().x, top - above / 2, 0});
        }
        top -= above;
        UIUtility::SetPosition(*part, {area.Center().x, top, 0}, {0.5f, 1});
        top -= heightOf(part);
    }
    _infoSeparators.EndLoad();
    UIUtility::UpdateAnchors(&Object());
}
