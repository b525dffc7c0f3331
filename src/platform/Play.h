// Plays the program from a script: fingers, keys and time as commands, one a line.
#pragma once

#include <iosfwd>
#include <istream>
#include <string>

#include "platform/Geometry.h"
#include "platform/Node.h"

class Play {
public:
    // From now on the wall clock runs with the frames, so that an hour of waiting is an hour for the game,
    // and a slow start of the program is no time at all.
    explicit Play(std::ostream& answers);
    ~Play();
    Play(const Play&) = delete;
    Play& operator=(const Play&) = delete;

    // Returns 0, or 1 when a command failed, which ends the script, or when the program reported an error.
    int run(std::istream& commands);

private:
    struct Command;
    static const Command kCommands[];

    void carryOut(const std::string& line);
    void help();
    void wait(double ms);
    // "X Y", or the name or caption of something on the screen, which is then `found`.
    Point placeOf(std::istream& words, const Node** found = nullptr);
    void show(const Node& node, int depth, const std::string& wanted, bool hiddenToo);

    std::ostream& answers_;
    double wallClockAhead_ = 0;  // s
};
