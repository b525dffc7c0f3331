#include "platform/Journal.h"

#include <fmt/format.h>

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
    std::fputs(std::string(what).append("\n").c_str(), stderr);
    note(what);
}

std::vector<std::string> take() { return std::exchange(notes, {}); }

}  // namespace Journal
