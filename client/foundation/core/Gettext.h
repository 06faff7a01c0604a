#pragma once

#include <string>

// A text from design data. Where a document gives a message id with arguments, it holds the finished translation.
struct Gettext : std::string {
    using std::string::string;
    Gettext(std::string text) : std::string(std::move(text)) {}
};
