// A speech that appears letter by letter.
#pragma once

#include <string>

#include "platform/Callback.h"
#include "zblibrary/screens/ZBGameObject.h"
#include "zblibrary/widgets/LineSpacedText.h"

// Placed by its top left corner.
class DialogueText : public LineSpacedText, public ZBGameObject {
public:
    using Params = StyledText::Params;
    explicit DialogueText(const Params& line);

    // `callback` comes when all of it is there; never when another text takes its place.
    void setDialogueText(std::string text, Callback<void()> callback = {});

    // The rest of this text comes at once, with the next step.
    void setFastTextSpeed() { isFast_ = true; }
    void setNormalTextSpeed() { isFast_ = false; }  // takes that back
    void finish();                                  // it is there now

private:
    void typeNext();

    std::string text_;
    size_t shownBytes_ = 0;  // bytes
    bool isFast_ = false;
    Callback<void()> callback_;
};
