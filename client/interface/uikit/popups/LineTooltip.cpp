/*
 * Shows a title above rows of key and value, where a row that has others below it can be folded.
 * The Set overloads and SetObject turn their input into a tree of LineData, which Add flattens
 * into _lines, depth first, with a count of direct children. FillData walks that list and gives
 * pooled items to the lines in sight, then UpdateLayout measures the items and places them. A
 * click finds its line through the item's Index, flips the fold flag kept in _lines and calls
 * Refresh.
 */
#include "uikit/popups/LineTooltip.h"

#include <algorithm>
#include <cmath>

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/types/TextForm.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "ui/UIUtility.h"

REFLECT_COMPONENT(LineTooltipItem, engine::Component, FIELDS(_keyLabel, _valueLabel, _splitLine), CALLS())
REFLECT_COMPONENT(LineTooltip, TooltipBase,
                  FIELDS(_bg, _titleWidget, _titleBG, _titleLabel, _lineItem, _minWidth, _key_value_min_margin,
                         _defaultPlusMacker, _defaultMinusMacker),
                  CALLS())

using engine::Kind;
using engine::Type;
using engine::Vec3;
using engine::ui::Label;
using LineData = LineTooltip::LineData;

void LineTooltipItem::Set(std::string_view key, std::string_view value) {
    for (const auto& [label, text] : {std::pair(KeyLabel(), key), std::pair(ValueLabel(), value)})
        if (label) {
            // Items are reused, and FitLine may have left this label with a fixed width. Both
            // settings go back before the new text comes in, so that it is measured unwrapped.
            label->SetOverflow(engine::ui::Overflow::ResizeFreely);
            label->SetWrapWidth(0);
            label->SetText(text);
        }
}

Label* LineTooltipItem::KeyLabel() const {
    return _keyLabel;
}
Label* LineTooltipItem::ValueLabel() const {
    return _valueLabel;
}
engine::ui::Widget* LineTooltipItem::Widget() const {
    return Object().Get<engine::ui::Widget>();
}

void LineTooltipItem::LineActive(bool isShown) {
    if (_splitLine)
        _splitLine->SetActive(isShown);
}

void LineTooltipItem::UpdateLayout(float padding) {
    // Key and value stand at equal distances on either side of x = 0: a width of 300 and a padding
    // of 20 give -140 and 140.
    const float half = (static_cast<float>(Widget()->Width()) - padding) / 2;
    const auto move = [](Label* label, float x) {
        if (!label)
            return;
        Vec3 position = label->Place().LocalPosition();
        position.x = x;
        label->Place().SetLocalPosition(position);
    };
    move(_keyLabel, -half);
    move(_valueLabel, half);
}

void LineTooltip::OnAwake() {
    SoundType = UISound::GroupType::NoSound;
    if (!_lineItem || !_lineItem->Widget() || !_lineItem->KeyLabel())
        return;
    const Label& key = *_lineItem->KeyLabel();
    // The paddings are what the template leaves around its key: a height of 40 with a key 24 high
    // gives 16, and a width of 300 with the key at x = -140 gives 20. UpdateLayout on the item
    // does the second sum backwards.
    _lineVPadding = _lineItem->Widget()->Height() - key.Height();
    _lineHPadding = _lineItem->Widget()->Width() - 2 * static_cast<int>(std::abs(key.Place().LocalPosition().x));
    _lineItems.SetBase(_lineItem);
    _lineItems.Init([this](LineTooltipItem& item) {
        auto& touches = engine::ui::EventListener::Get(item.Object());
        // Index is read when the click comes, not when the handler is added, because FillData may
        // give the same item another line each time.
        touches.Clicked.Add(*this, [this, &item](engine::SceneObject*) { OnClickLine(item.Index); });
        touches.Dragged.Add(*this, [this](engine::SceneObject*, engine::Vec2 delta) { OnDrag(delta); });
        touches.Pressed.Add(*this, [this](engine::SceneObject*, bool isDown) { OnPress(isDown); });
    });
}

void LineTooltip::Set(std::string title, const std::string& comment) {
    // An empty comment gives no line at all. Any other becomes the key of a single line without
    // children, which therefore cannot fold.
    Set(std::move(title), comment.empty() ? std::vector<LineData>() : std::vector<LineData>{{comment, "", {}}});
}

void LineTooltip::Set(std::string title, const std::vector<std::string>& keys, const std::vector<std::string>& values) {
    // The longer list decides: three keys and one value give three lines, the last two with an
    // empty value.
    std::vector<LineData> lines(std::max(keys.size(), values.size()));
    for (std::size_t i = 0; i < lines.size(); ++i) {
        lines[i].Key = i < keys.size() ? keys[i] : "";
        lines[i].Value = i < values.size() ? values[i] : "";
    }
    Set(std::move(title), lines);
}

