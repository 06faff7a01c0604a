#pragma once

#include <filesystem>
#include <fstream>
#include <memory>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// A relative path that leads out of its folder.
struct BadPath : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// The player's own files, by relative paths below one folder. Both '/' and '\' separate their parts. Names from outside
// end up in such paths, so nothing ever leaves the folder: not by "..", not by an absolute path, not by a link.
class Files {
public:
    enum class Mode { CreateNew, Create, Open, OpenOrCreate, Truncate, Append };

    explicit Files(std::filesystem::path folder);

    const std::filesystem::path& Folder() const { return _folder; }

    // A stream to read and write; null when the file cannot be opened this way. Makes missing folders.
    std::unique_ptr<std::fstream> Open(std::string_view path, Mode mode = Mode::OpenOrCreate) const;

    // The full path of a folder, made if it is missing. Throws BadPath and std::system_error.
    std::filesystem::path MakeFolder(std::string_view path) const;

    // The full paths of the files whose names match a pattern such as "*.mid", in their order. Throws likewise.
    std::vector<std::filesystem::path> List(std::string_view folder, const std::string& pattern,
                                            bool withSubfolders = false) const;

private:
    std::filesystem::path Find(const std::filesystem::path& folder, const std::string& name) const;
    std::filesystem::path MakeFolders(std::span<const std::string> names) const;

    std::filesystem::path _folder;
};
}
