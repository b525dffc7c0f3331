#include <gtest/gtest.h>

#include <fstream>

#include "platform/Errors.h"
#include "platform/Listeners.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/storage/ZBTagsManager.h"

namespace {

TEST(ZBTagsManager, ReplacesValuesOfTheWrongTypeByTheirDefaults) {
    const TemporaryFolder resources(Files::Folder::kResources);
    std::ofstream(resources.path() / "a.json")
        << R"({"life": {"values": [50, 60]}, "name": "Diru", "price": 1, "offer": false})";
    std::ofstream(resources.path() / "b.json")
        << R"({"life": {"unit": "hp"}, "price": 2, "on": true, "steps": [1, 2], "offer": {"price": 5}})";
    const std::vector<std::string> files{"a.json", "b.json", "missing.json"};
    int errors = 0;
    const Subscription listening = Errors::onUnhandled([&](auto&) { ++errors; });

    ZBTagsManager::start(files);
    const Json defaults = Json::parse(R"({"unit": "hp", "values": [50, 60]})");
    EXPECT_EQ(ZBTagsManager::getTable("life"), defaults);
    EXPECT_EQ(ZBTagsManager::getNumber("price"), 2);
    EXPECT_EQ(ZBTagsManager::getTable("offer"), (Json{{"price", 5}}));
    EXPECT_THROW(ZBTagsManager::getNumber("name"), std::logic_error);
    EXPECT_THROW(ZBTagsManager::getTable("unknown"), std::logic_error);
    EXPECT_EQ(errors, 0);

    struct Case {
        const char* published;
        const char* expected;
        int errors;
    };
    for (const Case& c :
         {Case{R"({"values": [70, 80], "unit": "HP"})", R"({"values": [70, 80], "unit": "HP"})", 0},
          Case{R"({"values": [70, 80], "unit": "HP", "extra": 1})",
               R"({"values": [70, 80], "unit": "HP", "extra": 1})", 0},
          Case{R"({"values": "70", "unit": "HP"})", R"({"values": [50, 60], "unit": "HP"})", 1},
          Case{R"({"values": [70, "80", 90], "unit": 7})", R"({"values": [70, "80", 90], "unit": "hp"})", 1},
          Case{R"({"values": {"a": 1}, "unit": "HP"})", R"({"values": [50, 60], "unit": "HP"})", 1},
          Case{"[]", R"({"values": [50, 60], "unit": "hp"})", 1},
          Case{R"("a text")", R"({"values": [50, 60], "unit": "hp"})", 1}}) {
        errors = 0;
        ZBTagsManager::start(files, [&](auto&&...) { return parseJson(c.published); });
        EXPECT_EQ(ZBTagsManager::getTable("life"), Json::parse(c.expected)) << c.published;
        EXPECT_EQ(errors, c.errors) << c.published;
        EXPECT_EQ(ZBTagsManager::getDefaultTable("life"), defaults);
    }

    errors = 0;
    ZBTagsManager::start(files, [](auto&&...) { return Json{"x"}; });
    EXPECT_EQ(ZBTagsManager::getTable("steps"), Json({1, 2}))
        << "one element has the wrong type, and one is missing";
    EXPECT_EQ(errors, 2);

    ZBTagsManager::start(files, [](std::string_view key, const Json&) -> std::optional<Json> {
        if (key == "name") return "";
        if (key == "price") return "cheap";
        if (key == "on") return false;
        return std::nullopt;
    });
    EXPECT_EQ(ZBTagsManager::getString("name"), "Diru");
    EXPECT_EQ(ZBTagsManager::getNumber("price"), 2);
    EXPECT_FALSE(ZBTagsManager::getBoolean("on"));
    ZBTagsManager::stop();
}

}  // namespace
