/*
 * Shows the countdown of a building's finishing phase, the faces of its helpers and a button to
 * help. Set chooses the building and must come before Show, since the faces, layout and countdown
 * all read from it. Each frame the countdown is refreshed from the building's own timer, and the
 * tooltip hides itself once that timer is missing or stopped. Hiding forgets the building, so Set
 * is needed again before the next showing.
 */
#include "buildings/BuildPostprocessHelpTooltip.h"

#include <cmath>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TextureWidget.h"
#include "messages/buildings/Postprocess.h"
#include "net/Connections.h"
#include "player/appearance/PortraitBuilder.h"
#include "social/PlayerInfoManager.h"
#include "social/PlayerInfoPopup.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/UIManager.h"
#include "uikit/SelectableButton.h"

REFLECT_COMPONENT(BuildPostprocessPortrait, engine::Component, FIELDS(_texture, _bgSprite), CALLS())
REFLECT_COMPONENT(BuildPostprocessHelpTooltip, TooltipBase,
                  FIELDS(_portraitsContainer, _portraitBase, _buttonHelp, _timerUpperSprite, _timerTickArrow,
                         _timerLabel, _headHeight),
                  CALLS())

using L10N::T;
using L10N::TimedeltaFormatter;

namespace {
// Rounds up, so 0.2 seconds left still reads as one second rather than none.
std::string DurationText(double seconds) {
    return TimedeltaFormatter::FormatTimedelta(std::ceil(seconds), 2, "sec");
}
}

// Portraits come from a pool and get reused, so both images turn transparent until the new
// player's info arrives; otherwise the former face would show meanwhile. The id is stored before
// the request because the answer is compared with it.
void BuildPostprocessPortrait::Set(const std::string& entityId) {
    _playerId = entityId;
    _texture->SetAlpha(0);
    _bgSprite->SetAlpha(0);
    PlayerInfoManager::AwaitPlayerInfo(
        entityId, [self = engine::Ref<BuildPostprocessPortrait>(this)](const Player::PlayerInfo& info) {
            if (self && info.Valid && self->_playerId == info.EntityId)  // else it shows somebody else by now
                self->OnPlayer(info);
        });
}

void BuildPostprocessPortrait::OnPlayer(const Player::PlayerInfo& info) {
    _texture->SetAlpha(1);
    _bgSprite->SetAlpha(1);
    const PortraitBuilder::Argument portrait = PortraitBuilder::MakeArgument(info.Display, info.IsMale());
    _bgSprite->SetColor(portrait.BgColor);
    PortraitBuilder::Set(portrait, *_texture);
}

void BuildPostprocessPortrait::OnClick() {
    if (!_playerId.empty())
        UI::PlayerInfoPopup::RequestShow(_playerId);
}

void BuildPostprocessHelpTooltip::Set(::Artifact& artifact) {
    _artifact = &artifact;
    // UpdateTimer writes the label only when the second changes. Resetting the remembered value
    // makes it write for the new building, even if the former one stopped at the same number.
    _remainTick = 0;
}

void BuildPostprocessHelpTooltip::OnAwake() {
    _portraits.SetBaseObject(&_portraitBase->Object());
    _portraits.Init();
    _buttonHelp->Clicked.Add(*this, &BuildPostprocessHelpTooltip::Help);
}

void BuildPostprocessHelpTooltip::FillData() {
    if (!_artifact || !_artifact->ArtifactState.Postprocess)
        return;
    const auto& helpers = _artifact->ArtifactState.Postprocess->Helpers;
    _portraits.Set(static_cast<int>(helpers.size()));
    for (int i = 0; i < _portraits.Count(); ++i)
        _portraits[i]->Set(helpers[static_cast<std::size_t>(i)]);
}

// In rows; the button has the place after the last face.
void BuildPostprocessHelpTooltip::UpdateLayout() {
    const auto* base = _portraitBase->Object().Get<engine::ui::Widget>();
    const int width = base->Width(), height = base->Height();
    // A container narrower than one face still gets one per line, which keeps the divisions below
    // from dividing by zero. With a container 500 wide and faces of 120 by 130, four fit and the
    // margin is 20.
    const int perLine = std::max(1, _portraitsContainer->Width() / width);
    const int margin = _portraitsContainer->Width() % width;
    // Adding one leaves room for the button. Four faces at four per line give 4 / 4 + 1 = 2 lines,
    // the button standing alone on the second; five faces also give 2.
    const int lines = _portraits.Count() / perLine + 1;
    _portraitsContainer->SetHeight(margin + lines * height);
    Widget().SetHeight(_headHeight + _portraitsContainer->Height());
    // Positions count from the container's top middle, with half the margin on each side. In the
    // example the first face lies at x = -250 + 10 + 60 = -180 and y = -10 - 65 = -75.
    const engine::Vec3 first(-_portraitsContainer->Width() / 2 + margin / 2 + width / 2, -margin / 2 - height / 2, 0);
    const auto put = [&](engine::SceneObject& object, int index) {
        object.Place().SetLocalPosition(first +
                                        engine::Vec3(width * (index % perLine), -height * (index / perLine), 0));
    };
    for (int i = 0; i < _portraits.Count(); ++i)
        put(_portraits[i]->Object(), i);
    put(_buttonHelp->Object(), _portraits.Count());
}

void BuildPostprocessHelpTooltip::OnUpdate() {
    if (!_artifact)
        return;
    if (_artifact->PostProcessTimer && !_artifact->PostProcessTimer->IsStop())
        UpdateTimer(*_artifact->PostProcessTimer);
    else
        Hide();
}

void BuildPostprocessHelpTooltip::UpdateTimer(const TimerData::Timer& timer) {
    constexpr float Round = 360;
    // For a timer of 40 seconds that began 10 seconds ago, progress is 0.25: the arrow stands at
    // -90 degrees and the sprite is filled to 0.75.
    const float progress = (TimerData::Timer::Now() - timer.Since()) / timer.Duration();
    _timerTickArrow->Place().SetLocalEulerAngles({0, 0, -Round * progress});
    _timerUpperSprite->SetFillAmount(1 - progress);
    const int seconds = static_cast<int>(std::ceil(timer.Remain()));
    if (std::exchange(_remainTick, seconds) != seconds)
        _timerLabel->SetText(DurationText(seconds));
}

void BuildPostprocessHelpTooltip::OnShow() {
    TooltipBase::OnShow();
    Object().Place().SetLocalPosition({0, 0, 0});
}

void BuildPostprocessHelpTooltip::OnHide() {
    TooltipBase::OnHide();
    _artifact = nullptr;
}

// Hide comes last because OnHide clears the building that the request is made from. The answer
// handler captures nothing and reports through UIManager, so it doesn't need the tooltip any more.
// The time change is negated, as the text speaks of a reduction: -60 is shown as 60 seconds.
void BuildPostprocessHelpTooltip::Help() {
    if (_artifact)
        Connections::Frontend()
            .Send(Messages::HelpPostprocess{_artifact->EntityId, _artifact->WorldTile})
            .On<Messages::HelpedPostprocess>([](const Messages::HelpedPostprocess& answer) {
                UIManager::SystemMsg(T::_("마무리 시간이 {0} 감소했습니다. (오늘의 남은 도움 횟수 {1}회)",
                                          DurationText(-answer.Timedelta), answer.LeftHelpableCount),
                                     3);
            });
    Hide();
}
