#include <gtest/gtest.h>

#include <string>

#include "zblibrary/core/ZBStateMachine.h"

namespace {

using Machine = ZBStateMachine<std::string, std::string, int>;

TEST(ZBStateMachine, QueuesInputsDuringATransition) {
    std::string log;
    Machine* self = nullptr;
    const auto logCall = [&](const char* what) {
        return [&log, what](int params) { log += what + std::to_string(params) + " "; };
    };
    Machine machine({
        .initialState = "fog",
        .initialParameters = 9,
        .states = {{"fog",
                    {.onEnter = logCall("enter fog "),
                     .onExit = logCall("exit fog "),
                     .transitionTable = {{"reveal",
                                          {"open",
                                           [&](int, const std::string& from, const std::string& to) {
                                               log += from + ">" + to + " ";
                                               self->transitionWithInput("unknown");
                                               self->transitionWithInput("dig", 2);
                                           }}}}}},
                   {"open", {.onEnter = logCall("enter open "), .transitionTable = {{"dig", {"dug"}}}}},
                   {"dug", {.onEnter = logCall("enter dug ")}}},
    });
    self = &machine;
    EXPECT_EQ(machine.state(), "fog");
    machine.transitionWithInput("dig");
    EXPECT_EQ(log, "");
    machine.transitionWithInput("reveal", 1);
    EXPECT_EQ(log, "exit fog 1 fog>open enter open 1 enter dug 2 ");
    EXPECT_EQ(machine.state(), "dug");
    log.clear();
    machine.resetState();
    EXPECT_EQ(log, "enter fog 9 ");
    log.clear();
    machine.exitState(4);
    machine.loadState("open");
    machine.enterState(5);
    EXPECT_EQ(log, "exit fog 4 enter open 5 ");
}

TEST(ZBStateMachine, QueuesInputsDuringSetState) {
    std::string log;
    std::unique_ptr<Machine> machine;
    const auto record = [&](const std::string& name) {
        return Machine::StateRecord{.onEnter = [&log, name](int) { log += "+" + name; },
                                    .onExit =
                                        [&log, &machine, name](int) {
                                            log += "-" + name;
                                            if (name == "a") machine->transitionWithInput("on");
                                        },
                                    .transitionTable = {{"on", {"c"}}}};
    };
    machine = std::make_unique<Machine>(Machine::Definition{
        .initialState = "a", .states = {{"a", record("a")}, {"b", record("b")}, {"c", record("c")}}});
    machine->setState("b");
    EXPECT_EQ(log, "-a+b-b+c");
}

TEST(ZBStateMachine, ExitsAStateOnceIfItsOnExitChangesTheState) {
    std::string log;
    Machine* self = nullptr;
    const auto logAndSetState = [&](const char* what, const char* next = "") {
        return [&log, &self, what, next](int) {
            log += what;
            if (*next) self->setState(next);
        };
    };
    Machine machine({.initialState = "a",
                     .states = {{"a", {.onExit = logAndSetState("-a", "b")}},
                                {"b", {.onEnter = logAndSetState("+b", "c"), .onExit = logAndSetState("-b")}},
                                {"c", {.onEnter = logAndSetState("+c")}}}});
    self = &machine;
    machine.setState("c");
    EXPECT_EQ(log, "-a+b-b+c+c");
    machine.setState("a");
    log.clear();
    machine.exitState();
    EXPECT_EQ(log, "-a+b-b+c");
}

TEST(ZBStateMachine, WorksAfterAnExceptionInACallback) {
    ZBStateMachine<int, int> machine(
        {.initialState = 1,
         .states = {
             {1, {.transitionTable = {{0, {2}}, {5, {3}}}}},
             {2, {.onEnter = [](auto&) { throw std::runtime_error("x"); }, .transitionTable = {{0, {1}}}}}}});
    EXPECT_THROW(machine.transitionWithInput(0), std::runtime_error);
    machine.transitionWithInput(0);
    EXPECT_EQ(machine.state(), 1);
    EXPECT_THROW(machine.transitionWithInput(5), std::logic_error);  // this state isn't defined
}

TEST(ZBStateMachine, MayBeDestroyedByItsCallbacks) {
    for (const std::string end : {"exit ", "transition ", "enter "}) {
        std::string log;
        std::unique_ptr<Machine> machine;
        const auto logCall = [&](const std::string& what) {
            log += what;
            if (what == end) machine.reset();
        };
        machine = std::make_unique<Machine>(Machine::Definition{
            .initialState = "alive",
            .states = {{"alive",
                        {.onExit = [&](int) { logCall("exit "); },
                         .transitionTable = {{"hit", {"dead", [&](auto&&...) { logCall("transition "); }}}}}},
                       {"dead", {.onEnter = [&](int) { logCall("enter "); }}}}});
        machine->transitionWithInput("hit");
        EXPECT_TRUE(log.ends_with(end)) << log;
    }
}

}  // namespace
