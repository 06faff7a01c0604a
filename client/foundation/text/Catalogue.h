#pragma once

#include <string>
#include <string_view>
#include <unordered_map>

namespace L10N {

// A compiled gettext catalogue: the translations of one language. Looking a text up allocates nothing.
class Catalogue {
public:
    Catalogue() = default;
    explicit Catalogue(std::string file);  // the content of a .mo file; throws for a damaged one
    Catalogue(const Catalogue&) = delete;
    Catalogue& operator=(const Catalogue&) = delete;

    // Null when there is no translation. Of a text with plural forms this is the first.
    const std::string_view* Find(std::string_view text) const;

private:
    std::string _file;
    std::unordered_map<std::string_view, std::string_view> _texts;
};
}
