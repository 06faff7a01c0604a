/*
 * Keeps the emoticons and motions of the player, which of them he may use and which are his
 * favourites. Init builds both lists from the game data; LoadFavorites and Set then work on those
 * objects, so it has to come first. Both lists share the same templates and are sorted again after
 * each change of favourites. Changes gather in _saveDirty until SaveFavorites asks for a save, for
 * which ToBytes writes what LoadFavorites reads.
 */
#include "social/Emotional.h"

#include <algorithm>

#include "core/Json.h"
#include "engine/text/Concat.h"
#include "gamedata/Social.h"
#include "messages/social/Emotions.h"

using engine::Concat;

namespace Logic::Social {
namespace {

bool ComesBefore(std::string_view a, std::string_view b) {
    const auto lower = [](char letter) {
        // Only A to Z are folded. The cast makes bytes above 127, as in Korean text, sort after
        // ASCII where char is signed too.
        return static_cast<unsigned char>(letter >= 'A' && letter <= 'Z' ? letter - 'A' + 'a' : letter);
    };
    return std::ranges::lexicographical_compare(a, b, {}, lower, lower);
}

bool ComesBefore(const Emoticon& a, const Emoticon& b) {
    return ComesBefore(a.Icon, b.Icon);
}

bool ComesBefore(const Motion& a, const Motion& b) {
    // The lower tier comes first; the name only decides within a tier.
    return a.Tier != b.Tier ? a.Tier < b.Tier : ComesBefore(a.Name, b.Name);
}

// Favourites first, as the player has put them.
template <class T>
void Sort(std::vector<std::unique_ptr<T>>& emotions) {
    // Equal indexes fall back to the icon, or to tier and name. Only the pointers move, so the
    // address of an emotion outlasts the sorting.
    std::ranges::stable_sort(emotions, [](const auto& a, const auto& b) {
        return a->FavoriteIndex() != b->FavoriteIndex() ? a->FavoriteIndex() < b->FavoriteIndex() : ComesBefore(*a, *b);
    });
}

template <class T>
T* Find(const std::vector<std::unique_ptr<T>>& emotions, std::string_view key) {
    const auto found = std::ranges::find(
        emotions, key, [](const auto& emotion) -> const auto& { return emotion->Key; });
    return found == emotions.end() ? nullptr : found->get();
}

// Whether the favourites have to be saved.
template <class T>
bool SetAvailables(const std::vector<std::string>& availables, std::vector<std::unique_ptr<T>>& emotions,
                   bool isUpdate) {
    bool isChanged = false;
    for (const auto& emotion : emotions) {
        // Read before Available is overwritten below, since both branches compare with the former
        // state.
        const bool wasAvailable = emotion->Available;
        const bool isListed = std::ranges::count(availables, emotion->Key) > 0;
        emotion->Available = isListed || emotion->Free;
        if (!isListed) {
            // Unlisted, it is now available only if free. One that isn't free and was available
            // has been lost: true against false, a change. A free one that was available stays as
            // it was.
            isChanged |= wasAvailable != emotion->Free;
        } else if (isUpdate && !wasAvailable) {
            // Newly gained since an earlier message: it gets a mark and becomes a favourite. The
            // -1 lies below the numbers from 0 that the loop at the end gives, so with A at 0 and
            // B at 1 a new C leads, and they become C 0, A 1, B 2. The first message only tells
            // what the player already had, so it marks nothing.
            emotion->Notification.SetOn(true);
            emotion->Favorite = true;
            emotion->SetFavoriteIndex(-1);
            isChanged = true;
        }
    }
    Sort(emotions);
    for (std::size_t i = 0; i < emotions.size(); ++i)
        emotions[i]->SetFavoriteIndex(static_cast<int>(i));
    return isChanged;
}

template <class T>
bool SetFavorite(std::string_view key, std::vector<std::unique_ptr<T>>& emotions, bool isFavorite) {
    T* emotion = Find(emotions, key);
    // Unknown, unavailable or already as asked: nothing changes and nothing needs saving.
    if (!emotion || !emotion->Available || emotion->Favorite == isFavorite)
        return false;
    if (isFavorite) {
        // The list is sorted, so the first hit from the back is the last usable favourite. If its
        // index is 2, the new one gets 3; without favourites it gets 0.
        const auto last = std::find_if(emotions.rbegin(), emotions.rend(),
                                       [](const auto& other) { return other->Favorite && other->Available; });
        emotion->SetFavoriteIndex(last == emotions.rend() ? 0 : (*last)->FavoriteIndex() + 1);
    }
    emotion->Favorite = isFavorite;
    Sort(emotions);
    return true;
}

template <class T>
int IndexOf(const std::vector<std::unique_ptr<T>>& emotions, std::string_view key) {
    // The place in the sorted list, which may differ after the next Sort.
    const auto found = std::ranges::find(emotions, key, [](const auto& emotion) { return emotion->Key; });
    return found == emotions.end() ? -1 : static_cast<int>(found - emotions.begin());
}

// The order of the keys is all that is saved of the indexes. Favourites that aren't available at
// the moment are included, so they aren't forgotten.
template <class T>
std::vector<std::string> ToFavorites(const std::vector<std::unique_ptr<T>>& emotions) {
    std::vector<std::string> keys;
    for (const auto& emotion : emotions)
        if (emotion->Favorite)
            keys.push_back(emotion->Key);
    return keys;
}

template <class T>
void FromFavorites(const std::vector<std::string>& favorites, std::vector<std::unique_ptr<T>>& emotions) {
    for (const auto& emotion : emotions) {
        // A key that isn't found yields the size of the list as its index. With favourites b and
        // a, b gets 0, a gets 1 and all others get 2, behind them and in their natural order.
        const auto place = std::ranges::find(favorites, emotion->Key);
        emotion->Favorite = place != favorites.end();
        emotion->SetFavoriteIndex(static_cast<int>(place - favorites.begin()));
    }
    Sort(emotions);
}
}

// What is free can be used and is a favourite from the start, before any message or saved list.
EmotionBase::EmotionBase(std::string_view kind, std::string key, bool free, bool purchaseable)
    : Key(std::move(key)), Free(free), Available(free), Favorite(free), _purchaseable(purchaseable) {
    // The kind keeps an emoticon and a motion with the same key apart: "Emoticon:3" and
    // "Motion:3". It takes the member Key, as the parameter has been moved from, and must be set
    // before Refresh.
    Notification.Key = Concat(kind, ':', Key);
    Notification.Refresh();
}

Emoticon::Emoticon(const Yaml::Emoticon& value)
    : EmotionBase("Emoticon", value.Id, value.Free, true),
      Icon(value.Icon),
      UIIcon(value.Icon.empty() ? std::string() : Concat("icon_", value.Icon)) {}

Motion::Motion(const std::string& key, const Yaml::Motion& value)
    : EmotionBase("Motion", key, value.Free, value.Available),
      MotionNames(value.MotionNames),
      Name(value.Name),
      Tier(value.Tier),
      PaybackMileage(value.PaybackMileage) {}

void Emotional::Init(std::shared_ptr<const Yaml::Emotions> emotions) {
    // The children go first, while the emotions that own these notifications still exist.
    EmoticonNotification.ClearChild();
    MotionNotification.ClearChild();
    _emoticons.clear();
    _motions.clear();
    // Without data both lists stay empty.
    if (!emotions)
        return;
    // The emotion lies on the heap, so its notification stays in place when the vector grows or is
    // sorted.
    for (const Yaml::Emoticon& emoticon : emotions->Emoticons)
        EmoticonNotification.AddChild(_emoticons.emplace_back(std::make_unique<Emoticon>(emoticon))->Notification);
    for (const auto& [key, motion] : emotions->Motions)
        MotionNotification.AddChild(_motions.emplace_back(std::make_unique<Motion>(key, motion))->Notification);
    Sort(_emoticons);
    Sort(_motions);
}

Emoticon* Emotional::GetEmoticon(std::string_view key) const {
    return Find(_emoticons, key);
}

Motion* Emotional::GetMotion(std::string_view key) const {
    return Find(_motions, key);
}

int Emotional::EmoticonIndexOf(std::string_view key) const {
    return IndexOf(_emoticons, key);
}

int Emotional::MotionIndexOf(std::string_view key) const {
    return IndexOf(_motions, key);
}

void Emotional::SetEmoticonFavorite(std::string_view key, bool isFavorite) {
    if (SetFavorite(key, _emoticons, isFavorite)) {
        // Only noted here; the save waits for SaveFavorites, so several changes can go out as one.
        _saveDirty = true;
        Changed();
    }
}

void Emotional::SetMotionFavorite(std::string_view key, bool isFavorite) {
    if (SetFavorite(key, _motions, isFavorite)) {
        _saveDirty = true;
        Changed();
    }
}

void Emotional::LoadFavorites(const Session::Storage& storage) {
    const auto* saved = storage.Find(StorageKey);
    // With nothing saved, the favourites stay as they are, at first the free ones.
    if (!saved)
        return;
    const auto favorites = Utils::Json::Read<std::vector<std::vector<std::string>>>(
        {reinterpret_cast<const char*>(saved->data()), saved->size()});
    // Both lists are needed; a shorter record is ignored as a whole.
    if (favorites.size() < 2)
        return;
    // Motions come first, as ToBytes writes them. Changing the order in one place alone would mix
    // up the two kinds.
    FromFavorites(favorites[0], _motions);
    FromFavorites(favorites[1], _emoticons);
}

void Emotional::Set(const Messages::AvailableEmotions& message) {
    // False for the first message only, then true.
    const bool isUpdate = std::exchange(_hasAvailables, true);
    // Or-ed in, so that a change still waiting to be saved isn't lost.
    _saveDirty |= SetAvailables(message.Emoticons, _emoticons, isUpdate);
    _saveDirty |= SetAvailables(message.Motions, _motions, isUpdate);
    Changed();
    SaveFavorites();
}

void Emotional::SaveFavorites() {
    // Cleared before the request goes out, so a call from within its handlers doesn't ask again.
    if (std::exchange(_saveDirty, false))
        SaveRequested();
}

std::vector<std::uint8_t> Emotional::ToBytes() const {
    const std::string json = Utils::Json::Write(std::vector{ToFavorites(_motions), ToFavorites(_emoticons)});
    return {json.begin(), json.end()};
}
}
