#pragma once

namespace engine {
class App;
}

namespace engine::ui {

// Runs the interface. Its order within a frame:
//
//   touches; the components' OnFrame, with tweens; OnLateFrame; then Update: anchors, Changed signals, labels, all
//   other widgets, draw calls; routines that wait for the end of the frame; cameras
//
// Each step does nothing for what did not change.
class Interface {
public:
    // Lets the app's frames run it, from the touches to the draw calls.
    explicit Interface(App& app);

    static void Update();

    // What Update had to do since the program began, for tests and for whoever looks for lost time.
    struct Work {
        int BuiltDrawCalls = 0;  // meshes made anew
        int PatchedWidgets = 0;  // geometry that changed in its place
        int FilledWidgets = 0;
    };
    static Work Done;
};
}
