#pragma once

#include <string>

#include "ui/text/TextArgument.h"

namespace engine {
class PackReader;
}

// The language of the game: which one is in use, and how texts reach it.
class LocalizeSystem {
public:
    // Reads a text as servers send it: a plain text, shown as it is, or a message id with arguments, which is
    // translated.
    static std::string UnpackGettextFromMsgPack(engine::PackReader& reader);

    // An argument may be a text of that kind itself, or a list.
    static L10N::TextArgument UnpackGettextArgumentFromMsgPack(engine::PackReader& reader);
};
