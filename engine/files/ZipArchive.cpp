/*
 * Reads single entries out of a zip archive and packs a list of named contents into a new one,
 * both with libzip. Archives are opened over a libzip source, a file or a block of memory, by one
 * helper that turns a failure into an exception. An opened archive keeps its handle until it is
 * destroyed, and reading holds a mutex while it uses that handle. Writing shares nothing with the
 * class: it builds the archive in a memory source and copies the bytes out after closing has put
 * them there.
 */
#include "engine/files/ZipArchive.h"

#include <algorithm>
#include <stdexcept>

#include <zip.h>

namespace engine {

namespace {
class Error {
public:
    Error() { zip_error_init(&_error); }
    ~Error() { zip_error_fini(&_error); }
    operator zip_error_t*() { return &_error; }
    [[noreturn]] void Throw() { throw std::runtime_error(zip_error_strerror(&_error)); }

private:
    zip_error_t _error;
};

// Takes the source over: the archive owns it once it is open, and it is freed here if opening
// fails. A null source means that creating it failed, and the error already holds the reason.
zip_t* Open(zip_source_t* source, int flags, Error& error) {
    zip_t* zip = source ? zip_open_from_source(source, flags, error) : nullptr;
    if (!zip) {
        zip_source_free(source);
        error.Throw();
    }
    return zip;
}

bool IsCompressed(std::string_view name) {
    for (const std::string_view ending : {".png", ".jpg", ".ogg", ".zip", ".mp4"})
        if (name.ends_with(ending))
            return true;
    return false;
}
}

ZipArchive::ZipArchive(const std::filesystem::path& file) {
    Error error;
    _zip = Open(zip_source_file_create(file.c_str(), 0, -1, error), ZIP_RDONLY, error);
}

ZipArchive::ZipArchive(std::string bytes) : _bytes(std::move(bytes)) {
    Error error;
    // The source reads straight from _bytes without a copy, so these must stay unchanged until the
    // handle is discarded.
    _zip = Open(zip_source_buffer_create(_bytes.data(), _bytes.size(), 0, error), ZIP_RDONLY, error);
}

ZipArchive::~ZipArchive() {
    zip_discard(_zip);
}

std::string ZipArchive::Read(const std::string& name) {
    std::lock_guard lock(_mutex);
    zip_stat_t facts;
    if (zip_stat(_zip, name.c_str(), 0, &facts) != 0)
        throw std::runtime_error(zip_strerror(_zip));
    const std::unique_ptr<zip_file_t, decltype(&zip_fclose)> file(zip_fopen_index(_zip, facts.index, 0), &zip_fclose);
    if (!file)
        throw std::runtime_error(zip_strerror(_zip));
    // The announced size can be wrong: the text grows with what is really there. Its checksum is looked at beyond the
    // end.
    constexpr zip_uint64_t Step = 16u << 20;
    std::string content;
    for (;;) {
        const std::size_t have = content.size();
        // Asks for one byte more than announced, to notice a surplus. With 10 announced, 11 are
        // asked for: 10 arrive, then the next read asks for 1, gets 0 and returns. An 11th byte
        // would throw, so the subtraction can't go below zero.
        content.resize(have + std::min(Step, facts.size - have + 1));
        const zip_int64_t got = zip_fread(file.get(), &content[have], content.size() - have);
        if (got < 0)
            throw std::runtime_error(zip_file_strerror(file.get()));
        content.resize(have + static_cast<std::size_t>(got));
        if (got == 0 && content.size() == facts.size)
            return content;
        if (got == 0 || content.size() > facts.size)
            throw std::runtime_error("its size is not the one that the directory tells");
    }
}

std::string WriteZip(const std::vector<std::pair<std::string, std::string>>& files) {
    constexpr zip_uint16_t date = 1 << 5 | 1;  // 1 January 1980, the first that there is
    Error error;
    zip_source_t* target = zip_source_buffer_create(nullptr, 0, 0, error);
    zip_t* zip = Open(target, ZIP_TRUNCATE, error);
    // Closing the archive gives up its reference to the target. This second one keeps the written
    // bytes readable, and has to be freed on each way out.
    zip_source_keep(target);
    for (const auto& [name, content] : files) {
        // The content isn't copied: libzip reads it in zip_close, until when the caller's files
        // must live.
        zip_source_t* source = zip_source_buffer(zip, content.data(), content.size(), 0);
        const zip_int64_t index = zip_file_add(zip, name.c_str(), source, ZIP_FL_ENC_UTF_8);
        if (index < 0) {
            // The message belongs to the archive, so it is copied before that is discarded.
            const std::string problem = zip_strerror(zip);
            zip_source_free(source);
            zip_discard(zip);
            zip_source_free(target);
            throw std::runtime_error(name + ": " + problem);
        }
        const auto place = static_cast<zip_uint64_t>(index);
        zip_set_file_compression(zip, place, IsCompressed(name) ? ZIP_CM_STORE : ZIP_CM_DEFLATE, 9);
        // Without a fixed time the entry would get the current one, and equal input would give
        // different bytes.
        zip_file_set_dostime(zip, place, 0, date, 0);
    }
    if (zip_close(zip) != 0) {
        const std::string problem = zip_strerror(zip);
        zip_discard(zip);
        zip_source_free(target);
        throw std::runtime_error(problem);
    }

    zip_stat_t facts;
    zip_source_stat(target, &facts);
    std::string bytes(facts.size, '\0');
    zip_source_open(target);
    zip_source_read(target, bytes.data(), bytes.size());
    zip_source_close(target);
    zip_source_free(target);
    return bytes;
}
}
