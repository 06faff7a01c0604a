/*
 * Opens and lists files below one folder, whatever relative path comes in. Split cuts the path
 * into names and refuses those that lead upwards; MakeFolders then goes down name by name, with
 * Find checking each for links. Open turns failures into null, while MakeFolder and List let them
 * through to the caller.
 */
#include "engine/files/Files.h"

#include <fnmatch.h>

#include "engine/log/Log.h"
#include "engine/text/Concat.h"

namespace engine {

namespace fs = std::filesystem;

namespace {
// The names between the separators.
std::vector<std::string> Split(std::string_view path) {
    // Joining an absolute path to a folder would drop the folder, so it is refused before anything
    // is joined.
    if (path.starts_with('/') || path.starts_with('\\'))
        throw BadPath(Concat("\"", path, "\" is an absolute path"));
    std::vector<std::string> names;
    while (!path.empty()) {
        const std::size_t end = std::min(path.find_first_of("/\\"), path.size());
        const std::string_view name = path.substr(0, end);
        if (name == ".." || name.find('\0') != std::string_view::npos)
            throw BadPath(Concat("\"", name, "\" has no place in the path \"", path, "\""));
        // Empty names and "." are dropped: "a//./b" gives "a" and "b".
        if (!name.empty() && name != ".")
            names.emplace_back(name);
        // Takes the separator along with the name. After the last name there is none, so the
        // length is capped: for "b" it is 1, not 2.
        path.remove_prefix(std::min(end + 1, path.size()));
    }
    return names;
}

std::ios::openmode OpenMode(Files::Mode mode) {
    // In this combination a stream opens only a file that exists; adding trunc or app makes a
    // missing one.
    constexpr auto readAndWrite = std::ios::binary | std::ios::in | std::ios::out;
    switch (mode) {
        case Files::Mode::CreateNew:
        case Files::Mode::Create:
        case Files::Mode::Truncate:
            return readAndWrite | std::ios::trunc;
        case Files::Mode::Append:
            return readAndWrite | std::ios::app;
        case Files::Mode::Open:
        case Files::Mode::OpenOrCreate:
            break;
    }
    return readAndWrite;
}
}

Files::Files(fs::path folder) : _folder(std::move(folder)) {
    try {
        fs::create_directories(_folder);
        // Find compares resolved link targets with this path, so it has to be free of links
        // itself.
        _folder = fs::canonical(_folder);
    } catch (const std::system_error& error) {
        Log::Warning(Concat("Nothing can be kept on this device: ", std::string_view(error.what())));
    }
}

// Where `name` is in one of our folders. A link is followed, as long as it stays with us.
fs::path Files::Find(const fs::path& folder, const std::string& name) const {
    fs::path place = folder / name;
    if (fs::is_symlink(place)) {
        std::error_code error;
        const fs::path target = fs::canonical(place, error);
        // Compares whole parts, not letters: with the folder "/data/me", the target "/data/me2/x"
        // differs at "me2" and is refused. A link whose target is missing gives an error and is
        // refused too.
        if (error || std::mismatch(_folder.begin(), _folder.end(), target.begin(), target.end()).first != _folder.end())
            throw BadPath(Concat("the link \"", place.string(), "\" leads outside"));
    }
    return place;
}

fs::path Files::MakeFolders(std::span<const std::string> names) const {
    fs::path place = _folder;
    for (const std::string& name : names) {
        // Checked before the folder is made, so that nothing is created behind a link that leads
        // outside.
        place = Find(place, name);
        fs::create_directory(place);
    }
    return place;
}

fs::path Files::MakeFolder(std::string_view path) const {
    return MakeFolders(Split(path));
}

std::unique_ptr<std::fstream> Files::Open(std::string_view path, Mode mode) const {
    try {
        const std::vector<std::string> names = Split(path);
        // Paths such as "" or "." name no file.
        if (names.empty())
            return nullptr;
        const fs::path file = Find(MakeFolders(std::span(names).first(names.size() - 1)), names.back());
        const bool isThere = fs::exists(file);
        // CreateNew wants the file to be missing, Open and Truncate want it to be there; the other
        // modes take both.
        if (mode == Mode::CreateNew ? isThere : !isThere && (mode == Mode::Open || mode == Mode::Truncate))
            return nullptr;
        // OpenMode gives OpenOrCreate no trunc, which would fail on a missing file.
        if (mode == Mode::OpenOrCreate && !isThere)
            mode = Mode::Create;
        auto stream = std::make_unique<std::fstream>(file, OpenMode(mode));
        return stream->is_open() ? std::move(stream) : nullptr;
    } catch (const BadPath& bad) {
        Log::Warning(Concat("Cannot open \"", path, "\": ", std::string_view(bad.what())));
    } catch (const std::system_error&) {
        // missing rights, a file where a folder should be, no space
    }
    return nullptr;
}

std::vector<fs::path> Files::List(std::string_view folder, const std::string& pattern, bool withSubfolders) const {
    std::vector<fs::path> found;
    for (auto at = fs::recursive_directory_iterator(MakeFolder(folder)); at != fs::recursive_directory_iterator();
         ++at) {
        // Has to be repeated for each entry, since moving on switches recursion on again.
        if (!withSubfolders)
            at.disable_recursion_pending();
        // The link test comes first because is_regular_file follows links.
        if (!at->is_symlink() && at->is_regular_file() &&
            fnmatch(pattern.c_str(), at->path().filename().c_str(), 0) == 0)
            found.push_back(at->path());
    }
    // The iterator promises no order.
    std::sort(found.begin(), found.end());
    return found;
}
}
