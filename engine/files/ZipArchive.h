#pragma once

#include <filesystem>
#include <mutex>
#include <string>
#include <utility>
#include <vector>

struct zip;

namespace engine {

// The files in a zip file. Any thread may read them. What is wrong is thrown as std::runtime_error.
class ZipArchive {
public:
    explicit ZipArchive(const std::filesystem::path& file);
    explicit ZipArchive(std::string bytes);
    ~ZipArchive();
    ZipArchive(const ZipArchive&) = delete;
    ZipArchive& operator=(const ZipArchive&) = delete;

    std::string Read(const std::string& name);

private:
    const std::string _bytes;  // of an archive in memory
    zip* _zip;
    std::mutex _mutex;
};

// A zip file of these names and contents: the same ones in the same order always give the same bytes.
std::string WriteZip(const std::vector<std::pair<std::string, std::string>>& files);
}
