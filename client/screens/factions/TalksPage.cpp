/*
 * Lets the player read what a faction has told him: a list of the talks that his points have
 * opened, and a viewer for one talk with steps to its neighbours. Clicks in either go by signal to
 * the page, whose Show switches between the two and marks a talk as read. Refresh connects those
 * signals, so it has to run before a click can lead anywhere. Talks are passed as references and
 * pointers into the faction's own list.
 */
#include "factions/TalksPage.h"

#include <algorithm>
#include <cmath>

#include "core/Session.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TextureWidget.h"
#include "factions/Faction.h"
#include "factions/FactionGroup.h"
#include "factions/FactionSystem.h"
#include "player/PlayerBehavior.h"
#include "social/PlayerPortrait.h"
#include "text/T.h"
#include "ui/UIUtility.h"
#include "uikit/SelectableButton.h"

using engine::Concat;
using L10N::T;
using Shared::Faction::Messenger;

namespace UI::Faction {

REFLECT_COMPONENT(TalksNode, SelectableWidget, FIELDS(_titleLabel, _notification), CALLS())
REFLECT_COMPONENT(TalksList, engine::Component, FIELDS(_titleLabel, _countLabel, _scrollView), CALLS())
REFLECT_COMPONENT(TalkNode, engine::Component,
                  FIELDS(_portraitSprite, _portraitTexture, _titleLabel, _commentLabel, _separator), CALLS())
REFLECT_COMPONENT(TalksViewer, engine::Component,
                  FIELDS(_titleLabel, _countLabel, _scrollView, _prevButton, _nextButton), CALLS())
REFLECT_COMPONENT(TalksPage, FactionTabPage, FIELDS(_talksList, _talksViewer), CALLS())

void TalksNode::Set(const Yaml::Talks& talks) {
    _titleLabel->SetText(talks.Title);
    _notification->SetActive(!talks.IsRead);
}

void TalksList::Show(const Logic::Faction::Faction& faction) {
    Object().SetActive(true);
    UIUtility::UpdateAnchors(&Object());
    if (!_view)
        _view = &_scrollView->Initialize<const Yaml::Talks*, TalksNode>(
            [](TalksNode& node, const Yaml::Talks* const& talks) { node.Set(*talks); },
            [this](TalksNode& node) {
                // Bound once for a node, which may stand for other rows later, so the talk is
                // looked up at the click; a negative index means that the node has no row.
                node.Clicked.Add(*this, [this, &node] {
                    const int index = _view->IndexOf(node);
                    if (index >= 0)
                        TalksClicked(*_view->Items()[static_cast<std::size_t>(index)]);
                });
            });
    std::vector<const Yaml::Talks*> heard;
    for (const Yaml::Talks& talks : faction.Talks()) {
        // Stops at the first talk out of reach, so the talks have to be in rising order of points:
        // with 0, 10 and 30 and a Point of 20 it takes two.
        if (talks.FriendshipPoint > faction.Point)
            break;
        if (!talks.List.empty())
            heard.push_back(&talks);
    }
    _titleLabel->SetText(T::_("{0} 통신 기록", faction.Name()));
    _countLabel->SetText(Concat(heard.size()));
    _view->SetList(std::move(heard));
    _scrollView->Reposition(false, true);
}

std::string TalksViewer::NameOf(Messenger messenger) {
    if (messenger == Messenger::Player && PlayerBehavior::LocalPlayer)
        return PlayerBehavior::LocalPlayer->PlayerName;
    const auto row = Yaml::MessengersYaml::Get(messenger);
    return row ? std::string(row->Name) : std::string();
}

void TalkNode::Set(const SpeechBlock& block) {
    constexpr int MinHeight = 100, HeightWithoutText = 73;
    const auto row = Yaml::MessengersYaml::Get(block.Messenger);
    const bool isPlayer = block.Messenger == Messenger::Player;
    _portraitSprite->Object().SetActive(!isPlayer);
    _portraitSprite->SetSpriteName(row ? row->Portrait : std::string());
    PlayerPortrait::Set(*_portraitTexture, isPlayer ? Session::PlayerId : std::string());
    _titleLabel->SetText(TalksViewer::NameOf(block.Messenger));
    _commentLabel->SetText(block.Message);
    _separator->SetActive(!block.IsLast);
    auto* widget = Object().Get<engine::ui::Widget>();
    // The anchors come first so that the label has its width when the text is measured, and again
    // at the end so that the children follow the new height. A text of 60.4 counts as 61 and gives
    // 134; one of 20 gives the minimum of 100.
    UIUtility::UpdateAnchors(&Object());
    const int text = static_cast<int>(std::ceil(_commentLabel->PrintedSize().y));
    widget->SetHeight(std::max(MinHeight, text + HeightWithoutText));
    UIUtility::UpdateAnchors(&Object());
}

std::vector<SpeechBlock> TalksViewer::BlocksOf(const Yaml::Talks& talks) {
    std::vector<SpeechBlock> blocks;
    for (const Yaml::Talk& talk : talks.List) {
        // A new block starts when the speaker changes: lines from A, A, B and A make three blocks,
        // the first with two lines.
        if (blocks.empty() || blocks.back().Messenger != talk.Messenger)
            blocks.push_back({.Messenger = talk.Messenger});
        std::string& text = blocks.back().Message;
        text += Concat(text.empty() ? "" : "\n", FactionGroup::FactionTalksToString(talk));
    }
    if (!blocks.empty())
        blocks.back().IsLast = true;
    return blocks;
}

void TalksViewer::Show(const Logic::Faction::Faction& faction, const Yaml::Talks& talks) {
    Object().SetActive(true);
    UIUtility::UpdateAnchors(&Object());
    if (!_view)
        _view = &_scrollView->Initialize<SpeechBlock, TalkNode>(
            [](TalkNode& node, const SpeechBlock& block) { node.Set(block); });
    _titleLabel->SetText(talks.Title);
    UpdateTalksIndex(faction, talks);
    _view->SetList(BlocksOf(talks));
    _scrollView->ResetPosition();
}

void TalksViewer::UpdateTalksIndex(const Logic::Faction::Faction& faction, const Yaml::Talks& talks) {
    const Yaml::Talks *previous = nullptr, *next = nullptr;
    int count = 0, position = 0;
    for (const Yaml::Talks& other : faction.Talks()) {
        if (other.FriendshipPoint > faction.Point)
            continue;
        ++count;
        // Found by address, so talks must be an element of the faction's list and not a copy. For
        // the third of four, previous stops at the second, next takes the fourth and the label
        // tells 3 of 4.
        if (&other == &talks)
            position = count;
        else if (position == 0)
            previous = &other;
        else if (!next)
            next = &other;
    }
    _countLabel->SetText(position > 0 ? Concat("<em>", position, "</em> [FFFFFF7F]/[-] ", count) : std::string());
    // If talks was not met, previous has run on to the last one within reach, hence the check;
    // next stays null by itself.
    SetNeighbour(*_prevButton, T::_("이전 노트"), position > 0 ? previous : nullptr);
    SetNeighbour(*_nextButton, T::_("다음 노트"), next);
}

void TalksViewer::SetNeighbour(SelectableButton& button, std::string_view text, const Yaml::Talks* talks) {
    button.Object().SetActive(talks != nullptr);
    button.SetText(std::string(text));
    button.Clicked.Set([this, talks] {
        if (talks)
            MoveToClicked(*talks);
    });
}

void TalksPage::Refresh() {
    // _type is read at the click, so the talk opens under the faction that is chosen then.
    const auto show = [this](const Yaml::Talks& talks) { Show(_type, &talks); };
    _talksList->TalksClicked.Set(show);
    _talksViewer->MoveToClicked.Set(show);
    std::vector<Tab> tabs;
    for (const FactionType type : FactionGroup::FactionOrder)
        if (FactionSystem::Instance().IsFactionEnabled(type))
            tabs.push_back({type, Logic::Faction::Faction::NameOf(type)});
    SetTabs(tabs);
}

bool TalksPage::Show(FactionType type, const Yaml::Talks* talks) {
    SelectTab(type);
    const auto* faction = FactionSystem::Instance().GetFaction(type);
    // The tab has been chosen by now, but list and viewer stay as they were.
    if (!faction || faction->Level == 0)
        return false;
    _talksList->Object().SetActive(!talks);
    _talksViewer->Object().SetActive(talks != nullptr);
    if (!talks) {
        _talksList->Show(*faction);
        return true;
    }
    _talksViewer->Show(*faction, *talks);
    // The exchange marks the talk and gives the old value, so TalksRead is raised only at the
    // first showing.
    if (!std::exchange(talks->IsRead, true))
        TalksRead();
    return true;
}

bool TalksPage::Back() {
    // Show runs only when the viewer is open, and its success gives false: the step back has been
    // taken here.
    return !_talksViewer->Object().IsActive() || !Show(_type, nullptr);
}
}
