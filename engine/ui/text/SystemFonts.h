/*
 * Offers the installed fonts as a source of faces, found by name or by a character.
 */
#pragma once

#include "engine/ui/text/FontSource.h"

namespace engine::ui {

// The fonts that are installed on the machine.
class SystemFonts : public FontSource {
public:
    SystemFonts();
    // Defined where Library is complete, which unique_ptr needs to delete it.
    ~SystemFonts() override;

    std::shared_ptr<FontFace> Open(std::string_view name, int weight) override;
    std::shared_ptr<FontFace> OpenFor(char32_t character, int weight) override;
    std::vector<std::string> Names() override;

private:
    struct Library;
    std::unique_ptr<Library> _library;
};
}
