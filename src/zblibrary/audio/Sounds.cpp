#include "zblibrary/audio/Sounds.h"

#include <fmt/format.h>

namespace audio {

namespace {
std::string path(std::string_view file) { return fmt::format("assets/Sounds/{}.ogg", file); }
}  // namespace

SoundInfo music(const char* file) {
    return {.file = path(file), .isBackground = true, .loops = Sound::kForever};
}

SoundInfo effect(const char* file, int variants) {
    if (variants == 0) return {.file = path(file)};
    SoundInfo sound;
    for (int i = 1; i <= variants; ++i)
        sound.variants.push_back({.file = path(fmt::format("{}_var_{:02}", file, i))});
    return sound;
}

SoundInfo loopingEffect(const char* file) { return {.file = path(file), .loops = Sound::kForever}; }

}  // namespace audio
