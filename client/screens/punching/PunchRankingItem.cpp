/*
 * Fills one row of a punching ranking from a score entry and the player's info. Refresh lays out
 * the row with or without its rank column, and SetRank turns the rank into text, crown and colour.
 */
#include "punching/PunchRankingItem.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TextureWidget.h"
#include "engine/ui/UiTypes.h"
#include "messages/progression/Leaderboard.h"
#include "player/PlayerInfo.h"
#include "player/appearance/PortraitBuilder.h"
#include "text/T.h"
#include "timers/TimerSystem.h"
#include "ui/UIUtility.h"

REFLECT_COMPONENT(PunchRankingItemWidget, engine::ui::Widget,
                  FIELDS(_rankingTextPane, _textRanking, _rightPane, _iconCrown, _texturePortrait, _textName,
                         _textLevel, _textTime, _textScore, _colorMedals, _colorNoMedal),
                  CALLS())

void PunchRankingItemWidget::Refresh(const Messages::LeaderboardContent& content, const Player::PlayerInfo& playerInfo,
                                     std::optional<int> rank) {
    _rankingTextPane->Object().SetActive(rank.has_value());
    // Without a rank the column on the left is hidden, so the right pane moves to offset 0 and
    // takes its room.
    _rightPane->Anchor.Left.Absolute = rank ? _rankingTextPane->Width() : 0;
    SetRank(rank.value_or(0));
    PortraitBuilder::Set(PortraitBuilder::MakeArgument(playerInfo.Display, playerInfo.IsMale()), *_texturePortrait);
    _textName->SetText(playerInfo.Name);
    _textLevel->SetText(L10N::T::Format("{0:lv:}", playerInfo.Level));
    _textTime->SetText(TimerSystem::Timeago(content.At));
    // A missing damage counts as 0 and is shown as such; a negative one leaves the label empty.
    const int score = content.Damage.value_or(0);
    _textScore->SetText(score < 0 ? std::string() : engine::Concat(score));
    UIUtility::UpdateAnchors(&Object());
}

void PunchRankingItemWidget::SetRank(int rank) {
    // With three medal colours, ranks 1 to 3 use colours 0 to 2 and show the crown. Rank 4 gets
    // the plain colour, and so does rank 0, which reads "-".
    const bool hasMedal = rank >= 1 && rank <= std::ssize(_colorMedals);
    const engine::Color color = hasMedal ? _colorMedals[static_cast<std::size_t>(rank - 1)] : _colorNoMedal;
    _iconCrown->SetVisible(hasMedal);
    _iconCrown->SetColor(color);
    _textRanking->SetText(rank < 1 ? std::string("-") : engine::Concat(rank));
    _textRanking->SetColor(color);
}
