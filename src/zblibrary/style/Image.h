// A picture as the styles describe it.
#pragma once

#include <string>

#include "platform/Picture.h"

struct ImageParams {
    std::string image;  // a file, or the sheet that holds the frame
    std::string frame;
    Size size;  // of a whole file; left out: its own
    Color color;
    double rotation = 0;                               // degrees
    Files::Folder folder = Files::Folder::kResources;  // of a whole file; downloaded ones lie elsewhere
    Point position;
};

// A frame that its sheet lacks is an error. A lost file shows as a checkerboard, and the game goes on.
class Image : public Picture {
public:
    using Params = ImageParams;
    explicit Image(const Params& params);
};

// Untrimmed, in content units.
Size getImageSize(const ImageParams& params);
