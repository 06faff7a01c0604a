#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Rect.h"

namespace engine {

enum class ScreenOrientation {
    None,
    Portrait,
    PortraitUpsideDown,
    LandscapeLeft,
    LandscapeRight,
    AutoRotation,  // follows the device, as far as that is allowed
};

enum class DeviceOrientation {
    None,
    Portrait,
    PortraitUpsideDown,
    LandscapeLeft,
    LandscapeRight,
    FaceUp,
    FaceDown,
};

// Which ways the screen may turn by itself.
struct AllowedOrientations {
    bool Portrait = true, LandscapeLeft = true, LandscapeRight = true, PortraitUpsideDown = true;
    friend bool operator==(const AllowedOrientations&, const AllowedOrientations&) = default;
};

// Of a device that has none, Level is negative.
struct Battery {
    float Level = -1;  // full at 1
    bool IsCharging = false;
};

// What the program learns from the device that it runs on, and asks of it. This class itself is a plain stand-in:
// tests fill in the facts and look at what was asked. The device at hand comes from MakeDesktop.
class Platform {
public:
    enum class Kind { Desktop, Android, Ios };

    virtual ~Platform() = default;
    virtual engine::Battery Battery() const { return {}; }
    static Platform& Current();
    static void Use(std::unique_ptr<Platform> platform);  // null for the stand-in
    static std::unique_ptr<Platform> MakeDesktop();

    Kind Is = Kind::Desktop;
    std::string Language = "ko";  // two letters; empty when the device tells none
    std::string Model = "test";
    std::string Name = "test";
    std::string OperatingSystem = "test";
    std::string Processor = "test";
    std::string UniqueId = "test";
    int ProcessorCount = 1;
    int MemoryMegabytes = 0;
    float Dpi = 96;
    int ScreenWidth = 1280;  // of the whole screen, in pixels
    int ScreenHeight = 720;
    Rect SafeArea{0, 0, 1, 1};  // which part no notch or rounded corner covers: fractions, the longer side first

    bool IsOnMobileData = false;  // reaches the internet over the phone network, which may cost money

    DeviceOrientation HeldAs = DeviceOrientation::None;

    // Asked of the device.
    std::string OpenedAddress;
    int Vibrations = 0;
    bool StaysAwake = false;
    bool HasQuit = false;
    ScreenOrientation Orientation = ScreenOrientation::AutoRotation;
    AllowedOrientations Allowed;
    std::string CopiedText;
    virtual void OpenAddress(std::string_view url) { OpenedAddress = url; }  // in the device's browser
    virtual void CopyText(std::string_view text) { CopiedText = text; }      // to be pasted elsewhere
    virtual void Vibrate() { ++Vibrations; }
    virtual void SetDrawingSize(int /*width*/, int /*height*/) {}  // pixels; the picture is stretched over the screen
    virtual void KeepAwake(bool isAwake) { StaysAwake = isAwake; }

    // Puts a PNG file into an album of the device's picture gallery, under a name without ending; one that is there
    // already stays. False when that failed. Any thread may call it.
    virtual bool SavePicture(const std::string& album, const std::string& name, std::string_view png);
    std::vector<std::string> SavedPictures;
    bool IsGalleryFull = false;
    virtual void Quit() { HasQuit = true; }  // ends the program after this frame
    virtual void SetOrientation(ScreenOrientation orientation) { Orientation = orientation; }
    virtual void Allow(const AllowedOrientations& allowed) { Allowed = allowed; }
};
}
