#include "game/Configs/ZBAudioConfig.h"

#include <map>

#include "game/Configs/BlocksConfig.h"
#include "platform/Clock.h"

namespace {

SoundGroup withEnemies(SoundGroup sounds) {
    for (const auto& [type, block] : allBlocks())
        if (block.isEnemy()) sounds.insert(sounds.end(), {block.attackSound, block.hurtSound});
    return sounds;
}

}  // namespace

const SoundGroup kGeneralSoundGroup{
    &kBGMTitle,
    &kBGMIntroCutScene,
    &kBGMEndCutScene,
    &kBGMDialogueNext,
    &kBGMUpgrade,
    &kSFXButtonPlay,
    &kSFXButtonIn,
    &kSFXButtonOut,
    &kSFXButtonGeneric,
    &kSFXButtonLevelSelect,
    &kSFXCheckbox,
    &kSFXSwipe,
    &kSFXPopupPop,
    &kSFXDiruDialogue,
    &kSFXDezeDialogue,
    &kSFXZizDialogue,
    &kSFXReviveScreen,
    &kSFXReviveFairyLoop,
    &kSFXPlayerDie,
    &kSFXTutorialFairyEffectStart,
    &kSFXTutorialFairyEffectLoop,
};

const SoundGroup kGameSoundGroup = withEnemies({
    &kBGMSpawnItem,
    &kSFXButtonBuy,
    &kSFXBalloonLoop,
    &kSFXBalloonMove,
    &kSFXRippleIntensityGeneral,
    &kSFXDigSiteRevealed,
    &kSFXPickHit,
    &kSFXWeaponHit,
    &kSFXSoftRock,
    &kSFXHardRock,
    &kSFXChestDestroyed,
    &kSFXBluePrintFound,
    &kSFXRelicFound,
    &kSFXLevelUp,
    &kSFXActiveBomb,
    &kSFXBombLoop,
    &kSFXBombExplosion,
    &kSFXCollectCoin,
    &kSFXCollectEnergy,
    &kSFXCollectHeart,
    &kSFXCollectExp,
    &kSFXCollectItem,
    &kSFXUseHint,
    &kSFXUsePotion,
    &kSFXPlayerTakeDamage,
    &kSFXPlayerTakeCritical,
    &kSFXEnemyRevealed,
    &kSFXEnemyDie,
});

const SoundGroup kGameBGMGroup{
    &kBGMContinent1, &kBGMContinent2, &kBGMContinent3, &kBGMContinent4, &kBGMContinent5,
};

const SoundGroup kGame2BGMGroup{&kBGMDigSite, &kBGMRuin};

void playOnceInAFrame(const SoundInfo& sound) {
    static std::map<const SoundInfo*, double> started;  // last start of each sound, in ms of the frame clock
    const auto last = started.find(&sound);
    if (last != started.end() && last->second == Clock::frameTimestamp()) return;
    started[&sound] = Clock::frameTimestamp();
    ZBAudio::playSound(sound);
}
