// What developers want to follow: on the console and in "log.txt" of the documents folder. In a release build
// nothing happens.
//
//     ZBLogger::info("level", level, place);
#pragma once

#include <fmt/format.h>

#include <string>
#include <vector>

#include "platform/Json.h"

inline constexpr std::string_view kLoggerDebug = "LoggerInfo";  // logged as such
inline constexpr std::string_view kLoggerInfo = "LoggerInfo";
inline constexpr std::string_view kLoggerWarning = "LoggerWarning";
inline constexpr std::string_view kLoggerError = "LoggerError";
inline constexpr std::string_view kLoggerCritical = "LoggerCritical";

namespace ZBLogger {

// A table is printed as a tree and stays out of the file.
struct Value {
    template <class T>
    Value(const T& value) : text(fmt::format("{}", value)) {}
    Value(const Json& table) : text(toText(table, 4)), isTable(table.is_structured()) {}

    std::string text;
    bool isTable = false;
};

// Each value on a line of its own, behind the label and its number.
void customPrint(std::string_view label, const std::vector<Value>& values);

template <class... Values>
void info(const Values&... values) {
    customPrint("INFO", {values...});
}
template <class... Values>
void warning(const Values&... values) {
    customPrint("WARNING", {values...});
}
template <class... Values>
void error(const Values&... values) {
    customPrint("ERROR", {values...});
}

// An unknown level is all that is then said.
template <class... Values>
void log(std::string_view level, const Values&... values) {
    if (level == kLoggerInfo) return info(values...);
    if (level == kLoggerWarning) return warning(values...);
    if (level == kLoggerError) return error(values...);
    if (level == kLoggerCritical) return customPrint("CRITICAL", {values...});
    info(level);
}

}  // namespace ZBLogger
