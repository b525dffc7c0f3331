#include "platform/Journal.h"

#include <fmt/format.h>
#include <poll.h>
#include <unistd.h>

#include <cstdio>
#include <utility>

#include "platform/Clock.h"

namespace Journal {

namespace {
bool isRecording = false;
std::vector<std::string> notes;
}  // namespace

void startRecording() {
    isRecording = true;
    notes.clear();
}

void note(std::string_view what) {
    if (isRecording) notes.push_back(fmt::format("{:.2f} {}", Clock::frameTimestamp() / 1000, what));
}

void print(std::string_view what) {
    // Don't print if that would block the game. Some launchers never read our output, so the pipe to them
    // becomes full.
    pollfd console{.fd = STDERR_FILENO, .events = POLLOUT, .revents = 0};
    if (::poll(&console, 1, 0) == 1) std::fputs(std::string(what).append("\n").c_str(), stderr);
    note(what);
}

std::vector<std::string> takeNotes() { return std::exchange(notes, {}); }

}  // namespace Journal
