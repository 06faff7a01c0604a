#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine::ui {

class FontFace;

// Where fonts come from: those installed on this machine, unless the phone or a test gives another source.
class FontSource {
public:
    virtual ~FontSource() = default;

    // The face of that family whose weight is nearest: 400 is regular, 700 bold. Null when there is no such font.
    virtual std::shared_ptr<FontFace> Open(std::string_view name, int weight) = 0;
    // Any face that has a sign which those that were asked for lack. Null when there is none.
    virtual std::shared_ptr<FontFace> OpenFor(char32_t /*character*/, int /*weight*/) { return nullptr; }
    virtual std::vector<std::string> Names() = 0;  // of all families

    static FontSource& Current();
    static void Use(FontSource* source);  // null for the machine's own
};
}
