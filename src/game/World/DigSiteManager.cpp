#include "game/World/DigSiteManager.h"

#include <fmt/format.h>

#include <stdexcept>

#include "platform/Errors.h"
#include "platform/Files.h"
#include "zblibrary/stores/ZBTableToFile.h"

std::string DigSiteManager::configurationFilePath() const {
    return fmt::format("DigSitesContinent{}.DigSite{}", continent_, site_);
}

std::string DigSiteManager::getSaveFileName() const {
    return fmt::format("save_file_continent_{}_site_{}.json", continent_, site_);
}

GridConfiguration DigSiteManager::getGridConfiguration() const {
    if (const Json save = ZBTableToFile::readMap(getSaveFileName()); !save.empty()) {
        try {
            return configurationFromSave(save);
        } catch (const std::exception& error) {
            Errors::report(fmt::format("{}: {}", getSaveFileName(), error.what()));
            Files::moveAside(getSaveFileName(), Files::Folder::kDocuments);
        }
    }
    const std::string path = fmt::format("assets/DigSitesContinent{}/DigSite{}.json", continent_, site_);
    const auto map = ZBTableToFile::read(path, Files::Folder::kResources);
    if (!map) throw std::runtime_error("ERROR : DigSiteManager : getGridConfiguration - there is no " + path);
    return configurationFromMap(*map);
}

void DigSiteManager::saveGridConfiguration(const GridConfiguration& configuration) const {
    ZBTableToFile::write(saveFrom(configuration), getSaveFileName());
}

void DigSiteManager::clearGridConfiguration() const {
    ZBTableToFile::write(Json::object(), getSaveFileName());
}

std::string DigSiteManager::getSiteType() const {
    const std::string type = getGridConfiguration().digSiteType;
    return type.empty() ? "kMine" : type;
}

DigSiteSummary DigSiteManager::getDigSiteInfo() const {
    const GridConfiguration site = getGridConfiguration();
    return {.digSiteName = site.digSiteName.empty() ? "Unkown" : site.digSiteName,
            .totalSpecialCollectibles = site.specialCollectibles.total(),
            .specialCollectiblesCollected = site.specialCollectibles.collected()};
}

bool DigSiteManager::hasHiddenItems() const {
    const DigSiteSummary info = getDigSiteInfo();
    return info.specialCollectiblesCollected < info.totalSpecialCollectibles;
}
