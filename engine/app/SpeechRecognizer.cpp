#include "engine/app/SpeechRecognizer.h"

#include <utility>

namespace engine {

namespace {
std::unique_ptr<SpeechRecognizer> current;
}

SpeechRecognizer* SpeechRecognizer::Current() {
    return current.get();
}

void SpeechRecognizer::Use(std::unique_ptr<SpeechRecognizer> recognizer) {
    current = std::move(recognizer);
}
}
