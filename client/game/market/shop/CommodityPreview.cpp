/*
 * Builds one preview from a description and the commodity it belongs to. Texts and icon are copied
 * first, then a model is chosen: a vehicle wins over the player's body, and without either
 * ModelType stays None.
 */
#include "market/shop/CommodityPreview.h"

#include "gamedata/Animals.h"
#include "gamedata/Commodities.h"
#include "market/shop/Commodity.h"

namespace Logic::Shop {

CommodityPreview CommodityPreview::Create(const Commodity& info, const Yaml::ContentDescriptions& description) {
    CommodityPreview preview{.Text = description.Text,
                             .Icon = description.Icon,
                             .IconDescription = description.IconDescription,
                             .IconColor = ItemColor(description.IconColors),
                             .IncludedMotions = info.Contents.Motions};
    if (description.VehicleEntityType != 0) {
        preview.ModelType = ModelPreview::Vehicle;
        preview.Title = Yaml::AnimalYaml::GetName(description.VehicleEntityType);
        preview.ModelPath = Yaml::AnimalYaml::GetTemplatePath(description.VehicleEntityType);
    } else if (!description.PreviewModelPath.empty() || !info.Contents.Motions.empty()) {
        // Motions alone are enough for a body, in which case ModelPath may be empty. The title is
        // the commodity's own.
        preview.ModelType = ModelPreview::PlayerBody;
        preview.Title = info.Title;
        preview.ModelPath = description.PreviewModelPath;
    }
    return preview;
}
}
