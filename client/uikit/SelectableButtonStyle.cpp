/*
 * Finds the layout document for a button's style or effect by looking up its name in a table asset
 * and loading that name from "layouts/". Both lookups give null when the table is missing or has
 * no entry for the key.
 */
#include "uikit/SelectableButtonStyle.h"

#include "engine/assets/Assets.h"
#include "engine/documents/Document.h"
#include "engine/log/Log.h"
#include "engine/text/Concat.h"
#include "engine/types/Reflect.h"

REFLECT(SelectableButtonStyle, _style, _effect)

namespace {
const SelectableButtonStyle* Table() {
    // The lambda runs on the first call alone, so a failed load is logged once and not tried
    // again; later calls get the same null.
    static const auto table = [] {
        auto loaded = engine::Assets::Load<SelectableButtonStyle>("selectable_button_style");
        if (!loaded)
            engine::Log::Error("The styles of buttons are missing");
        return loaded;
    }();
    return table.get();
}

template <class Key>
std::shared_ptr<const engine::Document> Find(const engine::OrderedMap<Key, std::string>& layouts, Key key) {
    const std::string* layout = layouts.Find(key);
    return layout ? engine::Document::Load(engine::Concat("layouts/", *layout)) : nullptr;
}
}

std::shared_ptr<const engine::Document> SelectableButtonStyle::GetStyle(PresetButton::Style style) {
    return Table() ? Find(Table()->_style, style) : nullptr;
}

std::shared_ptr<const engine::Document> SelectableButtonStyle::GetEffect(PresetButton::Effect effect) {
    return Table() ? Find(Table()->_effect, effect) : nullptr;
}
