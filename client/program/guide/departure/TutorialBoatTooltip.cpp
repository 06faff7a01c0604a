/*
 * Shows a title with key and value rows over an artifact and follows it on the screen. Set stores
 * the contents, FillData puts them into pooled row labels, UpdateLayout sizes the box around them,
 * and OnUpdate moves it with its target. Set therefore has to come before the tooltip is shown.
 */
#include "guide/departure/TutorialBoatTooltip.h"

#include <algorithm>
#include <cmath>

#include "buildings/Artifact.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "render/MainCamera.h"
#include "ui/ScreenAreaManager.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"

REFLECT_COMPONENT(TutorialBoatTooltip, TooltipBase, FIELDS(_titleWidget, _titleLabel, _rowBase, _minWidth, _offset),
                  CALLS())

void TutorialBoatTooltip::OnAwake() {
    SoundType = UISound::GroupType::NoSound;
    _rows.SetBase(_rowBase);
    _rows.Init();
}

void TutorialBoatTooltip::Set(Artifact& target, std::string title, Rows rows) {
    _target = &target;
    _title = std::move(title);
    _commentList = std::move(rows);
}

void TutorialBoatTooltip::FillData() {
    WakeParts();
    _titleLabel->SetText(_title);
    _rows.BeginLoad();
    for (const auto& [key, value] : _commentList)
        _rows.GetNext()->Set(key, value);
    _rows.EndLoad();
}

void TutorialBoatTooltip::UpdateLayout() {
    constexpr int Margin = 14;
    // The widest row wins over the minimum: rows that prefer 280 and 340 against a minimum of 300
    // give 340.
    int width = _minWidth;
    for (int i = 0; i < _rows.Count(); ++i)
        width = std::max(width, static_cast<int>(_rows[i]->GetPreferredSize(0).x));
    int height = _titleWidget->Height() + Margin;
    for (int i = 0; i < _rows.Count(); ++i) {
        // The width has to be final by now, because the height read next follows from this layout.
        // A title of 40 and two rows of 20 make 40 + 14 + 40 = 94, and the 14 stay free under the
        // last row.
        _rows[i]->UpdateLayout(width);
        height += _rows[i]->Widget()->Height();
    }
    Widget().SetDimensions(width, height);
    const engine::Rect area = Widget().LocalRect();
    float top = area.Top() - static_cast<float>(_titleWidget->Height());
    for (int i = 0; i < _rows.Count(); ++i) {
        UIUtility::SetPosition(*_rows[i]->Widget(), {area.Center().x, top, 0}, {0.5f, 1});
        top -= static_cast<float>(_rows[i]->Widget()->Height());
    }
    UIUtility::UpdateAnchors(&Object());
}

void TutorialBoatTooltip::OnUpdate() {
    if (!_target)
        return Hide();
    const engine::Vec3 place = MainCamera::WorldToUIPos(_target->Center(), Object().Parent());
    // The position counts from the middle of the screen: at a width of 1920 an x of 959 is seen,
    // and 960 is not.
    const bool isSeen = 2 * std::abs(place.x) < static_cast<float>(UIManager::ScreenWidth()) &&
                        2 * std::abs(place.y) < static_cast<float>(UIManager::ScreenHeight());
    Widget().SetVisible(isSeen);
    if (!isSeen)
        return;
    Object().Get<ScreenAreaMask>()->Settle(engine::Vec2(place + _offset) + engine::Vec2(0, Widget().Height()));
}
