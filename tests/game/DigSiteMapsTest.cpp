#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <fstream>
#include <map>
#include <nlohmann/json.hpp>
#include <numeric>
#include <ranges>
#include <set>
#include <string>
#include <vector>

#include "game/Configs/BlocksConfig.h"
#include "game/Configs/ChestRewardConfig.h"
#include "game/Configs/ContinentsConfig.h"
#include "support/Folders.h"

// Checks the maps of the 42 dig sites as they lie in assets/. Cells are counted from 1.
//
// Two files say what the maps have to hold: dig-sites.json the figures of every site (size, blocks, hidden
// objects with their depths and guards), dig-site-landmarks.json what single places promise: the cells that
// the tutorial and the stone men speak of, what bars the way to what, how far away the first enemy stands.
namespace {

using Json = nlohmann::json;

constexpr int kTileWidth = 234, kTileHeight = 196;
constexpr int kSites = 42, kSiteWithoutEntrance = 1;

struct Cell {
    int column, row;
    auto operator<=>(const Cell&) const = default;
    Cell operator+(Cell other) const { return {column + other.column, row + other.row}; }
};

constexpr std::array<Cell, 4> kSides = {Cell{0, -1}, Cell{1, 0}, Cell{0, 1}, Cell{-1, 0}};
constexpr std::array<Cell, 4> kCorners = {Cell{-1, -1}, Cell{1, -1}, Cell{1, 1}, Cell{-1, 1}};

std::string text(Cell cell) { return fmt::format("({},{})", cell.column, cell.row); }

Cell cellOf(const Json& pair) { return {pair.at(0), pair.at(1)}; }

bool touch(Cell a, Cell b) {
    return a != b && std::abs(a.column - b.column) <= 1 && std::abs(a.row - b.row) <= 1;
}

// All cells that can be entered one after another from this one, in steps along sides.
template <class Enter>
std::set<Cell> spread(Cell from, Enter canEnter) {
    std::set<Cell> reached = {from};
    std::vector<Cell> open = {from};
    while (!open.empty()) {
        const Cell cell = open.back();
        open.pop_back();
        for (Cell side : kSides) {
            if (canEnter(cell + side) && reached.insert(cell + side).second) open.push_back(cell + side);
        }
    }
    return reached;
}

bool isWall(int code) { return code == kBlock2TypeWallMine || code == kBlock2TypeWallRuin; }
bool isEnemy(int code) { return code >= kBlock2TypeEnemy1 && code <= kBlock2TypeEnemy8; }

// The map editor writes properties as a list of {name, value}, by hand they are an object.
std::string property(const Json& node, const std::string& name) {
    const Json& properties = node.at("properties");
    if (properties.is_object()) return properties.value(name, "");
    for (const Json& entry : properties) {
        if (entry.at("name") == name) return entry.at("value");
    }
    return "";
}

Json parse(const std::string& path) {
    std::ifstream file(path);
    if (!file) throw std::runtime_error("missing document: " + path);
    return Json::parse(file);
}

struct HiddenObject {
    std::string type, content;
    Cell cell;
};

class DigSiteMap {
public:
    explicit DigSiteMap(const Json& figures) : site(figures.at("site")) {
        json = parse(std::string(kSourceFolder) + "/assets/DigSitesContinent" + figures["continent"].dump() +
                     "/DigSite" + std::to_string(site) + ".json");
        columns = json.at("width");
        rows = json.at("height");
        for (const Json& layer : json.at("layers")) {
            if (layer.at("name") == "blocks") blocks_ = layer.at("data").get<std::vector<int>>();
            if (layer.at("name") != "blockContents") continue;
            for (const Json& object : layer.at("objects")) {
                objects.push_back({object.at("type"),
                                   property(object, "content"),
                                   {object.at("x").get<int>() / kTileWidth + 1,
                                    object.at("y").get<int>() / kTileHeight + 1}});
            }
        }
        if (int(blocks_.size()) != columns * rows) throw std::runtime_error("a map without all its blocks");
        for (Cell cell : cells()) {
            if (isInner(cell)) inner.insert(cell);
            if (isEnemy(at(cell))) enemies.insert(cell);
            if (at(cell) == kBlock2TypeEmpty || at(cell) == kBlock2TypeEntrance) chamber.insert(cell);
        }
        depths = depthsPast({});
    }

