#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// A link into the interface names a screen and, if it likes, what to show there: "ui://Shop/TabType/Gem".
using UriTokens = std::vector<std::string_view>;

// Something that a part of a link can name.
class IUriInvokable {
public:
    virtual std::string_view UriAttribute() const { return {}; }  // the part that names it; none by default

    // Follows the link from the part at `index` on. Answers how many parts were understood.
    virtual int InvokeUri(const UriTokens& tokens, int index) = 0;

protected:
    ~IUriInvokable() = default;
};

// What a screen can show when a link asks for it. Names are compared in any letter case.
//
//   methods.Add("TabType", *this, &ShopGroup::OpenTab);   // "TabType/Gem" calls OpenTab("Gem")
//
// Keys are literals: they are not copied.
class UriMethods {
public:
    template <class Screen, class... Texts>
    void Add(std::string_view key, Screen& screen, void (Screen::*method)(Texts...)) {
        Add(key, sizeof...(Texts), [&screen, method](const std::string_view* arguments) {
            [&]<std::size_t... I>(std::index_sequence<I...>) {
                (screen.*method)(static_cast<Texts>(arguments[I])...);
            }
            (std::index_sequence_for<Texts...>());
        });
    }

    // Calls the method that fits all that is left of the link: the one with the longest name, then with the most
    // arguments. Answers how many parts it took, 0 when none fits.
    int Invoke(const UriTokens& tokens, int start) const;

    static UriTokens Split(std::string_view path);

private:
    struct UriMethod {
        UriTokens Tokens;
        int ParamCount = 0;
        std::function<void(const std::string_view* arguments)> Method;
    };
    void Add(std::string_view key, int paramCount, std::function<void(const std::string_view*)> method);

    std::vector<UriMethod> _methods;
};
