#pragma once

// Call it while a window is open: the graphics driver then stays loaded until the process ends. It never frees some of
// its memory, and what an unloaded library left behind counts as a leak of ours.
void KeepDriversLoaded();
