#pragma once

#include <optional>
#include <vector>

#include "engine/math/Vectors.h"
#include "engine/ui/Widget.h"

namespace engine::ui {
class Label;
class Sprite;
class TextureWidget;
}
namespace Messages {
struct LeaderboardContent;
}
namespace Player {
struct PlayerInfo;
}

// A result at the punching machine: who hit it, how hard and when. In sorted lists also the rank.
class PunchRankingItemWidget : public engine::ui::Widget {
public:
    // No rank for lists that aren't sorted by score; 0 for somebody who is not in the list.
    void Refresh(const Messages::LeaderboardContent& content, const Player::PlayerInfo& playerInfo,
                 std::optional<int> rank);

    REFLECTED_COMPONENT(PunchRankingItemWidget)

private:
    void SetRank(int rank);

    engine::Ref<engine::ui::Widget> _rankingTextPane;
    engine::Ref<engine::ui::Label> _textRanking;
    engine::Ref<engine::ui::Widget> _rightPane;
    engine::Ref<engine::ui::Sprite> _iconCrown;
    engine::Ref<engine::ui::TextureWidget> _texturePortrait;
    engine::Ref<engine::ui::Label> _textName;
    engine::Ref<engine::ui::Label> _textLevel;
    engine::Ref<engine::ui::Label> _textTime;
    engine::Ref<engine::ui::Label> _textScore;
    std::vector<engine::Color> _colorMedals;  // the first one's colour first
    engine::Color _colorNoMedal;
};
