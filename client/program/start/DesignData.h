#pragma once

// Tells the loader of design data which documents there are and who takes in each.
void ListDesignData();
