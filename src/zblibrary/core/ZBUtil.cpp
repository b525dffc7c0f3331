#include "zblibrary/core/ZBUtil.h"

#include <algorithm>
#include <charconv>
#include <chrono>
#include <cmath>
#include <regex>

double fitProportion(Size outer, Size inner) {
    return std::min(outer.width / inner.width, outer.height / inner.height);
}

double fillProportion(Size outer, Size inner) {
    return std::max(outer.width / inner.width, outer.height / inner.height);
}

double minElement(const std::vector<double>& numbers) {
    constexpr double kLimit = 10000;
    return numbers.empty() ? kLimit : std::min(std::ranges::min(numbers), kLimit);
}

std::optional<double> toNumber(std::string_view text) {
    double number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    const bool isComplete = error == std::errc() && end == text.data() + text.size();
    return isComplete && std::isfinite(number) ? std::optional(number) : std::nullopt;
}

std::optional<double> makeTimeStamp(const std::string& text) {
    using namespace std::chrono;
    static const std::regex kPattern(R"((\d{4})-(\d\d?)-(\d\d?)[A-Za-z])"
                                     R"(([01]?\d|2[0-3]):([0-5]?\d):([0-5]?\d(?:\.\d+)?))"
                                     R"((?:Z|([+-])(\d\d):?(\d\d)?)?)");
    std::smatch found;
    if (!std::regex_match(text, found, kPattern)) return std::nullopt;
    const auto number = [&](size_t group) { return found[group].matched ? std::stod(found[group]) : 0; };
    const year_month_day date{year(static_cast<int>(number(1))), month(static_cast<unsigned>(number(2))),
                              day(static_cast<unsigned>(number(3)))};
    if (!date.ok()) return std::nullopt;
    const double utcOffset = (number(8) * 60 + number(9)) * (found[7] == "-" ? -1 : 1);  // minutes
    return duration<double>(sys_days(date).time_since_epoch()).count() + number(4) * 3600 +
           (number(5) - utcOffset) * 60 + number(6);
}
