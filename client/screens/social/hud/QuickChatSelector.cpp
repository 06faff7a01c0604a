/*
 * Offers a fixed list of phrases as buttons and signals the one that is clicked. OnAwake sets up
 * the pool, then Build captions, measures and places the buttons in rows. Button i carries phrase
 * i, and the click handler relies on that order to find the phrase. UpdateLayout puts the whole
 * panel above its target.
 */
#include "social/hud/QuickChatSelector.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "text/T.h"
#include "ui/UIUtility.h"
#include "uikit/SelectableButton.h"

using L10N::T;

REFLECT_COMPONENT(QuickChatSelector, TooltipBase, FIELDS(_parentTarget, _buttonBase, _minWidth), CALLS())

namespace {
constexpr std::string_view QuickChats[] = {
    T::N_("네"),        T::N_("아니오"),     T::N_("죄송합니다"), T::N_("감사합니다"),   T::N_("도와줘요"),
    T::N_("좋아요"),    T::N_("물러나세요"), T::N_("따라오세요"), T::N_("가는중이에요"), T::N_("제 위치 {0}에요"),
    T::N_("어디에요?"), T::N_("축하축하"),   T::N_("다음에 봐요")};
}

void QuickChatSelector::OnAwake() {
    SoundType = UISound::GroupType::NoSound;
    _buttons.SetBase(_buttonBase);
    _buttons.SetUseBase(true);
    _buttons.Init([this](SelectableButton& button) {
        button.Clicked.Add(*this, [this, &button] {
            const auto index = static_cast<std::size_t>(_buttons.IndexOf(&button));
            Hide();
            QuickChatClicked(QuickChats[index]);
        });
    });
    Build();
}

// Rows from below, each as full as it gets.
void QuickChatSelector::Build() {
    constexpr int Gap = 8;
    constexpr int Edge = 14;
    _buttons.Set(static_cast<int>(std::size(QuickChats)));
    const int height = _buttonBase->Widget()->Height();
    int limit = _minWidth;
    int x = 0;
    int widest = 0;
    int row = 0;
    // Places are collected first and applied after the loop, because the panel's corner is known
    // only once its size is set.
    std::vector<engine::Vec3> places;
    for (int i = 0; i < _buttons.Count(); ++i) {
        SelectableButton& button = *_buttons[i];
        button.SetText(T::_(QuickChats[i], "(X Y)"));
        const int width = button.ToPreferredSize().x;
        // A button wider than the limit raises it, so the first button of a row fits. With a limit
        // of 520 and widths 200, 200 and 150, the third would end at 416 + 150 = 566 and starts a
        // new row.
        limit = std::max(limit, width);
        if (x + width > limit) {
            row += height + Gap;
            x = 0;
        }
        places.emplace_back(static_cast<float>(Edge + x), static_cast<float>(Edge + row), 0.f);
        widest = std::max(widest, x + width);
        x += width + Gap;
    }
    // The gap after a row's last button is not in widest, and row is the offset of the last row,
    // so one more height completes the panel.
    Widget().SetDimensions(widest + 2 * Edge, row + height + 2 * Edge);
    const engine::Vec3 corner = UIUtility::GetPosition(Widget(), {0, 0}) - Widget().Object().Place().LocalPosition();
    for (int i = 0; i < _buttons.Count(); ++i)
        UIUtility::SetPosition(*_buttons[i]->Widget(), corner + places[static_cast<std::size_t>(i)], {0, 0});
}

void QuickChatSelector::UpdateLayout() {
    // Target and panel may have different parents, so both points are taken to root coordinates
    // before they are subtracted.
    const engine::Vec3 above =
        UIUtility::ToRootPosition(*_parentTarget->Object().Parent(), UIUtility::GetPosition(*_parentTarget, {0, 1}));
    const engine::Vec3 parent = UIUtility::ToRootPosition(*Object().Parent());
    UIUtility::SetPosition(Widget(), above - parent + engine::Vec3(0, 12, 0), {0, 0});
}
