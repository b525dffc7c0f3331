// An enemy in its cell, and the badges that show its life and its attack.
#pragma once

#include "game/Configs/BlocksConfig.h"
#include "platform/Sprite.h"
#include "platform/Timer.h"
#include "platform/Tween.h"
#include "zblibrary/widgets/UpdatableText.h"

class EnemyView : public Group {
public:
    EnemyView(const BlockInfo& enemy, Point position);

    void playHurt();  // jumps and turns red
    void playAttack();
    void playDeath();  // removes itself afterwards

    std::string_view kind() const override { return "enemy"; }

private:
    const double groundY_;
    Sprite& figure_;
    Tween breathing_;
    Tween jumping_;
    Tween landing_;
    Timer attackTimer_;
};

class EnemyBadges : public Group {
public:
    EnemyBadges(int life, int attack);

    void setLife(int life);

private:
    UpdatableText& addBadge(const std::string& image, Point position, const TextStyle& style, int value);

    UpdatableText& life_;
};
