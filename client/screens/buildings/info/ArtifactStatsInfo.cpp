/*
 * Lists how much each piece of furniture adds to one figure of a house. The caller hands Set two
 * selectors, so the same code serves different figures: one picks the factor that is read from the
 * house and from its furniture, the other picks a complexity value read from the house alone. Set
 * gathers names and shares as two texts with matching lines, puts them in two labels side by side,
 * and then sizes the scrolled body to fit. A click on the title raises Closed; hiding the panel is
 * left to whoever listens.
 */
#include "buildings/info/ArtifactStatsInfo.h"

#include <cmath>

#include "buildings/Artifact.h"
#include "buildings/kinds/EnterableArtifact.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/TouchHandler.h"
#include "text/T.h"
#include "uikit/scroll/KScrollView.h"

REFLECT_COMPONENT(ArtifactStatsInfo, engine::Component,
                  FIELDS(_titleLabel, _statsHeadKeyLabel, _statsHeadValueLabel, _scrollView, _statsBody,
                         _statsBodyKeyLabel, _statsBodyValueLabel),
                  CALLS())

using L10N::T;

void ArtifactStatsInfo::OnCreate() {
    engine::ui::EventListener::Get(_titleLabel->Object()).Clicked.Add(*this, [this](engine::SceneObject*) {
        Closed();
    });
}

void ArtifactStatsInfo::Set(const Artifact& house, std::string_view title, std::string_view head,
                            const Selector& getFactor, const Selector& getComplexity) {
    _titleLabel->SetText(title);
    const auto& stats = house.ArtifactState.Stats;
    // Without stats only the title has changed by now, and the labels below keep their former
    // text.
    if (!stats)
        return;
    _statsHeadKeyLabel->SetText(head);
    _statsHeadValueLabel->SetText(std::to_string(getFactor(*stats)));
    std::string names, shares;
    const auto add = [&](std::string_view name, std::string_view share) {
        names += engine::Concat(names.empty() ? "" : "\n", name);
        shares += engine::Concat(shares.empty() ? "" : "\n", share);
    };
    if (const auto* rooms = house.GetArtifactComponent<EnterableArtifact>())
        for (int x = 0; x < house.Size.x; ++x)
            for (int y = 0; y < house.Size.y; ++y) {
                // A piece is taken at the cell where neither the left nor the upper neighbour
                // holds the same one. A 2x2 piece at (1,1) is listed there and skipped at (1,2),
                // (2,1) and (2,2). At x = 0 or y = 0 this asks for coordinate -1, so GetInterior
                // has to accept cells outside the house.
                const Artifact* piece = rooms->GetInterior({x, y});
                // A large one is listed once.
                if (!piece || piece == rooms->GetInterior({x - 1, y}) || piece == rooms->GetInterior({x, y - 1}))
                    continue;
                // Shares carry their sign: 3 is shown as +3 and -2 as -2.
                if (const auto& own = piece->ArtifactState.Stats; own && getFactor(*own) != 0)
                    add(piece->LocalizedName(), T::Format("{0:+0;-0;0}", getFactor(*own)));
            }
    if (const int complexity = getComplexity(*stats))
        add(T::_("복잡함"), T::Format("<alert>{0:+0;-0;0}</alert>", complexity));
    _statsBodyKeyLabel->SetText(names);
    _statsBodyValueLabel->SetText(shares);
    // The height is measured from the printed names, so their text must be set first.
    _statsBody->SetHeight(static_cast<int>(std::ceil(_statsBodyKeyLabel->PrintedSize().y)));
    _scrollView->Widgets = {engine::Ref<engine::ui::Widget>(_statsBody.Get())};
    _scrollView->ResetPosition();
}
