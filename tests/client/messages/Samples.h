#pragma once

#include <string>
#include <vector>

namespace engine {
struct Type;
}

// What the values of a message are taken from when it is to cause trouble.
struct Temptations {
    std::vector<std::string> Texts;
    std::vector<double> Numbers;
};

// Gives a message, or any other value that travels, something in every part of it. Chance decides what.
void FillWithSamples(const engine::Type& type, void* value, const Temptations* temptations = nullptr);

// Changes a single part of it, however deep.
void Spoil(const engine::Type& type, void* value, const Temptations& temptations);
