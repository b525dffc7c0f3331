#include "game/Tutorial/Fairy.h"

#include "game/Configs/ZBAudioConfig.h"

Fairy::Fairy(Point from) : FileEmitter({.filePath = "assets/Particles/EmmiterTutorial.json"}) {
    moveTo(from);
}

Fairy::~Fairy() {
    ZBAudio::stopSound(kSFXTutorialFairyEffectStart);
    ZBAudio::stopSound(kSFXTutorialFairyEffectLoop);
}

void Fairy::flyTo(Point place) {
    start();
    ZBAudio::playSound(kSFXTutorialFairyEffectStart);
    flight_ = Tween::to(*this, {.x = place.x, .y = place.y, .time = 400, .delay = 100, .onComplete = [] {
                                    ZBAudio::playSound(kSFXTutorialFairyEffectLoop);
                                }});
}
