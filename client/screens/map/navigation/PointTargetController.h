/*
 * Declares the keyed access to the signs: callers set, select and clear by key, and the private
 * map and pool behind it are kept in step by SetTarget and ClearTarget.
 */
#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"
#include "map/navigation/PointTargetWidget.h"
#include "progression/NPCType.h"
#include "uikit/ListObjectPool.h"

// The signs that lead the player to places in the world, one for each key.
class PointTargetController : public engine::Component {
public:
    using NavigateType = PointTargetWidget::NavigateType;

    // Places are those of the scene.
    void SetTarget(const std::string& key, NPCType npc, std::string_view season, const engine::Vec3& targetPos,
                   NavigateType type = NavigateType::Todo);
    // A key that already has a sign keeps it and gets the new picture and place; otherwise one is
    // taken from the pool.
    void SetTarget(const std::string& key, std::string_view icon, int iconSize, const engine::Color& iconColor,
                   std::string_view season, const engine::Vec3& targetPos, NavigateType type);
    // Does nothing for an unknown key.
    void ClearTarget(const std::string& key);
    void Select(const std::string& key, bool selected);
    bool Has(const std::string& key) const { return _navigates.contains(key); }
    PointTargetWidget* GetTarget(const std::string& key) const;  // null for none

    void OnCreate() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(PointTargetController)

private:
    void RefreshDepth();

    engine::Ref<PointTargetWidget> _baseObject;
    int _baseDepth = 0;
    // Points into the pool below, and holds just the signs in use.
    std::map<std::string, PointTargetWidget*, std::less<>> _navigates;
    ListObjectPool<PointTargetWidget> _navigateListPool;
};
