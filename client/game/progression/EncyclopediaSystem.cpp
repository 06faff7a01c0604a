/*
 * Keeps flags for the memos that the player has collected, one list for each type, and finds
 * titles and texts for them. Server memos have their contents in the game data, and their flags
 * arrive in messages. The other types take their texts from localized strings, and their flags are
 * kept as JSON in the account's storage. OnCreate connects the handlers that fill the flags and
 * group the memos by title. Indexes start at 0 here, while numbers in messages and game data start
 * at 1.
 */
#include "progression/EncyclopediaSystem.h"

#include <algorithm>
#include <charconv>
#include <numeric>

#include "core/Json.h"
#include "engine/math/Random.h"
#include "engine/text/Concat.h"
#include "gamedata/Memos.h"
#include "messages/progression/Memo.h"
#include "messages/world/Storage.h"
#include "net/Connections.h"
#include "text/LocalizeSystem.h"
#include "text/T.h"

using EncyclopediaData::MemoType;
using engine::Concat;
using L10N::T;

namespace EncyclopediaData {
REFLECT_ENUM(MemoType, Invalid, Fiction, Tooltip, Survival, Collect, Faction)
}

namespace {

constexpr const char* StorageKey = "encyclopedia";

// How the account keeps what was read.
struct StoredMemos {
    // Saved as the number of the enum value, so changing the values of MemoType would give stored
    // memos to the wrong type.
    int Key = 0;  // the type
    // Indexes of the collected memos, not one flag for each.
    std::vector<int> Value;
    REFLECTED
};
struct MemoStorage {
    std::vector<StoredMemos> Memos;
    REFLECTED
};
struct EncyclopediaStorage {
    MemoStorage Memo;
    REFLECTED
};
REFLECT(StoredMemos, (Key, "Key"), (Value, "Value"))
REFLECT(MemoStorage, (Memos, "Memos"))
REFLECT(EncyclopediaStorage, (Memo, "Memo"))

std::string_view GetLocalizePostfix(MemoType type) {
    switch (type) {
        case MemoType::Fiction:
            return "fiction";
        case MemoType::Tooltip:
            return "shortcut_tooltip";
        case MemoType::Survival:
            return "survival_memo";
        // InitStorage takes the empty result as a sign that the type isn't kept here. A new type
        // with localized texts needs its own case, or its saved memos are skipped.
        default:
            return {};
    }
}

// The group of a title, and the number at its end. Without a number, the memo is a group of its own.
struct TitleParts {
    std::string Group;
    std::string Number;

    explicit TitleParts(const std::string& name) {
        constexpr std::string_view Digits = "0123456789";
        // "River 12" gives begin 6, so the number is "12" and the group "River " before trimming.
        // A name of digits alone finds nothing; npos + 1 wraps to 0, and the whole name becomes
        // the number of an empty group.
        const std::size_t begin = name.find_last_not_of(Digits) + 1;
        Number = name.substr(begin);
        Group = Number.empty() ? name : name.substr(0, begin);
        // The same wrap clears a group that is nothing but blanks.
        Group.erase(Group.find_last_not_of(" \t") + 1);
    }
};

const Yaml::MemoInfo* ServerMemo(MemoType type, int zeroIndex) {
    const auto& memos = Yaml::MemosYaml::Instance();
    const auto* ofType = memos ? memos->GetSubMemoFromType(type) : nullptr;
    // Null covers game data that isn't there, a type without memos and an unknown number alike.
    return ofType ? ofType->Find(zeroIndex + 1) : nullptr;
}
}

void EncyclopediaSystem::OnCreate() {
    Connections::Frontend().On<Messages::MemoCollected>(*this, &EncyclopediaSystem::OnMemoCollect);
    Session::YamlLoaded.Add(*this, &EncyclopediaSystem::InitSubMemos);
    Session::StorageLoaded.Add(*this, &EncyclopediaSystem::InitStorage);
    Session::AddOnReady(*this, &EncyclopediaSystem::RequestMemos);
}

void EncyclopediaSystem::RequestMemos() {
    Connections::Frontend().Send(Messages::GetMemos{}).On<Messages::Memos>(*this, &EncyclopediaSystem::OnMemos);
}

void EncyclopediaSystem::OnMemos(const Messages::Memos& message) {
    // The list of each type in the message is replaced as a whole; types that it doesn't mention
    // keep theirs.
    for (const auto& [type, collected] : message.CollectedMemos)
        _activeMemoFlags[Yaml::MemosYaml::ToClientMemoType(type)] = collected;
}

