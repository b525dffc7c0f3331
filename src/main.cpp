#include "game/Startup.h"
#include "platform/Application.h"

int main(int count, char** words) {
    return Application::run(count, words, {.title = "Rubblewick", .icon = "Icon.png", .resources = RESOURCES},
                            startGame);
}
