#pragma once

#include <filesystem>

// A new folder of the test's own; it goes with the test.
class TemporaryFolder {
public:
    TemporaryFolder() {
        std::string name = (std::filesystem::temp_directory_path() / "islands-test-XXXXXX").string();
        Path = mkdtemp(name.data());
    }
    ~TemporaryFolder() { std::filesystem::remove_all(Path); }
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;

    std::filesystem::path Path;
};
