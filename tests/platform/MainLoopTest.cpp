#include <GLES2/gl2.h>
#include <SDL2/SDL.h>
#include <fcntl.h>
#include <fmt/core.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <functional>
#include <string>
#include <vector>

#include "platform/Application.h"
#include "platform/Files.h"
#include "platform/Frame.h"
#include "platform/Journal.h"
#include "platform/MainLoop.h"
#include "platform/Screen.h"
#include "platform/Shape.h"
#include "platform/Stage.h"
#include "platform/TextInput.h"
#include "platform/TouchArea.h"
#include "platform/Window.h"
#include "support/Folders.h"
#include "support/TemporaryFolder.h"

namespace {

void pushPointer(SDL_EventType type, int x) {
    SDL_Event event{};
    event.type = type;
    event.button.button = SDL_BUTTON_LEFT;
    event.button.x = x;
    event.button.y = 100;
    SDL_PushEvent(&event);
}

void pushKey(SDL_EventType type, SDL_Keycode key) {
    SDL_Event event{};
    event.type = type;
    event.key.keysym.sym = key;
    SDL_PushEvent(&event);
}

// Runs one frame with simulated input, and prints the touches and keys that the game gets.
[[noreturn]] void runOneFrame() {
    Files::setFolder(Files::Folder::kResources, kBuiltResources);
    Window::open({.width = 480, .height = 320, .offScreen = true});
    auto& area = Stage::scenes().add<TouchArea>(Rect{0, 0, 480, 320});
    area.onTouch = [](const Touch& touch) {
        fmt::print(stderr, "{:.0f} ", touch.position.x);
        return true;
    };
    const auto keys = Application::onKey([](const Application::Key& key) {
        fmt::print(stderr, "{}{} ", key.isPressed ? "+" : "-", key.name);
    });
    const TextInput input({});

    pushPointer(SDL_MOUSEBUTTONDOWN, 100);
    pushPointer(SDL_MOUSEBUTTONUP, 120);
    pushPointer(SDL_MOUSEBUTTONDOWN, -20);  // outside of the window
    pushPointer(SDL_MOUSEBUTTONUP, 20);
    pushPointer(SDL_MOUSEBUTTONDOWN, 460);
    pushPointer(SDL_MOUSEBUTTONUP, 500);
    pushKey(SDL_KEYDOWN, SDLK_b);
    pushKey(SDL_KEYUP, SDLK_b);
    pushKey(SDL_KEYDOWN, SDLK_ESCAPE);
    const auto frames = Frame::onEach([] { std::_Exit(0); });
    MainLoop::run();
    std::_Exit(1);
}

// Starts the program with closed standard streams, as some launchers do. Exits with 0 if it opens them again.
[[noreturn]] void startWithClosedStreams() {
    for (const int descriptor : {0, 1, 2}) ::close(descriptor);
    std::string arguments[] = {"game", "--no-such-option"};
    char* argv[] = {arguments[0].data(), arguments[1].data()};
    Application::run(2, argv, {}, {});
    for (const int descriptor : {0, 1, 2})
        if (::fcntl(descriptor, F_GETFD) < 0) std::_Exit(1);
    std::_Exit(0);
}

// Runs a game for one frame, with its folders in `home`. Returns the exit code.
int runGame(const TemporaryFolder& home, const std::function<void()>& boot) {
    ::setenv("XDG_DATA_HOME", (home.path() / "data").c_str(), 1);
    ::setenv("XDG_CACHE_HOME", (home.path() / "cache").c_str(), 1);
    char name[] = "game";
    char* arguments[] = {name};
    Subscription frames;
    return Application::run(1, arguments, {.title = "Game", .offScreen = true}, [&] {
        boot();
        frames = Frame::onEach(Application::quit);
    });
}

[[noreturn]] void runWithUnreadOutput() {
    int ends[2];
    if (::pipe(ends) != 0) std::_Exit(1);
    ::dup2(ends[1], STDERR_FILENO);
    std::signal(SIGPIPE, SIG_DFL);
    ::alarm(60);
    const int code = runGame(TemporaryFolder(Files::Folder::kTemporary), [&] {
        for (int i = 0; i < 10'000; ++i) Journal::print("more than the pipe can hold");
        ::close(ends[0]);
        if (::write(STDERR_FILENO, "nobody", 6) >= 0) std::_Exit(2);
    });
    std::_Exit(code);
}

int runWithHangingSoundService() {
    const TemporaryFolder home(Files::Folder::kTemporary);
    sockaddr_un address{.sun_family = AF_UNIX, .sun_path = {}};
    (home.path() / "sound").string().copy(address.sun_path, sizeof address.sun_path - 1);
    const int service = ::socket(AF_UNIX, SOCK_STREAM, 0);  // accepts connections, but never responds
    if (::bind(service, reinterpret_cast<sockaddr*>(&address), sizeof address) != 0) std::_Exit(1);
    ::listen(service, 10);
    ::setenv("PULSE_SERVER", (std::string("unix:") + address.sun_path).c_str(), 1);
    ::alarm(60);
    return runGame(home, [] {});
}

// Exits with 0 if the game restricts access to a folder that it creates, but not to an existing one.
[[noreturn]] void runWithSharedFolder() {
    using std::filesystem::perms;
    const auto sharing = perms::owner_all | perms::group_all | perms::set_gid;
    bool isCorrect = false;
    {
        const TemporaryFolder home(Files::Folder::kTemporary);
        const auto path = [&](const char* name) { return home.path() / name; };
        std::filesystem::create_directories(path("data"));
        std::filesystem::create_directory(path("shared"));
        std::filesystem::permissions(path("shared"), sharing);
        std::filesystem::create_directory_symlink(path("shared"), path("data/Game"));
        const int code = runGame(home, [] {});
        isCorrect = code == 0 && std::filesystem::status(path("shared")).permissions() == sharing &&
                    std::filesystem::status(path("cache/Game")).permissions() == perms::owner_all;
    }
    std::_Exit(isCorrect ? 0 : 1);
}

// Sends the signal of a closed terminal. Exits with 0 if the main loop quits, or continues if it is ignored.
[[noreturn]] void raiseHangUp(bool isIgnored) {
    std::signal(SIGHUP, isIgnored ? SIG_IGN : SIG_DFL);
    int frame = 0;
    const auto frames = Frame::onEach([&] {
        if (++frame == 1) std::raise(SIGHUP);
        if (frame == 2) std::_Exit(isIgnored ? 0 : 1);
    });
    Window::open({.width = 480, .height = 320, .offScreen = true});
    MainLoop::run();
    std::_Exit(isIgnored ? 1 : 0);
}

// Simulates that another window has covered ours. Exits with 0 if the content is painted again.
[[noreturn]] void exposeWindow() {
    Window::open({.width = 480, .height = 320, .offScreen = true});
    Stage::scenes().add<Rectangle>({.size = {480, 320}, .position = {240, 160}});
    int frame = 0;
    const auto frames = Frame::onEach([&] {
        const bool isPainted = frame > 0 && Window::pixels().rgba[0] == 255;
        if (++frame == 3) {
            if (!isPainted) std::_Exit(1);
            glClear(GL_COLOR_BUFFER_BIT);
            SDL_Event event{};
            event.type = SDL_WINDOWEVENT;
            event.window.event = SDL_WINDOWEVENT_EXPOSED;
            SDL_PushEvent(&event);
        }
        if (frame == 5) std::_Exit(isPainted ? 0 : 2);
    });
    MainLoop::run();
    std::_Exit(3);
}

}  // namespace

// These tests run in child processes, because the main loop can't run again after `Application::quit`.
TEST(MainLoop, ClampsTouchesToTheWindowAndHidesTypedKeysFromTheGame) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    EXPECT_EXIT(runOneFrame(), testing::ExitedWithCode(0), "^100 120 460 480 \\+back $");
}