    int at(Cell cell) const {
        const bool inside = cell.column >= 1 && cell.column <= columns && cell.row >= 1 && cell.row <= rows;
        return inside ? blocks_[(cell.row - 1) * columns + cell.column - 1] : int(kBlock2TypeEmptyOutside);
    }

    // Inside the walls: open cells, the entrance and everything that can be dug.
    bool isInner(Cell cell) const { return at(cell) != kBlock2TypeEmptyOutside && !isWall(at(cell)); }

    std::vector<Cell> cells() const {
        std::vector<Cell> all;
        for (int row = 1; row <= rows; ++row) {
            for (int column = 1; column <= columns; ++column) all.push_back({column, row});
        }
        return all;
    }

    // How many blocks have to be broken before each block can be struck, going out from the open chamber in
    // steps along sides. A closed cell can be reached but not passed; what is missing can't be reached.
    std::map<Cell, int> depthsPast(const std::set<Cell>& closed) const {
        std::map<Cell, int> depth;
        std::vector<Cell> front(chamber.begin(), chamber.end());
        for (Cell cell : front) depth[cell] = -1;
        while (!front.empty()) {
            std::vector<Cell> next;
            for (Cell cell : front) {
                for (Cell side : kSides) {
                    const Cell neighbour = cell + side;
                    if (!isInner(neighbour) || depth.contains(neighbour)) continue;
                    depth[neighbour] = depth[cell] + 1;
                    if (!closed.contains(neighbour)) next.push_back(neighbour);
                }
            }
            front = next;
        }
        return depth;
    }

    // An enemy that has been seen locks the eight cells around it.
    static std::set<Cell> lockedBy(const std::set<Cell>& guards) {
        std::set<Cell> locked = guards;
        for (Cell guard : guards) {
            for (Cell side : kSides) locked.insert(guard + side);
            for (Cell corner : kCorners) locked.insert(guard + corner);
        }
        return locked;
    }

    int innerSides(Cell cell) const {
        return int(std::ranges::count_if(kSides, [&](Cell side) { return isInner(cell + side); }));
    }

    std::vector<Cell> guardsOf(Cell cell) const {
        std::vector<Cell> guards;
        std::ranges::copy_if(enemies, std::back_inserter(guards), [&](Cell e) { return touch(e, cell); });
        return guards;
    }

    // Outside cells that the cave encloses.
    int hollowCells() const {
        const std::set<Cell> around = spread({0, 0}, [&](Cell cell) {
            const bool near =
                cell.column >= 0 && cell.column <= columns + 1 && cell.row >= 0 && cell.row <= rows + 1;
            return near && at(cell) == kBlock2TypeEmptyOutside;
        });
        return int(std::ranges::count_if(cells(), [&](Cell cell) {
            return at(cell) == kBlock2TypeEmptyOutside && !around.contains(cell);
        }));
    }

    int site, columns = 0, rows = 0;
    Json json;
    std::vector<HiddenObject> objects;
    std::set<Cell> inner, chamber, enemies;
    std::map<Cell, int> depths;

private:
    std::vector<int> blocks_;
};

const Json& allFigures() {
    static const Json figures = parse(std::string(kTestData) + "/dig-sites.json");
    return figures;
}

const Json& landmarksOf(int site) {
    static const Json all = parse(std::string(kTestData) + "/dig-site-landmarks.json");
    return all.at(std::to_string(site));
}

const DigSiteMap& mapOf(int site) {
    static std::map<int, DigSiteMap> maps;
    return maps.try_emplace(site, allFigures().at(site - 1)).first->second;
}

class DigSiteMaps : public testing::TestWithParam<int> {
protected:
    const Json& figures = allFigures().at(GetParam() - 1);
    const Json& landmarks = landmarksOf(GetParam());
    const DigSiteMap& map = mapOf(GetParam());

    // Every complaint names site, cell and rule.
    std::string name(const std::string& rule) const {
        return fmt::format("site {} {}: {}", GetParam(), figures.at("name").dump(), rule);
    }
    void check(bool holds, const std::string& rule) const { EXPECT_TRUE(holds) << name(rule); }
    void check(Cell cell, bool holds, const std::string& rule) const {
        check(holds, text(cell) + " " + rule);
    }
    template <class Value>
    void checkEqual(const Value& value, const Json& wanted, const std::string& rule) const {
        const Json found = value;
        EXPECT_EQ(found, wanted) << name(rule) << " (" << found << " in place of " << wanted << ")";
    }

