#include "game/World/ContinentLevelsManager.h"

#include <fmt/format.h>

#include "game/World/MapDocument.h"
#include "zblibrary/core/Service.h"
#include "zblibrary/storage/ZBTableToFile.h"

namespace ContinentLevelsManager {

namespace {
using Levels = ZBGameLevelsManager<ContinentLevel, LevelSavedInfos>;
Service<Levels> levels{"ContinentLevelsManager"};
}  // namespace

void start() { levels.emplace(Levels::Params{.key = "ContinentLevelsManager", .levels = continentLevels()}); }
void stop() { levels.reset(); }

Continent& getLevel() {
    Continent* current = levels->getLevel();
    return current ? *current : *levels->getLevelForIndex(1);
}
Continent* getLevelForIndex(int index) { return levels->getLevelForIndex(index); }
void setLevel(int index) { levels->setLevel(index); }

DigSiteManager getCurrentDigSite() {
    const Continent& continent = getLevel();
    const int first = continent.level->initialDigsite;
    const int site = continent.savedInfos.currentDigSite;
    const bool isThere = site >= first && site < first + continent.level->totalDigSites;
    return DigSiteManager(continent.index, isThere ? site : first);
}
void setCurrentDigSite(int site) { getLevel().savedInfos.currentDigSite = site; }

ContinentConfiguration getConfiguration(int index) {
    ContinentConfiguration continent =
        readResource(fmt::format("assets/ContinentLevels/Continent{}.json", index), continentFromMap);
    restoreSave(getSaveFileName(index), [&](const Json& save) { applySaveData(save, continent); });
    return continent;
}

void saveConfiguration(int index, const ContinentConfiguration& continent, Files::Durability durability) {
    ZBTableToFile::write(toSaveData(continent), getSaveFileName(index), durability);
}

std::string getSaveFileName(int continent) { return fmt::format("save_file_continent_{}.json", continent); }

void reset() {
    const AtomicSave atomicSave;
    for (int continent = 1; const ContinentLevel& level : continentLevels()) {
        ZBTableToFile::remove(getSaveFileName(continent));
        for (int site = 0; site < level.totalDigSites; ++site)
            DigSiteManager(continent, level.initialDigsite + site).clearGridConfiguration();
        ++continent;
    }
    levels->reset();
}

}  // namespace ContinentLevelsManager
