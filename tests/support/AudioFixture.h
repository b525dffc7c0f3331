// Starts the sound service for a test, with an endless tone to play.
#pragma once

#include "support/Folders.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/audio/ZBAudio.h"
#include "zblibrary/storage/ZBSettings.h"

class AudioFixture {
public:
    AudioFixture() {
        const auto resources = Files::pathFor("", Files::Folder::kResources);
        Files::setFolder(Files::Folder::kResources, kTestData);
        ZBSettings::start({});
        ZBAudio::start();
        ZBAudio::loadSound(tone);
        Files::setFolder(Files::Folder::kResources, resources);
    }
    ~AudioFixture() {
        ZBAudio::stop();
        ZBSettings::stop();
        Sound::stop();
    }

    // Returns the number of channels that play a sound.
    static int playingChannels() {
        int playing = 0;
        for (int channel = 1; channel <= Sound::kChannels; ++channel) playing += Sound::isPlaying(channel);
        return playing;
    }

    const SoundInfo tone{.file = "tone.ogg", .loops = Sound::kForever};

private:
    const TemporaryFolder documents_{Files::Folder::kDocuments};
};
