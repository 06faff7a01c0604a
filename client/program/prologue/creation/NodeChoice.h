#pragma once

#include <functional>
#include <string_view>

#include "uikit/ListObjectPool.h"

// Lists of which one node is chosen.
namespace NodeChoice {
void Fill(ListObjectPool<engine::SceneObject>& nodes, int count, const std::function<void(int index)>& clicked);
void SelectOnly(const ListObjectPool<engine::SceneObject>& nodes, int index);  // -1 for none
void SetText(const ListObjectPool<engine::SceneObject>& nodes, int index, std::string_view text);
}
