#pragma once

// Pictures of the screen for developers, saved into the gallery: with and without the interface; only the first while
// control is held; with shift the interface alone, transparent where nothing of it is.
void TakeDeveloperShots();
