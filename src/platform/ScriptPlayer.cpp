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

std::string restOf(std::istream& words) {
    std::string rest;
    std::getline(words >> std::ws, rest);
    if (rest.size() > 1 && rest.front() == '"' && rest.back() == '"') rest = rest.substr(1, rest.size() - 2);
    return rest;
}

template <class T>
T next(std::istream& words, const char* what) {
    T value{};
    if (!(words >> value)) throw std::runtime_error(fmt::format("needs {}", what));
    return value;
}

bool isSeen(const Node& node) { return node.visible && node.alpha > 0; }

bool isOnScreen(const Node& node) {
    return Screen::geometry().visible.contains(node.contentBounds().center());
}

// Collects nodes by name or caption or, if not `whole`, by a part of the caption; the topmost first.
void collect(const Node& node, const std::string& text, bool whole, std::vector<const Node*>& found) {
    if (!isSeen(node)) return;
    if (const auto* group = dynamic_cast<const Group*>(&node))
        for (auto child = group->children().rbegin(); child != group->children().rend(); ++child)
            collect(**child, text, whole, found);
    const bool fits = whole ? node.name == text || node.caption() == text
                            : node.caption().find(text) != std::string_view::npos;
    if (fits) found.push_back(&node);
}

// Returns the topmost match whose centre is on the screen, else the topmost match.
const Node* find(const std::string& text) {
    std::vector<const Node*> found;
    if (!text.empty()) collect(Stage::root(), text, true, found);
    if (!text.empty() && found.empty()) collect(Stage::root(), text, false, found);
    const auto best = std::ranges::find_if(found, [](auto* node) { return isOnScreen(*node); });
    return best != found.end() ? *best : found.empty() ? nullptr : found.front();
}

// Returns the node and all groups that contain it, starting with the root.
std::vector<const Node*> lineOf(const Node& node) {
    std::vector<const Node*> line;
    for (const Node* one = &node; one; one = one->parent()) line.insert(line.begin(), one);
    return line;
}

// Whether `other` is drawn above `node`. False if one of them contains the other.
bool isAbove(const Node& other, const Node& node) {
    const auto theirs = lineOf(other);
    const auto ours = lineOf(node);
    const auto [their, our] = std::ranges::mismatch(theirs, ours);
    if (their == theirs.end() || our == ours.end() || !(*their)->parent()) return false;
    for (const auto& child : (*their)->parent()->children()) {
        if (child.get() == *our) return true;
        if (child.get() == *their) return false;
    }
    return false;
}

}  // namespace

struct ScriptPlayer::Command {
    const char* name;
    const char* usage;
    void (*act)(ScriptPlayer&, std::istream& words);
};

