/*
 * Shows the state of one faction: its mission, the wait for the next, a reason for silence, or
 * that it is unknown. The setters first update _mission, whose empty id means that none is shown,
 * and then draw the new content either directly or through TryChangeNoise. That one plays a short
 * burst of noise over a visible node and swaps the content while it is faded out. Drawing is
 * therefore often delayed, so what it needs is kept in _mission or captured by value. Show
 * switches the parts on and off for each kind of content.
 */
#include "factions/MissionFactionNode.h"

#include <algorithm>

#include "core/Times.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"
#include "engine/render/Texture.h"
#include "engine/routines/Routine.h"
#include "engine/text/Concat.h"
#include "engine/types/AssetType.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextureWidget.h"
#include "factions/Faction.h"
#include "factions/FactionPortrait.h"
#include "factions/FactionSystem.h"
#include "factions/MissionBonusInfoWidget.h"
#include "factions/TimeLeft.h"
#include "sound/SoundManager.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/IconMap.h"

using engine::Concat;
using L10N::T;
using L10N::TimedeltaFormatter;

namespace UI::Faction {

REFLECT_COMPONENT(MissionFactionNode, SelectableWidget,
                  FIELDS(_infoContainer, _unknownContainer, _infoesObject, _mainWidget, _contentWidget, _portraitWidget,
                         _portrait, _titleLabel, _commentLabel, _infoLabel, _unknownLabel, _hasntMissionLabel,
                         _doingLabel, _noiseTexture, _noiseTexture1, _noiseTexture2, _bonusWidget),
                  CALLS())

void MissionFactionNode::OnInit() {
    SelectableWidget::OnInit();
    constexpr float SubAlpha = 0.7f;
    // The comment's own colour at 0.7 of its alpha, kept as a text code so that the time lines can
    // be dimmed inside the same label.
    engine::Color color = _commentLabel->Color();
    color.A *= SubAlpha;
    _commentSubColor = UIManager::ColorBBCode(color);
    _noiseTexture->Object().SetActive(false);
}

void MissionFactionNode::OnRefresh(State state) {
    SelectableWidget::OnRefresh(state);
    if (IsChangeSelected && _portrait)
        _portrait->SetBright(state == State::Select);
}

void MissionFactionNode::SetFactionType(FactionType type) {
    Type = type;
    _titleLabel->SetText(Concat("[icon=", IconMap::Get(type), ":1.3]  ", Logic::Faction::Faction::NameOf(type)));
    _portrait->Set(type);
    // Set leaves the portrait bright, so the node's real selection has to be applied after it.
    _portrait->SetBright(Selected());
    _unknownLabel->SetText(Logic::Faction::Faction::GetUnknownText(type));
}

// The body runs a little under the portrait, which is square.
void MissionFactionNode::UpdateLayout() {
    // In a node of 400 by 100 the body is 400 - 80 = 320 wide, while the portrait takes the last
    // 100 and starts at 300, so they overlap by 20.
    constexpr float SeenPortrait = 0.8f;
    const int width = Widget()->Width(), height = Widget()->Height();
    _mainWidget->SetDimensions(width - static_cast<int>(static_cast<float>(height) * SeenPortrait), height);
    _portraitWidget->SetDimensions(height, height);
    UIUtility::SetPosition(*_mainWidget, {Widget()->LocalRect().Min(), 0}, {0, 0});
    UIUtility::SetPosition(*_portraitWidget, {Widget()->LocalRect().Right(), Widget()->LocalRect().Y, 0}, {1, 0});
    UIUtility::UpdateAnchors(&Object());
}

void MissionFactionNode::Show(Content content) {
    // SetUnknown swaps these two containers, so any other content has to swap them back.
    _infoContainer->SetActive(true);
    _unknownContainer->SetActive(false);
    _infoesObject->SetActive(content != Content::Silence);
    _hasntMissionLabel->Object().SetActive(content == Content::Silence);
    // Read from _mission, which must be up to date before this is called.
    _doingLabel->SetActive(content == Content::Mission && _mission.StartedAt);
}

void MissionFactionNode::Set(const Messages::Mission& mission) {
    // Compared before _mission is overwritten. The same id may still bring new data, such as a
    // start time, so it is drawn again, but without noise.
    const bool isSame = _mission.Id == mission.Id;
    _mission = mission;
    if (isSame)
        ShowMission();
    else
        TryChangeNoise([this] { ShowMission(); });
}

void MissionFactionNode::ShowMission() {
    constexpr float BonusGap = 10;
    Show(Content::Mission);
    _infoLabel->SetText(FactionSystem::MissionRewardToString(_mission));
    _bonusWidget->Set(_mission.BonusReward, Type);
    // The bonus goes right behind the reward, which can be measured only once its text is set.
    const float rewardEnd = _infoLabel->Place().LocalPosition().x + _infoLabel->PrintedSize().x;
    _bonusWidget->Place().SetLocalPosition({rewardEnd + BonusGap, _bonusWidget->Place().LocalPosition().y, 0});

    const auto withTime = [this](std::string_view time) {
        return Concat(_mission.Subject, "\n[icon=icon_timer2:0.8] ", _commentSubColor, "[size=20]", time, "[/size][-]");
    };
    // No limit shows the subject alone, and a mission not yet started shows its whole limit as
    // fixed text. A running one counts down to start plus limit: started at 1000 with a limit of
    // 600, it ends at 1600. There "{0}" marks the place of the time.
    if (!_mission.TimeLimit)
        SyncString(_mission.Subject).ShowIn(*_commentLabel);
    else if (_mission.StartedAt)
        TimeLeft(withTime("{0}"), *_mission.StartedAt + *_mission.TimeLimit, withTime(T::_("제한 시간 만료")))
            .ShowIn(*_commentLabel);
    else
        SyncString(withTime(TimedeltaFormatter::FormatTimedelta(*_mission.TimeLimit, 2, "sec"))).ShowIn(*_commentLabel);
}

void MissionFactionNode::SetCooltime(double availableAt) {
    // exchange clears the mission and hands back the old one. If that had no id, no mission was on
    // show and the countdown is simply drawn again; noise is for a mission giving way to a wait.
    const bool wasWaiting = std::exchange(_mission, {}).Id.empty();
    if (wasWaiting)
        ShowCooltime(availableAt);
    else
        TryChangeNoise([this, availableAt] { ShowCooltime(availableAt); });
}

void MissionFactionNode::ShowCooltime(double availableAt) {
    Show(Content::Cooltime);
    _infoLabel->SetText("-");
    _bonusWidget->Object().SetActive(false);
    TimeLeft(Concat("[icon=icon_timer2:0.8] ", _commentSubColor, "[size=20]", T::_("다음 임무까지 남은 시간"),
                    "[/size][-]\n{0}"),
             availableAt, "")
        .ShowIn(*_commentLabel);
}

void MissionFactionNode::SetHasntMission(std::string text) {
    _mission = {};
    // The text is moved into the change, which may run several frames after this method has
    // returned.
    TryChangeNoise([this, text = std::move(text)] {
        Show(Content::Silence);
        _hasntMissionLabel->SetText(text);
        SyncString("").ShowIn(*_commentLabel);
    });
}

void MissionFactionNode::SetUnknown() {
    _mission = {};
    _infoContainer->SetActive(false);
    _unknownContainer->SetActive(true);
}

void MissionFactionNode::TryChangeNoise(std::function<void()> change) {
    // The flag is raised on every call, so the first change after it was cleared is made directly
    // and later ones get the noise. An inactive node also changes directly.
    if (std::exchange(MissionWidgetOpened, true) && IsActive()) {
        _noise.Start(*this, CoPlayNoiseAction(std::move(change)));
        return;
    }
    _noise.Stop();  // the window may have been closed in the middle of it
    _noiseTexture->Object().SetActive(false);
    // A routine stopped halfway can leave the content at any alpha, down to 0 at the moment of the
    // swap.
    _contentWidget->SetAlpha(1);
    change();
}

// Runs 18 frames of 1/30 second, about 0.6 seconds. The content fades out until frame 8, is
// swapped there while invisible, and is back in full at frame 16; the noise covers frames 4 to 17.
// The change is taken by value because it has to outlive the waits between the frames.
engine::Routine MissionFactionNode::CoPlayNoiseAction(std::function<void()> change) {
    constexpr float FrameTime = 1.0f / 30;
    constexpr int FadeFrames = 8, FirstNoise = 4, LastNoise = 17;
    SoundManager::PlayEvent("ui_mission_stop");
    for (int frame = 0; frame <= LastNoise; ++frame) {
        if (frame == FadeFrames)
            change();
        // The distance from the swap, at most 8, gives the alpha: frame 2 is 6 away and gets 0.75,
        // frame 8 gets 0, and frame 17 is 9 away but is held at 1.
        const int fromSilence = std::min(std::abs(frame - FadeFrames), FadeFrames);
        _contentWidget->SetAlpha(static_cast<float>(fromSilence) / FadeFrames);
        _noiseTexture->Object().SetActive(frame >= FirstNoise);
        if (frame >= FirstNoise)
            SetNoiseTexture(frame - FirstNoise);
        co_await engine::Seconds(FrameTime);
    }
    _noiseTexture->Object().SetActive(false);
}

// Two pictures, each of them also upside down.
void MissionFactionNode::SetNoiseTexture(int frame) {
    // One value for each of the 14 noise frames, rising at the start and falling at the end. A
    // change to FirstNoise or LastNoise needs a table of matching length.
    constexpr float Alphas[] = {0.1f, 0.15f, 0.2f, 0.2f, 0.2f, 0.2f, 0.2f, 0.2f, 0.2f, 0.2f, 0.2f, 0.15f, 0.1f, 0.05f};
    _noiseTexture->SetMainTexture(frame % 2 == 0 ? _noiseTexture1 : _noiseTexture2);
    // The picture changes every frame and the turn every second one, so four different views pass
    // before the first returns at frame 4.
    _noiseTexture->Place().SetLocalEulerAngles({0, 0, frame % 4 < 2 ? 0.0f : 180.0f});
    // The clamp keeps the index inside the table, so a longer noise would hold the last alpha.
    _noiseTexture->SetAlpha(Alphas[std::clamp<std::size_t>(static_cast<std::size_t>(frame), 0, std::size(Alphas) - 1)]);
}
}
