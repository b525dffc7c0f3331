// All sounds of the game. tools/audio renders their files from assets/audio/.
#pragma once

#include "zblibrary/audio/Sounds.h"

inline const SoundInfo kBGMTitle = audio::music("bg_title_wind_loop");
inline const SoundInfo kBGMIntroCutScene = audio::music("mus_rubblewick_cutscene_start_loop");
inline const SoundInfo kBGMEndCutScene = audio::music("mus_rubblewick_cutscene_end_loop");
inline const SoundInfo kBGMDigSite = audio::music("mus_rubblewick_digsite_loop_01");
inline const SoundInfo kBGMRuin = audio::music("mus_rubblewick_digsite_loop_02");
inline const SoundInfo kBGMContinent1 = audio::music("mus_map_ismia_loop");
inline const SoundInfo kBGMContinent2 = audio::music("mus_map_gitsis_loop");
inline const SoundInfo kBGMContinent3 = audio::music("mus_map_kryos_loop");
inline const SoundInfo kBGMContinent4 = audio::music("mus_map_pyrrhia_loop");
inline const SoundInfo kBGMContinent5 = audio::music("mus_map_aesis_loop");

// Short melodies. Despite "BGM" in their names, they are effects: they play once, even if music is off.
inline const SoundInfo kBGMDialogueNext = audio::effect("snd_dialogue_next");
inline const SoundInfo kBGMSpawnItem = audio::effect("snd_spawn_item", 4);
inline const SoundInfo kBGMUpgrade = audio::effect("snd_upgrade");

inline const SoundInfo kSFXButtonPlay = audio::effect("snd_button_play");
inline const SoundInfo kSFXButtonIn = audio::effect("snd_button_in");
inline const SoundInfo kSFXButtonOut = audio::effect("snd_button_out");
inline const SoundInfo kSFXButtonGeneric = audio::effect("snd_button_generic");
inline const SoundInfo kSFXButtonBuy = audio::effect("snd_button_buy");
inline const SoundInfo kSFXButtonLevelSelect = audio::effect("snd_button_level_select");
inline const SoundInfo kSFXCheckbox = audio::effect("snd_button_checkbox");
inline const SoundInfo kSFXSwipe = audio::effect("snd_button_swipe");
inline const SoundInfo kSFXPopupPop = audio::effect("snd_popup_pop");

// Voices in the dialogue box, with the number of variants. Each line of dialogue plays one variant.
inline const SoundInfo kSFXDiruDialogue = audio::effect("snd_dialogue_diru", 14);
inline const SoundInfo kSFXDezeDialogue = audio::effect("snd_dialogue_deze", 10);
inline const SoundInfo kSFXZizDialogue = audio::effect("snd_dialogue_ziz", 11);  // Ziz is the statue Roveze

inline const SoundInfo kSFXReviveScreen = audio::effect("snd_gameover_screen_revive");
inline const SoundInfo kSFXReviveFairyLoop = audio::loopingEffect("snd_gameover_screen_fairy_loop");
inline const SoundInfo kSFXTutorialFairyEffectStart = audio::effect("snd_tutorial_fairy_effect_start");
inline const SoundInfo kSFXTutorialFairyEffectLoop = audio::loopingEffect("snd_tutorial_fairy_effect_loop");

inline const SoundInfo kSFXBalloonLoop = audio::loopingEffect("snd_map_balloon_loop");
inline const SoundInfo kSFXBalloonMove = audio::effect("snd_map_balloon_move");
inline const SoundInfo kSFXRippleIntensityGeneral = audio::effect("snd_map_ripple");
inline const SoundInfo kSFXDigSiteRevealed = audio::effect("snd_map_digsite_revealed");

inline const SoundInfo kSFXPickHit = audio::effect("snd_ingame_pick_hit", 6);
inline const SoundInfo kSFXWeaponHit = audio::effect("snd_ingame_weapon_hit", 4);
inline const SoundInfo kSFXSoftRock = audio::effect("snd_ingame_rock_soft", 5);  // a block takes damage
inline const SoundInfo kSFXHardRock = audio::effect("snd_ingame_rock_hard", 5);  // a block breaks
inline const SoundInfo kSFXChestDestroyed = audio::effect("snd_ingame_chest_destroyed");
inline const SoundInfo kSFXBluePrintFound = audio::effect("snd_blueprint_found");
inline const SoundInfo kSFXRelicFound = audio::effect("snd_relic_found");
inline const SoundInfo kSFXLevelUp = audio::effect("snd_level_up");