const ScriptPlayer::Command ScriptPlayer::kCommands[] = {
    {"tap", "X Y | NAME OR TEXT        press and release a finger there",
     [](ScriptPlayer& play, std::istream& words) {
         const Node* wanted = nullptr;
         const Point place = play.positionOf(words, &wanted);
         Touches::press(0, place);
         const Node* taker = Touches::lastHandler();
         if (wanted && taker && isAbove(*taker, *wanted)) {
             Touches::cancelAll();
             throw std::runtime_error(fmt::format("a {} lies above it", taker->kind()));
         }
         play.wait(2 * Frame::duration());
         Touches::release(0, place);
         play.wait(2 * Frame::duration());
     }},
    {"press", "FINGER X Y                a finger (0, 1, ...) comes down and stays",
     [](ScriptPlayer& play, std::istream& words) {
         const int finger = next<int>(words, "a finger");
         Touches::press(finger, play.positionOf(words));
         play.wait(Frame::duration());
     }},
    {"move", "FINGER X Y [MS]           moves there, by default within one frame",
     [](ScriptPlayer& play, std::istream& words) {
         const int finger = next<int>(words, "a finger");
         const Point to{next<double>(words, "x"), next<double>(words, "y")};
         double time = 0;
         words >> time;
         const Point from = Touches::positionOf(finger);
         const int steps = std::max(1, static_cast<int>(time / Frame::duration()));
         for (int step = 1; step <= steps; ++step) {
             Touches::move(finger, from + (to - from) * (double(step) / steps));
             play.wait(Frame::duration());
         }
     }},
    {"release", "FINGER                    lifts it where it is",
     [](ScriptPlayer& play, std::istream& words) {
         const int finger = next<int>(words, "a finger");
         Touches::release(finger, Touches::positionOf(finger));
         play.wait(Frame::duration());
     }},
    {"wheel", "X Y NOTCHES               turns the mouse wheel there, forward or (below 0) back",
     [](ScriptPlayer& play, std::istream& words) {
         const double x = next<double>(words, "x");
         const Point place{x, next<double>(words, "y")};
         const int notches = next<int>(words, "notches");
         for (int notch = 0; notch < std::abs(notches); ++notch) {
             Wheel::turn(place, notches > 0);
             play.wait(Frame::duration());
         }
     }},
    {"wait", "MS                        lets time pass",
     [](ScriptPlayer& play, std::istream& words) { play.wait(next<double>(words, "milliseconds")); }},
    {"key", "back | NAME               presses the device's back key, or one of a keyboard: a, Left",
     [](ScriptPlayer& play, std::istream& words) {
         const std::string name = restOf(words);
         if (name.empty()) throw std::runtime_error("needs the name of a key");
         Application::handle({name, true});
         play.wait(Frame::duration());
         Application::handle({name, false});
         play.wait(Frame::duration());
     }},
    {"type", "TEXT                      into the box that is open for it",
     [](ScriptPlayer& play, std::istream& words) {
         if (!TextInput::isOpen()) throw std::runtime_error("nothing can be typed here");
         TextInput::type(restOf(words));
         play.wait(Frame::duration());
     }},
    {"suspend", "                          the player goes to another program",
     [](ScriptPlayer&, std::istream&) { Application::suspend(); }},
    {"resume", "                          and comes back",
     [](ScriptPlayer& play, std::istream&) {
         Application::resume();
         play.wait(Frame::duration());
     }},
    {"clock", "SECONDS                   sets the wall clock forward, or back",
     [](ScriptPlayer& play, std::istream& words) { play.wallClockAhead_ += next<double>(words, "seconds"); }},
    {"size", "WIDTH HEIGHT              the window gets another size",
     [](ScriptPlayer&, std::istream& words) {
         const int width = next<int>(words, "a width");
         Window::resize(width, next<int>(words, "a height"));
     }},
    {"shot", "FILE.png                  saves what is on the screen",
     [](ScriptPlayer&, std::istream& words) {
         const std::string file = next<std::string>(words, "a file");
         const auto folder = std::filesystem::path(file).parent_path();
         if (!folder.empty()) std::filesystem::create_directories(folder);
         Window::paint(Stage::root());
         if (!Window::save(file)) throw std::runtime_error("no picture");
     }},
    {"tree", "[all] [TEXT]              prints what is on the screen; `all` with what is hidden",
     [](ScriptPlayer& play, std::istream& words) {
         std::string wanted = restOf(words);
         const bool all = wanted == "all" || wanted.starts_with("all ");
         if (all) wanted.erase(0, 4);
         play.printTree(Stage::root(), 0, wanted, all);
     }},
    {"expect", "NAME OR TEXT              fails unless it is on the screen",
     [](ScriptPlayer&, std::istream& words) {
         const std::string text = restOf(words);
         if (!find(text)) throw std::runtime_error(fmt::format("\"{}\" is not on the screen", text));
     }},
    {"log", "                          prints sounds, scenes, addresses and warnings since the last time",
     [](ScriptPlayer& play, std::istream&) {
         for (const std::string& note : Journal::takeNotes()) play.output_ << note << '\n';
         play.output_.flush();
     }},
    {"cost", "                          paints a frame and prints what it and the game take",
     [](ScriptPlayer& play, std::istream&) {
         const auto start = std::chrono::steady_clock::now();
         Window::paint(Stage::root());
         Window::pixels();  // waits until the frame is finished
         const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
         rusage usage{};
         getrusage(RUSAGE_SELF, &usage);
         play.output_ << fmt::format("{:.1f} ms, {} draw calls, {} MB of pictures, {} MB in all",
                                     time.count(), Window::drawCalls(), Texture::memoryInUse() >> 20,
                                     usage.ru_maxrss >> 10)
                      << std::endl;
     }},
    {"say", "TEXT                      prints it",
     [](ScriptPlayer& play, std::istream& words) { play.output_ << restOf(words) << std::endl; }},
    {"help", "                          prints this", [](ScriptPlayer& play, std::istream&) { play.help(); }},
    {"quit", "                          ends the program",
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
    std::istringstream words(line);
    std::string name;
    if (!(words >> name) || name.front() == '#') return;
    for (const Command& command : kCommands)
        if (name == command.name) return command.act(*this, words);
    throw std::runtime_error("unknown; \"help\" lists what there is");
}

void ScriptPlayer::help() {
    for (const Command& command : kCommands) output_ << fmt::format("{:8}{}\n", command.name, command.usage);
    const Rect& screen = Screen::geometry().visible;
    const double scale = Screen::geometry().scale;
    output_ << fmt::format(
        "\nX and Y are units, not pixels. This screen shows {:.0f},{:.0f} to {:.0f},{:.0f}; a pixel of its "
        "picture is at\nX = {:.0f} + pixel / {:.3g}, Y = {:.0f} + pixel / {:.3g}.\n",
        screen.x, screen.y, screen.right(), screen.bottom(), screen.x, scale, screen.y, scale);
    output_.flush();
}

void ScriptPlayer::wait(double ms) {
    if (Application::isSuspended()) {
        wallClockAhead_ += ms / 1000;
        return;
    }
    for (double rest = ms; rest > 0 && !Application::isQuitting(); rest -= Frame::duration())
        Frame::advance(std::min(rest, Frame::duration()));
}

Point ScriptPlayer::positionOf(std::istream& words, const Node** found) {
    const std::string text = restOf(words);
    std::istringstream numbers(text);
    Point place;
    if (numbers >> place.x >> place.y) return place;
    const Node* node = find(text);
    if (!node) throw std::runtime_error(fmt::format("\"{}\" is not on the screen", text));
    if (!isOnScreen(*node)) throw std::runtime_error(fmt::format("\"{}\" lies off the screen", text));
    if (found) *found = node;
    return node->contentBounds().center();
}

void ScriptPlayer::printTree(const Node& node, int depth, const std::string& wanted, bool hiddenToo) {
    if (!hiddenToo && !isSeen(node)) return;
    const std::string_view caption = node.caption();
    if (wanted.empty() || node.name.find(wanted) != std::string::npos ||
        caption.find(wanted) != std::string_view::npos || node.kind() == wanted) {
        const Rect place = node.contentBounds();
        output_ << std::string(wanted.empty() ? depth * 2 : 0, ' ') << node.kind();
        if (!node.name.empty()) output_ << ' ' << node.name;
        if (!caption.empty()) output_ << ' ' << std::quoted(std::string(caption));
        output_ << fmt::format("  {:.0f},{:.0f} {:.0f}x{:.0f}", place.x, place.y, place.width, place.height);
        if (!isSeen(node)) output_ << " hidden";
        output_ << '\n';
    }
    if (const auto* group = dynamic_cast<const Group*>(&node))
        for (const auto& child : group->children()) printTree(*child, depth + 1, wanted, hiddenToo);
    if (depth == 0) output_.flush();
}
