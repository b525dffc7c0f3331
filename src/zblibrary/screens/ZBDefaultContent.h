// A content to try a stack with, and to copy for one's own: it fades in, and out again at a touch.
#pragma once

#include "zblibrary/screens/ZBContentStack.h"

class ZBDefaultContent : public ZBContent {
public:
    explicit ZBDefaultContent(ZBContentStack& stack);

protected:
    void onBackKey() override { finish(); }
};
