#pragma once

#include <array>
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "core/KSingleton.h"
#include "ui/UIBase.h"

// Sits on the root of the interface. For each type of screen it keeps an area that the screens fit into: the display
// without the notch, the menu strip and whatever else takes room away at the edges.
class UIRootAnchor : public KSingleton<UIRootAnchor> {
public:
    using Type = UIBase::AnchorType;

    // These do nothing in scenes without an interface.
    static engine::ui::Widget* GetRootAnchor(Type type);
    static void Reset(Type type, int left, int bottom, int right, int top);

    // Room that one caller takes away at the edges; of several callers the largest counts. No value gives it back.
    static void Set(std::string_view key, Type type, std::optional<int> left, std::optional<int> bottom,
                    std::optional<int> right, std::optional<int> top);
    static void UpdateAndResetRootAnchors();

private:
    struct Anchor {
        engine::Ref<engine::ui::Widget> Widget;
        std::array<int, 4> _values{};  // left, bottom, right, top
        std::array<std::map<std::string, int, std::less<>>, 4> _padding;

        int Inset(int side) const;
        void Apply(int side);
        bool SetPadding(int side, std::string_view key, std::optional<int> value);
    };
    Anchor& GetAnchor(Type type);
    void UpdateAnchorType(Type type);

    std::map<Type, Anchor> _anchors;
};
