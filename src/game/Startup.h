#pragma once

// Starts all services and shows the title screen.
void startGame();

// Starts the services that work without a screen: the library and the game's managers.
void startServices();
void stopServices();
