#include "platform/Clip.h"

#include "platform/Painter.h"

void Clip::draw(Painter& painter) const {
    painter.pushClip(box());
    Group::draw(painter);
    painter.popClip();
}
