#include "platform/ScriptPlayer.h"

#include <fmt/format.h>
#include <sys/resource.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <iomanip>
#include <ostream>
#include <sstream>
#include <stdexcept>

#include "platform/Application.h"
#include "platform/Clock.h"
#include "platform/Errors.h"
#include "platform/Frame.h"
#include "platform/Journal.h"
#include "platform/Screen.h"
#include "platform/Stage.h"
#include "platform/TextInput.h"
#include "platform/Texture.h"
#include "platform/Touch.h"
#include "platform/Wheel.h"
#include "platform/Window.h"

namespace {

std::string remainingText(std::istream& arguments) {
    std::string text;
    std::getline(arguments >> std::ws, text);
    if (text.size() > 1 && text.front() == '"' && text.back() == '"') text = text.substr(1, text.size() - 2);
    return text;
}

template <class T>
T readArgument(std::istream& arguments, const char* what) {
    T value{};
    if (!(arguments >> value)) throw std::runtime_error(fmt::format("needs {}", what));
    return value;
}

bool isVisible(const Node& node) { return node.visible && node.alpha > 0; }

bool isOnScreen(const Node& node) {
    return Screen::geometry().visible.contains(node.contentBounds().center());
}

// Collects visible nodes, the topmost first. With `exactMatch`, collects nodes whose name or caption is
// `text`, else nodes whose caption contains `text`.
void collect(const Node& node, const std::string& text, bool exactMatch, std::vector<const Node*>& found) {
    if (!isVisible(node)) return;
    if (const auto* group = dynamic_cast<const Group*>(&node))
        for (auto child = group->children().rbegin(); child != group->children().rend(); ++child)
            collect(**child, text, exactMatch, found);
    const bool matches = exactMatch ? node.name == text || node.caption() == text
                                    : node.caption().find(text) != std::string_view::npos;
    if (matches) found.push_back(&node);
}

// Returns the visible node with this name or caption, or null. If there is none, `text` can also be a part of
// the caption. If there are several, prefers the topmost node whose centre is on the screen.
const Node* find(const std::string& text) {
    std::vector<const Node*> found;
    if (!text.empty()) collect(Stage::root(), text, true, found);
    if (!text.empty() && found.empty()) collect(Stage::root(), text, false, found);
    const auto best = std::ranges::find_if(found, [](auto* node) { return isOnScreen(*node); });
    return best != found.end() ? *best : found.empty() ? nullptr : found.front();
}

// Returns the node and all groups that contain it, starting with the root.
std::vector<const Node*> pathTo(const Node& node) {
    std::vector<const Node*> path;
    for (const Node* ancestor = &node; ancestor; ancestor = ancestor->parent())
        path.insert(path.begin(), ancestor);
    return path;
}

// Returns whether `other` is drawn above `node`. Returns false if one of them contains the other.
bool isAbove(const Node& other, const Node& node) {
    const auto otherPath = pathTo(other);
    const auto nodePath = pathTo(node);
    const auto [otherBranch, nodeBranch] = std::ranges::mismatch(otherPath, nodePath);
    if (otherBranch == otherPath.end() || nodeBranch == nodePath.end() || !(*otherBranch)->parent())
        return false;
    for (const auto& child : (*otherBranch)->parent()->children()) {
        if (child.get() == *nodeBranch) return true;
        if (child.get() == *otherBranch) return false;
    }
    return false;
}

}  // namespace

struct ScriptPlayer::Command {
    const char* name;
    const char* usage;
    void (*run)(ScriptPlayer&, std::istream& arguments);
};

