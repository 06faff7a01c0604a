#pragma once

#include "engine/app/Services.h"
#include "engine/files/Files.h"

namespace Utils {

// What players keep on the device, by relative paths: songs, pictures, what they have read. No path leads out of the
// folder.
class Files {
public:
    using Mode = engine::Files::Mode;

    static const std::filesystem::path& GetAppPath() { return Store().Folder(); }

    // To read and write, in a folder that is made when it is missing. Null when that fails.
    static std::unique_ptr<std::fstream> GetFileStream(std::string_view filename, Mode mode = Mode::OpenOrCreate) {
        return Store().Open(filename, mode);
    }

    // Both make the folder when it is missing, and throw when that fails.
    static std::filesystem::path MakeDirectory(std::string_view directoryPath) {
        return Store().MakeFolder(directoryPath);
    }
    static std::vector<std::filesystem::path> GetDirectoryFiles(std::string_view directoryPath,
                                                                const std::string& searchPatten,
                                                                bool withSubfolders = false) {
        return Store().List(directoryPath, searchPatten, withSubfolders);
    }

private:
    static const engine::Files& Store() { return *engine::Services::Current().Files; }
};
}
