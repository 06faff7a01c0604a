/*
 * Lends out sprites and keeps them for reuse: the first _count entries of the list are in use,
 * those behind are hidden and wait. The list grows only when none is free.
 */
#include "world/KSpritePool.h"

#include "engine/objects/ReflectComponent.h"
#include "world/KSprite.h"
#include "world/SpriteManager.h"

REFLECT_COMPONENT(KSpritePool, engine::Component, FIELDS(), CALLS())

KSpritePool::KSpritePool() = default;
KSpritePool::~KSpritePool() = default;

KSprite& KSpritePool::GetNextKSprite() {
    if (_count == _list.size())
        _list.push_back(SpriteManager::Instance()->CreateSprite(&Object(), _selectable));
    return *_list[_count++];
}

void KSpritePool::ReleaseKSprite(const KSprite& sprite) {
    for (std::size_t i = 0; i < _count; ++i)
        if (_list[i].get() == &sprite) {
            std::swap(_list[i], _list[--_count]);
            // The swap fills the gap with the last sprite in use: of three, releasing entry 0 puts
            // it at 2, now the first free place.
            _list[_count]->Hide();
            return;
        }
}

void KSpritePool::ResetSprites() {
    for (std::size_t i = 0; i < _count; ++i)
        _list[i]->Hide();
    _count = 0;
}

void KSpritePool::CheckLoaded() {
    for (std::size_t i = 0; i < _count; ++i)
        _list[i]->CheckLoaded();
}