void EncyclopediaSystem::OnMemoCollect(const Messages::MemoCollected& message) {
    const MemoType type = Yaml::MemosYaml::ToClientMemoType(message.MemoType);
    constexpr int MostMemos = 10'000;  // far more than any type has
    // The number decides how long the list grows, so it is limited before use. 1 to 10,000 become
    // the indexes 0 to 9,999.
    if (message.Number < 1 || message.Number > MostMemos)
        return;
    const int index = message.Number - 1;
    UpdateMemoList(type, index);
    MemoCollected(type, index);
}

// The index must not be negative, which both callers check. Index 7 in a list of five makes it
// eight long, with the new flags in between unset.
void EncyclopediaSystem::UpdateMemoList(MemoType type, int index) {
    Flags& flags = FlagsOf(type);
    if (index >= std::ssize(flags))
        flags.resize(static_cast<std::size_t>(index) + 1);
    flags[static_cast<std::size_t>(index)] = true;
}

EncyclopediaSystem::Flags& EncyclopediaSystem::FlagsOf(MemoType type) {
    // The size is worked out before operator[] adds the entry, as the right side of an assignment
    // is evaluated first. Otherwise FindLastMemoIndex would find an empty list and answer -1.
    if (!_activeMemoFlags.Contains(type))
        _activeMemoFlags[type] = Flags(static_cast<std::size_t>(FindLastMemoIndex(type)) + 1);
    return _activeMemoFlags[type];
}

const EncyclopediaSystem::Flags& EncyclopediaSystem::GetActiveMemoFlags(MemoType type) {
    return FlagsOf(type);
}

int EncyclopediaSystem::FindLastMemoIndex(MemoType type) const {
    // Once there is a list, its length decides: 12 flags give 11.
    if (const Flags* flags = _activeMemoFlags.Find(type))
        return static_cast<int>(flags->size()) - 1;
    if (IsServerMemo(type))
        return 0;
    int last = 0;
    const std::string stem = Concat('#', GetLocalizePostfix(type), '_');
    for (const std::string& key : LocalizeSystem::GetSequenceKeys(stem, true)) {
        // "#survival_memo_12" gives 12. Where no number follows the stem, this stays 0 and doesn't
        // affect the maximum.
        int number = 0;
        std::from_chars(key.data() + stem.size(), key.data() + key.size(), number);
        last = std::max(last, number);
    }
    return last;
}

void EncyclopediaSystem::SetMemoAvailable(MemoType type, int index) {
    // Server memos are refused, since their flags come only from the server's messages.
    if (IsServerMemo(type) || index < 0 || !HasInstance())
        return;
    Instance().UpdateMemoList(type, index);
    Session::AddOnReady(Instance(), &EncyclopediaSystem::OnSaveStorage);
    Instance().MemoCollected(type, index);
}

void EncyclopediaSystem::OnSaveStorage() {
    // Everything is written anew each time, because the item is stored under one key as a whole.
    EncyclopediaStorage storage;
    for (const auto& [type, flags] : _activeMemoFlags) {
        if (IsServerMemo(type))
            continue;
        StoredMemos& stored = storage.Memo.Memos.emplace_back();
        stored.Key = static_cast<int>(type);
        // The flags true, false, true are stored as 0 and 2.
        for (std::size_t i = 0; i < flags.size(); ++i)
            if (flags[i])
                stored.Value.push_back(static_cast<int>(i));
    }
    const std::string json = Utils::Json::Write(storage);
    Connections::Frontend().Send(Messages::SetStorageItem{StorageKey, {json.begin(), json.end()}});
}

void EncyclopediaSystem::InitStorage(const Session::Storage& storage) {
    const auto* saved = storage.Find(StorageKey);
    if (!saved)
        return;
    const auto document = Utils::Json::Read<EncyclopediaStorage>(std::string(saved->begin(), saved->end()));
    for (const StoredMemos& stored : document.Memo.Memos) {
        const auto type = static_cast<MemoType>(stored.Key);
        if (GetLocalizePostfix(type).empty())
            continue;
        Flags flags(static_cast<std::size_t>(FindLastMemoIndex(type)) + 1);
        // Indexes past the end are dropped instead of growing the list: with a last index of 4
        // there are five flags, and a stored 9 is ignored.
        for (const int index : stored.Value)
            if (index >= 0 && index < std::ssize(flags))
                flags[static_cast<std::size_t>(index)] = true;
        _activeMemoFlags[type] = std::move(flags);
    }
}

