// Logs values to the console and to "log.txt" in the documents folder. Does nothing in release builds.
//
//     ZBLogger::info("level", level, position);
#pragma once

#include <fmt/format.h>

#include <string>
#include <vector>

#include "platform/Json.h"

inline constexpr std::string_view kLoggerDebug = "LoggerInfo";  // there is no separate debug level
inline constexpr std::string_view kLoggerInfo = "LoggerInfo";
inline constexpr std::string_view kLoggerWarning = "LoggerWarning";
inline constexpr std::string_view kLoggerError = "LoggerError";
inline constexpr std::string_view kLoggerCritical = "LoggerCritical";

namespace ZBLogger {

// JSON objects and arrays are printed to the console with indentation, but not written to "log.txt".
struct Value {
    template <class T>
    Value(const T& value) : text(fmt::format("{}", value)) {}
    Value(const Json& table) : text(toText(table, 4)), isTable(table.is_structured()) {}

    std::string text;
    bool isTable = false;
};

// Prints each value on a new line, after the label and the position of the value: "INFO:1: first value".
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

// If `level` isn't one of the kLogger constants, logs only the text `level`, without the values.
template <class... Values>
void log(std::string_view level, const Values&... values) {
    if (level == kLoggerInfo) return info(values...);
    if (level == kLoggerWarning) return warning(values...);
    if (level == kLoggerError) return error(values...);
    if (level == kLoggerCritical) return customPrint("CRITICAL", {values...});
    info(level);
}

}  // namespace ZBLogger
