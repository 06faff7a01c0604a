/*
 * Shows the tags of an item and explains a tapped one in a tooltip. ItemTagInfo deals the visible
 * tags out to two pools of controls, fills each control, and only then lays them out, because the
 * width of a minor tag follows from its printed text. The layout reports the height it took, from
 * which the widget sizes itself or, at zero, hides.
 */
#include "items/info/ItemTagInfo.h"

#include <algorithm>
#include <cmath>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "text/LocalizeUtil.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/PopupGroup.h"
#include "uikit/popups/WidgetTooltipControl.h"

REFLECT_COMPONENT(ItemTagControl, engine::ui::Widget, FIELDS(_icon, _name), CALLS())
REFLECT_COMPONENT(ItemTagInfo, engine::ui::Widget, FIELDS(_majorTagBase, _minorTagBase), CALLS())

using engine::Vec2;
using engine::Vec3;
using Logic::Item::TagData;

void ItemTagControl::Set(const TagData& tag) {
    _tag = tag;
    const bool isMajor = tag.Display == TagData::DisplayType::Major;
    UIUtility::SetSpriteName(_icon, tag.Icon);
    UIUtility::SetLabelText(_name, isMajor ? tag.LocalizedName : tag.GetNameWithLevel());
    _name->SetColor(TagData::GetGradeColor(tag.Grade));
    // A minor tag is as wide as its text plus 20, so a text of 80 gives 100. A major one gets its
    // width from the columns in UpdateTagsLayout.
    if (!isMajor)
        SetWidth(static_cast<int>(_name->PrintedSize().x) + 20);
}

void ItemTagControl::OnClick() {
    // A tag without a description has nothing to explain, so the tap does nothing.
    if (_tag.Description.empty() || _tag.Visible == TagData::VisibleType::Hide || !UIManager::Popup())
        return;
    auto* tooltip = UIManager::Popup()->Tooltip<WidgetTooltipControl>();
    const bool hasLevel = _tag.Visible == TagData::VisibleType::ShowAll;
    tooltip->Set(_tag.LocalizedName, hasLevel ? LocalizeUtil::FormatLevel(_tag.Level) : std::string(), _tag.Description,
                 500);
    tooltip->Show(*this, {5, 0}, 60);
}

void ItemTagInfo::OnCreate() {
    for (const auto& [pool, base] :
         {std::pair(&_majorTagControls, _majorTagBase), std::pair(&_minorTagControls, _minorTagBase)}) {
        pool->SetBase(base);
        pool->SetUseBase(true);
        pool->Init();
    }
}

void ItemTagInfo::Set(const std::vector<TagData>& tags) {
    constexpr int Padding = 12;
    Object().SetActive(true);
    _majorTagControls.BeginLoad();
    _minorTagControls.BeginLoad();
    for (const TagData& tag : tags)
        if (tag.Visible != TagData::VisibleType::Hide)
            (tag.Display == TagData::DisplayType::Major ? _majorTagControls : _minorTagControls).GetNext()->Set(tag);
    _majorTagControls.EndLoad();
    _minorTagControls.EndLoad();
    const float height = UpdateTagsLayout(Padding);
    // The first pass measures: a height of 100 makes the widget 124 high with the padding.
    // Resizing can move the upper edge that the origin is taken from, so the controls are placed
    // again.
    if (height > 0) {
        SetHeight(static_cast<int>(height) + 2 * Padding);
        UpdateTagsLayout(Padding);  // from where its upper side is now
    }
    Object().SetActive(height > 0);
}

float ItemTagInfo::UpdateTagsLayout(int padding) {
    constexpr int Columns = 3, Gap = 10;
    const int inner = Width() - 2 * padding;
    const int columnWidth = (inner - 2 * Gap) / Columns;
    // With a width of 324 and a padding of 12, inner is 300: each column is 93 wide and the next
    // one starts 103.3 further on.
    const float step = static_cast<float>(inner + Gap) / Columns;
    const engine::Rect own = LocalRect();
    const Vec3 origin(own.X + static_cast<float>(padding), own.Top() - static_cast<float>(padding), 0);

    float top = 0, tallest = 0;
    for (int i = 0; i < _majorTagControls.Count(); ++i) {
        ItemTagControl& control = *_majorTagControls[i];
        // A new row starts below the tallest control of the last one. Heights of 40, 50 and 40 put
        // the fourth tag at 60, and the exchange lets the new row measure afresh.
        if (i % Columns == 0 && i > 0)
            top += std::exchange(tallest, 0.0f) + Gap;
        control.SetWidth(columnWidth);
        UIUtility::UpdateAnchors(&control.Object());
        UIUtility::SetPosition(control, origin + Vec3(step * static_cast<float>(i % Columns), -top, 0), Vec2(0, 1));
        tallest = std::max(tallest, static_cast<float>(control.Height()));
    }
    const float majorHeight = top + tallest;
    // Without any tags this is 0, which makes Set hide the widget.
    if (_minorTagControls.Count() == 0)
        return majorHeight;

    const auto lineHeight = static_cast<float>(_minorTagBase->Height());
    float line = majorHeight > 0 ? majorHeight + Gap : 0, x = 0;
    for (ItemTagControl* control : _minorTagControls) {
        const auto width = static_cast<float>(control->Width());
        // With 300 to fill, widths of 120 and 100 leave x at 240, so a third of 90 wraps. The
        // check for x > 0 keeps a tag wider than the whole row from leaving an empty row above it.
        if (x > 0 && x + width > static_cast<float>(inner)) {
            line += lineHeight + Gap;
            x = 0;
        }
        UIUtility::UpdateAnchors(&control->Object());
        UIUtility::SetPosition(*control, origin + Vec3(x, -line, 0), Vec2(0, 1));
        x += width + Gap;
    }
    return line + lineHeight;
}
