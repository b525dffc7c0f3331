#include "platform/Stage.h"

namespace Stage {

namespace {

struct Layers {
    Group root;
    Group& scenes = root.add<Group>();
    Group& top = root.add<Group>();
    Group& dialogs = root.add<Group>();

    Layers() {
        scenes.name = "scenes";
        top.name = "top";
        dialogs.name = "dialogs";
        top.ignoresPauseAll = dialogs.ignoresPauseAll = true;
    }
};

Layers& layers() {
    static Layers all;
    return all;
}

}  // namespace

Group& root() { return layers().root; }
Group& scenes() { return layers().scenes; }
Group& top() { return layers().top; }
Group& dialogs() { return layers().dialogs; }

}  // namespace Stage
