#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/Session.h"
#include "engine/events/Signal.h"
#include "shared/Purchaser.h"
#include "uikit/Notification.h"

namespace Messages {
struct AvailableEmotions;
}
namespace Yaml {
struct Emoticon;
struct Emotions;
struct Motion;
}

namespace Logic::Social {

// Something that a player can express himself with.
class EmotionBase {
public:
    static constexpr int NoFavorite = 0x3FFFFFFF;

    EmotionBase(std::string_view kind, std::string key, bool free, bool purchaseable);

    const std::string Key;
    const bool Free;         // everybody has it
    bool Available = false;  // the player has it
    bool Favorite = false;

    int FavoriteIndex() const { return Favorite && Available ? _favoriteIndex : NoFavorite; }
    void SetFavoriteIndex(int index) { _favoriteIndex = index; }
    bool Visible() const { return Available || _purchaseable; }

    Logic::Notification::Toggle Notification{Logic::Notification::Type::Important};  // he has not looked at it yet
    void ClearNotification() { Notification.SetOn(false); }

private:
    const bool _purchaseable;
    int _favoriteIndex = NoFavorite;
};

// A picture over the avatar.
class Emoticon : public EmotionBase {
public:
    explicit Emoticon(const Yaml::Emoticon& value);

    const std::string Icon;    // over the avatar
    const std::string UIIcon;  // on buttons
};

// A gesture of the avatar.
class Motion : public EmotionBase {
public:
    static constexpr const char* Icon = "icon_emotionbook";

    Motion(const std::string& key, const Yaml::Motion& value);

    const std::vector<std::string> MotionNames;  // any of them is played
    const std::string Name;
    const Shared::Purchaser::EmotionTier Tier;
    const int PaybackMileage;
    bool IsRare() const { return Tier == Shared::Purchaser::EmotionTier::A; }
};

// The emoticons and motions that there are: which ones the player has, and which he likes best. His account remembers
// those; both lists begin with them.
class Emotional {
public:
    static constexpr const char* StorageKey = "Emotional";
    using Emoticons_ = std::vector<std::unique_ptr<Emoticon>>;
    using Motions_ = std::vector<std::unique_ptr<Motion>>;

    engine::Signal<> Changed;
    Logic::Notification::Container EmoticonNotification, MotionNotification;
    bool HasNewNotifiaction() const { return EmoticonNotification.On() || MotionNotification.On(); }

    const Emoticons_& Emoticons() const { return _emoticons; }
    const Motions_& Motions() const { return _motions; }
    Emoticon* GetEmoticon(std::string_view key) const;  // null for an unknown one
    Motion* GetMotion(std::string_view key) const;
    int EmoticonIndexOf(std::string_view key) const;  // its place in the list; -1 for an unknown one
    int MotionIndexOf(std::string_view key) const;

    void SetEmoticonFavorite(std::string_view key, bool isFavorite);
    void SetMotionFavorite(std::string_view key, bool isFavorite);
    void SaveFavorites();  // if they have changed

    void Init(std::shared_ptr<const Yaml::Emotions> emotions);
    void LoadFavorites(const Session::Storage& storage);
    void Set(const Messages::AvailableEmotions& message);

    engine::Signal<> SaveRequested;
    std::vector<std::uint8_t> ToBytes() const;

private:
    Emoticons_ _emoticons;
    Motions_ _motions;
    bool _hasAvailables = false;  // the server has told which ones the player has
    bool _saveDirty = false;
};
}
