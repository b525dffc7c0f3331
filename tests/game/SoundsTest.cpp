#include <gtest/gtest.h>

#include <cmath>
#include <filesystem>
#include <set>

#include "game/Configs/ZBAudioConfig.h"
#include "platform/Frame.h"
#include "support/Folders.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/audio/ZBAudio.h"
#include "zblibrary/storage/ZBSettings.h"

namespace {

class Sounds : public testing::Test {
protected:
    Sounds() {
        Files::setFolder(Files::Folder::kResources, kSourceFolder);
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

    static double loudness(double ms) {
        double sum = 0;
        size_t count = 0;
        for (; ms > 0; ms -= 20) {
            Frame::advance(20);  // music is decoded in each frame
            for (const double sample : Sound::render(20)) {
                sum += sample * sample;
                ++count;
            }
        }
        return std::sqrt(sum / count);
    }

    const TemporaryFolder documents{Files::Folder::kDocuments};
};

}  // namespace

TEST_F(Sounds, AreAllAudibleAndEveryFileIsUsed) {
    std::set<std::string> unusedFiles;
    for (const auto& entry :
         std::filesystem::directory_iterator(std::string(kSourceFolder) + "/assets/Sounds"))
        unusedFiles.insert("assets/Sounds/" + entry.path().filename().string());

    for (const SoundInfo* sound : everySound()) {
        std::vector<const SoundInfo*> variants;
        for (const SoundInfo& variant : sound->variants) variants.push_back(&variant);
        if (variants.empty()) variants.push_back(sound);
        for (const SoundInfo* variant : variants) {
            SCOPED_TRACE(variant->file);
            EXPECT_EQ(unusedFiles.erase(variant->file), 1u);
            ZBAudio::loadSound(*variant);
            ASSERT_NE(ZBAudio::playSound(*variant), 0);
            EXPECT_GT(loudness(300), 0.002);
            ZBAudio::stopSound(*variant, true);
        }
    }
    EXPECT_EQ(unusedFiles, std::set<std::string>{});
}

TEST_F(Sounds, OfDiggingAreLouderThanTheMusic) {
    ZBAudio::loadSoundGroup(kGameSoundGroup);
    ZBAudio::loadSoundGroup(kGame2BGMGroup);
    for (const SoundInfo* music : kGame2BGMGroup) {
        ZBAudio::playSound(*music);
        const double background = loudness(20000);
        ZBAudio::stopSound(*music);
        for (const SoundInfo* sound : {&kSFXPickHit, &kSFXSoftRock, &kSFXHardRock, &kSFXCollectCoin}) {
            ZBAudio::playSound(*sound);
            EXPECT_GT(loudness(100), 1.5 * background);
            ZBAudio::stopSound(*sound);
        }
    }
}
