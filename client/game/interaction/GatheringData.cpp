/*
 * Holds what the server says of one resource and picks the tool for it. Set takes over new data
 * and forgets the old choice, so FindBestTool has to run again before the performance or the tool
 * is used.
 */
#include "interaction/GatheringData.h"

using Logic::Item::ItemPtr;

namespace InteractionData {

void GatheringData::Set(const Messages::Generator& generator, bool isCritical) {
    // Only the server's part is assigned. The object stays the same, so everyone who shares it
    // sees the new values.
    static_cast<Messages::Generator&>(*this) = generator;
    IsCritical = isCritical;
    IsValid = true;
    BestPerformance = 0;
    BestTool = nullptr;
}

void GatheringData::FindBestTool(const Logic::Item::ItemDataList& tools) {
    struct Choice {
        ItemPtr Tool;
        int Level = 0;
    };
    Choice best, worn, tooWeak;
    const auto isBetter = [&best](const ItemData& tool, int level) {
        // The lock decides before the level: an unlocked tool of level 1 beats a locked one of
        // level 5. At equal levels the later tool in the list wins.
        if (best.Tool && best.Tool->Locked() != tool.Locked())
            return best.Tool->Locked();
        return !best.Tool || level >= best.Level;
    };
    for (const ItemPtr& tool : tools) {
        if (!tool || tool->IsDestroyed())
            continue;
        for (const auto& [id, required] : ToolRequirements) {
            const auto* tag = tool->GetTagData(id);
            if (!tag)
                continue;
            if (tag->Level < required) {
                if (!tooWeak.Tool || tooWeak.Level < tag->Level)
                    tooWeak = {tool, tag->Level};
                continue;
            }
            if (tool->IsEquipments)
                worn = {tool, tag->Level};
            if (isBetter(*tool, tag->Level))
                best = {tool, tag->Level};
        }
    }
    // A worn tool wins even with a lower level, unless it is locked and an unlocked one will do.
    // best.Tool can't be null here, since the first tool that qualifies, worn or not, always
    // becomes best.
    if (worn.Tool && (!worn.Tool->Locked() || best.Tool->Locked()))
        best = worn;
    // A tool that is too weak is kept only to be shown: best.Level is then still 0, which marks
    // the resource as not available.
    BestTool = best.Tool ? best.Tool : tooWeak.Tool;
    BestPerformance = best.Level;
}

std::string GatheringData::CanGateringWithThisTool(const ItemData* tool) const {
    if (tool)
        for (const auto& [id, required] : ToolRequirements)
            if (const auto* tag = tool->GetTagData(id); tag && tag->Level >= required)
                return id;
    return {};
}
}
