// A sample popup, to test a ZBContentStack and to copy for new popups. It fades in, and closes when it is
// touched.
#pragma once

#include "zblibrary/screens/ZBContentStack.h"

class ZBDefaultContent : public ZBContent {
public:
    explicit ZBDefaultContent(ZBContentStack& stack);

protected:
    void onBackKey() override { finish(); }
};