TEST(MainLoop, ReopensClosedStandardStreams) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    EXPECT_EXIT(startWithClosedStreams(), testing::ExitedWithCode(0), "");
}

TEST(MainLoop, PrintsHelpAndNamesAnInvalidOption) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const auto start = [](std::vector<std::string> arguments) {
        std::vector<char*> argv;
        for (std::string& argument : arguments) argv.push_back(argument.data());
        std::_Exit(Application::run(static_cast<int>(argv.size()), argv.data(), {}, {}));
    };
    EXPECT_EXIT(start({"game", "--help"}), testing::ExitedWithCode(0), "^$");
    EXPECT_EXIT(start({"game", "--size", "big"}), testing::ExitedWithCode(2),
                "^Invalid option: --size big\n");
}

TEST(MainLoop, RepaintsAnExposedWindow) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    EXPECT_EXIT(exposeWindow(), testing::ExitedWithCode(0), "");
}

TEST(MainLoop, ContinuesIfItsOutputIsNotRead) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    EXPECT_EXIT(runWithUnreadOutput(), testing::ExitedWithCode(0), "");
}

TEST(MainLoop, ContinuesWithoutSoundIfTheSoundServiceHangs) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    EXPECT_EXIT(std::exit(runWithHangingSoundService()), testing::ExitedWithCode(0), "");
}

TEST(MainLoop, QuitsOnHangUpUnlessTheSignalIsIgnored) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    for (const bool isIgnored : {false, true})
        EXPECT_EXIT(raiseHangUp(isIgnored), testing::ExitedWithCode(0), "") << isIgnored;
}

TEST(MainLoop, RestrictsAccessOnlyToNewFolders) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    EXPECT_EXIT(runWithSharedFolder(), testing::ExitedWithCode(0), "");
}
