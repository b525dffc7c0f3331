#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cctype>
#include <filesystem>
#include <fstream>
#include <map>
#include <nlohmann/json.hpp>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "game/Configs/ContinentsConfig.h"
#include "support/Folders.h"

// Checks the documents of the five continents and of their stone men as they lie in assets/. Cells are
// counted from 1.
namespace {

using Json = nlohmann::json;

const std::string kAssets = std::string(kSourceFolder) + "/assets/";
constexpr int kHouse = -1;
constexpr int kOpenSea = 155;  // a water code without a picture

struct Cell {
    int column, row;
    auto operator<=>(const Cell&) const = default;
    Cell operator+(Cell other) const { return {column + other.column, row + other.row}; }
};

std::string text(Cell cell) {
    return "(" + std::to_string(cell.column) + "," + std::to_string(cell.row) + ")";
}

std::string lowerCase(std::string word) {
    std::transform(word.begin(), word.end(), word.begin(), [](unsigned char c) { return std::tolower(c); });
    return word;
}

int distance(Cell a, Cell b) { return std::abs(a.column - b.column) + std::abs(a.row - b.row); }

Json document(const std::string& path) {
    std::ifstream file(kAssets + path);
    if (!file) throw std::runtime_error("missing document: " + path);
    return Json::parse(file);
}

// The map editor writes properties as a list of {name, value}, by hand they are an object.
std::string property(const Json& node, const std::string& name) {
    const Json& properties = node.at("properties");
    if (properties.is_object()) return properties.value(name, "");
    for (const Json& entry : properties) {
        if (entry.at("name") == name) return entry.at("value");
    }
    return "";
}

struct Continent {
    const char* name;
    int index, columns, rows;
    const char* firstLayer;
    int firstType;
    int firstSite, lastSite;    // dig sites
    int firstStone, lastStone;  // stone men
};

void PrintTo(const Continent& continent, std::ostream* out) { *out << continent.name; }

const std::array kContinents = {
    Continent{"Ismia", 1, 40, 35, "Grass", 2, 1, 4, 44, 46},
    Continent{"Gitsis", 2, 70, 45, "Grass", 2, 5, 13, 47, 51},
    Continent{"Kryos", 3, 60, 60, "Grass", 2, 14, 22, 52, 57},
    Continent{"Pyrrhia", 4, 65, 55, "Lava", 1, 23, 32, 57, 61},
    Continent{"Aesis", 5, 66, 51, "Magic", 6, 33, 42, 62, 67},
};

std::string sitePath(const Continent& continent, int site) {
    return "DigSitesContinent" + std::to_string(continent.index) + "/DigSite" + std::to_string(site) +
           ".json";
}

enum Side { Top, Right, Bottom, Left };
constexpr std::array<Cell, 4> kStep = {Cell{0, -1}, Cell{1, 0}, Cell{0, 1}, Cell{-1, 0}};
constexpr std::array<const char*, 4> kSideNames = {"top", "right", "bottom", "left"};

// What a frame name says about its piece: the ground at the four corners of the cell (top left, then
// clockwise; empty is sea) and the sides over which a way leaves it.
struct Piece {
    std::array<std::string, 4> corners{};
    bool blend = false;  // corners that are empty show the ground below
    std::string way{};   // "path", "river" or "lavaflow"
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
    const auto fill = [&](auto lies) {
        constexpr std::array<std::array<Side, 2>, 4> corners = {
            {{Top, Left}, {Top, Right}, {Bottom, Right}, {Bottom, Left}}};
        for (int i = 0; i < 4; ++i) {
            if (lies(sides.count(corners[i][0]) + sides.count(corners[i][1]))) piece.corners[i] = ground;
        }
        return piece;
    };
    if (has("mid")) return fill([](auto) { return true; });
    if (has("inscorner_")) return fill([](auto shared) { return shared < 2; });
    if (has("corner_")) return fill([](auto shared) { return shared == 0; });
    if (has("mouth_")) {
        piece.way = ground == "lava" ? "lavaflow" : "river";
        piece.sides = {Side((*sides.begin() + 2) % 4)};
    }
    if (has("border_") || has("bay_") || has("cape_") || has("mouth_"))
        return fill([](auto shared) { return shared == 0; });
    return std::nullopt;
}

class ContinentMap {
public:
    explicit ContinentMap(const Continent& which)
        : continent(which), catalogue_(document("ContinentLevels/TileCatalogue.json")) {
        json = document("ContinentLevels/Continent" + std::to_string(continent.index) + ".json");
        for (const Json& layer : json.at("layers")) {
            const std::string type = property(layer, "type");
            for (std::size_t i = 0; i < layer.at("data").size(); ++i) {
                // an editor without signed numbers writes the house as 4294967295
                const int code = static_cast<int>(layer["data"][i].get<long long>());
                if (code != 0)
                    read(type, code, {int(i) % continent.columns + 1, int(i) / continent.columns + 1});
            }
        }
    }

