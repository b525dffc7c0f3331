// Plays the game from a script. Each line is a command, such as a touch, a key or a waiting time.
#pragma once

#include <iosfwd>
#include <istream>
#include <string>

#include "platform/Geometry.h"
#include "platform/Node.h"

class ScriptPlayer {
public:
    // While this object exists, the wall clock follows the frame clock. So a script can simulate an hour in a
    // second, and the time for loading files doesn't change the wall clock.
    explicit ScriptPlayer(std::ostream& output);
    ~ScriptPlayer();
    ScriptPlayer(const ScriptPlayer&) = delete;
    ScriptPlayer& operator=(const ScriptPlayer&) = delete;

    // Runs the commands until one fails. Returns 0, or 1 if a command failed or the program reported an
    // error.
    int run(std::istream& commands);

private:
    struct Command;
    static const Command kCommands[];

    void runCommand(const std::string& line);
    void help();
    void wait(double ms);
    // Reads a position: "X Y", or the name or caption of a node. For a node, returns its centre and stores
    // the node in `found`.
    Point positionOf(std::istream& arguments, const Node** found = nullptr);
    void printTree(const Node& node, int depth, const std::string& filter, bool includeHidden);

    std::ostream& output_;
    double wallClockAhead_ = 0;  // seconds the wall clock gained by the command `clock`, or while suspended
};
