#pragma once

// Makes the game systems that must exist from the start, in their fixed order, and before that, if asked, lets all old
// ones go.
void InstantiateGameSystem(bool deleteOld);
