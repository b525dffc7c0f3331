#pragma once

// Starts every service in its order, then the title.
void startGame();
