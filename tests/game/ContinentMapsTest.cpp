#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cctype>
#include <cstring>
#include <filesystem>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "game/Configs/ContinentsConfig.h"
#include "game/World/BlockTiles.h"
#include "game/World/ContinentLevelsManager.h"
#include "game/World/MapDocument.h"
#include "support/Maps.h"

// Checks the maps of the five continents, and whether the stone men's dialogue fits them.
namespace {

constexpr int kOpenSea = 155;  // code of water without an image

std::string lowerCase(std::string word) {
    std::transform(word.begin(), word.end(), word.begin(), [](unsigned char c) { return std::tolower(c); });
    return word;
}

int distance(CellCoord a, CellCoord b) { return std::abs(a.col - b.col) + std::abs(a.row - b.row); }

enum Side { Top, Right, Bottom, Left };  // same order as kNeighbourSteps
constexpr std::array<const char*, 4> kSideNames = {"top", "right", "bottom", "left"};

// What a tile shows, read from the name of its image: the terrain at the four corners of the cell (clockwise
// from the top left; empty: sea), and the sides where a path, river or lava flow continues.
struct Piece {
    std::array<std::string, 4> corners{};
    bool blend = false;   // at empty corners, the tile below is visible
    std::string route{};  // "path", "river" or "lavaflow"
    std::set<Side> sides{};
};

std::set<Side> sidesIn(const std::string& name) {
    std::set<Side> sides{};
    for (int side = Top; side <= Left; ++side) {
        if (name.find(kSideNames[side]) != std::string::npos) sides.insert(Side(side));
    }
    if (name.find("bot") != std::string::npos) sides.insert(Bottom);
    return sides;
}

std::optional<Piece> groundPiece(const std::string& frame) {
    const std::string ground = frame.substr(0, frame.find('_'));
    const std::string shape = frame.substr(ground.size() + 1);
    const std::set<Side> sides = sidesIn(shape);
    const auto has = [&](const char* word) { return shape.find(word) != std::string::npos; };
    Piece piece;
    piece.blend = has("blend_");
    const auto fill = [&](auto isFilled) {
        constexpr std::array<std::array<Side, 2>, 4> corners = {
            {{Top, Left}, {Top, Right}, {Bottom, Right}, {Bottom, Left}}};
        for (int i = 0; i < 4; ++i) {
            if (isFilled(sides.count(corners[i][0]) + sides.count(corners[i][1]))) piece.corners[i] = ground;
        }
        return piece;
    };
    if (has("mid")) return fill([](auto) { return true; });
    if (has("inscorner_")) return fill([](auto shared) { return shared < 2; });
    if (has("corner_")) return fill([](auto shared) { return shared == 0; });
    if (has("mouth_")) {
        piece.route = ground == "lava" ? "lavaflow" : "river";
        piece.sides = {Side((*sides.begin() + 2) % 4)};
    }
    if (has("border_") || has("bay_") || has("cape_") || has("mouth_"))
        return fill([](auto shared) { return shared == 0; });
    return std::nullopt;
}

class ContinentMap {
public:
    explicit ContinentMap(int number) : index(number) {
        const BlockTiles tiles(readResource("assets/ContinentLevels/TileCatalogue.json"));
        for (const GridLayer& layer : continent.backgroundLayers) {
            forEachCode(layer, [&](int code, CellCoord cell) { read(tiles, layer.type, code, cell); });
        }
        forEachCode(continent.explorationLayer,
                    [&](int code, CellCoord cell) { siteCells.emplace(code, cell); });
    }

    int index;
    ContinentConfiguration continent = ContinentLevelsManager::getConfiguration(index);
    std::vector<std::string> faults;
    std::multimap<int, CellCoord> siteCells;
    std::map<CellCoord, std::vector<std::string>> frames;
    std::map<CellCoord, std::vector<Piece>> ground, routes;
    std::set<CellCoord> water;

    void fault(CellCoord cell, const std::string& rule) {
        faults.push_back(std::string(continentLevels()[index - 1].label) + " " + nameOf(cell) + ": " + rule);
    }
    bool isLand(CellCoord cell) const { return ground.count(cell) != 0; }

    CellCoord siteCell(int site) const {
        const auto found = siteCells.find(site);
        return found == siteCells.end() ? CellCoord{0, 0} : found->second;
    }

