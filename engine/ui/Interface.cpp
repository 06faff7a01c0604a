#include "engine/ui/Interface.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/ui/ActiveList.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/TouchRouter.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/text/Font.h"

namespace engine::ui {

constexpr int MostRounds = 4;  // for sizes that depend on each other

Interface::Work Interface::Done;

void Interface::Update() {
    TouchRouter::NoticeScreenSize();

    // Listeners may show and hide panels, so each pass goes over a list of its own.
    const auto forAll = [](auto step) {
        const auto& shown = ActiveList<Panel>::All();
        for (const Ref<Panel>& panel : std::vector<Ref<Panel>>(shown.begin(), shown.end()))
            if (panel && panel->IsActive())
                step(*panel);
    };
    const auto inspect = [&] {
        bool needsAnotherLook = false;
        const int stamp = RectBase::NextStamp();
        forAll([&](Panel& panel) { needsAnotherLook |= panel.Inspect(stamp); });
        return needsAnotherLook;
    };
    for (const Ref<Widget>& widget : std::exchange(Widget::Homeless(), {}))
        if (widget && widget->IsActive() && !widget->CurrentPanel())
            widget->ParentHasChanged();
    for (int round = 0; inspect() && round < MostRounds; ++round) {
    }

    bool hasPlacedOthers = false;
    forAll([&](Panel& panel) { hasPlacedOthers |= panel.FillThoseThatPlaceOthers(); });
    if (hasPlacedOthers)
        inspect();
    forAll([](Panel& panel) { panel.FillWidgets(); });
    // New glyphs may have made a larger picture of the font: then the places in it are others for everybody.
    static int knownFonts = 0;
    for (int round = 0; std::exchange(knownFonts, Font::Changes()) != Font::Changes() && round < MostRounds; ++round) {
        for (Label* label : ActiveList<Label>::All())
            label->MarkChanged();
        forAll([](Panel& panel) { panel.FillWidgets(); });
    }

    std::vector<Panel*> fromBelow = ActiveList<Panel>::All();
    std::sort(fromBelow.begin(), fromBelow.end(), [](const Panel* a, const Panel* b) { return a->LiesBelow(*b); });
    for (std::size_t i = 0; i < fromBelow.size(); ++i)
        fromBelow[i]->_drawOrder = static_cast<int>(i);
    forAll([](Panel& panel) { panel.BuildDrawCalls(); });
}
}