    // A place in the landmarks: a cell, or the content of the hidden object that lies there.
    Cell place(const Json& where) const {
        if (where.is_array()) return cellOf(where);
        const auto object = std::ranges::find(map.objects, where.get<std::string>(), &HiddenObject::content);
        if (object == map.objects.end()) throw std::runtime_error(name("no object " + where.dump()));
        return object->cell;
    }

    std::vector<Cell> places(const Json& list) const {
        std::vector<Cell> all;
        if (list == "all") {
            for (const HiddenObject& object : map.objects) all.push_back(object.cell);
        } else {
            for (const Json& where : list) all.push_back(place(where));
        }
        return all;
    }

    // What a barrier closes as long as its enemies live or its blocks are whole.
    std::set<Cell> closedBy(const Json& barrier) const {
        std::set<Cell> closed;
        if (barrier.contains("enemies")) {
            std::set<Cell> guards = map.enemies;
            if (barrier["enemies"] != "all") {
                const std::vector<Cell> named = places(barrier["enemies"]);
                guards = {named.begin(), named.end()};
            }
            for (Cell guard : guards) check(guard, isEnemy(map.at(guard)), "is the place of an enemy");
            closed = DigSiteMap::lockedBy(guards);
        }
        for (Cell cell : places(barrier.value("cells", Json::array()))) closed.insert(cell);
        for (int code : barrier.value("blocks", std::vector<int>())) {
            std::ranges::copy_if(map.inner, std::inserter(closed, closed.end()),
                                 [&](Cell cell) { return map.at(cell) == code; });
        }
        return closed;
    }
};

TEST_P(DigSiteMaps, IsAMapThatTheGameCanRead) {
    checkEqual(map.json.at("tilewidth"), kTileWidth, "width of a tile");
    checkEqual(map.json.at("tileheight"), kTileHeight, "height of a tile");
    checkEqual(property(map.json, "name"), figures.at("name"), "name");
    checkEqual(property(map.json, "type"), figures.at("type"), "type");
    checkEqual(map.columns, figures.at("columns"), "columns");
    checkEqual(map.rows, figures.at("rows"), "rows");

    Cell start{};
    if (GetParam() == kSiteWithoutEntrance) {
        start = {std::stoi(property(map.json, "startCol")), std::stoi(property(map.json, "startRow"))};
        check(start, map.at(start) == kBlock2TypeEmpty, "is the start and lies in the open");
    } else {
        for (Cell cell : map.chamber) {
            if (map.at(cell) == kBlock2TypeEntrance) start = cell;
        }
    }
    checkEqual(text(start), text(cellOf(figures.at("start"))), "start");
}

TEST_P(DigSiteMaps, IsClosedByWallsOnEverySide) {
    const bool ruin = property(map.json, "type").find("Ruin") != std::string::npos;
    const int wall = ruin ? kBlock2TypeWallRuin : kBlock2TypeWallMine;
    for (Cell cell : map.cells()) {
        const bool edge =
            cell.column == 1 || cell.row == 1 || cell.column == map.columns || cell.row == map.rows;
        check(cell, !edge || map.at(cell) == kBlock2TypeEmptyOutside, "is the edge and lies outside");
        check(cell, !isWall(map.at(cell)) || map.at(cell) == wall, "is a wall of this kind of site");
        if (!map.isInner(cell)) continue;
        for (Cell side : kSides) {
            check(cell, map.at(cell + side) != kBlock2TypeEmptyOutside, "is closed to the outside");
        }
    }
}

TEST_P(DigSiteMaps, HasOneEntranceUnderOneChamber) {
    std::vector<Cell> entrances;
    std::ranges::copy_if(map.chamber, std::back_inserter(entrances),
                         [&](Cell cell) { return map.at(cell) == kBlock2TypeEntrance; });
    checkEqual(entrances.size(), GetParam() == kSiteWithoutEntrance ? 0 : 1, "entrances");
    const int wayOut = figures.at("openCells") == 0 ? kBlock2TypeDirt : kBlock2TypeEmpty;
    for (Cell entrance : entrances) {
        check(entrance, isWall(map.at(entrance + Cell{0, 1})), "has a wall below it");
        check(entrance, map.at(entrance + Cell{0, -1}) == wayOut, "has its way out above it");
    }

    const std::set<Cell> joined =
        spread(*map.chamber.begin(), [&](Cell cell) { return map.chamber.contains(cell); });
    for (Cell cell : map.chamber) check(cell, joined.contains(cell), "belongs to the one open chamber");
}

TEST_P(DigSiteMaps, CanBeDugOutToTheLastBlock) {
    for (Cell cell : map.inner) check(cell, map.depths.contains(cell), "can be reached");
    for (Cell enemy : map.enemies) check(enemy, map.guardsOf(enemy).empty(), "is locked by no other enemy");
}

TEST_P(DigSiteMaps, HoldsItsBlocksAndItsDepth) {
    std::map<int, int> count;
    for (Cell cell : map.inner) ++count[map.at(cell)];
    checkEqual(map.inner.size(), figures.at("innerCells"), "cells inside the walls");
    checkEqual(count[kBlock2TypeEmpty], figures.at("openCells"), "open cells");
    std::set<int> known = {kBlock2TypeEmpty, kBlock2TypeEntrance};
    for (const auto& [code, number] : figures.at("blocks").items()) {
        checkEqual(count[std::stoi(code)], number, "blocks of code " + code);
        known.insert(std::stoi(code));
    }
    for (Cell cell : map.inner) {
        check(cell, known.contains(map.at(cell)), "holds a block that this site doesn't have");
    }
    checkEqual(std::ranges::max(map.depths | std::views::values), figures.at("maxDepth"), "deepest block");
}

TEST_P(DigSiteMaps, HidesItsObjects) {
    static const std::map<std::string, int> blockOver = {
        {"relic", kBlock2TypeDirt}, {"chest", kBlock2TypeChest}, {"blueprint", kBlock2TypeBluePrint}};
    const Json& wanted = figures.at("objects");
    ASSERT_EQ(map.objects.size(), wanted.size()) << name("hidden objects");
    std::set<Cell> taken;
    for (std::size_t i = 0; i < wanted.size(); ++i) {
        const auto& [type, content, cell] = map.objects[i];
        const std::string object = text(cell) + " " + type + " " + content + ": ";
        checkEqual(type, wanted[i].at("type"), object + "type");
        checkEqual(content, wanted[i].at("content"), object + "content");
        if (wanted[i].contains("cell"))
            checkEqual(text(cell), text(cellOf(wanted[i]["cell"])), object + "cell");
        checkEqual(map.at(cell), blockOver.at(type), object + "block over it");
        checkEqual(map.depths.contains(cell) ? map.depths.at(cell) : -1, wanted[i].at("depth"),
                   object + "depth");
        checkEqual(!map.guardsOf(cell).empty(), wanted[i].at("guarded"), object + "a guard beside it");
        check(taken.insert(cell).second, object + "has its cell for itself");
        check(type != "chest" || chestReward(content), object + "is a known reward");
    }
}

TEST_P(DigSiteMaps, KeepsWhatItsLandmarksPromise) {
    const int entranceRow = figures.at("start").at(1), deepest = figures.at("maxDepth");
    std::map<std::string, int> measured = {{"nearestEnemy", deepest}, {"hollow", map.hollowCells()}};
    for (const auto& [cell, depth] : map.depths) {
        if (isEnemy(map.at(cell))) measured["nearestEnemy"] = std::min(measured["nearestEnemy"], depth);
        if (depth == 0) ++measured["firstBlocks"];
        if (cell.row <= entranceRow) continue;
        ++measured["cellsBelowEntrance"];
        measured["rowsBelowEntrance"] = std::max(measured["rowsBelowEntrance"], cell.row - entranceRow);
    }
    for (const auto& [what, number] : landmarks.at("measures").items())
        checkEqual(measured[what], number, what);

    for (const Json& landmark : landmarks.value("cells", Json::array())) {
        const Cell cell = cellOf(landmark.at("at"));
        checkEqual(map.at(cell), landmark.at("block"), text(cell) + " block");
        if (landmark.contains("depth"))
            checkEqual(map.depths.at(cell), landmark["depth"], text(cell) + " depth");
    }

    for (const Json& barrier : landmarks.value("barriers", Json::array())) {
        const std::map<Cell, int> reached = map.depthsPast(closedBy(barrier));
        const std::string rule = "by barrier " + barrier.dump();
        for (Cell cell : places(barrier.value("bars", Json::array()))) {
            check(cell, !reached.contains(cell), "is barred " + rule);
        }
        for (Cell cell : places(barrier.value("leaves", Json::array()))) {
            check(cell, reached.contains(cell), "isn't barred " + rule);
        }
        if (barrier.contains("count"))
            checkEqual(map.inner.size() - reached.size(), barrier["count"], "cells barred " + rule);
    }

    // So many enemies have to be beaten one after another on every way to a find.
    const Json guarded = landmarks.value("guardsOnTheWay", Json::object());
    for (const auto& [content, number] : guarded.items()) {
        const auto bars = [&](Cell enemy) {
            return !map.depthsPast(DigSiteMap::lockedBy({enemy})).contains(place(content));
        };
        checkEqual(std::ranges::count_if(map.enemies, bars), number, "enemies on every way to " + content);
    }

    // Where only these enemies close off parts of the site, no other one bars more than two cells.
    if (!landmarks.contains("onlyBarringEnemies")) return;
    const std::vector<Cell> barring = places(landmarks["onlyBarringEnemies"]);
    for (Cell enemy : map.enemies) {
        const std::size_t reached = map.depthsPast(DigSiteMap::lockedBy({enemy})).size();
        const bool named = std::ranges::find(barring, enemy) != barring.end();
        check(enemy, named || map.inner.size() - reached <= 2, "is an enemy that bars nothing");
    }
}

INSTANTIATE_TEST_SUITE_P(AllSites, DigSiteMaps, testing::Range(1, kSites + 1));

// The tutorial waits for these in turn: a first block, coal, an enemy, a blueprint.
TEST(DigSites, TheFirstDigShowsThingsInTheTutorialsOrder) {
    const DigSiteMap& map = mapOf(1);
    const Cell firstTap = {11, 15};
    EXPECT_EQ(map.at(firstTap), kBlock2TypeDirt);
    EXPECT_EQ(map.depths.at(firstTap), 0);
    for (Cell cell : DigSiteMap::lockedBy(map.chamber)) {  // open cells uncover the eight around them
        EXPECT_NE(map.at(cell), kBlock2TypeCoal) << text(cell) << " shows coal before the first tap";
        EXPECT_FALSE(isEnemy(map.at(cell))) << text(cell) << " shows an enemy before the first tap";
    }
    std::set<Cell> coal;
    std::ranges::copy_if(map.inner, std::inserter(coal, coal.end()),
                         [&](Cell cell) { return map.at(cell) == kBlock2TypeCoal; });
    ASSERT_EQ(map.enemies.size(), 1);
    EXPECT_FALSE(map.depthsPast(coal).contains(*map.enemies.begin())) << "a way to the enemy without coal";
    const std::map<Cell, int> past = map.depthsPast(DigSiteMap::lockedBy(map.enemies));
    for (const HiddenObject& object : map.objects) {
        EXPECT_FALSE(past.contains(object.cell)) << "a way past the enemy to " << object.content;
    }
}

// The mean depth of each ore, as a share of its site's deepest block: coal for the way in, gold for the end.
TEST(DigSites, BuryTheirOresAsDeepAsTheyAreDear) {
    using Shares = std::map<int, double>;
    const std::array<Shares, 5> wanted = {{
        {{kBlock2TypeCoal, .37}, {kBlock2TypeIron, .58}},
        {{kBlock2TypeMythril, .31},
         {kBlock2TypeCoal, .47},
         {kBlock2TypeSilver, .56},
         {kBlock2TypeIron, .56},
         {kBlock2TypeGold, .65},
         {kBlock2TypeDwarfium, .66},
         {kBlock2TypeFiregem, .69}},
        {{kBlock2TypeCoal, .34},
         {kBlock2TypeIcegen, .37},
         {kBlock2TypeIron, .42},
         {kBlock2TypeSilver, .58},
         {kBlock2TypeDwarfium, .61},
         {kBlock2TypeGold, .63},
         {kBlock2TypeFiregem, .70}},
        {{kBlock2TypeFiregem, .32},
         {kBlock2TypeCoal, .40},
         {kBlock2TypeSilver, .46},
         {kBlock2TypeIron, .49},
         {kBlock2TypeIcegen, .49},
         {kBlock2TypeDwarfium, .52},
         {kBlock2TypeHeavenStone, .63},
         {kBlock2TypeMythril, .72},
         {kBlock2TypeGold, .75}},
        {{kBlock2TypeSilver, .33},
         {kBlock2TypeCoal, .34},
         {kBlock2TypeMythril, .35},
         {kBlock2TypeIcegen, .38},
         {kBlock2TypeIron, .44},
         {kBlock2TypeDwarfium, .50},
         {kBlock2TypeFiregem, .52},
         {kBlock2TypeHeavenStone, .60},
         {kBlock2TypeGold, .65}},
    }};
    std::array<std::map<int, std::vector<double>>, 5> found;
    for (const Json& figures : allFigures()) {
        for (const auto& [cell, depth] : mapOf(figures.at("site")).depths) {
            const int code = mapOf(figures["site"]).at(cell);
            found.at(figures.at("continent").get<int>() - 1)[code].push_back(
                depth / figures.at("maxDepth").get<double>());
        }
    }
    for (int i = 0; i < 5; ++i) {
        for (const auto& [code, share] : wanted[i]) {
            const std::vector<double>& shares = found[i][code];
            const double mean = std::accumulate(shares.begin(), shares.end(), 0.) / double(shares.size());
            EXPECT_NEAR(mean, share, .06)
                << "continent " << i + 1 << ": depth of the blocks of code " << code;
        }
    }
}

TEST(DigSites, HoldWhatTheContinentsCount) {
    using Finds = std::map<std::string, int>;
    struct Continent {
        Finds all;
        Finds behindEnemies;  // with an enemy on every way to them
        Finds deadEnds;       // with a single cell beside them
    };
    const auto finds = [](int blueprints, int relics, int chests) {
        return Finds{{"blueprint", blueprints}, {"relic", relics}, {"chest", chests}};
    };
    const std::array<Continent, 5> wanted = {{
        {finds(5, 5, 17), finds(3, 1, 5), finds(0, 1, 6)},
        {finds(7, 11, 21), finds(6, 9, 13), finds(0, 0, 5)},
        {finds(8, 14, 19), finds(6, 8, 14), finds(1, 0, 4)},
        {finds(9, 13, 41), finds(7, 8, 34), finds(2, 1, 8)},
        {finds(7, 15, 34), finds(7, 11, 27), finds(2, 4, 10)},
    }};
    std::array<Continent, 5> found;
    found.fill({finds(0, 0, 0), finds(0, 0, 0), finds(0, 0, 0)});
    std::set<std::string> ids;
    for (int site = 1; site <= kSites; ++site) {
        const DigSiteMap& map = mapOf(site);
        Continent& continent = found.at(allFigures()[site - 1].at("continent").get<int>() - 1);
        const std::map<Cell, int> reached = map.depthsPast(DigSiteMap::lockedBy(map.enemies));
        for (const auto& [type, content, cell] : map.objects) {
            ++continent.all[type];
            if (!reached.contains(cell)) ++continent.behindEnemies[type];
            if (map.innerSides(cell) == 1) ++continent.deadEnds[type];
            const bool first = type == "chest" || ids.insert(type + " " + content).second;
            EXPECT_TRUE(first) << "site " << site << ": " << text(cell) << " " << type << " " << content
                               << " lies in another site already";
        }
    }
    for (int i = 0; i < 5; ++i) {
        EXPECT_EQ(found[i].all, wanted[i].all) << "continent " << i + 1;
        EXPECT_EQ(found[i].all["blueprint"], continentLevels()[i].totalBluePrints) << "continent " << i + 1;
        EXPECT_EQ(found[i].all["relic"], continentLevels()[i].totalRelics) << "continent " << i + 1;
        EXPECT_EQ(found[i].behindEnemies, wanted[i].behindEnemies) << "continent " << i + 1;
        EXPECT_EQ(found[i].deadEnds, wanted[i].deadEnds) << "continent " << i + 1;
    }
}

}  // namespace
