/*
 * Stores linked GL programs as files and gives them back on a later start. A file's name is a hash
 * of what the driver says about itself and of the texts, so a new driver or a changed shader looks
 * for another file. Keep writes a head and then the driver's bytes; Load compares the sum in that
 * head before the driver gets to see them. Both depend on the one folder that UseFolder sets, and
 * neither touches the disk while it is empty.
 */
#include "engine/render/ProgramCache.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <cstring>
#include <fstream>
#include <functional>
#include <iterator>
#include <string>

#include "engine/files/WholeFile.h"
#include "engine/log/Log.h"
#include "engine/text/Concat.h"

namespace engine {

namespace {
std::filesystem::path folder;

std::string_view DriverText(GLenum name) {
    const auto* text = reinterpret_cast<const char*>(glGetString(name));
    // glGetString gives null when no context is current, and a string_view must not be built from
    // null.
    return text ? text : "";
}

std::filesystem::path FileOf(std::string_view texts) {
    const std::string all = Concat(DriverText(GL_RENDERER), DriverText(GL_VERSION), texts);
    return folder / Concat(std::hash<std::string>()(all), ".program");
}

// Before the driver's bytes stand their format and a sum of them: a driver need not survive a damaged file.
struct Head {
    std::uint64_t Sum;
    std::uint64_t Format;
};
}

void ProgramCache::UseFolder(std::filesystem::path chosen) {
    folder = std::move(chosen);
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    // A folder that exists already is no error. One that can't be made leaves the path empty,
    // which turns Load and Keep off.
    if (error)
        folder.clear();
}

bool ProgramCache::Load(std::uint32_t program, std::string_view texts) {
    if (folder.empty())
        return false;
    std::ifstream file(FileOf(texts), std::ios::binary);
    const std::string bytes{std::istreambuf_iterator<char>(file), {}};
    Head head;
    // A file that could not be opened reads as no bytes and ends here too. A head with nothing
    // behind it is also turned away.
    if (bytes.size() <= sizeof head)
        return false;
    std::memcpy(&head, bytes.data(), sizeof head);
    const std::string_view binary = std::string_view(bytes).substr(sizeof head);
    if (std::hash<std::string_view>()(binary) != head.Sum)
        return false;
    glProgramBinary(program, static_cast<GLenum>(head.Format), binary.data(), static_cast<GLsizei>(binary.size()));
    GLint isFine = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &isFine);
    // A refused binary can leave an error raised; it is taken out here so that a later glGetError
    // does not report it.
    while (glGetError() != GL_NO_ERROR) {
    }
    return isFine;
}

void ProgramCache::Keep(std::uint32_t program, std::string_view texts) {
    GLint formats = 0, length = 0;
    glGetIntegerv(GL_NUM_PROGRAM_BINARY_FORMATS, &formats);
    if (folder.empty() || formats == 0)
        return;
    glGetProgramiv(program, GL_PROGRAM_BINARY_LENGTH, &length);
    std::string bytes(sizeof(Head) + static_cast<std::size_t>(std::max(length, 0)), '\0');
    GLenum format = 0;
    glGetProgramBinary(program, length, &length, &format, bytes.data() + sizeof(Head));
    // The driver puts the number of bytes it wrote into length. The cut has to come before the
    // sum, because Load sums all that follows the head.
    bytes.resize(sizeof(Head) + static_cast<std::size_t>(length));
    const Head head{std::hash<std::string_view>()(std::string_view(bytes).substr(sizeof(Head))), format};
    std::memcpy(bytes.data(), &head, sizeof head);
    try {
        ReplaceFile(FileOf(texts), bytes);
    } catch (const std::exception& error) {
        Log::Info(Concat("Shader programs are not kept: ", std::string_view(error.what())));
        // After one failed write, nothing is kept or loaded until UseFolder is called again.
        folder.clear();
    }
}
}
