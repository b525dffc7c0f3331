#include "game/Screens/ScreenGame2/HitEffects.h"

#include <fmt/format.h>

#include <array>

#include "game/Screens/ScreenGame2/ScreenGame2Stylesheet.h"
#include "game/Widgets/FloatingTexts.h"
#include "platform/Tween.h"
#include "zblibrary/core/Random.h"
#include "zblibrary/effects/ParticleEmitter.h"
#include "zblibrary/style/Image.h"

namespace {

using namespace ScreenGame2Stylesheet;

const ParticleType kDebris{.image = spritesImageSheet,
                           .velocityStart = 300,
                           .velocityVariation = 100,
                           .directionVariation = 60,
                           .weight = 3,
                           .weightVariation = 2,
                           .rotationVariation = 360,
                           .rotationChange = 500,
                           .lifeTime = 1500};

const ParticleType kDust{.image = spritesImageSheet,
                         .frames = {"part_dust"},
                         .weight = 0.5,
                         .weightVariation = 0.5,
                         .rotationVariation = 360,
                         .scaleStart = 3,
                         .fadeOutSpeed = -1,
                         .lifeTime = 1500};

const ParticleType kSmoke{.image = spritesImageSheet,
                          .frames = {"part_dust"},
                          .weight = -0.08,
                          .rotationVariation = 360,
                          .rotationChange = 60,
                          .scaleStart = 4,
                          .fadeOutSpeed = -1.3,
                          .lifeTime = 1000};

// Images for the corners of a block, clockwise from the top left.
using Corners = std::array<const char*, 4>;
constexpr Corners kCrumbs{"rockpiece1", "rockpiece4", "rockpiece3", "rockpiece2"};
constexpr Corners kDirt{"part_dirt01", "part_dirt03", "part_dirt02", "part_dirt04"};
constexpr Corners kStone{"part_stone01", "part_stone03", "part_stone02", "part_stone04"};
constexpr Corners kWood{"part_wood01", "part_wood03", "part_wood02", "part_wood04"};

std::vector<ParticleEmitter::Source> piecesOf(const Corners& frames) {
    struct Corner {
        Point offset;
        double direction, spread;
    };
    constexpr std::array<Corner, 4> kCorners{
        {{{-12, -20}, -20, 10}, {{12, -20}, 20, 10}, {{12, 15}, 15, 5}, {{-12, 15}, -15, 5}}};
    std::vector<ParticleEmitter::Source> pieces;
    for (size_t i = 0; i < frames.size(); ++i) {
        ParticleType piece = kDebris;
        piece.frames = {frames[i]};
        piece.offset = kCorners[i].offset;
        piece.directionStart = kCorners[i].direction;
        piece.directionVariation = kCorners[i].spread;
        pieces.push_back({piece, 1});
    }
    return pieces;
}

void emit(Group& layer, Point position, std::vector<ParticleEmitter::Source> types) {
    layer.add<ParticleEmitter>({.types = std::move(types), .position = position, .autoDestroy = true})
        .burst();
}

}  // namespace

namespace HitEffects {

void crumble(Group& layer, Point position) {
    auto pieces = piecesOf(kCrumbs);
    ParticleType extra = kDebris;
    extra.frames = {"rockpiece2", "rockpiece3"};
    pieces.push_back({extra, std::floor(randomBetween(2, 6))});
    emit(layer, position, std::move(pieces));
}

void burst(Group& layer, Point position, BlockMaterial material) {
    if (material == BlockMaterial::kWood) return emit(layer, position, piecesOf(kWood));
    emit(layer, position, {{kDust, 1}});
    emit(layer, position, piecesOf(material == BlockMaterial::kDirt ? kDirt : kStone));
}

void spark(Group& layer, Point position) {
    auto& star = layer.add<Image>({.image = spritesImageSheet, .frame = "explosion_hitredsmoke01"});
    star.moveTo(position);
    star.rotation = randomBetween(0, 360);
    star.scaleTo(0.3);
    Tween::to(star, {.xScale = 0.9,
                     .yScale = 0.9,
                     .alpha = 0,
                     .time = 170,
                     .easing = Easing::outCubic,
                     .onComplete = [&star] { star.remove(); }})
        .detach();
}

void puff(Group& layer, Point position) { emit(layer, position, {{kSmoke, 1}}); }

void showDamageNumber(Group& layer, Point position, int damage) {
    FloatingTexts::floatAway(layer, {.style = text::EnemyDamageText,
                                     .label = fmt::format("-{}", damage),
                                     .position = position,
                                     .deltaY = -60,
                                     .time = 500,
                                     .fadeTime = 1800,
                                     .initialAlpha = 0});
}

}  // namespace HitEffects
