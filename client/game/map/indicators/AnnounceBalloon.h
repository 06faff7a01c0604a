#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"
#include "engine/types/Reflected.h"
#include "uikit/ListObjectPool.h"
#include "uikit/SpriteData.h"

namespace Player {
struct PlayerInfo;
}
namespace engine::ui {
class Label;
class Sprite;
class TextureWidget;
class Tweener;
}

enum class AnnounceType { MyPosition, SharePinPoint, Market, HelpMe, FactionMissionPoint };

// What takes the place of what.
enum class BalloonDuplicateType {
    Multiple,
    OnePerPerson,
    OnlyOne,
};
REFLECTED_ENUM(BalloonDuplicateType)

struct AnnounceBalloonMeta {
    SpriteData _icon;          // a small sign of what it is
    float _showDuration = 0;   // seconds; 0 until somebody removes it
    float _blinkDuration = 0;  // of those, at the end
    BalloonDuplicateType _duplicateType = BalloonDuplicateType::Multiple;
    REFLECTED
};

// Announces a place on the map: who has told of it or what is there, and its numbers.
class AnnounceBalloon : public engine::Component {
public:
    AnnounceType Type = AnnounceType::MyPosition;
    std::string EntityId;  // of the player or the to-do that it is about; may be empty
    engine::Vec2 TilePosition{0};

    // Without a picture, that is the player's face.
    void Show(const AnnounceBalloonMeta& meta, std::string_view picture, std::string_view title,
              const engine::Vec2& humanePosition);
    void SetTitleVisible(bool isVisible);
    bool Process();  // false when its time is over

    REFLECTED_COMPONENT(AnnounceBalloon)

private:
    engine::Ref<engine::ui::Sprite> _icon;
    engine::Ref<engine::ui::TextureWidget> _texture;  // the face of a player
    engine::Ref<engine::ui::Sprite> _sprite;          // what is there, in place of it
    engine::Ref<engine::ui::Label> _textName;
    engine::Ref<engine::ui::Tweener> _tweenAlpha;
    float _timeToBlink = 0;
    float _timeToFinish = 0;  // 0 for never
};

// The balloons of one map.
class BalloonContainer : public engine::Component {
public:
    using PositionConverter = std::function<engine::Vec2(const engine::Vec2& tile)>;

    PositionConverter TileToMapPosition;
    PositionConverter TileToHumanePosition;

    void AddAnnounceBalloon(AnnounceType type, const engine::Vec2& tile, const Player::PlayerInfo& player);
    void AddAnnounceBalloon(AnnounceType type, const engine::Vec2& tile, const std::string& entityId,
                            std::string_view spriteName, std::string_view title);
    void RemoveAnnounceBalloons(AnnounceType type, std::string_view entityId);
    void RemoveAnnounceBalloons() { Balloons().Clear(); }
    void UpdatePosition();
    void SetWorldmapMode(bool isWorldMap);

    REFLECTED_COMPONENT(BalloonContainer)

private:
    ListObjectPool<AnnounceBalloon>& Balloons();
    void RemoveDuplicatedBalloons(BalloonDuplicateType duplicates, AnnounceType type, std::string_view entityId);

    engine::Ref<AnnounceBalloon> _announceBalloon;              // the template
    std::vector<AnnounceBalloonMeta> _announceBalloonMetaList;  // by AnnounceType
    bool _isWorldMapMode = false;
    ListObjectPool<AnnounceBalloon> _announceBalloons;
};
