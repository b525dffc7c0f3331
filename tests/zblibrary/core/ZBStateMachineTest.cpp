#include <gtest/gtest.h>

#include <string>

#include "zblibrary/core/ZBStateMachine.h"

namespace {

using Machine = ZBStateMachine<std::string, std::string, int>;

TEST(ZBStateMachine, FinishesAChangeBeforeTheInputsGivenMeanwhile) {
    std::string log;
    Machine* self = nullptr;
    const auto note = [&](const char* what) {
        return [&log, what](int params) { log += what + std::to_string(params) + " "; };
    };
    Machine machine({
        .initialState = "fog",
        .initialParameters = 9,
        .states = {{"fog",
                    {.onEnter = note("enter fog "),
                     .onExit = note("exit fog "),
                     .transitionTable = {{"reveal",
                                          {"open",
                                           [&](int, const std::string& from, const std::string& to) {
                                               log += from + ">" + to + " ";
                                               self->transitionWithInput("unknown");
                                               self->transitionWithInput("dig", 2);
                                           }}}}}},
                   {"open", {.onEnter = note("enter open "), .transitionTable = {{"dig", {"dug"}}}}},
                   {"dug", {.onEnter = note("enter dug ")}}},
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

TEST(ZBStateMachine, FinishesAChangeFromOutsideToo) {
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

TEST(ZBStateMachine, LeavesOnceWhateverItEntersWhileAStateIsLeft) {
    std::string log;
    Machine* self = nullptr;
    const auto go = [&](const char* what, const char* next = "") {
        return [&log, &self, what, next](int) {
            log += what;
            if (*next) self->setState(next);
        };
    };
    Machine machine({.initialState = "a",
                     .states = {{"a", {.onExit = go("-a", "b")}},
                                {"b", {.onEnter = go("+b", "c"), .onExit = go("-b")}},
                                {"c", {.onEnter = go("+c")}}}});
    self = &machine;
    machine.setState("c");
    EXPECT_EQ(log, "-a+b-b+c+c");
    machine.setState("a");
    log.clear();
    machine.exitState();
    EXPECT_EQ(log, "-a+b-b+c");
}

TEST(ZBStateMachine, GoesOnAfterACallbackThatFailed) {
    ZBStateMachine<int, int> machine(
        {.initialState = 1,
         .states = {
             {1, {.transitionTable = {{0, {2}}, {5, {3}}}}},
             {2, {.onEnter = [](auto&) { throw std::runtime_error("x"); }, .transitionTable = {{0, {1}}}}}}});
    EXPECT_THROW(machine.transitionWithInput(0), std::runtime_error);
    machine.transitionWithInput(0);
    EXPECT_EQ(machine.state(), 1);
    EXPECT_THROW(machine.transitionWithInput(5), std::logic_error);  // a state that was never defined
}

TEST(ZBStateMachine, MayEndWithItsOwnerInEachOfItsCallbacks) {
    for (const std::string end : {"exit ", "transition ", "enter "}) {
        std::string log;
        std::unique_ptr<Machine> machine;
        const auto note = [&](const std::string& what) {
            log += what;
            if (what == end) machine.reset();
        };
        machine = std::make_unique<Machine>(Machine::Definition{
            .initialState = "alive",
            .states = {{"alive",
                        {.onExit = [&](int) { note("exit "); },
                         .transitionTable = {{"hit", {"dead", [&](auto&&...) { note("transition "); }}}}}},
                       {"dead", {.onEnter = [&](int) { note("enter "); }}}}});
        machine->transitionWithInput("hit");
        EXPECT_TRUE(log.ends_with(end)) << log;
    }
}

}  // namespace
