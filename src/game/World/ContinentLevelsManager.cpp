#include "game/World/ContinentLevelsManager.h"

#include <fmt/format.h>

#include <optional>
#include <stdexcept>

#include "platform/Errors.h"
#include "platform/Files.h"
#include "zblibrary/stores/ZBTableToFile.h"

namespace ContinentLevelsManager {

namespace {
using Levels = ZBGameLevelsManager<ContinentLevel, LevelSavedInfos>;
std::optional<Levels> levels;
}  // namespace

void start() { levels.emplace(Levels::Params{.key = "ContinentLevelsManager", .levels = continentLevels()}); }
void stop() { levels.reset(); }

Continent& getLevel() {
    Continent* current = levels.value().getLevel();
    return current ? *current : *levels->getLevelForIndex(1);
}
Continent* getLevelForIndex(int index) { return levels.value().getLevelForIndex(index); }
void setLevel(int index) { levels.value().setLevel(index); }

DigSiteManager getCurrentDigSite() {
    return DigSiteManager(getLevel().index, getLevel().savedInfos.currentDigSite);
}

ContinentConfiguration getConfiguration(int index) {
    const std::string path = fmt::format("assets/ContinentLevels/Continent{}.json", index);
    const auto map = ZBTableToFile::read(path, Files::Folder::kResources);
    if (!map)
        throw std::runtime_error("ERROR : ContinentLevelsManager : getConfiguration - there is no " + path);
    ContinentConfiguration continent = continentFromMap(*map);
    const std::string fileName = getSaveFileName(index);
    if (const Json save = ZBTableToFile::readMap(fileName); !save.empty()) {
        try {
            restoreFrom(save, continent);
        } catch (const std::exception& error) {
            Errors::report(fmt::format("{}: {}", fileName, error.what()));
            Files::moveAside(fileName, Files::Folder::kDocuments);
        }
    }
    return continent;
}

void saveConfiguration(int index, const ContinentConfiguration& continent) {
    ZBTableToFile::write(saveFrom(continent), getSaveFileName(index));
}

std::string getSaveFileName(int continent) { return fmt::format("save_file_continent_{}.json", continent); }

void reset() {
    const SavedTogether journey;
    for (int continent = 1; const ContinentLevel& level : continentLevels()) {
        ZBTableToFile::write(Json::object(), getSaveFileName(continent));
        for (int site = 0; site < level.totalDigSites; ++site)
            DigSiteManager(continent, level.initialDigsite + site).clearGridConfiguration();
        ++continent;
    }
    levels.value().reset();
}

}  // namespace ContinentLevelsManager
