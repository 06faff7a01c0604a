#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Logic::Market {

// The shelves of the market: a main category, as item prototypes name it, with what they part it into.
struct Category {
    class Main {
    public:
        explicit Main(std::string id);

        std::string Id;
        const std::string& Key() const { return _key; }
        std::string_view Name() const;
        const std::string& Icon() const { return _icon; }

    private:
        std::string _key;
        std::string _icon;
    };

    class Sub {
    public:
        explicit Sub(std::string id);

        std::string Id;
        std::string_view Name() const;

    private:
        std::string _key;
    };

    Main MainCategory;
    std::vector<Sub> Subs;  // may be empty
};
}
