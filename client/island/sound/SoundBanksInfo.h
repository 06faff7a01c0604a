#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "core/DictionaryIgnoreCase.h"
#include "engine/objects/Ref.h"
#include "engine/types/Reflected.h"

// The index of all sound banks: which bank has the recordings of an event.
class SoundBanksInfo : public engine::Referable {
public:
    // Tells whether the index could be read, unless Clear came first.
    void Initialize(const std::string& soundBanksInfoFilePath, std::function<void(bool)> onReply);
    void Clear();

    bool ContainsEvent(std::string_view eventName) const;
    const std::string* GetMediaBankPathByEventName(
        std::string_view eventName) const;  // null for one that is not listed
    const std::vector<std::string>& EventIncludedBankPaths() const { return _eventIncludedBankPaths; }

    struct Event {
        std::string Name;
        std::string ObjectPath;  // folders and the event's own name, between backslashes
        REFLECTED
    };
    struct Bank {
        std::string Language;
        std::string ShortName;  // also that of the folder whose events have their recordings here
        std::string Path;
        std::optional<std::vector<Event>> IncludedEvents;
        REFLECTED
    };

private:
    using Paths = DictionaryIgnoreCase<std::string>;

    void ParseSoundBanksinfo(const std::string& text);  // throws what is wrong with it
    static const std::string* GetBankPathFromObjectPath(std::string_view objectPath, const Paths& bankPaths);

    static constexpr std::string_view NonLanguage = "SFX";

    std::vector<std::string> _eventIncludedBankPaths;
    Paths _eventNameToMediaIncludedBankPath;
    int _version = 0;
};
