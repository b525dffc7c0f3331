#pragma once

// Starts everything, then shows the title.
void startGame();

// All that needs no screen: the library and the managers, with what the player has saved.
void startServices();
void stopServices();
