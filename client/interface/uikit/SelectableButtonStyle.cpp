/*
 * Looks up the layout name that the singleton's tables hold for a style or an effect and loads it
 * as a document from the layouts folder.
 */
#include "uikit/SelectableButtonStyle.h"

#include "engine/documents/Document.h"
#include "engine/text/Concat.h"
#include "engine/types/Reflect.h"

REFLECT(SelectableButtonStyle, _style, _effect)

namespace {
template <class Key>
std::shared_ptr<const engine::Document> Find(const engine::OrderedMap<Key, std::string>& layouts, Key key) {
    // A key without an entry gives null before any load is tried.
    const std::string* layout = layouts.Find(key);
    return layout ? engine::Document::Load(engine::Concat("layouts/", *layout)) : nullptr;
}
}

std::shared_ptr<const engine::Document> SelectableButtonStyle::GetStyle(PresetButton::Style style) {
    return Find(Instance()._style, style);
}

std::shared_ptr<const engine::Document> SelectableButtonStyle::GetEffect(PresetButton::Effect effect) {
    return Find(Instance()._effect, effect);
}
