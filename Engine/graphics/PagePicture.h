#pragma once
#include "graphics/Pages.h"

/// A picture made ready for the pages, with its rim and smaller levels. Any thread may make one.
struct PagePicture {
    PagePicture(const Picture& picture, Pages::Kind kind) : PagePicture(picture, kind, 0, 0, picture.width, picture.height) {}
    PagePicture(const Picture& picture, Pages::Kind kind, int x, int y, int width, int height);    // of a part
    Pages::Kind kind;
    int width, height, rim = 0;
    std::vector<Picture> levels;
    Weak<Object> owner;    // when it has gone, nobody will ask for the picture again
};
