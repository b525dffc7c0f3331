#include "game/Tutorial/FairyLight.h"

#include "game/Configs/ZBAudioConfig.h"

FairyLight::FairyLight(Point from) : FileEmitter({.filePath = "assets/Particles/EmmiterTutorial.json"}) {
    moveTo(from);
}

FairyLight::~FairyLight() {
    ZBAudio::stopSound(kSFXTutorialFairyEffectStart);
    ZBAudio::stopSound(kSFXTutorialFairyEffectLoop);
}

void FairyLight::flyTo(Point position) {
    start();
    ZBAudio::playSound(kSFXTutorialFairyEffectStart);
    flight_ =
        Tween::to(*this, {.x = position.x, .y = position.y, .time = 400, .delay = 100, .onComplete = [] {
                              ZBAudio::playSound(kSFXTutorialFairyEffectLoop);
                          }});
}
