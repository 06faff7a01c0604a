/*
 * Puts a model into each viewer when the screen opens, matching viewers and paths by their index.
 */
#include "developer/DevelopmentModels.h"

#include <algorithm>

#include "engine/ui/UiTypes.h"
#include "market/shop/UIModelViewer.h"

REFLECT_COMPONENT(DevelopmentModels, UIBase, FIELDS(_viewers, _paths), CALLS())

bool DevelopmentModels::TryOpen() {
    UIBase::TryOpen();
    // The shorter list sets the end, so surplus entries are ignored, and empty viewer slots are
    // skipped.
    for (std::size_t i = 0; i < std::min(_viewers.size(), _paths.size()); ++i)
        if (_viewers[i])
            _viewers[i]->SetPlainModel(_paths[i], {35, 180, 0}, -40, 0, {},
                                       UIModelViewer::DefaultAnimalPlay(false, false));
    return true;
}