    // Returns the terrain at a corner of a cell; empty: sea. The topmost tile that covers the corner counts.
    std::string corner(CellCoord cell, int which) const {
        std::string result;
        const auto found = ground.find(cell);
        if (found == ground.end()) return result;
        for (const Piece& piece : found->second) {
            if (!piece.blend || !piece.corners[which].empty()) result = piece.corners[which];
        }
        return result;
    }

    bool shows(CellCoord cell, const std::string& frame) const {
        const auto found = frames.find(cell);
        return found != frames.end() && std::ranges::count(found->second, frame) != 0;
    }

private:
    template <class Action>
    static void forEachCode(const GridLayer& layer, Action action) {
        for (CellCoord cell{.row = 1}; cell.row <= std::ssize(layer.map); ++cell.row)
            for (cell.col = 1; cell.col <= std::ssize(layer.map[0]); ++cell.col)
                if (const int code = at(layer.map, cell)) action(code, cell);
    }

    void read(const BlockTiles& tiles, LayerType type, int code, CellCoord cell) {
        if (type == kLayerType4) water.insert(cell);
        if (type == kLayerType4 && code == kOpenSea) return;
        const std::string* tile = tiles.getTile(type, code);
        if (!tile) {
            fault(cell, fmt::format("code {} is not in the catalogue of layer type {}", code, int(type)));
            return;
        }
        const std::string& frame = *tile;
        frames[cell].push_back(frame);
        if (type == kLayerType4) return;
        if (type != kLayerType7) {
            if (const auto piece = groundPiece(frame)) {
                ground[cell].push_back(*piece);
                if (!piece->route.empty()) routes[cell].push_back(*piece);
            }
            return;
        }
        const std::string route = frame.substr(0, frame.find('_'));
        if (route != "path" && route != "river" && route != "lavaflow") return;
        Piece piece{.route = route, .sides = sidesIn(frame)};
        if (frame.find("fork") != std::string::npos) {
            const Side branch = *piece.sides.begin();
            piece.sides = {branch, Side((branch + 1) % 4), Side((branch + 3) % 4)};
        }
        if (frame.find("bridge") != std::string::npos) {
            routes[cell].push_back({.route = "path", .sides = {Left, Right}});
        }
        routes[cell].push_back(piece);
    }
};

class ContinentMaps : public testing::TestWithParam<int> {
protected:
    const UntouchedMaps maps;
    ContinentMap map{GetParam()};

