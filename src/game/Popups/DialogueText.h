// A text that appears letter by letter.
#pragma once

#include <string>

#include "platform/Callback.h"
#include "zblibrary/screens/ZBGameObject.h"
#include "zblibrary/widgets/LineSpacedText.h"

// `x` and `y` are the position of the text's top left corner.
class DialogueText : public LineSpacedText, public ZBGameObject {
public:
    using Params = StyledText::Params;
    explicit DialogueText(const Params& line);

    // `callback` is called when the whole text is visible, unless another text has replaced it before.
    void setDialogueText(std::string text, Callback<void()> callback = {});

    // Shows the rest of the text in the next frame, unless `setNormalTextSpeed` is called before.
    void setFastTextSpeed() { isFast_ = true; }
    void setNormalTextSpeed() { isFast_ = false; }
    void finish();  // shows the rest of the text immediately

private:
    void typeNext();

    std::string text_;
    size_t shownBytes_ = 0;
    bool isFast_ = false;
    Callback<void()> callback_;
};