void LineTooltip::Set(std::string title, const std::vector<LineData>& lines) {
    _title = std::move(title);
    // Fold states live in these entries, so new content loses them, and each line with children
    // starts folded.
    _lines.clear();
    for (const LineData& line : lines)
        Add(line);
}

void LineTooltip::Add(const LineData& line) {
    // A parent goes in before its children and counts only the direct ones. A with children B and
    // C, where B has a child D, is stored as A(2), B(1), D(0), C(0). FillData and
    // LineStructToDetailLine rely on this order.
    _lines.push_back({line.Key, line.Value, static_cast<int>(line.Children.size())});
    for (const LineData& child : line.Children)
        Add(child);
}

namespace {
LineData Describe(std::string key, const Type& type, const void* value, const std::string& indent);

// Calls Describe for each part, which calls back here one level deeper. An empty result tells
// Describe to write the value itself as text.
std::vector<LineData> DescribeParts(const Type& type, const void* value, const std::string& indent) {
    std::vector<LineData> parts;
    if (type.Kind == Kind::Record && !type.Fields.empty()) {
        // Parts of the base come first and at the same indent, read from the same address as the
        // record itself.
        if (type.Base)
            parts = DescribeParts(*type.Base, value, indent);
        for (const engine::Field& field : type.Fields)
            if (!field.Is(engine::FieldOption::Secret))
                parts.push_back(Describe(std::string(field.Name), *field.Type, field.In(value), indent));
    } else if (type.Kind == Kind::Array) {
        const auto* first = static_cast<const char*>(type.Array->Data(value));
        // Elements lie Size bytes apart, so element 2 of a type of 12 bytes starts 24 bytes after
        // the first. Its key is its index.
        for (std::size_t i = 0; i < type.Array->Size(value); ++i)
            parts.push_back(Describe(engine::Concat(i), *type.Element, first + i * type.Element->Size, indent));
    } else if (type.Kind == Kind::Map) {
        for (std::size_t i = 0; i < type.Map->Size(value); ++i) {
            const auto entry = type.Map->At(value, i);
            parts.push_back(Describe(engine::TextForm(*type.Key, entry.Key), *type.Element, entry.Value, indent));
        }
    }
    return parts;
}

LineData Describe(std::string key, const Type& type, const void* value, const std::string& indent) {
    if (type.Kind == Kind::Optional) {
        // An optional adds no level of its own: what it holds takes over the key and the indent,
        // and an empty one reads "null".
        const void* inner = type.Optional->Get(value);
        return inner ? Describe(std::move(key), *type.Element, inner, indent) : LineData{indent + key, "null", {}};
    }
    // The indent is part of the key's text, two spaces more for each level, as the flat rows all
    // share one x. Value stays empty when there are children, which is what makes FillData show a
    // fold mark.
    LineData line{indent + key, "", DescribeParts(type, value, indent + "  ")};
    if (line.Children.empty())
        line.Value = engine::TextForm(type, value);
    return line;
}
}

void LineTooltip::SetObject(const Type& type, const void* object) {
    Set(std::string(engine::FullName(type)), DescribeParts(type, object, ""));
}

LineData LineTooltip::LineStructToDetailLine(std::size_t& index) const {
    const LineStruct& line = _lines.at(index++);
    LineData detail{line.Key, line.Value, {}};
    // Each call moves the index past a whole subtree, so the next child begins where the last one
    // ended. For A(2), B(1), D(0), C(0), a start at 0 ends at 4. An index past the end makes at()
    // throw.
    for (int i = 0; i < line.ChildCount; ++i)
        detail.Children.push_back(LineStructToDetailLine(index));
    return detail;
}

void LineTooltip::FillData() {
    if (_titleWidget)
        _titleWidget->Object().SetActive(false);
    UIUtility::SetLabelText(_titleLabel, _title);
    _lineItems.BeginLoad();
    int hidden = 0;  // lines below a folded one
    for (std::size_t i = 0; i < _lines.size(); ++i) {
        const LineStruct& line = _lines[i];
        if (hidden > 0) {
            // A skipped line uses up one place and adds its own children. With A(2) folded over
            // B(1), D(0), C(0), the count goes 2, 2, 1, 0, and the line after C shows again.
            hidden += line.ChildCount - 1;
            continue;
        }
        LineTooltipItem* item = _lineItems.GetNext();
        if (!item)
            break;
        // Only a line without a value has room for the mark. One with both value and children
        // shows the value, yet still folds on a click.
        const bool isFoldable = line.Value.empty() && line.ChildCount > 0;
        item->Set(line.Key, isFoldable
                                ? engine::Concat('[', line.HideChild ? _defaultPlusMacker : _defaultMinusMacker, ']')
                                : line.Value);
        // The place in _lines, not the row on screen: the two differ as soon as a fold above hides
        // something.
        item->Index = static_cast<int>(i);
        if (line.HideChild)
            hidden = line.ChildCount;
    }
    _lineItems.EndLoad();
}