    void TearDown() override {
        for (const std::string& fault : map.faults) ADD_FAILURE() << fault;
    }
};

// If the size of a map changes, players lose the cells that they have revealed.
TEST_P(ContinentMaps, KeepTheirSize) {
    const std::array<CellCoord, 5> sizes{{{40, 35}, {70, 45}, {60, 60}, {65, 55}, {66, 51}}};
    EXPECT_EQ((CellCoord{map.continent.columns(), map.continent.rows()}), sizes.at(GetParam() - 1));
}

TEST_P(ContinentMaps, HaveEverySiteOnceOnLand) {
    std::set<int> expected = {kHouseCode};
    const std::string folder = fmt::format("{}/assets/DigSitesContinent{}", kSourceFolder, GetParam());
    for (const auto& file : std::filesystem::directory_iterator(folder))
        expected.insert(std::stoi(file.path().stem().string().substr(std::strlen("DigSite"))));
    constexpr int kNothingToSayYet = 57;
    if (GetParam() == 3) expected.erase(kNothingToSayYet);
    for (int site : expected) EXPECT_EQ(map.siteCells.count(site), 1u) << "site " << site;
    for (const auto& [site, cell] : map.siteCells) {
        const std::string name = "site " + std::to_string(site);
        if (!expected.count(site)) {
            map.fault(cell, name + " does not belong to this continent");
        } else if (site != kHouseCode && !readDigSiteSummary(GetParam(), site).isStoneMan()) {
            const ContinentLevel& level = continentLevels()[GetParam() - 1];
            if (site < level.initialDigsite || site >= level.initialDigsite + level.totalDigSites)
                map.fault(cell, name + " is beyond the totalDigSites of ContinentsConfig.cpp");
        }
        for (int corner = 0; corner < 4; ++corner) {
            if (map.corner(cell, corner).empty()) map.fault(cell, name + " is partly on water");
        }
    }
}

TEST_P(ContinentMaps, HaveEachSiteOnTheTerrainOfItsIcon) {
    const BlockTiles tiles(readResource("assets/ContinentLevels/TileCatalogue.json"));
    for (const auto& [site, cell] : map.siteCells) {
        if (site == kHouseCode) continue;
        const std::string type = readDigSiteSummary(GetParam(), site).type;
        if (!tiles.getIcon(type)) map.fault(cell, "a " + type + " has no icon");
        for (const char* ground : {"Grass", "Desert", "Snow", "Lava", "Magic"}) {
            if (!type.ends_with(ground)) continue;
            bool found = false;
            for (int corner = 0; corner < 4; ++corner) found |= map.corner(cell, corner) == lowerCase(ground);
            if (!found) map.fault(cell, "a " + type + " needs its own ground");
        }
    }
}

TEST_P(ContinentMaps, HaveOnlyCellsThatAreEitherSeaOrLand) {
    for (int row = 1; row <= map.continent.rows(); ++row) {
        for (int column = 1; column <= map.continent.columns(); ++column) {
            const CellCoord cell{column, row};
            if (map.water.count(cell) && map.isLand(cell))
                map.fault(cell, "is land and water at once, so it can never be explored");
            if (!map.water.count(cell) && !map.isLand(cell))
                map.fault(cell, "is neither land nor water, so fog covers open sea");
        }
    }
}

TEST_P(ContinentMaps, HaveMatchingNeighbourTiles) {
    // At each corner of the grid, four cells meet. All of them must have the same terrain there.
    for (int row = 1; row <= map.continent.rows(); ++row) {
        for (int column = 1; column <= map.continent.columns(); ++column) {
            const CellCoord cell{column, row};
            if (column < map.continent.columns() &&
                (map.corner(cell, 1) != map.corner({column + 1, row}, 0) ||
                 map.corner(cell, 2) != map.corner({column + 1, row}, 3))) {
                map.fault(cell, "does not fit its right neighbour");
            }
            if (row < map.continent.rows() && (map.corner(cell, 3) != map.corner({column, row + 1}, 0) ||
                                               map.corner(cell, 2) != map.corner({column, row + 1}, 1))) {
                map.fault(cell, "does not fit the cell below");
            }
        }
    }
}

TEST_P(ContinentMaps, HaveConnectedPathsAndRivers) {
    for (const auto& [cell, pieces] : map.routes) {
        for (const Piece& piece : pieces) {
            for (Side side : piece.sides) {
                const auto next = map.routes.find(cell + kNeighbourSteps[side]);
                const Side back = Side((side + 2) % 4);
                const bool joined =
                    next != map.routes.end() && std::ranges::any_of(next->second, [&](const Piece& other) {
                        return other.route == piece.route && other.sides.count(back);
                    });
                if (!joined) map.fault(cell, piece.route + " has no continuation at the " + kSideNames[side]);
            }
        }
    }
}

// If players follow a path through the fog, they must find something at its end.
TEST_P(ContinentMaps, HavePathsThatEndAtSites) {
    std::set<CellCoord> worthSeeing;
    for (const auto& [site, cell] : map.siteCells) worthSeeing.insert(cell);
    for (const auto& [cell, pieces] : map.routes)
        for (const Piece& piece : pieces)
            if (piece.route == "path" && piece.sides.size() == 1 && !worthSeeing.count(cell))
                map.fault(cell, "the path ends at nothing");
}

TEST_P(ContinentMaps, HaveEachSiteNearAnother) {
    // Ripples show a hidden site up to ten cells away. So the next site must be at most twice as far from a
    // site that the player knows.
    constexpr int kReach = 20;
    std::vector<CellCoord> known = {map.siteCell(kHouseCode)}, hidden;
    for (const auto& [site, cell] : map.siteCells) {
        if (site != kHouseCode) hidden.push_back(cell);
    }
    while (!hidden.empty()) {
        const auto next = std::ranges::find_if(hidden, [&](CellCoord cell) {
            return std::ranges::any_of(known, [&](CellCoord from) { return distance(from, cell) <= kReach; });
        });
        if (next == hidden.end()) break;
        known.push_back(*next);
        hidden.erase(next);
    }
    for (CellCoord cell : hidden) map.fault(cell, "is too far from every other site");
}

INSTANTIATE_TEST_SUITE_P(All, ContinentMaps, testing::Range(1, 6), [](const auto& test) {
    return std::string(continentLevels()[test.param - 1].label);
});

// In the tutorial, the player reveals five cells in turn. The ripples must show that the next site gets
// closer, until the last cell is Blackrock Mine.
TEST(ContinentMapOfIsmia, LeadsTheTutorialToTheSecondSite) {
    const UntouchedMaps maps;
    const ContinentMap map(1);
    EXPECT_EQ(map.siteCell(1), (CellCoord{11, 12}));
    struct Step {
        CellCoord cell;
        int ripple;  // distance to the nearest unknown site; 0 if it is too far away
    };
    for (const Step& step : {Step{{17, 11}, 0}, Step{{20, 13}, 10}, Step{{21, 13}, 9}, Step{{23, 19}, 1}}) {
        EXPECT_TRUE(map.isLand(step.cell)) << nameOf(step.cell);
        int nearest = 11;
        for (const auto& [site, cell] : map.siteCells) {
            EXPECT_NE(cell, step.cell) << "site " << site;
            if (site != kHouseCode && site != 1) nearest = std::min(nearest, distance(cell, step.cell));
        }
        EXPECT_EQ(nearest > 10 ? 0 : nearest, step.ripple) << nameOf(step.cell);
    }
    EXPECT_EQ(map.siteCell(2), (CellCoord{23, 20}));
}

// Checks what the stone men say about the maps.
TEST(StoneMen, GiveCorrectDirections) {
    const UntouchedMaps maps;
    const ContinentMap ismia(1), gitsis(2), pyrrhia(4), aesis(5);
    EXPECT_LT(ismia.siteCell(3).col, ismia.continent.columns() / 3) << "the iron pick lies in a western tomb";

    EXPECT_EQ(gitsis.siteCell(49).col, gitsis.siteCell(9).col) << "he faces the armour of Warrior's Cave";
    EXPECT_LT(gitsis.siteCell(49).row, gitsis.siteCell(9).row);

    EXPECT_TRUE(pyrrhia.shows(pyrrhia.siteCell(27) + CellCoord{-1, 0}, "lava_stonepillar"))
        << "the holy sword lies between two pillars";
    EXPECT_TRUE(pyrrhia.shows(pyrrhia.siteCell(27) + CellCoord{1, 0}, "lava_firepillar"));
    EXPECT_EQ(pyrrhia.corner(pyrrhia.siteCell(25), 0), "snow") << "the icy land in the north";

    EXPECT_EQ(aesis.siteCell(66).col, aesis.siteCell(62).col) << "he looks at the back of an older one";
    EXPECT_LT(aesis.siteCell(66).row, aesis.siteCell(62).row);
    EXPECT_GE(aesis.siteCell(38).row, aesis.continent.rows() - 2)
        << "the best pick lies at the edge of the world";
}

TEST(StoneMen, HaveTheExpectedSpeakers) {
    struct Talk {
        int continent, site;
        std::string speakers;  // R Roveze, D Diru, Z Deze
    };
    const std::vector<Talk> talks = {
        {1, 44, "RR"},    {1, 45, "RZD"},  {1, 46, "RD"},      {2, 47, "RZRD"},  {2, 48, "RRD"},
        {2, 49, "RDZ"},   {2, 50, "R"},    {2, 51, "RZRD"},    {3, 52, "RZRZR"}, {3, 53, "RD"},
        {3, 54, "RDRZD"}, {3, 55, "RDRD"}, {3, 56, "RR"},      {3, 57, "R"},     {4, 57, "R"},
        {4, 58, "R"},     {4, 59, "R"},    {4, 60, "RDRRZRD"}, {4, 61, "R"},     {5, 62, "R"},
        {5, 63, "R"},     {5, 64, "R"},    {5, 65, "RDZD"},    {5, 66, "R"},     {5, 67, "R"},
    };
    const std::map<std::string, char> letters = {{"Roveze", 'R'}, {"Diru", 'D'}, {"Deze", 'Z'}};
    const UntouchedMaps maps;
    for (const Talk& talk : talks) {
        const DigSiteSummary stoneMan = readDigSiteSummary(talk.continent, talk.site);
        EXPECT_TRUE(stoneMan.isStoneMan()) << talk.site;
        std::string speakers;
        for (const DialogueLine& line : stoneMan.dialogue) speakers += letters.at(line.character);
        EXPECT_EQ(speakers, talk.speakers) << talk.site;
    }
}

}  // namespace