const ScriptPlayer::Command ScriptPlayer::kCommands[] = {
    {"tap", "X Y | NAME OR TEXT        touches this position or node for two frames",
     [](ScriptPlayer& play, std::istream& arguments) {
         const Node* target = nullptr;
         const Point position = play.positionOf(arguments, &target);
         Touches::press(0, position);
         const Node* handler = Touches::lastHandler();
         if (target && handler && isAbove(*handler, *target)) {
             Touches::cancelAll();
             throw std::runtime_error(fmt::format("it is covered by a {}", handler->kind()));
         }
         play.wait(2 * Frame::duration());
         Touches::release(0, position);
         play.wait(2 * Frame::duration());
     }},
    {"press", "FINGER X Y                puts down a finger (0, 1, ...) until `release`",
     [](ScriptPlayer& play, std::istream& arguments) {
         const int finger = readArgument<int>(arguments, "a finger");
         Touches::press(finger, play.positionOf(arguments));
         play.wait(Frame::duration());
     }},
    {"move", "FINGER X Y [MS]           moves the finger, by default within one frame",
     [](ScriptPlayer& play, std::istream& arguments) {
         const int finger = readArgument<int>(arguments, "a finger");
         const Point to{readArgument<double>(arguments, "x"), readArgument<double>(arguments, "y")};
         double time = 0;
         arguments >> time;
         const Point from = Touches::positionOf(finger);
         const int steps = std::max(1, static_cast<int>(time / Frame::duration()));
         for (int step = 1; step <= steps; ++step) {
             Touches::move(finger, from + (to - from) * (double(step) / steps));
             play.wait(Frame::duration());
         }
     }},
    {"release", "FINGER                    lifts the finger",
     [](ScriptPlayer& play, std::istream& arguments) {
         const int finger = readArgument<int>(arguments, "a finger");
         Touches::release(finger, Touches::positionOf(finger));
         play.wait(Frame::duration());
     }},
    {"wheel", "X Y NOTCHES               turns the mouse wheel forward, or back if NOTCHES is negative",
     [](ScriptPlayer& play, std::istream& arguments) {
         const double x = readArgument<double>(arguments, "x");
         const Point position{x, readArgument<double>(arguments, "y")};
         const int notches = readArgument<int>(arguments, "notches");
         for (int notch = 0; notch < std::abs(notches); ++notch) {
             Wheel::turn(position, notches > 0);
             play.wait(Frame::duration());
         }
     }},
    {"wait", "MS                        lets this time pass",
     [](ScriptPlayer& play, std::istream& arguments) {
         play.wait(readArgument<double>(arguments, "milliseconds"));
     }},
    {"key", "back | NAME               presses and releases the back key or a keyboard key: a, Left",
     [](ScriptPlayer& play, std::istream& arguments) {
         const std::string name = remainingText(arguments);
         if (name.empty()) throw std::runtime_error("needs the name of a key");
         Application::handle({name, true});
         play.wait(Frame::duration());
         Application::handle({name, false});
         play.wait(Frame::duration());
     }},
    {"type", "TEXT                      types into the open text input",
     [](ScriptPlayer& play, std::istream& arguments) {
         if (!TextInput::isOpen()) throw std::runtime_error("no text input is open");
         TextInput::type(remainingText(arguments));
         play.wait(Frame::duration());
     }},
    {"suspend", "                          sends the game to the background",
     [](ScriptPlayer&, std::istream&) { Application::suspend(); }},
    {"resume", "                          returns to the game",
     [](ScriptPlayer& play, std::istream&) {
         Application::resume();
         play.wait(Frame::duration());
     }},
    {"clock", "SECONDS                   sets the wall clock forward, or back if SECONDS is negative",
     [](ScriptPlayer& play, std::istream& arguments) {
         play.wallClockAhead_ += readArgument<double>(arguments, "seconds");
     }},
    {"size", "WIDTH HEIGHT              resizes the window",
     [](ScriptPlayer&, std::istream& arguments) {
         const int width = readArgument<int>(arguments, "a width");
         Window::resize(width, readArgument<int>(arguments, "a height"));
     }},
    {"shot", "FILE.png                  saves a screenshot",
     [](ScriptPlayer&, std::istream& arguments) {
         const std::string file = readArgument<std::string>(arguments, "a file");
         const auto folder = std::filesystem::path(file).parent_path();
         if (!folder.empty()) std::filesystem::create_directories(folder);
         Window::paint(Stage::root());
         if (!Window::save(file)) throw std::runtime_error("the screenshot can't be saved");
     }},
    {"tree", "[all] [TEXT]              prints the visible nodes, or with `all` also the hidden ones",
     [](ScriptPlayer& play, std::istream& arguments) {
         std::string filter = remainingText(arguments);
         const bool all = filter == "all" || filter.starts_with("all ");
         if (all) filter.erase(0, 4);
         play.printTree(Stage::root(), 0, filter, all);
     }},
    {"expect", "NAME OR TEXT              fails unless a visible node has this name or text",
     [](ScriptPlayer&, std::istream& arguments) {
         const std::string text = remainingText(arguments);
         if (!find(text)) throw std::runtime_error(fmt::format("\"{}\" is not on the screen", text));
     }},
    {"log", "                          prints sounds, scenes, URLs and warnings since the last `log`",
     [](ScriptPlayer& play, std::istream&) {
         for (const std::string& note : Journal::takeNotes()) play.output_ << note << '\n';
         play.output_.flush();
     }},
    {"cost", "                          paints a frame; prints its time, draw calls and memory",
     [](ScriptPlayer& play, std::istream&) {
         const auto start = std::chrono::steady_clock::now();
         Window::paint(Stage::root());
         Window::pixels();  // reading the pixels waits until the frame is drawn
         const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
         rusage usage{};
         getrusage(RUSAGE_SELF, &usage);
         play.output_ << fmt::format("{:.1f} ms, {} draw calls, {} MB of pictures, {} MB in all",
                                     time.count(), Window::drawCalls(), Texture::memoryInUse() >> 20,
                                     usage.ru_maxrss >> 10)
                      << std::endl;
     }},
    {"say", "TEXT                      prints TEXT",
     [](ScriptPlayer& play, std::istream& arguments) {
         play.output_ << remainingText(arguments) << std::endl;
     }},
    {"help", "                          prints this list",
     [](ScriptPlayer& play, std::istream&) { play.help(); }},
    {"quit", "                          quits the game",
     [](ScriptPlayer&, std::istream&) { Application::quit(); }},
};

