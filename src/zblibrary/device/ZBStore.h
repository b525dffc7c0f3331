// The store that a build is made for.
#pragma once

enum class ZBStore { kGoogle, kApple, kAmazon, kMicrosoft };
