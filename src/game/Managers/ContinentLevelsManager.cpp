#include "game/Managers/ContinentLevelsManager.h"

#include <fmt/format.h>

#include <optional>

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

DigSiteManager getDigSiteByNumber(int site) { return DigSiteManager(getLevel().index, site); }
DigSiteManager getCurrentDigSite() { return getDigSiteByNumber(getLevel().savedInfos.currentDigSite); }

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
