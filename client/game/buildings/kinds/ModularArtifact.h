#pragma once

#include "buildings/kinds/EnterableArtifact.h"
#include "buildings/kinds/ModularAddons.h"

// A house of any size, put together from pieces: a floor for each tile, walls around it, a pillar at each corner and a
// gabled roof. Its owner hangs doors and windows into the walls. Houses that touch share their corners.
class ModularArtifact : public EnterableArtifact {
public:
    using Direction = ArtifactUtil::Direction;

    // The categories of its models.
    static constexpr const char *Wall = "Wall", *Pillar = "Pillar", *Roof = "Roof", *Tile = "Tile", *Addon = "Addon",
                                *AddonDeco = "AddonDeco";

    std::string ContextIcon() const override { return "act_attach_modular"; }
    int Height() const override { return 2; }
    bool OnUpdateDisplay(const ArtifactDisplay& display) override;
    void ArtifactPlaced() override;
    void OnRemoved() override;
    bool HasWall() const override { return !WallModel.empty(); }

    std::string WallModel;
    std::string PillarModel;
    const ModularAddons& GetAddons() const { return _addons; }
    ModularAddons& GetAddons() { return _addons; }

    void UpdateTiles(std::string_view tileModel);
    void UpdateRoof(std::string_view roofModel, const std::string& texture);
    void UpdatePillars(const std::string& pillarModel, bool knockNeighborhood);  // and those of its neighbours
    void UpdateWalls(const std::string& wallModel, const ModularAddons& addons);

    // The walls are numbered around the house. Tiles are counted within it; a place without a wall has -1.
    int WallCount() const { return 2 * (Size().x + Size().y); }
    void WallIndexToPos(int index, Point2& tile, Direction& direction) const;
    int WallPosToIndex(const Point2& tile, Direction direction) const;
    static std::string GetWallPosKey(const Point2& tile, Direction direction);
    static std::string SideOf(Direction direction);  // the category of walls on that side: "South" ones face the camera

    void ResourcesLoadCompleted() override;

protected:
    void SetVisibleState(VisibleStateEnum state) override;

private:
    bool UpdatePillarModel(Direction corner, bool knockNeighborhood, float& angle, char& variant) const;
    ModularArtifact* NeighbourAt(const Point2& worldTile) const;
    void UpdateIndoorMask();

    bool _indoorMaskRequested = false;
    engine::Ref<engine::SceneObject> _indoorMaskObject;  // hides what is outside
    ModularAddons _addons;
};
