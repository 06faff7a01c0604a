#pragma once

namespace engine::ui {

// What the frame does for the interface. Its order:
//
//   touches; the components' OnFrame, with tweens; OnLateFrame; then Update: anchors, Changed signals, labels, all
//   other widgets, draw calls; routines that wait for the end of the frame; cameras
//
// Each step does nothing for what did not change.
class Interface {
public:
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