    Continent continent;
    Json json;
    std::vector<std::string> faults;
    std::multimap<int, Cell> places;
    std::map<Cell, std::vector<std::string>> frames;
    std::map<Cell, std::vector<Piece>> ground, ways;
    std::set<Cell> water;

    void fault(Cell cell, const std::string& rule) {
        faults.push_back(std::string(continent.name) + " " + text(cell) + ": " + rule);
    }
    bool isLand(Cell cell) const { return ground.count(cell) != 0; }

    Cell place(int site) const {
        const auto found = places.find(site);
        return found == places.end() ? Cell{0, 0} : found->second;
    }

    // The ground at a corner of a cell, as the topmost piece tells it; empty is sea.
    std::string corner(Cell cell, int which) const {
        std::string result;
        const auto found = ground.find(cell);
        if (found == ground.end()) return result;
        for (const Piece& piece : found->second) {
            if (!piece.blend || !piece.corners[which].empty()) result = piece.corners[which];
        }
        return result;
    }

    bool shows(Cell cell, const std::string& frame) const {
        const auto found = frames.find(cell);
        return found != frames.end() && std::ranges::count(found->second, frame) != 0;
    }

private:
    void read(const std::string& type, int code, Cell cell) {
        if (type == "5") {
            places.emplace(code, cell);
            return;
        }
        if (type == "4") water.insert(cell);
        if (type == "4" && code == kOpenSea) return;
        const Json& codes = catalogue_.value(type, Json::object());
        const auto entry = codes.find(std::to_string(code));
        if (entry == codes.end()) {
            fault(cell, "code " + std::to_string(code) + " is not in the catalogue of layer type " + type);
            return;
        }
        const std::string frame = *entry;
        frames[cell].push_back(frame);
        if (type == "4") return;
        if (type != "7") {
            if (const auto piece = groundPiece(frame)) {
                ground[cell].push_back(*piece);
                if (!piece->way.empty()) ways[cell].push_back(*piece);
            }
            return;
        }
        const std::string way = frame.substr(0, frame.find('_'));
        if (way != "path" && way != "river" && way != "lavaflow") return;
        Piece piece{.way = way, .sides = sidesIn(frame)};
        if (frame.find("fork") != std::string::npos) {
            const Side branch = *piece.sides.begin();
            piece.sides = {branch, Side((branch + 1) % 4), Side((branch + 3) % 4)};
        }
        if (frame.find("bridge") != std::string::npos) {
            ways[cell].push_back({.way = "path", .sides = {Left, Right}});
        }
        ways[cell].push_back(piece);
    }

    Json catalogue_;
};

class ContinentMaps : public testing::TestWithParam<Continent> {
protected:
    ContinentMap map{GetParam()};

