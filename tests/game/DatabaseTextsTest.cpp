// The texts of the database in the places where the game shows them, in units of the content area.
#include <gtest/gtest.h>

#include <sstream>

#include "platform/Text.h"
#include "support/Folders.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/stores/ZBDB.h"
#include "zblibrary/style/ZBBitmapText.h"

namespace {

// Each test gets a fresh fixture, so the database is prepared and closed again around every single
// test.
class DatabaseTexts : public testing::Test {
protected:
    DatabaseTexts() {
        Files::setFolder(Files::Folder::kResources, kBuiltResources);
        EXPECT_TRUE(ZBDB::prepare());
        ZBBitmapText::start();
    }
    ~DatabaseTexts() override {
        ZBBitmapText::stop();
        ZBDB::close();
    }

    // The width is given and only the height is compared, so a text fails when it grows too tall
    // for its place at that width.
    static void expectFit(const std::string& text, double size, Size place) {
        const Text shown({.text = text, .font = "berlinsansfbreg", .size = size, .width = place.width});
        EXPECT_LE(shown.box().height, place.height) << text;
    }
    // No width is given here, so the box has the text's own width, which must stay within the
    // limit.
    static void expectWidth(const std::string& text, double size, double width) {
        EXPECT_LE(Text({.text = text, .font = "berlinsansfbreg", .size = size}).box().width, width) << text;
    }

    // A member is built before the constructor's body and destroyed after the destructor's, so
    // this folder exists from before ZBDB::prepare() until after ZBDB::close().
    TemporaryFolder documents{Files::Folder::kDocuments};
};

TEST_F(DatabaseTexts, FitTheDialogueBox) {
    ZBDB::forEach("SELECT char, dialogue FROM dialogue", {}, [](const ZBDB::Row& row) {
        std::istringstream lines(row.text("dialogue"));
        std::string line;
        // Counts from 0, so only the first line gets the narrower limit. After the loop it is the
        // number of lines, and an empty dialogue gives 0.
        int count = 0;
        for (; std::getline(lines, line); ++count) {
            // Deze's portrait stands before the upper right corner.
            expectWidth(line, 17, row.text("char") == "Deze" && count == 0 ? 322 : 400);
        }
        EXPECT_LE(count, 3) << row.text("dialogue");
    });
}

TEST_F(DatabaseTexts, FitThePopupsOfEquipmentAndRelics) {
    const double headerWidth = 118;
    ZBDB::forEach("SELECT name, description, have_modifier FROM equip", {}, [&](const ZBDB::Row& row) {
        expectWidth(row.text("name"), 14, headerWidth);
        expectWidth(row.text("have_modifier"), 12, 145);
        expectFit(row.text("description"), 12, {135, 50});
    });
    ZBDB::forEach("SELECT name, description FROM relic", {}, [&](const ZBDB::Row& row) {
        expectWidth(row.text("name"), 14, headerWidth);
        expectFit(row.text("description"), 12, {245, 50});
    });
}

}  // namespace
