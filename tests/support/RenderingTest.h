// Fixture that draws nodes off screen, to check the pixels.
#pragma once

#include <gtest/gtest.h>

#include <cstdlib>
#include <fstream>
#include <string>
#include <vector>

#include "platform/Files.h"
#include "platform/Node.h"
#include "platform/PictureFile.h"
#include "platform/Screen.h"
#include "platform/Window.h"
#include "support/TemporaryFolder.h"

class RenderingTest : public testing::Test {
protected:
    // One pixel per unit, so that content coordinates are also pixel coordinates.
    void SetUp() override { openWindow(480, 320); }

    // The window stays open for the next test, because opening one takes long.
    static void openWindow(int width, int height) {
        static Size currentSize;
        const Size size{static_cast<double>(width), static_cast<double>(height)};
        Screen::setPixelSize(size);  // another test may have set a different size
        if (size == currentSize) return;
        ASSERT_TRUE(Window::open({.width = width, .height = height, .offScreen = true}));
        currentSize = size;
    }

    void draw() { draw(stage); }
    void draw(const Node& node) {
        Window::paint(node);
        pixels_ = Window::pixels();
        // Set KEEP_PICTURES to a folder to look at what a test has drawn.
        if (const char* folder = std::getenv("KEEP_PICTURES"))
            Window::save(std::string(folder) + "/" +
                         testing::UnitTest::GetInstance()->current_test_info()->name() + ".png");
    }

    // Returns red, green and blue as digits from 0 to 9, such as "900" for red, so that failures are easy to
    // read.
    std::string colorAt(int x, int y) const {
        const std::uint8_t* pixel = &pixels_.rgba[static_cast<size_t>(y * pixels_.width + x) * 4];
        std::string text;
        for (int i = 0; i < 3; ++i) text += static_cast<char>('0' + (pixel[i] * 9 + 127) / 255);
        return text;
    }

    // Writes an image file from rows of letters, each `block` pixels wide and high: r, g, b, y (yellow), w
    // (white). Any other letter is black.
    void writePicture(const std::string& name, const std::vector<std::string>& rows, int block = 1) const {
        Pixels pixels{static_cast<int>(rows[0].size()) * block, static_cast<int>(rows.size()) * block, {}};
        for (int y = 0; y < pixels.height; ++y)
            for (int x = 0; x < pixels.width; ++x) {
                const char letter = rows[y / block][x / block];
                const auto has = [&](const char* letters) {
                    return static_cast<std::uint8_t>(
                        std::string_view(letters).find(letter) != std::string_view::npos ? 255 : 0);
                };
                for (const std::uint8_t value : {has("rwy"), has("gwy"), has("bw"), std::uint8_t{255}})
                    pixels.rgba.push_back(value);
            }
        std::string whyNot;
        ASSERT_TRUE(PictureFile::write(resources.path() / name, pixels, whyNot)) << whyNot;
    }

    void writeText(const std::string& name, const std::string& text) const {
        std::ofstream(resources.path() / name) << text;
    }

    TemporaryFolder resources{Files::Folder::kResources};
    Group stage;

private:
    Pixels pixels_;
};
