#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <set>

#include "TemporaryFolder.h"
#include "game/Configs/ZBAudioConfig.h"
#include "platform/Frame.h"
#include "zblibrary/stores/ZBSettings.h"

namespace {

class Sounds : public testing::Test {
protected:
    Sounds() {
        Files::setFolder(Files::Folder::kResources, SOURCES);
        Sound::startInMemory();
        ZBSettings::start({});
        ZBAudio::start();
    }
    ~Sounds() override {
        ZBAudio::stop();
        ZBSettings::stop();
        Sound::stop();
    }

    static std::vector<const SoundInfo*> everySound() {
        std::vector<const SoundInfo*> sounds;
        for (const SoundGroup* group :
             {&kGeneralSoundGroup, &kGameSoundGroup, &kGameBGMGroup, &kGame2BGMGroup})
            sounds.insert(sounds.end(), group->begin(), group->end());
        return sounds;
    }

    static float loudest(double ms) {
        float peak = 0;
        for (const float sample : Sound::render(ms)) peak = std::max(peak, std::abs(sample));
        return peak;
    }

    const TemporaryFolder documents{Files::Folder::kDocuments};
};

}  // namespace

TEST_F(Sounds, AreAllHeardAndNoneIsLeftOver) {
    std::set<std::string> unheard;
    for (const auto& entry : std::filesystem::directory_iterator(SOURCES "/assets/Sounds"))
        unheard.insert("assets/Sounds/" + entry.path().filename().string());

    const auto sounds = everySound();
    EXPECT_EQ(std::set(sounds.begin(), sounds.end()).size(), 72u);
    for (const SoundInfo* sound : sounds) {
        std::vector<const SoundInfo*> variants;
        for (const SoundInfo& variant : sound->variants) variants.push_back(&variant);
        if (variants.empty()) variants.push_back(sound);
        for (const SoundInfo* variant : variants) {
            SCOPED_TRACE(variant->file);
            EXPECT_EQ(unheard.erase(variant->file), 1u);
            ZBAudio::loadSound(*variant);
            ASSERT_NE(ZBAudio::playSound(*variant), 0);
            EXPECT_GT(loudest(300), 0.01f);
            ZBAudio::stopSound(*variant, true);
        }
    }
    EXPECT_EQ(unheard, std::set<std::string>{});
}

TEST_F(Sounds, StayBelowTheirCeilingWhenSeveralPlay) {
    ZBAudio::loadSoundGroup(kGameSoundGroup);
    ZBAudio::loadSoundGroup(kGame2BGMGroup);
    ZBAudio::playSound(kBGMDigSite);
    for (const SoundInfo* sound : {&kSFXPickHit, &kSFXHardRock, &kSFXCollectCoin}) ZBAudio::playSound(*sound);
    EXPECT_LT(loudest(500), 1.0f);
}
