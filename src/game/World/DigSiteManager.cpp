#include "game/World/DigSiteManager.h"

#include <fmt/format.h>

#include <utility>

#include "game/World/MapDocument.h"
#include "zblibrary/storage/ZBTableToFile.h"

std::string DigSiteManager::analyticsName() const {
    return fmt::format("DigSitesContinent{}.DigSite{}", continent_, site_);
}

std::string DigSiteManager::getSaveFileName() const {
    return fmt::format("save_file_continent_{}_site_{}.json", continent_, site_);
}

GridConfiguration DigSiteManager::getGridConfiguration() const {
    GridConfiguration site = readResource(
        fmt::format("assets/DigSitesContinent{}/DigSite{}.json", continent_, site_), configurationFromMap);
    restoreSave(getSaveFileName(), [&](const Json& save) { applySaveData(save, site); });
    return site;
}

void DigSiteManager::saveGridConfiguration(const GridConfiguration& configuration,
                                           Files::Durability durability) const {
    ZBTableToFile::write(toSaveData(configuration), getSaveFileName(), durability);
}

void DigSiteManager::clearGridConfiguration() const { ZBTableToFile::remove(getSaveFileName()); }

DigSiteSummary readDigSiteSummary(int continent, int site) {
    const DigSiteManager digSite(continent, site);
    GridConfiguration map = digSite.getGridConfiguration();
    return {.type = map.digSiteType.empty() ? "kMine" : std::move(map.digSiteType),
            .digSiteName = map.digSiteName.empty() ? "Unkown" : std::move(map.digSiteName),
            .analyticsName = digSite.analyticsName(),
            .dialogue = std::move(map.dialogue),
            .totalSpecialCollectibles = map.specialCollectibles.total(),
            .specialCollectiblesCollected = map.specialCollectibles.collected()};
}
