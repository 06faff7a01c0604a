/*
 * Reads the JSON index of the sound banks and builds two tables from it: the paths of the banks
 * that declare events, and for each event name the path of the bank with its recordings.
 * Initialize empties the tables, requests the file and fills them when it arrives. Rely on them
 * only after a reply of true, because a parse that throws may have filled a part.
 */
#include "sound/SoundBanksInfo.h"

#include <stdexcept>

#include "assets/AssetBundleManager.h"
#include "core/Json.h"
#include "engine/sound/SoundEngine.h"
#include "engine/text/Concat.h"
#include "engine/types/Reflect.h"

REFLECT(SoundBanksInfo::Event, (Name, "Name"), (ObjectPath, "ObjectPath"))
REFLECT(SoundBanksInfo::Bank, (Language, "Language"), (ShortName, "ShortName"), (Path, "Path"),
        (IncludedEvents, "IncludedEvents"))

namespace {
struct Banks {
    std::vector<SoundBanksInfo::Bank> SoundBanks;
    REFLECTED
};
struct Index {
    std::optional<Banks> SoundBanksInfo;
    REFLECTED
};
REFLECT(Banks, (SoundBanks, "SoundBanks"))
REFLECT(Index, (SoundBanksInfo, "SoundBanksInfo"))
}

void SoundBanksInfo::Initialize(const std::string& soundBanksInfoFilePath, std::function<void(bool)> onReply) {
    Clear();
    AssetBundleManager::RequestAsset<std::string>(
        *this, soundBanksInfoFilePath, [this, version = _version, onReply = std::move(onReply)](const auto& text) {
            // Clear has run since, directly or through another Initialize, so this reply is
            // dropped without calling onReply.
            if (version != _version)
                return;
            try {
                // A file that could not be fetched is read as empty text and fails like a broken
                // one.
                ParseSoundBanksinfo(text ? *text : std::string());
            } catch (const std::exception&) {
                return onReply(false);
            }
            // Outside the try block, so that an exception from onReply is not taken for a broken
            // index.
            onReply(true);
        });
}

void SoundBanksInfo::Clear() {
    ++_version;
    _eventIncludedBankPaths.clear();
    _eventNameToMediaIncludedBankPath = {};
}

bool SoundBanksInfo::ContainsEvent(std::string_view eventName) const {
    return _eventNameToMediaIncludedBankPath.Contains(eventName);
}

const std::string* SoundBanksInfo::GetMediaBankPathByEventName(std::string_view eventName) const {
    return _eventNameToMediaIncludedBankPath.Find(eventName);
}

void SoundBanksInfo::ParseSoundBanksinfo(const std::string& text) {
    const auto index = Utils::Json::Read<Index>(text);
    if (!index.SoundBanksInfo || index.SoundBanksInfo->SoundBanks.empty())
        throw std::runtime_error("파일 정보가 비어 있습니다.");

    // Two passes are needed, because an event may be listed before the bank that its folder names.
    // The pointers stay good as long as index lives.
    std::vector<const Bank*> eventBanks;
    Paths pathsByShortName;
    for (const Bank& bank : index.SoundBanksInfo->SoundBanks) {
        // Leaves out the banks of other languages, so that a folder name leads to the bank of the
        // current one.
        if (bank.Language != NonLanguage && bank.Language != engine::SoundEngine::Current().Language)
            continue;
        if (bank.IncludedEvents)
            eventBanks.push_back(&bank);
        pathsByShortName[bank.ShortName] = bank.Path;
    }
    for (const Bank* bank : eventBanks) {
        _eventIncludedBankPaths.push_back(bank->Path);
        for (const Event& event : *bank->IncludedEvents) {
            const std::string* path = GetBankPathFromObjectPath(event.ObjectPath, pathsByShortName);
            if (!path)
                throw std::runtime_error(
                    engine::Concat("이벤트 경로명으로부터 뱅크 경로명을 찾을 수 없습니다: ", event.ObjectPath));
            _eventNameToMediaIncludedBankPath[event.Name] = *path;
        }
    }
}

// The bank of the nearest folder that has one. The event's own name at the end is no folder.
const std::string* SoundBanksInfo::GetBankPathFromObjectPath(std::string_view objectPath, const Paths& bankPaths) {
    // For \Events\Town\Bell this tries Town, then Events, then the empty name before the leading
    // backslash, and gives up.
    for (std::size_t end = objectPath.rfind('\\'); end != std::string_view::npos;) {
        // The test for 0 keeps end - 1 from wrapping around, which would make rfind start again at
        // the end of the string and the loop go round forever.
        const std::size_t before = end == 0 ? std::string_view::npos : objectPath.rfind('\\', end - 1);
        const std::size_t begin = before == std::string_view::npos ? 0 : before + 1;
        if (const std::string* path = bankPaths.Find(objectPath.substr(begin, end - begin)))
            return path;
        end = before;
    }
    return nullptr;
}
