#include "platform/Application.h"

#include <fcntl.h>
#include <fmt/core.h>
#include <pwd.h>
#include <sys/file.h>
#include <sys/utsname.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <cerrno>
#include <chrono>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <iostream>
#include <optional>
#include <string_view>
#include <system_error>
#include <thread>
#include <utility>

#include "platform/Device.h"
#include "platform/Dialog.h"
#include "platform/Errors.h"
#include "platform/Files.h"
#include "platform/Frame.h"
#include "platform/Journal.h"
#include "platform/MainLoop.h"
#include "platform/ScriptPlayer.h"
#include "platform/Sound.h"
#include "platform/Touch.h"
#include "platform/Window.h"

namespace Application {

namespace {

std::array<Listeners<>, 4> listeners;
Listeners<Key> keyListeners;
Callback<bool(const Key&)> keyHandler;
bool suspended = false;
std::atomic<bool> quitting = false;  // atomic, because a signal handler sets it too

constexpr auto kUsage =
    "usage: {} [--size WIDTHxHEIGHT] [--documents DIR] [--play [--window] [--device NAME]]\n"
    "  --size       window size in pixels\n"
    "  --documents  folder for saved data\n"
    "  --play       runs the commands on standard input; off screen unless --window is given\n"
    "  --device     simulates a device: \"android\", \"iphone os\" or \"winphone\"\n"
    "  --help       prints this text\n";

// Returns the first argument that isn't a valid option, or nullopt. An invalid value is returned together
// with its option, such as "--size big".
std::optional<std::string> parseArguments(int argc, char** argv, Params& params) {
    bool showWindow = false;
    for (int i = 1; i < argc; ++i) {
        const std::string_view option = argv[i];
        const char* value = i + 1 < argc ? argv[i + 1] : "";
        if (option == "--size") {
            if (std::sscanf(value, "%lfx%lf", &params.window.width, &params.window.height) != 2 ||
                params.window.width < 1 || params.window.height < 1)
                return fmt::format("{} {}", option, value);
            ++i;
        } else if (option == "--documents" && *value) {
            params.documents = argv[++i];
        } else if (option == "--play") {
            params.scripted = true;
        } else if (option == "--device" && *value) {
            deviceInfo.system = argv[++i];
        } else if (option == "--window") {
            showWindow = true;
        } else {
            return argv[i];
        }
    }
    params.offScreen = params.offScreen || (params.scripted && !showWindow);
    return std::nullopt;
}

void describeDevice() {
    utsname device{};
    if (::uname(&device) != 0) return;
    deviceInfo.processor = device.machine;
    if (!deviceInfo.system.empty()) return;  // set by --device
    deviceInfo.system = device.sysname;
    deviceInfo.systemVersion = device.release;
}

// A title may contain "/", but a folder name can't.
std::string folderName(std::string title) {
    std::ranges::replace(title, '/', '-');
    return title.empty() ? "game" : title;
}

// Returns the path of the folder PROGRAM-resources next to the executable. If the program was started through
// a symbolic link, this is the folder next to the link's target.
std::filesystem::path installedResources() {
    std::error_code ignored;
    auto program = std::filesystem::read_symlink("/proc/self/exe", ignored);
    return program += "-resources";
}

// Connects closed standard streams to /dev/null. Some launchers close stderr. The next file that we open
// would then get the descriptor of stderr, and our warnings would be written into that file.
void openStandardStreams() {
    for (const int descriptor : {STDIN_FILENO, STDOUT_FILENO, STDERR_FILENO})
        if (::fcntl(descriptor, F_GETFD) < 0)
            ::open("/dev/null", O_RDWR);  // gets the lowest free descriptor, so it replaces the closed stream
}

// Returns the folder that an environment variable contains. Ignores relative paths, because they depend on
// the current directory.
std::filesystem::path folderFromEnvironment(const char* variable, const std::filesystem::path& fallback) {
    const char* const value = std::getenv(variable);
    return value && *value == '/' ? value : fallback;
}

// Returns the player's folder for this game, and creates it if necessary. Other users can't access a new
// folder. An existing folder keeps its permissions, because the player may have shared it.
std::filesystem::path makeUserFolder(const char* variable, const char* defaultPath, const std::string& name) {
    const passwd* const user = ::getpwuid(::getuid());
    const auto home = folderFromEnvironment("HOME", user ? user->pw_dir : "/");
    auto folder = folderFromEnvironment(variable, home / defaultPath) / name;
    std::error_code ignored;
    if (std::filesystem::create_directories(folder, ignored))
        std::filesystem::permissions(folder, std::filesystem::perms::owner_all, ignored);
    return folder;
}

void setFolders(const Params& params) {
    const std::string name = folderName(params.title);
    const auto documents =
        params.documents.empty() ? makeUserFolder("XDG_DATA_HOME", ".local/share", name) : params.documents;
    std::error_code error;
    std::filesystem::create_directories(documents, error);
    if (!error && ::access(documents.c_str(), W_OK) != 0) error.assign(errno, std::generic_category());
    if (error) Errors::warn("Can't save data in " + documents.string() + ": " + error.message());
    const auto installed = installedResources();
    Files::setFolder(Files::Folder::kResources,
                     std::filesystem::exists(installed, error) ? installed : params.resources);
    Files::setFolder(Files::Folder::kDocuments, documents);
    Files::setFolder(Files::Folder::kTemporary, makeUserFolder("XDG_CACHE_HOME", ".cache", name));
}

// Locks the documents folder, so that two processes can't overwrite each other's saved data. Returns false if
// another process has locked it. The lock ends with the process, even after a crash.
bool lockDocuments() {
    const int descriptor =
        ::open(Files::pathFor("", Files::Folder::kDocuments).c_str(), O_RDONLY | O_CLOEXEC);
    return descriptor < 0 || ::flock(descriptor, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

bool openWindow(const Params& params, std::string& whyNot) {
    const bool isPortrait = params.content.height > params.content.width;
    const bool hasSize = params.window != Size{};
    const Size size = hasSize ? params.window : isPortrait ? Size{640, 1136} : Size{1136, 640};
    return Window::open({.title = params.title,
                         .width = static_cast<int>(size.width),
                         .height = static_cast<int>(size.height),
                         .fitToDisplay = !hasSize && !params.offScreen,
                         .offScreen = params.offScreen},
                        &whyNot);
}

// Shows the error in a message box, because a player who starts the game by its icon sees no console. If the
// game runs off screen, only logs the error.
int reportStartError(const Params& params, const std::string& message) {
    if (params.offScreen)
        Errors::warn(message);
    else
        MainLoop::showError(params.title, message);
    return 1;
}

int startAndRun(const Params& params, const std::function<void()>& boot) {
    if (!params.offScreen && !params.icon.empty()) Window::setIcon(params.icon);
    std::optional<ScriptPlayer> script;
    if (params.scripted) {
        Journal::startRecording();
        script.emplace(std::cout);
    } else {
        Sound::start();
    }
    if (!Errors::protect("starting the game", boot))
        return reportStartError(
            params,
            params.title +
                " can't start because some of its files are missing or damaged. Please install it again.");
    emit(Event::kStart);
    const int code = script ? script->run(std::cin) : MainLoop::run();
    Touches::cancelAll();
    emit(Event::kExit);
    return code;
}

}  // namespace

int run(int argc, char** argv, Params params, const std::function<void()>& boot) {
    openStandardStreams();
    const char* program = argc > 0 ? argv[0] : "game";
    const auto invalidOption = parseArguments(argc, argv, params);
    if (invalidOption == "--help") {
        fmt::print(kUsage, program);
        return 0;
    }
    if (invalidOption) {
        fmt::print(stderr, "Invalid option: {}\n", *invalidOption);
        fmt::print(stderr, kUsage, program);
        return 2;
    }
    // The process that reads our output may exit first, and SIGPIPE would end the game. An empty handler
    // instead of SIG_IGN, because child processes inherit SIG_IGN.
    if (!params.scripted) std::signal(SIGPIPE, [](int) {});
    describeDevice();
    setFolders(params);
    if (!lockDocuments()) {
        // Wait: if the other process has just started, its window would soon cover this message.
        if (!params.offScreen) std::this_thread::sleep_for(std::chrono::seconds(2));
        return reportStartError(params, params.title + " is already running.");
    }
    if (!params.resources.empty() && !Files::exists("", Files::Folder::kResources))
        return reportStartError(params, params.title + " can't start because this folder is missing: " +
                                            installedResources().string() +
                                            ". Please install the game again.");
    Screen::configure(params.content, params.suffixes);
    Frame::setRate(params.framesPerSecond);
    std::string whyNot;
    if (!openWindow(params, whyNot))
        return reportStartError(params, params.title + " can't open its window. " + whyNot);
    const int code = startAndRun(params, boot);
    Sound::stop();
    Window::close();
    return code;
}

Subscription on(Event event, Callback<void()> listener) {
    return listeners[static_cast<size_t>(event)].add(std::move(listener));
}

void emit(Event event) { listeners[static_cast<size_t>(event)].emit(); }

Subscription onKey(Callback<void(const Key&)> listener) { return keyListeners.add(std::move(listener)); }

void setKeyHandler(Callback<bool(const Key&)> handler) { keyHandler = std::move(handler); }

bool handle(const Key& key) {
    const bool isBack = key.name == "back" && !key.isPressed;
    if (isBack && Dialog::current()) {
        Dialog::answer(0);
        return true;
    }
    if (isBack && Dialog::isBusy()) return true;
    keyListeners.emit(key);
    bool handled = false;
    // If the handler throws, the key counts as handled, so that the error doesn't quit the game.
    if (keyHandler && !Errors::protect([&] { handled = keyHandler(key); })) return true;
    if (!handled && isBack) quit();
    return handled;
}

void suspend() {
    if (std::exchange(suspended, true)) return;
    Touches::cancelAll();
    emit(Event::kSuspend);
}

void resume() {
    if (std::exchange(suspended, false)) emit(Event::kResume);
}

bool isSuspended() { return suspended; }
void quit() { quitting = true; }
bool isQuitting() { return quitting; }

}  // namespace Application
