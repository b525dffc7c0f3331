#include "game/Startup.h"
#include "platform/Application.h"

int main(int count, char** arguments) {
    return Application::run(count, arguments,
                            {.title = "Rubblewick", .icon = "Icon.png", .resources = RESOURCES}, startGame);
}