void EncyclopediaSystem::InitSubMemos() {
    // Starts from nothing, so loading the game data again doesn't double the groups.
    _subMemoGroup = {};
    const auto& memos = Yaml::MemosYaml::Instance();
    for (const MemoType type : Yaml::MemosYaml::MemoTypes) {
        const auto* ofType = memos ? memos->GetSubMemoFromType(type) : nullptr;
        if (!ofType)
            continue;
        engine::OrderedMap<std::string, std::vector<std::pair<float, int>>> groups;
        for (const auto& [number, memo] : *ofType) {
            if (memo.name.empty())
                continue;
            const TitleParts title(memo.name);
            auto& group = groups[title.Group];
            // Stays 0 for a title without a number.
            float order = 0;
            std::from_chars(title.Number.data(), title.Number.data() + title.Number.size(), order);
            group.emplace_back(order, number - 1);
        }
        for (auto& [title, members] : groups) {
            // If "River 2" is memo 5 and "River 1" is memo 9, Numbers becomes 1, 2 and Indexes 8,
            // 4. Equal numbers keep the order in which they were read.
            std::ranges::stable_sort(members, {}, &std::pair<float, int>::first);
            Submemo& memo = _subMemoGroup[type].emplace_back();
            memo.Title = title;
            for (const auto& [order, index] : members) {
                memo.Numbers.push_back(order);
                memo.Indexes.push_back(index);
            }
        }
    }
}

const std::vector<Submemo>& EncyclopediaSystem::GetSubMemos(MemoType type) const {
    // Gives the returned reference something lasting to point to when the type has no groups.
    static const std::vector<Submemo> none;
    const auto* groups = _subMemoGroup.Find(type);
    return groups ? *groups : none;
}

int EncyclopediaSystem::SubMemoIndexOf(MemoType type, int memoId) const {
    const auto& groups = GetSubMemos(type);
    // `memoId` is compared with zero-based indexes, so it must be one too, not the number from the
    // game data.
    const auto found =
        std::ranges::find_if(groups, [&](const Submemo& memo) { return std::ranges::count(memo.Indexes, memoId) > 0; });
    return found == groups.end() ? -1 : static_cast<int>(found - groups.begin());
}

std::string EncyclopediaSystem::GetMemoTitle(MemoType type, int zeroIndex) {
    if (!IsServerMemo(type))
        return T::Format(T::GetName(type), zeroIndex);
    const Yaml::MemoInfo* memo = ServerMemo(type, zeroIndex);
    return memo ? std::string(memo->name) : std::string();
}

std::string EncyclopediaSystem::GetMemoText(MemoType type, int zeroIndex) {
    if (IsServerMemo(type)) {
        const Yaml::MemoInfo* memo = ServerMemo(type, zeroIndex);
        return memo ? std::string(memo->content) : std::string();
    }
    const std::string key = Concat('#', GetLocalizePostfix(type), '_', zeroIndex);
    // An empty text stands for a memo that doesn't exist, and GetRandomMemo relies on that.
    return LocalizeSystem::Has(key) ? std::string(LocalizeSystem::Get(key)) : std::string();
}

std::string EncyclopediaSystem::GetMemoFullText(MemoType type, int index) {
    return Concat("[c29e73FF]", GetMemoTitle(type, index), "[-]\n[9f9282FF]", GetMemoText(type, index), "[-]");
}

int EncyclopediaSystem::GetRandomMemo(MemoType type, bool save) {
    const int last = HasInstance() ? Instance().FindLastMemoIndex(type) : 0;
    constexpr int Tries = 100;
    // Numbers may have gaps, so an index without text is drawn again, up to 100 times. With a last
    // index of 0, as without an instance, nothing is drawn and the result is -1.
    for (int i = 0; last > 0 && i < Tries; ++i) {
        const int index = engine::Random::Range(0, last);
        if (GetMemoText(type, index).empty())
            continue;
        // For server types this changes nothing, as SetMemoAvailable refuses them; the index is
        // returned all the same.
        if (save)
            SetMemoAvailable(type, index);
        return index;
    }
    return -1;
}