inline const SoundInfo kSFXActiveBomb = audio::effect("snd_ingame_bomb_active");
inline const SoundInfo kSFXBombLoop = audio::loopingEffect("snd_ingame_bomb_loop");
inline const SoundInfo kSFXBombExplosion = audio::effect("snd_ingame_bomb_explosion");

inline const SoundInfo kSFXCollectCoin = audio::effect("snd_collect_coin", 3);
inline const SoundInfo kSFXCollectEnergy = audio::effect("snd_collect_energy");
inline const SoundInfo kSFXCollectHeart = audio::effect("snd_collect_heart");
inline const SoundInfo kSFXCollectExp = audio::effect("snd_collect_exp", 3);
inline const SoundInfo kSFXCollectItem = audio::effect("snd_collect_item", 3);
inline const SoundInfo kSFXUseHint = audio::effect("snd_use_hint");
inline const SoundInfo kSFXUsePotion = audio::effect("snd_use_potion");

inline const SoundInfo kSFXPlayerTakeDamage = audio::effect("snd_player_damage", 3);
inline const SoundInfo kSFXPlayerTakeCritical = audio::effect("snd_player_critical");
inline const SoundInfo kSFXPlayerDie = audio::effect("snd_ingame_dwarf_defeated", 4);
inline const SoundInfo kSFXEnemyRevealed = audio::effect("snd_ingame_enemy_revealed");
inline const SoundInfo kSFXEnemyDie = audio::effect("snd_ingame_enemy_defeated");
inline const SoundInfo kSFXEnemy1Attack = audio::effect("snd_enemy1_attack");
inline const SoundInfo kSFXEnemy2Attack = audio::effect("snd_enemy2_attack");
inline const SoundInfo kSFXEnemy3Attack = audio::effect("snd_enemy3_attack");
inline const SoundInfo kSFXEnemy4Attack = audio::effect("snd_enemy4_attack");
inline const SoundInfo kSFXEnemy5Attack = audio::effect("snd_enemy5_attack");
inline const SoundInfo kSFXEnemy6Attack = audio::effect("snd_enemy6_attack");
inline const SoundInfo kSFXEnemy7Attack = audio::effect("snd_enemy7_attack");
inline const SoundInfo kSFXEnemy8Attack = audio::effect("snd_enemy8_attack");
inline const SoundInfo kSFXEnemy1Damage = audio::effect("snd_enemy1_damage", 2);
inline const SoundInfo kSFXEnemy2Damage = audio::effect("snd_enemy2_damage", 2);
inline const SoundInfo kSFXEnemy3Damage = audio::effect("snd_enemy3_damage", 2);
inline const SoundInfo kSFXEnemy4Damage = audio::effect("snd_enemy4_damage", 2);
inline const SoundInfo kSFXEnemy5Damage = audio::effect("snd_enemy5_damage", 2);
inline const SoundInfo kSFXEnemy6Damage = audio::effect("snd_enemy6_damage", 2);
inline const SoundInfo kSFXEnemy7Damage = audio::effect("snd_enemy7_damage", 2);
inline const SoundInfo kSFXEnemy8Damage = audio::effect("snd_enemy8_damage", 2);

// Plays the sound at most once per frame. For events that can happen many times at once, such as blocks that
// a bomb destroys: the same sound several times would be much too loud.
void playOnceInAFrame(const SoundInfo& sound);

// Groups of sounds that are loaded or stopped together. Each sound is in exactly one group.
extern const SoundGroup kGeneralSoundGroup;  // sounds that aren't in the groups below, such as dialogue
extern const SoundGroup kGameSoundGroup;     // effects of continent maps and dig sites
extern const SoundGroup kGameBGMGroup;       // music of the continent maps
extern const SoundGroup kGame2BGMGroup;      // music of the dig sites
