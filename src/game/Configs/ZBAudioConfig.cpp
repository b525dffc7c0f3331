#include "game/Configs/ZBAudioConfig.h"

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

SoundInfo endless(const char* file) { return {.file = path(file), .loops = Sound::kForever}; }

}  // namespace audio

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

const SoundGroup kGameSoundGroup{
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
    &kSFXEnemy1Attack,
    &kSFXEnemy2Attack,
    &kSFXEnemy3Attack,
    &kSFXEnemy4Attack,
    &kSFXEnemy5Attack,
    &kSFXEnemy6Attack,
    &kSFXEnemy7Attack,
    &kSFXEnemy8Attack,
    &kSFXEnemy1Damage,
    &kSFXEnemy2Damage,
    &kSFXEnemy3Damage,
    &kSFXEnemy4Damage,
    &kSFXEnemy5Damage,
    &kSFXEnemy6Damage,
    &kSFXEnemy7Damage,
    &kSFXEnemy8Damage,
};

const SoundGroup kGameBGMGroup{
    &kBGMContinent1, &kBGMContinent2, &kBGMContinent3, &kBGMContinent4, &kBGMContinent5,
};

const SoundGroup kGame2BGMGroup{&kBGMDigSite, &kBGMRuin};
