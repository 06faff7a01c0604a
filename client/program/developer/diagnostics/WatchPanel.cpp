/*
 * Shows watch expressions about the local player as text and lets the user add or remove them. The
 * static tables register what may be read beyond the reflected fields. Submit changes the rows
 * that WatchDocs holds, and OnFrame has them evaluated about five times a second and writes them
 * to the label.
 */
#include "developer/diagnostics/WatchPanel.h"

#include "developer/diagnostics/WatchCalls.h"
#include "developer/diagnostics/WatchDocs.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextInput.h"
#include "net/WireTypes.h"
#include "player/PlayerBehavior.h"

REFLECT_COMPONENT(WatchPanel, engine::Component, FIELDS(_watch, _input, _label), CALLS())

namespace {
// These objects aren't used by name; constructing them puts the entries into the shared list.
const WatchCalls PlayerCalls{WatchCalls::Of<&CharacterBehavior::GetCurrentPosition>("GetCurrentPosition"),
                             WatchCalls::Of<&CharacterBehavior::CurrentYaw>("CurrentYaw"),
                             WatchCalls::Of<&CharacterBehavior::GetGauge>("GetGauge"),
                             WatchCalls::Of<&CharacterBehavior::GetBiome>("GetBiome"),
                             WatchCalls::Of<&CharacterBehavior::CurrentAnimClipName>("CurrentAnimClipName"),
                             WatchCalls::Of<&PlayerBehavior::IsCombatMode>("IsCombatMode")};

// The name in expressions is the member's own, and as a literal it lives long enough for the view
// in Entry.
#define WATCHED(Owner, Name) WatchCalls::Of<&Owner::Name>(#Name)
const WatchCalls PlayerFields{
    WATCHED(CharacterBehavior, EntityId),
    WATCHED(CharacterBehavior, EntityTypeId),
    WATCHED(CharacterBehavior, Level),
    WATCHED(CharacterBehavior, Floor),
    WATCHED(CharacterBehavior, IsMoving),
    WATCHED(CharacterBehavior, CurrentVelocity),
    WATCHED(CharacterBehavior, WaterDepth),
    WATCHED(CharacterBehavior, IsBushWhacking),
    WATCHED(CharacterBehavior, IsRoadRunning),
    WATCHED(CharacterBehavior, CurrentTile),
    WATCHED(PlayerBehavior, PlayerName),
    WATCHED(PlayerBehavior, Freq),
    WATCHED(PlayerBehavior, Clan),
    WATCHED(PlayerBehavior, Title),
    WATCHED(PlayerBehavior, Display),
    WATCHED(PlayerBehavior, IsReceivingCPR),
    WATCHED(PlayerBehavior, TargetEntityId),
    WATCHED(PlayerBehavior, DirAngle),
    WATCHED(PlayerBehavior, MoveDir),
};
// Lets a path go on into a point or vector that it has reached.
const WatchCalls PlaceFields{
    WATCHED(Point2, x),       WATCHED(Point2, y),       WATCHED(engine::Vec3, x),
    WATCHED(engine::Vec3, y), WATCHED(engine::Vec3, z),
};
#undef WATCHED
}

void WatchPanel::OnFirstFrame() {
    _input->Submitted.Add(*this, &WatchPanel::Submit);
}

void WatchPanel::Submit() {
    const std::string key = _input->Value();
    auto& rows = _watch->WatchingParts();
    // Entering an expression a second time removes it. Empty input only takes away the empty row,
    // which Calc puts back.
    if (std::erase_if(rows, [&](const WatchDocs::ResultSet& row) { return row.key == key; }) == 0)
        rows.push_back({.key = key});
    _watch->Calc();
    _input->SetValue("");
    // Makes the next frame refresh the text at once instead of waiting out the interval.
    _nextUpdateTime = 0;
}

void WatchPanel::OnFrame() {
    constexpr double Interval = 0.2;
    if (engine::RealTime() < _nextUpdateTime)
        return;
    _nextUpdateTime = engine::RealTime() + Interval;
    // Must come before Calc, so that the rows are read from the present player; a change of player
    // clears them.
    _watch->SetSuspect(PlayerBehavior::LocalPlayer.Get());
    _watch->Calc();
    std::string text;
    // The texts are made right after Calc, while the pointers in the values are fresh. A row that
    // stopped at "Levl" reads "Levl: ? Levl".
    for (const WatchDocs::ResultSet& row : _watch->WatchingParts())
        if (!row.key.empty())
            text +=
                engine::Concat(row.key, ": ", row.isValid ? row.value.Text() : engine::Concat("? ", row.failkey), '\n');
    if (_label->Text() != text)
        _label->SetText(text);
}
