/*
 * Keeps the one speech recognizer of the whole process; handing over another destroys the former
 * one.
 */
#include "engine/app/SpeechRecognizer.h"

#include <utility>

namespace engine {

namespace {
std::unique_ptr<SpeechRecognizer> currentRecognizer;
}

SpeechRecognizer* SpeechRecognizer::Current() {
    return currentRecognizer.get();
}

void SpeechRecognizer::Use(std::unique_ptr<SpeechRecognizer> recognizer) {
    currentRecognizer = std::move(recognizer);
}
}
