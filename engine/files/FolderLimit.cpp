/*
 * Uses the time of the last write as the time of the last use: MarkUsed sets it to now, and
 * LimitFolder sorts by it.
 */
#include "engine/files/FolderLimit.h"

#include <system_error>

namespace engine {

namespace fs = std::filesystem;

void LimitFolder(const fs::path& folder, std::uintmax_t mostBytes) {
    struct Kept {
        fs::file_time_type Used;
        std::uintmax_t Size;
        fs::path Path;
    };
    std::vector<Kept> files;
    std::error_code error;
    // With an error code, a folder that cannot be opened counts as empty instead of throwing.
    for (const fs::directory_entry& entry : fs::directory_iterator(folder, error))
        if (entry.is_regular_file(error))
            files.push_back({entry.last_write_time(error), entry.file_size(error), entry.path()});
    std::sort(files.begin(), files.end(), [](const Kept& a, const Kept& b) { return a.Used > b.Used; });

    std::uintmax_t sum = 0;
    for (const Kept& file : files) {
        // Removed files count as well: with a limit of 100 and sizes 60, 50 and 10, newest first,
        // the sums are 60, 110 and 120, so only the first stays.
        sum += file.Size;
        if (sum > mostBytes)
            fs::remove(file.Path, error);
    }
}

void MarkUsed(const fs::path& file) {
    std::error_code error;
    fs::last_write_time(file, fs::file_time_type::clock::now(), error);
}
}
