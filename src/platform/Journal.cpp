#include "platform/Journal.h"

#include <fmt/format.h>
#include <poll.h>
#include <unistd.h>

#include <cstdio>
#include <utility>

#include "platform/Clock.h"

namespace Journal {

namespace {
bool isKept = false;
std::vector<std::string> notes;
}  // namespace

void keep() {
    isKept = true;
    notes.clear();
}

void note(std::string_view what) {
    if (isKept) notes.push_back(fmt::format("{:.2f} {}", Clock::now() / 1000, what));
}

void print(std::string_view what) {
    // A launcher that never reads what it gets must not hold up the game.
    pollfd console{.fd = STDERR_FILENO, .events = POLLOUT, .revents = 0};
    if (::poll(&console, 1, 0) == 1) std::fputs(std::string(what).append("\n").c_str(), stderr);
    note(what);
}

std::vector<std::string> take() { return std::exchange(notes, {}); }

}  // namespace Journal
