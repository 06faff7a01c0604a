/*
 * Reads and writes files as a whole. ReadFile answers a failure with nothing, ReplaceFile throws;
 * the latter writes a second file first, so a failed write leaves the old content in place.
 */
#include "engine/files/WholeFile.h"

#include <cerrno>
#include <cstdio>
#include <system_error>

namespace engine {

namespace {
struct CloseFile {
    void operator()(std::FILE* file) const { std::fclose(file); }
};
using OpenFile = std::unique_ptr<std::FILE, CloseFile>;

[[noreturn]] void Fail(const std::filesystem::path& file) {
    throw std::system_error(errno, std::generic_category(), file.string());
}
}

std::optional<std::string> ReadFile(const std::filesystem::path& file) {
    std::error_code error;
    if (!std::filesystem::is_regular_file(file, error))
        return {};
    const OpenFile open(std::fopen(file.c_str(), "rb"));
    if (!open)
        return {};
    std::string content(std::filesystem::file_size(file, error), '\0');
    // Cut to what was really read, in case the file has become shorter since its size was taken.
    content.resize(std::fread(content.data(), 1, content.size(), open.get()));
    if (std::ferror(open.get()))
        return {};
    return content;
}

void ReplaceFile(const std::filesystem::path& file, std::string_view content) {
    if (file.has_parent_path())
        std::filesystem::create_directories(file.parent_path());
    std::filesystem::path fresh = file;
    // Lies in the same folder, as a rename does not work across file systems.
    fresh += ".new";

    OpenFile open(std::fopen(fresh.c_str(), "wb"));
    if (!open)
        Fail(fresh);
    const bool isWritten = std::fwrite(content.data(), 1, content.size(), open.get()) == content.size();
    // Closing writes out what is still buffered, so it can fail as well. It stands first to happen
    // in either case, and release keeps the owner from closing twice.
    if (std::fclose(open.release()) != 0 || !isWritten) {
        // Removing the file may overwrite errno, which Fail reports.
        const int reason = errno;
        std::remove(fresh.c_str());
        errno = reason;
        Fail(fresh);
    }
    std::filesystem::rename(fresh, file);
}
}
