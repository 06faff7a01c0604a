#pragma once

namespace engine {
struct Type;
}

// Gives a message, or any other value that travels, something in every part of it. Chance decides what.
void FillWithSamples(const engine::Type& type, void* value);
