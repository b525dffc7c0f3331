// Plays the game from a script. Each line is a command, such as a touch, a key or a waiting time.
#pragma once

#include <iosfwd>
#include <istream>
#include <string>

#include "platform/Geometry.h"
#include "platform/Node.h"

class ScriptPlayer {
public:
    // From now on, the wall clock follows the frame clock. So a script can let an hour pass at once, and
    // loading times don't count.
    explicit ScriptPlayer(std::ostream& output);
    ~ScriptPlayer();
    ScriptPlayer(const ScriptPlayer&) = delete;
    ScriptPlayer& operator=(const ScriptPlayer&) = delete;

    // Returns 1 if a command failed, which ends the script, or if the program reported an error; else 0.
    int run(std::istream& commands);

private:
    struct Command;
    static const Command kCommands[];

    void runCommand(const std::string& line);
    void help();
    void wait(double ms);
    // Reads a position: "X Y", or the name or caption of a node, which is stored in `found`.
    Point positionOf(std::istream& arguments, const Node** found = nullptr);
    void printTree(const Node& node, int depth, const std::string& filter, bool includeHidden);

    std::ostream& output_;
    double wallClockAhead_ = 0;  // seconds
};