// Answers the line's length. One that is too long wraps both texts, in proportion.
float LineTooltip::FitLine(const LineTooltipItem& item) const {
    const float key = item.KeyLabel()->PrintedSize().x, value = item.ValueLabel()->PrintedSize().x;
    // The margin only counts between two texts, so a lone key may use the whole limit.
    const float gap = key > 0 && value > 0 ? _key_value_min_margin : 0;
    const auto limit = static_cast<float>(MaxWidth);
    if (MaxWidth <= 0 || key + value + gap <= limit)
        return key + value + gap;
    for (const auto& [label, length] : {std::pair(item.KeyLabel(), key), std::pair(item.ValueLabel(), value)}) {
        label->SetOverflow(engine::ui::Overflow::ResizeHeight);
        // With a limit of 300, a gap of 20 and texts of 100 and 300, the factor is 280 / 400,
        // which gives widths of 70 and 210.
        label->SetWidth(static_cast<int>(length * (limit - gap) / (key + value)));
    }
    return limit;
}

void LineTooltip::UpdateLayout() {
    if (!_titleWidget || !_titleLabel)
        return;
    // The offsets of the title and of the label inside it serve as the outer and inner margins of
    // the whole tooltip.
    const float outer = std::abs(_titleWidget->Place().LocalPosition().y);
    const float inner = std::abs(_titleLabel->Place().LocalPosition().y);
    float content = _titleLabel->PrintedSize().x;
    // FitLine must run for the items before their heights are read below, as wrapping makes labels
    // higher.
    for (const LineTooltipItem* item : _lineItems)
        content = std::max(content, FitLine(*item));
    // Margins of 10 and 5 around a content of 200.5 give 231, of which the title and the lines get
    // 211.
    const int width = std::max(static_cast<int>(std::ceil(2 * outer + 2 * inner + content)), _minWidth);
    const int contentWidth = width - static_cast<int>(2 * outer);

    Vec3 cursor = _titleWidget->Place().LocalPosition();
    float height = 0;
    _titleWidget->Object().SetActive(!_title.empty());
    if (!_title.empty()) {
        _titleWidget->SetDimensions(contentWidth, static_cast<int>(2 * inner + _titleLabel->PrintedSize().y));
        UIUtility::UpdateAnchors(&_titleWidget->Object());
        cursor.y -= static_cast<float>(_titleWidget->Height());
        height = 2 * outer + static_cast<float>(_titleWidget->Height());
    }
    float y = 0;
    for (LineTooltipItem* item : _lineItems) {
        const int lineHeight = std::max(item->KeyLabel()->Height(), item->ValueLabel()->Height()) + _lineVPadding;
        item->Widget()->SetDimensions(contentWidth, lineHeight);
        item->Place().SetLocalPosition(cursor - Vec3(0, y, 0));
        item->UpdateLayout(static_cast<float>(_lineHPadding));
        item->LineActive(true);
        y += static_cast<float>(lineHeight);
    }
    if (_lineItems.Count() > 0) {
        _lineItems[_lineItems.Count() - 1]->LineActive(false);
        // Lines replace the height set for a title alone. With an outer margin of 10, a title 30
        // high and 60 of lines, this is 60 + 40 + 10 = 110. With neither title nor lines it stays
        // 0.
        height = y + std::abs(cursor.y) + outer;
    }
    Widget().SetDimensions(width, static_cast<int>(height));
    if (_bg)
        _bg->UpdateAnchors();
}

void LineTooltip::OnClickLine(int index) {
    // Also catches the -1 that an item holds until FillData gives it a line.
    if (index < 0 || index >= std::ssize(_lines) || _lines[static_cast<std::size_t>(index)].ChildCount == 0)
        return;
    bool& isFolded = _lines[static_cast<std::size_t>(index)].HideChild;
    isFolded = !isFolded;
    Refresh();
    HideArrow();
}

void LineTooltip::OnHide() {
    // The limit holds for one showing, so that it does not carry over to the next caller.
    MaxWidth = 0;
    TooltipBase::OnHide();
}
