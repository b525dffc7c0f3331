#include <gtest/gtest.h>

#include <fstream>
#include <type_traits>

#include "support/TemporaryFolder.h"
#include "zblibrary/storage/ZBDameReader.h"

static_assert(!std::is_copy_constructible_v<DameLevel>,
              "the items of a copy would refer to the items of the original");

TEST(ZBDameReader, LinksItemsInTheOrderOfTheFile) {
    const TemporaryFolder resources(Files::Folder::kResources);
    std::ofstream(resources.path() / "level.json") << R"({
        "layers": [{"items": [{"linkId": 1, "x": 5}, {"linkId": 2}]}, {}, {"items": [{"linkId": "3"}, {}]}],
        "links": [{"from": 1, "to": 3}, {"from": 1, "to": 2}, {"from": 1, "to": 9}, {}]})";
    const DameLevel level = ZBDameReader::readFile("level.json");
    ASSERT_EQ(level.layers.size(), 3U);
    const DameItem& first = level.layers[0][0];
    EXPECT_EQ(first.values.at("x"), 5);
    EXPECT_EQ(first.linksTo, (std::vector<DameItem*>{const_cast<DameItem*>(&level.layers[2][0]),
                                                     const_cast<DameItem*>(&level.layers[0][1])}));
    EXPECT_EQ(level.layers[0][1].linksFrom.size(), 1U);
    EXPECT_THROW(ZBDameReader::readFile("none.json"), std::runtime_error);
}
