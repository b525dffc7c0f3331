// Whoever taps on and on reads nothing. A touch is hasty that came within half a second after a tap, or after
// something new had come to lie under the fingers. No question and nothing that costs anything takes such a
// touch, so that only a pause leads to them; but who has bought one thing may buy more of it (`paidEach`).
#pragma once

#include <cstdint>

namespace Touches {

bool isHasty(std::int64_t touchId);

}  // namespace Touches
