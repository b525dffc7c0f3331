// Fixture for screens of the game, with simulated taps and the back key.
#pragma once

#include <filesystem>
#include <string_view>

#include "platform/Application.h"
#include "platform/Frame.h"
#include "platform/Scene.h"
#include "platform/Screen.h"
#include "platform/Stage.h"
#include "support/GameServicesTest.h"

class ScreenTest : public GameServicesTest {
protected:
    ScreenTest() { Screen::setPixelSize({1136, 640}); }
    ~ScreenTest() override { leave(); }

    template <class S>
    static bool isAt() {
        return dynamic_cast<S*>(Scenes::current());
    }

    // Simulates that the process is killed and started again. Only the data that is in the files now remains.
    void killAndRestart() { restartFrom(copyFiles()); }

    std::filesystem::path copyFiles() const {
        const std::filesystem::path files = documents.path(), copy = files.string() + "-kept";
        std::filesystem::remove_all(copy);
        std::filesystem::copy(files, copy, std::filesystem::copy_options::recursive);
        return copy;
    }
    void restartFrom(const std::filesystem::path& copy) {
        leave();
        stopServices();
        std::filesystem::remove_all(documents.path());
        std::filesystem::rename(copy, documents.path());
        startServices();
    }

    static void pressBack() {
        Application::handle({"back", true});
        Application::handle({"back", false});
    }

    static void tap(Point position) {
        Touches::press(0, position);
        Touches::release(0, position);
    }
    // Taps the visible node with this name or text. Fails if there is none.
    static void tap(std::string_view nameOrText) { tap(positionOf(nameOrText)); }
    static Point positionOf(std::string_view nameOrText) {
        const Node* node = find(Stage::root(), nameOrText);
        EXPECT_TRUE(node) << nameOrText;
        return node ? node->contentBounds().center() : Point{};
    }
    static bool shows(std::string_view nameOrText) { return find(Stage::root(), nameOrText); }

private:
    static void leave() {
        Scenes::change([] { return std::make_unique<Scene>(); });
        Frame::advance();
    }

    static const Node* find(const Node& node, std::string_view nameOrText) {
        if (!node.visible) return nullptr;
        if (node.name == nameOrText || node.caption() == nameOrText) return &node;
        if (const auto* group = dynamic_cast<const Group*>(&node))
            for (const auto& child : group->children())
                if (const Node* found = find(*child, nameOrText)) return found;
        return nullptr;
    }
};