    void TearDown() override {
        for (const std::string& fault : map.faults) ADD_FAILURE() << fault;
    }
};

TEST_P(ContinentMaps, HaveTheLayoutThatTheGameReads) {
    const Continent& continent = GetParam();
    EXPECT_EQ(map.json.at("width"), continent.columns);
    EXPECT_EQ(map.json.at("height"), continent.rows);
    const Json& layers = map.json.at("layers");
    EXPECT_EQ(layers.at(0).at("name"), continent.firstLayer);
    EXPECT_EQ(property(layers.at(0), "type"), std::to_string(continent.firstType));
    int explorationLayers = 0;
    for (const Json& layer : layers) {
        EXPECT_EQ(layer.at("data").size(), std::size_t(continent.columns * continent.rows))
            << layer.at("name");
        explorationLayers += property(layer, "type") == "5";
    }
    EXPECT_EQ(explorationLayers, 1);
}

TEST_P(ContinentMaps, ShowEveryPlaceOnceOnDryLand) {
    const Continent& continent = GetParam();
    std::set<int> expected = {kHouse};
    for (int site = continent.firstSite; site <= continent.lastSite; ++site) expected.insert(site);
    for (int site = continent.firstStone; site <= continent.lastStone; ++site) expected.insert(site);
    for (int site : expected) {
        EXPECT_EQ(map.places.count(site), 1u) << continent.name << ", place " << site;
    }
    for (const auto& [site, cell] : map.places) {
        const std::string name = "place " + std::to_string(site);
        if (!expected.count(site)) map.fault(cell, name + " does not belong here");
        for (int corner = 0; corner < 4; ++corner) {
            if (map.corner(cell, corner).empty()) map.fault(cell, name + " has wet feet");
        }
    }
}

TEST_P(ContinentMaps, ShowEachSiteOnTheGroundOfItsIcon) {
    for (const auto& [site, cell] : map.places) {
        const std::string path = sitePath(GetParam(), site);
        if (!std::filesystem::exists(kAssets + path)) continue;
        const std::string type = property(document(path), "type");
        for (const char* ground : {"Grass", "Desert", "Snow", "Lava", "Magic"}) {
            if (!type.ends_with(ground)) continue;
            bool found = false;
            for (int corner = 0; corner < 4; ++corner) found |= map.corner(cell, corner) == lowerCase(ground);
            if (!found) map.fault(cell, "a " + type + " needs its own ground");
        }
    }
}

TEST_P(ContinentMaps, AreEitherSeaOrLand) {
    for (int row = 1; row <= GetParam().rows; ++row) {
        for (int column = 1; column <= GetParam().columns; ++column) {
            const Cell cell{column, row};
            if (map.water.count(cell) && map.isLand(cell)) map.fault(cell, "land that can never be explored");
            if (!map.water.count(cell) && !map.isLand(cell)) map.fault(cell, "fog over open sea");
        }
    }
}

TEST_P(ContinentMaps, HaveNoTornEdges) {
    // each corner of the grid belongs to four cells, which must agree about the ground there
    for (int row = 1; row <= GetParam().rows; ++row) {
        for (int column = 1; column <= GetParam().columns; ++column) {
            const Cell cell{column, row};
            if (column < GetParam().columns && (map.corner(cell, 1) != map.corner({column + 1, row}, 0) ||
                                                map.corner(cell, 2) != map.corner({column + 1, row}, 3))) {
                map.fault(cell, "does not fit its right neighbour");
            }
            if (row < GetParam().rows && (map.corner(cell, 3) != map.corner({column, row + 1}, 0) ||
                                          map.corner(cell, 2) != map.corner({column, row + 1}, 1))) {
                map.fault(cell, "does not fit the cell below");
            }
        }
    }
}

TEST_P(ContinentMaps, HaveWaysThatLeadOn) {
    for (const auto& [cell, pieces] : map.ways) {
        for (const Piece& piece : pieces) {
            for (Side side : piece.sides) {
                const auto next = map.ways.find(cell + kStep[side]);
                const Side back = Side((side + 2) % 4);
                const bool joined =
                    next != map.ways.end() && std::ranges::any_of(next->second, [&](const Piece& other) {
                        return other.way == piece.way && other.sides.count(back);
                    });
                if (!joined) map.fault(cell, piece.way + " breaks off at the " + kSideNames[side]);
            }
        }
    }
}

TEST_P(ContinentMaps, LeadFromPlaceToPlace) {
    // A ripple shows a site from ten cells away, so from a known place the next one is within two ripples'
    // reach.
    constexpr int kReach = 20;
    std::vector<Cell> known = {map.place(kHouse)}, hidden;
    for (const auto& [site, cell] : map.places) {
        if (site != kHouse) hidden.push_back(cell);
    }
    while (!hidden.empty()) {
        const auto next = std::ranges::find_if(hidden, [&](Cell cell) {
            return std::ranges::any_of(known, [&](Cell from) { return distance(from, cell) <= kReach; });
        });
        if (next == hidden.end()) break;
        known.push_back(*next);
        hidden.erase(next);
    }
    for (Cell cell : hidden) map.fault(cell, "too far from every other place");
}

INSTANTIATE_TEST_SUITE_P(All, ContinentMaps, testing::ValuesIn(kContinents),
                         [](const auto& test) { return std::string(test.param.name); });

// The tutorial uncovers five cells in turn; the ripples must grow until the last one is Blackrock Mine.
TEST(ContinentMapOfIsmia, LeadsTheTutorialToTheSecondSite) {
    const ContinentMap map(kContinents[0]);
    EXPECT_EQ(map.place(1), (Cell{11, 12}));
    struct Step {
        Cell cell;
        int ripple;  // distance to the nearest unknown site; 0 when none is near
    };
    for (const Step& step : {Step{{17, 11}, 0}, Step{{20, 13}, 10}, Step{{21, 13}, 9}, Step{{23, 19}, 1}}) {
        EXPECT_TRUE(map.isLand(step.cell)) << text(step.cell);
        int nearest = 11;
        for (const auto& [site, cell] : map.places) {
            EXPECT_NE(cell, step.cell) << "place " << site;
            if (site != kHouse && site != 1) nearest = std::min(nearest, distance(cell, step.cell));
        }
        EXPECT_EQ(nearest > 10 ? 0 : nearest, step.ripple) << text(step.cell);
    }
    EXPECT_EQ(map.place(2), (Cell{23, 20}));
}

// What the stone men say about the land is true.
TEST(StoneMen, KnowTheirWayAbout) {
    const ContinentMap gitsis(kContinents[1]), pyrrhia(kContinents[3]), aesis(kContinents[4]);
    EXPECT_EQ(gitsis.place(49).column, gitsis.place(9).column) << "he faces the armour of Warrior's Cave";
    EXPECT_LT(gitsis.place(49).row, gitsis.place(9).row);

    EXPECT_TRUE(pyrrhia.shows(pyrrhia.place(27) + Cell{-1, 0}, "lava_stonepillar"))
        << "the holy sword lies between two pillars";
    EXPECT_TRUE(pyrrhia.shows(pyrrhia.place(27) + Cell{1, 0}, "lava_firepillar"));
    EXPECT_EQ(pyrrhia.corner(pyrrhia.place(25), 0), "snow") << "the icy land in the north";

    EXPECT_EQ(aesis.place(66).column, aesis.place(62).column) << "he looks at the back of an older one";
    EXPECT_LT(aesis.place(66).row, aesis.place(62).row);
    EXPECT_GE(aesis.place(38).row, aesis.continent.rows - 2) << "the best pick lies at the edge of the world";
}

TEST(StoneMen, SpeakInTurnAndWithinTheirBox) {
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
    const std::array<std::size_t, 5> longestRow = {55, 55, 51, 51, 48};
    for (const Talk& talk : talks) {
        const std::string path = sitePath(kContinents[talk.continent - 1], talk.site);
        SCOPED_TRACE(path);
        const Json properties = document(path).at("properties");
        EXPECT_EQ(properties.at("type"), "kStoneMan");
        std::string speakers;
        for (const Json& line : properties.at("dialogue")) {
            speakers += letters.at(line.at("char"));
            const std::string words = line.at("dialogue");
            std::size_t rows = 0;
            for (std::size_t start = 0; start <= words.size(); ++rows) {
                const std::size_t end = std::min(words.find('\n', start), words.size());
                EXPECT_LE(end - start, longestRow[talk.continent - 1]) << words.substr(start, end - start);
                start = end + 1;
            }
            EXPECT_LE(rows, 3u) << words;
        }
        EXPECT_EQ(speakers, talk.speakers);
    }
}

}  // namespace
