/*
 * Fills a scrolling page with one card per faction and passes the clicks on them outward. Refresh
 * sorts the factions, works out the size of a card from the screen's orientation, then sets and
 * lays out a card for each. A card below level 1 shows just its portrait, darkened, and a text for
 * the unknown; from level 1 on it shows gauge, talks, support requests and notifications. Clicks
 * travel from button to card to page, where the card is replaced by its faction's type.
 */
#include "factions/SummaryPage.h"

#include <algorithm>
#include <vector>

#include "core/Times.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/DragScrollView.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "factions/Faction.h"
#include "factions/FactionGroup.h"
#include "factions/FactionPortrait.h"
#include "factions/FactionSystem.h"
#include "factions/TimeLeft.h"
#include "progression/SeasonSystem.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/SelectableButton.h"
#include "uikit/scroll/KScrollView.h"
#include "uikit/scroll/ListDirection.h"

using engine::Concat;
using L10N::T;

namespace UI::Faction {

REFLECT_COMPONENT(Summary, engine::ui::Widget,
                  FIELDS(_portraitArea, _textArea, _mainContainer, _portrait, _seasonEmblemSprite, _factionNameLabel,
                         _factionGradeLabel, _gaugeUpperSprite, _gaugeValueLabel, _talksButton, _talkLabel,
                         _talkNotification, _supportTimerLabel, _supportButton, _supportNotification, _unknownContainer,
                         _unknownLabel),
                  CALLS())
REFLECT_COMPONENT(SummaryPage, engine::Component, FIELDS(_scrollView), CALLS())

void Summary::Init() {
    // Set runs for the same card again and again; adding the handlers each time would multiply
    // every click.
    if (std::exchange(_isInit, true))
        return;
    _talksButton->Clicked.Add(*this, [this] { TalksClicked(*this); });
    _supportButton->Clicked.Add(*this, [this] {
        // Suppressing is not relied on to keep clicks away, so a card without requests is stopped
        // here.
        if (!_supportButton->Suppressed())
            SupportRequestClicked(*this);
    });
}

SelectableButton* Summary::SupportButton() const {
    return _supportButton;
}

void Summary::Set(const Logic::Faction::Faction& faction) {
    Init();
    // A pointer and not a copy, so the faction must live as long as the card shows it or may be
    // clicked.
    _faction = &faction;
    const bool isKnown = faction.Level >= 1;
    _mainContainer->SetActive(isKnown);
    _unknownContainer->SetActive(!isKnown);
    _portrait->Set(faction.Type());
    _portrait->SetBright(isKnown);
    // The steps below are left out, so the texts in the hidden container may still be those of an
    // earlier faction.
    if (!isKnown)
        return _unknownLabel->SetText(Logic::Faction::Faction::GetUnknownText(faction.Type()));
    FillFactionInfo();
    FillTalksInfo();
    FillSupportRequestInfo();
    CheckNotification();
}

void Summary::UpdateLayout(int width, int height) {
    constexpr float PortraitHeight = 0.3f, PortraitWidth = 0.32f;
    SetDimensions(width, height);
    const engine::Rect card = LocalRect();
    const auto part = [](int length, float share) { return static_cast<int>(static_cast<float>(length) * share); };
    // The second area takes what is left rather than a share of its own, so rounding leaves no
    // gap. An upright card 505 high gives the portrait 151 (151.5 cut off) and the texts 354.
    if (width > height) {
        _portraitArea->SetDimensions(part(width, PortraitWidth), height);
        _textArea->SetDimensions(width - _portraitArea->Width(), height);
    } else {
        _portraitArea->SetDimensions(width, part(height, PortraitHeight));
        _textArea->SetDimensions(width, height - _portraitArea->Height());
    }
    // The portrait keeps to the top left corner and the texts to the bottom right one, which fits
    // both arrangements.
    UIUtility::SetPosition(*_portraitArea, {card.X, card.Top(), 0}, {0, 1});
    UIUtility::SetPosition(*_textArea, {card.Right(), card.Y, 0}, {1, 0});
    UIUtility::UpdateAnchors(&Object());
}

void Summary::FillFactionInfo() {
    int current = 0, max = 0;
    _faction->GetFactionGaugeValues(current, max);
    const float ratio = _faction->GetFactionGaugeRatio();
    _gaugeUpperSprite->SetFillAmount(ratio);
    // With nothing gained yet, the bar is also made fully transparent.
    _gaugeUpperSprite->SetAlpha(ratio > 0 ? 1.0f : 0.0f);
    _gaugeValueLabel->SetText(Concat(current, " / ", max));
    _factionNameLabel->SetText(_faction->Name());
    _factionGradeLabel->SetText(Concat("[icon=faction_amity] ", _faction->GetTitle()));
    const auto row = Yaml::Factions::Get(_faction->Type());
    Logic::Season::Util::SetIcon(_seasonEmblemSprite, row ? row->Season : std::string(), false);
}

// The beginning of what they said last.
void Summary::FillTalksInfo() {
    const Yaml::Talks* last = nullptr;
    // There is no break, so the last entry within reach wins, which relies on the list rising in
    // points. With entries at 0, 100 and 300 and a Point of 150, it is the one at 100. If none is
    // reached, the text stays empty.
    for (const Yaml::Talks& talks : _faction->Talks())
        if (talks.FriendshipPoint <= _faction->Point)
            last = &talks;
    _talkLabel->SetText(last && !last->List.empty() ? std::string_view(last->List.front().Message) : "");
}

void Summary::FillSupportRequestInfo() {
    const bool hasRequests = !_faction->SupportRequests.empty();
    _supportTimerLabel->Object().SetActive(hasRequests);
    // The click handler in Init reads this same state.
    _supportButton->SetSuppressed(!hasRequests);
    _supportButton->SetText(std::string(hasRequests ? T::_("지원 목록") : T::_("요청 불가")));
    SupportState(_faction->GetMinSupportRequestUntil(), T::_("요청 가능!")).ShowIn(*_supportTimerLabel);
}

void Summary::CheckNotification() {
    using Logic::Notification::Type;
    _talkNotification->SetActive(_faction->GetTalkNotification());
    const auto news = _faction->GetSupportNotification();
    _supportNotification->Object().SetActive(news.has_value());
    if (news)
        _supportNotification->SetColor(Logic::Notification::GetTypeColor(*news));
    // An empty optional is unequal to Important, so a card without news gets no emphasis.
    _supportButton->SetEffect(news == Type::Important ? PresetButton::Effect::Emphasis : PresetButton::Effect::None);
}

void SummaryPage::Refresh() {
    using Logic::Faction::Faction;
    constexpr int CardWidth = 320, CardsUpright = 3;
    std::vector<const Faction*> factions;
    for (const auto type : FactionGroup::FactionOrder)
        factions.push_back(FactionSystem::Instance().GetFaction(type));
    // Stable, so FactionOrder holds within both groups: levels 0, 2, 0, 1 become 2, 1, 0, 0, with
    // the two unknown ones still in their order.
    std::ranges::stable_partition(factions, [](const Faction* faction) { return faction->Level > 0; });

    using engine::ui::ScrollMovement;
    // Direction and anchors are settled before the panel is measured, because the size of the
    // cards comes from it.
    Turn(*_scrollView, UIManager::IsPortrait ? ScrollMovement::Vertical : ScrollMovement::Horizontal);
    UIUtility::UpdateAnchors(&Object());
    const engine::Vec2 view = UIUtility::PanelInnerSize(*_scrollView->Panel());
    const int width = UIManager::IsPortrait ? static_cast<int>(view.x) : CardWidth;
    // Upright, three cards and the two margins between them fill the view: 620 high with a margin
    // of 10 gives (620 - 20) / 3 = 200. Otherwise a card is as high as the view and has a fixed
    // width.
    const int height = UIManager::IsPortrait
                           ? (static_cast<int>(view.y) - (CardsUpright - 1) * _scrollView->Margin()) / CardsUpright
                           : static_cast<int>(view.y);
    auto& nodes = _scrollView->Nodes();
    nodes.BeginLoad();
    for (const Faction* faction : factions) {
        auto* card = nodes.GetNext()->Get<Summary>();
        // Set replaces the handler that a card may have from an earlier Refresh. The type is read
        // at the click, so it is that of the faction the card shows then.
        card->TalksClicked.Set([this](Summary& clicked) { TalksClicked(clicked.Faction()->Type()); });
        card->SupportRequestClicked.Set([this](Summary& clicked) { SupportRequestClicked(clicked.Faction()->Type()); });
        card->Set(*faction);
        card->UpdateLayout(width, height);
    }
    nodes.EndLoad();
    _scrollView->Reposition();
}

engine::SceneObject* SummaryPage::GetSupportAvailableButton() const {
    // Goes through the cards in the order shown. One without a faction, with time still to wait or
    // with a suppressed button is passed over; if none is left, the result is null.
    for (const engine::SceneObject* node : _scrollView->Nodes()) {
        const auto* card = node->Get<Summary>();
        if (card->Faction() && card->Faction()->GetMinSupportRequestUntil() <= 0 &&
            !card->SupportButton()->Suppressed())
            return &card->SupportButton()->Object();
    }
    return nullptr;
}
}
