#include "game/Configs/Fanfares.h"

#include <algorithm>
#include <cmath>

namespace {

// The fanfares fit the music of the first three continents. For other music, they are transposed by these
// numbers of semitones.
const struct {
    const SoundInfo& fanfare;
    int semitonesInCMinor;  // for the music of the continent Pyrrhia and of all dig sites
    int semitonesInE;       // for the music of the continent Aesis
} kTranspositions[] = {{kSFXDigSiteRevealed, 3, 2}, {kSFXButtonLevelSelect, -2, 4}, {kBGMUpgrade, -2, 4}};

}  // namespace

void playFanfare(const SoundInfo& fanfare) {
    for (const SoundGroup* group : {&kGameBGMGroup, &kGame2BGMGroup})
        for (const SoundInfo* music : *group)
            if (ZBAudio::soundIsPlaying(*music)) return playFanfare(fanfare, *music);
    ZBAudio::playSound(fanfare);
}

void playFanfare(const SoundInfo& fanfare, const SoundInfo& music) {
    int semitones = 0;
    for (const auto& transposition : kTranspositions)
        if (&transposition.fanfare == &fanfare) {
            const bool isInCMinor =
                &music == &kBGMContinent4 || std::ranges::count(kGame2BGMGroup, &music) != 0;
            semitones = isInCMinor                  ? transposition.semitonesInCMinor
                        : &music == &kBGMContinent5 ? transposition.semitonesInE
                                                    : 0;
        }
    ZBAudio::playSound(fanfare, {.pitch = std::exp2(semitones / 12.0)});
}
