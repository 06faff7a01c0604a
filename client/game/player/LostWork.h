#pragma once

namespace R7Network {
struct Packet;
}

namespace LostWork {
// Tells the player when the line was cut before the work was done that this answers:
//
//   Connections::Frontend().Send(Messages::DestructArtifact{id, tile}).Rest(LostWork::Tell);
void Tell(const R7Network::Packet& answer);
void TellInterruption();  // of what no answer is awaited for
}
