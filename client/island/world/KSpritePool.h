#pragma once

#include <memory>
#include <vector>

#include "engine/objects/Component.h"

class KSprite;

// Sprites below one object. They are made as they are needed and used again ever after.
class KSpritePool : public engine::Component {
public:
    KSpritePool();
    ~KSpritePool() override;

    void Init(bool selectable) { _selectable = selectable; }
    KSprite& GetNextKSprite();
    void ReleaseKSprite(const KSprite& sprite);
    void ResetSprites();
    void CheckLoaded();  // shows those whose pictures have arrived meanwhile

    REFLECTED_COMPONENT(KSpritePool)

private:
    std::vector<std::unique_ptr<KSprite>> _list;
    std::size_t _count = 0;  // so many of them, the first ones, are in use
    bool _selectable = false;
};
