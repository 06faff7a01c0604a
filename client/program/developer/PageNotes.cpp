/*
 * Notes the name and place of the controls on the current screen, in tooltips and in message
 * boxes, and tells how two such notes differ. The comparison goes from strict to loose: equal name
 * and place first, then equal name alone, which means moved, and what is left over is new or
 * missing.
 */
#include "developer/PageNotes.h"

#include <algorithm>
#include <cctype>
#include <string_view>

#include <glm/geometric.hpp>

#include "developer/Touchables.h"
#include "engine/objects/SceneObject.h"
#include "engine/text/Concat.h"
#include "ui/TooltipBase.h"
#include "ui/UIBase.h"
#include "uikit/MessageBox.h"

namespace {
// Controls of one name that are less than this apart count as standing still.
constexpr float NearEnough = 4;  // pixels

// What walks about on a map, or lies there by chance; what people say; letters and requests that arrive.
constexpr std::string_view MovingByItself[] = {"WorldMapGroup/Ground",
                                               "/Indicators/",
                                               "/RecommendRegionPage/",
                                               "/Shopkeeper",
                                               "/Page/Lines/",
                                               "MailGroup/Areas/Page/List/Scroll/",
                                               "SocialGroup/Areas/Page/Scroll/Player"};

std::string Place(engine::Vec2 pixels) {
    return engine::Concat(static_cast<int>(pixels.x), ' ', static_cast<int>(pixels.y));
}
}

PageNotes PageNotes::OfOpenPage() {
    PageNotes notes;
    const UIBase* screen = UIBase::CurrentUI();
    for (const Touchable& target : Touchables()) {
        const engine::SceneObject& object = *target.Object;
        // Without a current screen, tooltips and message boxes are still noted.
        const bool isHere = (screen && object.IsBelow(screen->Object())) || object.GetInParent<TooltipBase>() ||
                            object.GetInParent<MessageBox>();
        if (!isHere || !IsControl(object))
            continue;
        std::string name = engine::Concat(PathOf(object), " \"", TextOn(object), '"');
        if (std::ranges::any_of(MovingByItself,
                                [&name](std::string_view part) { return name.find(part) != name.npos; }))
            continue;
        // Amounts may change between two visits: "Gold 120" and "Gold 95" both become "Gold ". The
        // letters are unsigned because isdigit isn't defined for negative values.
        std::erase_if(name, [](unsigned char letter) { return std::isdigit(letter); });
        notes._controls.push_back({std::move(name), target.Pixels});
    }
    return notes;
}

std::vector<std::string> PageNotes::DifferencesFrom(const PageNotes& expected) const {
    std::vector<std::string> differences;
    std::vector<Control> missing = expected._controls, added;
    // Several controls can share a name, so a match is taken out of the missing ones and can't
    // serve twice.
    const auto take = [&missing](const auto& fits) {
        const auto found = std::ranges::find_if(missing, fits);
        const bool isThere = found != missing.end();
        if (isThere)
            missing.erase(found);
        return isThere;
    };
    // All exact matches go first. Otherwise a moved row could be paired with a row of the same
    // name that stands still, and both would be reported.
    for (const Control& control : _controls)
        if (!take([&](const Control& other) {
                return other.Name == control.Name && glm::distance(other.Pixels, control.Pixels) < NearEnough;
            }))
            added.push_back(control);
    // What has no equal by name and place is paired by name alone.
    for (const Control& control : added) {
        const auto moved = std::ranges::find(missing, control.Name, &Control::Name);
        if (moved == missing.end()) {
            differences.push_back(engine::Concat("new is ", control.Name, " at ", Place(control.Pixels)));
            continue;
        }
        differences.push_back(
            engine::Concat(control.Name, " stands at ", Place(control.Pixels), " instead of ", Place(moved->Pixels)));
        missing.erase(moved);
    }
    for (const Control& control : missing)
        differences.push_back(engine::Concat("missing is ", control.Name, " at ", Place(control.Pixels)));
    return differences;
}
