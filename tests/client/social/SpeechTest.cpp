/*
 * Checks speech input with a recognizer that hears nothing by itself. The fixture installs it,
 * connects the controller and collects the results as text. Tests start the controller, play the
 * recognizer's part by calling the listener, and run a frame, because results are delivered only
 * then. What the controller asked of the recognizer is written down as words and compared in
 * order.
 */
#include "engine/app/SpeechRecognizer.h"
#include "social/speech/BadWords.h"
#include "social/speech/STTController.h"
#include "social/speech/SpeechToText.h"
#include "tests/support/TestApp.h"

namespace {

// Understands whatever the test says.
class TestEar : public engine::SpeechRecognizer {
public:
    // Set by StartSpeech and not owned, so a test has to start the controller before it uses this.
    static inline Listener* Told = nullptr;
    static inline std::string Asked;

    void StartSpeech(Listener& listener) override {
        Told = &listener;
        Asked += "start ";
    }
    void StopSpeech() override { Asked += "stop "; }
    void CancelSpeech() override { Asked += "cancel "; }
    void ResetRecognizer() override { Asked += "reset "; }
};

class Speech : public testing::Test {
protected:
    Speech() {
        // The record is static and may still hold words of the last test.
        TestEar::Asked.clear();
        engine::SpeechRecognizer::Use(std::make_unique<TestEar>());
        controller.InstallEvent();
        controller.OnSTTProcessed.Add([this](bool success, const std::string& text, const std::string&) {
            results += success ? text + '.' : "nothing.";
        });
    }
    ~Speech() override { engine::SpeechRecognizer::Use(nullptr); }

    // Empties the record as well, so the next check sees only what came after.
    std::string TakeAsked() { return std::exchange(TestEar::Asked, {}); }

    TestApp app;
    STTController controller;
    std::string results;
};

TEST_F(Speech, IsHeardAFrameLaterAndOnce) {
    controller.StartSTT_IfCan();
    controller.StartSTT_IfCan();
    // Two starts, but one "start": the second call does nothing. The cancel clears the recognizer
    // beforehand.
    EXPECT_EQ(TakeAsked(), "cancel start ") << "it listens already";
    TestEar::Told->OnBeginningOfSpeech();
    TestEar::Told->OnEndOfSpeech();
    TestEar::Told->OnSuccess("hello", "0.9");
    EXPECT_EQ(results, "") << "other threads wait for the frame";
    app.Frame();
    EXPECT_EQ(results, "hello.");
    EXPECT_EQ(controller.LatestRecognizedText(), "hello");
    EXPECT_FALSE(controller.STTStarted());
}

TEST_F(Speech, EndsWithoutAWord) {
    controller.StartSTT_IfCan();
    TakeAsked();
    controller.StopSTT();
    EXPECT_EQ(TakeAsked(), "stop cancel ") << "the player never began";

    controller.StartSTT_IfCan();
    // An error before the end of speech gives no result; the same error after it counts as
    // "nothing.".
    TestEar::Told->OnError(7);
    app.Frame();
    EXPECT_EQ(results, "") << "he may still speak";
    TestEar::Told->OnEndOfSpeech();
    TestEar::Told->OnError(7);
    app.Frame();
    EXPECT_EQ(results, "nothing.");

    controller.StartSTT_IfCan();
    TakeAsked();
    // This error is handled differently: the recognizer is reset and listening ends, without
    // waiting for the end of speech.
    TestEar::Told->OnError(engine::SpeechRecognizer::ClientError);
    app.Frame();
    EXPECT_EQ(TakeAsked(), "reset ");
    EXPECT_FALSE(controller.STTStarted());
}

TEST_F(Speech, LosesItsBadWords) {
    // Each bad word becomes a single star, whatever its length, and the endings and punctuation
    // around it stay.
    EXPECT_EQ(FilterBadWords("이 바보, 멍청이야! 안녕"), "이 *, *야! 안녕");
}
}