ScriptPlayer::ScriptPlayer(std::ostream& output) : output_(output) {
    const double start = Clock::wallTime() - Clock::frameTimestamp() / 1000;
    Clock::replaceWallTime(
        [this, start] { return start + wallClockAhead_ + Clock::frameTimestamp() / 1000; });
}

ScriptPlayer::~ScriptPlayer() { Clock::replaceWallTime({}); }

int ScriptPlayer::run(std::istream& commands) {
    int code = 0;
    const Subscription listening = Errors::onUnhandled([&](auto&) { code = 1; });
    wait(Frame::duration());
    for (std::string line; !Application::isQuitting() && std::getline(commands, line);) {
        try {
            runCommand(line);
        } catch (const std::exception& error) {
            output_ << fmt::format("{}: {}", line, error.what()) << std::endl;
            code = 1;
            break;
        }
    }
    return code;
}

void ScriptPlayer::runCommand(const std::string& line) {
    std::istringstream arguments(line);
    std::string name;
    if (!(arguments >> name) || name.front() == '#') return;
    for (const Command& command : kCommands)
        if (name == command.name) return command.run(*this, arguments);
    throw std::runtime_error("unknown command; \"help\" lists all commands");
}

void ScriptPlayer::help() {
    for (const Command& command : kCommands) output_ << fmt::format("{:8}{}\n", command.name, command.usage);
    const Rect& screen = Screen::geometry().visible;
    const double scale = Screen::geometry().scale;
    output_ << fmt::format(
        "\nX and Y are content units, not pixels. This screen shows {:.0f},{:.0f} to {:.0f},{:.0f}. A "
        "pixel of a screenshot is at\nX = {:.0f} + pixel / {:.3g}, Y = {:.0f} + pixel / {:.3g}.\n",
        screen.x, screen.y, screen.right(), screen.bottom(), screen.x, scale, screen.y, scale);
    output_.flush();
}

void ScriptPlayer::wait(double ms) {
    if (Application::isSuspended()) {
        wallClockAhead_ += ms / 1000;
        return;
    }
    for (double remaining = ms; remaining > 0 && !Application::isQuitting(); remaining -= Frame::duration())
        Frame::advance(std::min(remaining, Frame::duration()));
}

Point ScriptPlayer::positionOf(std::istream& arguments, const Node** found) {
    const std::string text = remainingText(arguments);
    std::istringstream numbers(text);
    Point position;
    if (numbers >> position.x >> position.y) return position;
    const Node* node = find(text);
    if (!node) throw std::runtime_error(fmt::format("\"{}\" is not on the screen", text));
    if (!isOnScreen(*node))
        throw std::runtime_error(fmt::format("\"{}\" is outside of the visible area", text));
    if (found) *found = node;
    return node->contentBounds().center();
}

void ScriptPlayer::printTree(const Node& node, int depth, const std::string& filter, bool includeHidden) {
    if (!includeHidden && !isVisible(node)) return;
    const std::string_view caption = node.caption();
    if (filter.empty() || node.name.find(filter) != std::string::npos ||
        caption.find(filter) != std::string_view::npos || node.kind() == filter) {
        const Rect bounds = node.contentBounds();
        output_ << std::string(filter.empty() ? depth * 2 : 0, ' ') << node.kind();
        if (!node.name.empty()) output_ << ' ' << node.name;
        if (!caption.empty()) output_ << ' ' << std::quoted(std::string(caption));
        output_ << fmt::format("  {:.0f},{:.0f} {:.0f}x{:.0f}", bounds.x, bounds.y, bounds.width,
                               bounds.height);
        if (!isVisible(node)) output_ << " hidden";
        output_ << '\n';
    }
    if (const auto* group = dynamic_cast<const Group*>(&node))
        for (const auto& child : group->children()) printTree(*child, depth + 1, filter, includeHidden);
    if (depth == 0) output_.flush();
}
