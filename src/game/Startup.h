#pragma once

// Starts all services and shows the title screen.
void startGame();

// Starts the library and the game's managers, but shows no screen. Tests also call this function.
void startServices();
void stopServices();
