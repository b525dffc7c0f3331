/*
 * Compares every dig site, as DigSiteManager loads it, with the values recorded in JSON.
 * DigSiteMap sorts a site's cells into sets and searches outwards from the open cells to find how
 * deep each block lies. mapOf() keeps these maps by site number, so the tests of single sites and
 * those of whole continents share them. Questions about enemies and barriers are answered by
 * repeating the search with some cells closed and seeing which cells are missing from the result.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <fstream>
#include <map>
#include <numeric>
#include <ranges>
#include <set>
#include <string>
#include <vector>

#include "game/Configs/ChestRewardConfig.h"
#include "game/Configs/ContinentsConfig.h"
#include "game/World/DigSiteManager.h"
#include "support/Maps.h"

// Checks the maps of all dig sites as the game reads them.
//
// Two files contain the expected values. dig-sites.json has the size, the blocks and the hidden objects of
// every site, with their depths and guards. dig-site-landmarks.json has conditions for single cells: those
// that the tutorial and the stone men mention, what blocks the way to an object, and the distance of the
// first enemy.
namespace {

// The diagonal steps. Together with kNeighbourSteps they give the eight cells around a cell.
constexpr std::array<CellCoord, 4> kCorners{{{-1, -1}, {1, -1}, {1, 1}, {-1, 1}}};

// For each type of hidden object: its name in dig-sites.json, and the block that hides it.
struct HiddenObjectInfo {
    const char* type;
    BlockType block;
};
// infoOf() uses the object's type as the index, so the order here must be that of the values of
// CollectionObject::Type.
constexpr std::array<HiddenObjectInfo, 3> kHiddenObjectInfos{
    {{"relic", kBlock2TypeDirt}, {"blueprint", kBlock2TypeBluePrint}, {"chest", kBlock2TypeChest}}};
const HiddenObjectInfo& infoOf(const CollectionObject& object) {
    return kHiddenObjectInfos[static_cast<size_t>(object.type)];
}

CellCoord cellFrom(const Json& pair) { return {pair.at(0), pair.at(1)}; }

// Diagonal neighbours count, the cell itself doesn't: {3, 4} touches {4, 5}, but neither {5, 4}
// nor {3, 4}.
bool touch(CellCoord a, CellCoord b) {
    return a != b && std::abs(a.col - b.col) <= 1 && std::abs(a.row - b.row) <= 1;
}

// Returns all cells that can be reached from a cell in steps to the side, up or down.
template <class Enter>
std::set<CellCoord> floodFill(CellCoord from, Enter canEnter) {
    // The first cell is part of the result without being tested by canEnter.
    std::set<CellCoord> reached = {from};
    std::vector<CellCoord> open = {from};
    while (!open.empty()) {
        const CellCoord cell = open.back();
        open.pop_back();
        for (CellCoord side : kNeighbourSteps) {
            // insert() reports true only for a new cell, so a cell enters the open list once. The
            // search ends only if canEnter limits the area.
            if (canEnter(cell + side) && reached.insert(cell + side).second) open.push_back(cell + side);
        }
    }
    return reached;
}

bool isWall(BlockType block) { return block == kBlock2TypeWallMine || block == kBlock2TypeWallRuin; }
// A block for which blockInfo() gives nothing counts as no enemy.
bool isEnemy(BlockType block) { return blockInfo(block) && blockInfo(block)->isEnemy(); }

Json readTestData(const char* name) {
    std::ifstream file(std::string(kTestData) + "/" + name);
    return Json::parse(file);
}

const Json& allExpected() {
    static const Json expected = readTestData("dig-sites.json");
    return expected;
}

const Json& expectedFor(int site) {
    // Sites are numbered from 1 and the array from 0: site 1 is entry 0. The entries must
    // therefore stand in the order of the site numbers, without gaps.
    if (site > std::ssize(allExpected()))
        throw std::runtime_error(fmt::format("dig-sites.json has no entry for site {}", site));
    return allExpected()[site - 1];
}

// A site without landmarks gets an empty object, so the tests that read optional parts of it find
// nothing to check.
Json landmarksOf(int site) {
    static const Json all = readTestData("dig-site-landmarks.json");
    return all.value(std::to_string(site), Json::object());
}

GridConfiguration readMap(int continent, int site) {
    // This object must stay alive while the map is read. It is destroyed only after the return
    // value has been built.
    const UntouchedMaps maps;
    return DigSiteManager(continent, site).getGridConfiguration();
}

// The grid of one site with the sets and depths derived from it. All of it is computed in the
// constructor, and mapOf() hands it out as const.
class DigSiteMap {
public:
    explicit DigSiteMap(const Json& expected) : site(readMap(expected.at("continent"), expected.at("site"))) {
        for (CellCoord cell : cells()) {
            if (isInner(cell)) inner.insert(cell);
            if (isEnemy(at(cell))) enemies.insert(cell);
            if (at(cell) == kBlock2TypeEmpty || at(cell) == kBlock2TypeEntrance) chamber.insert(cell);
        }
        // Must come after the loop, because the search starts at the cells in `chamber`.
        depths = depthsPast({});
    }

    // Cells beyond the grid read as outside. Callers can therefore look at the neighbours of an
    // edge cell without checking the range first.
    BlockType at(CellCoord cell) const {
        return isWithin(site.blockStates, cell) ? ::at(site.blockStates, cell).blockType
                                                : kBlock2TypeEmptyOutside;
    }

    // Returns true for cells inside the walls: open cells, the entrance and everything that can be dug.
    bool isInner(CellCoord cell) const { return at(cell) != kBlock2TypeEmptyOutside && !isWall(at(cell)); }

    // Coordinates start at 1, and the cells come row by row.
    std::vector<CellCoord> cells() const {
        std::vector<CellCoord> all;
        for (int row = 1; row <= site.rows(); ++row) {
            for (int col = 1; col <= site.columns(); ++col) all.push_back({col, row});
        }
        return all;
    }

    // Returns how many blocks the player must destroy before they can hit each cell, starting at the open
    // cells. Cells in `closed` can be hit but not passed. Cells that can't be reached are missing in the
    // result.
    std::map<CellCoord, int> depthsPast(const std::set<CellCoord>& closed) const {
        std::map<CellCoord, int> depth;
        // The search goes outwards in layers, so a cell is first met on the way that destroys the
        // fewest blocks. Open cells have -1, so a block beside them gets 0 and the one behind it
        // 1. The open cells are starting points even if they are in `closed`.
        std::vector<CellCoord> front(chamber.begin(), chamber.end());
        for (CellCoord cell : front) depth[cell] = -1;
        while (!front.empty()) {
            std::vector<CellCoord> next;
            for (CellCoord cell : front) {
                for (CellCoord side : kNeighbourSteps) {
                    const CellCoord neighbour = cell + side;
                    // A cell that already has a depth is skipped, as a later layer can't offer a
                    // shorter way.
                    if (!isInner(neighbour) || depth.contains(neighbour)) continue;
                    depth[neighbour] = depth[cell] + 1;
                    // A closed cell keeps the depth it just got, but the search doesn't go on from
                    // it. What lies behind it is found only if another way leads there.
                    if (!closed.contains(neighbour)) next.push_back(neighbour);
                }
            }
            front = next;
        }
        return depth;
    }

    // Returns the cells that revealed enemies lock: their own and the eight around each of them.
    static std::set<CellCoord> lockedBy(const std::set<CellCoord>& guards) {
        // One guard locks nine cells. The set can include walls and outside cells, which makes no
        // difference to depthsPast(), as it never enters those.
        std::set<CellCoord> locked = guards;
        for (CellCoord guard : guards) {
            for (CellCoord side : kNeighbourSteps) locked.insert(guard + side);
            for (CellCoord corner : kCorners) locked.insert(guard + corner);
        }
        return locked;
    }

    // A result of 1 means a dead end: the cell can be entered from one side only.
    int innerSides(CellCoord cell) const {
        return int(
            std::ranges::count_if(kNeighbourSteps, [&](CellCoord side) { return isInner(cell + side); }));
    }

    // Looks at all eight cells around the given one. An enemy isn't its own guard, because touch()
    // is false for equal cells.
    std::vector<CellCoord> guardsOf(CellCoord cell) const {
        std::vector<CellCoord> guards;
        std::ranges::copy_if(enemies, std::back_inserter(guards),
                             [&](CellCoord e) { return touch(e, cell); });
        return guards;
    }

    // Counts the outside cells that the cave encloses.
    int hollowCells() const {
        // Starts beyond the corner of the grid and may use a margin one cell wide around it. The
        // margin joins all outside cells that are open to the edge, so those that the fill misses
        // are enclosed by the cave. The limits in `near` also keep the fill from running on
        // forever.
        const std::set<CellCoord> around = floodFill({0, 0}, [&](CellCoord cell) {
            const bool near = cell.col >= 0 && cell.col <= site.columns() + 1 && cell.row >= 0 &&
                              cell.row <= site.rows() + 1;
            return near && at(cell) == kBlock2TypeEmptyOutside;
        });
        return int(std::ranges::count_if(cells(), [&](CellCoord cell) {
            return at(cell) == kBlock2TypeEmptyOutside && !around.contains(cell);
        }));
    }

    GridConfiguration site;
    // `chamber` holds the empty cells and the entrance. Both it and `enemies` are subsets of
    // `inner`.
    std::set<CellCoord> inner, chamber, enemies;
    // The depths with nothing closed: -1 for the chamber, and no entry for a cell that can't be
    // reached.
    std::map<CellCoord, int> depths;
};

const DigSiteMap& mapOf(int site) {
    // A map is built only when its site is asked for the first time. The references stay valid
    // when more sites are added, since std::map doesn't move its elements.
    static std::map<int, DigSiteMap> maps;
    return maps.try_emplace(site, expectedFor(site)).first->second;
}

class DigSiteMaps : public testing::TestWithParam<int> {
protected:
    const Json& expected = expectedFor(GetParam());
    const Json landmarks = landmarksOf(GetParam());
    const DigSiteMap& map = mapOf(GetParam());

    static bool hasEntrance() { return GetParam() != 1; }  // the first site has no entrance

    // Adds the site's number and name to an error message.
    std::string name(const std::string& rule) const {
        return fmt::format("site {} {}: {}", GetParam(), expected.at("name").dump(), rule);
    }
    // Uses EXPECT, so a test goes on after a failure and reports every cell that breaks the rule.
    void check(bool holds, const std::string& rule) const { EXPECT_TRUE(holds) << name(rule); }
    void check(CellCoord cell, bool holds, const std::string& rule) const {
        check(holds, nameOf(cell) + " " + rule);
    }
    template <class Value>
    void checkEqual(const Value& value, const Json& wanted, const std::string& rule) const {
        // Turning the value into Json first lets numbers, strings, booleans and block types be
        // compared with the file in the same way.
        const Json found = value;
        EXPECT_EQ(found, wanted) << name(rule) << " (" << found << " in place of " << wanted << ")";
    }

    // Returns the cell that the landmarks describe by its coordinates or by the object hidden in it.
    CellCoord cellOf(const Json& where) const {
        if (where.is_array()) return cellFrom(where);
        const auto object = std::ranges::find(map.site.collectionObjects, where.get<std::string>(),
                                              &CollectionObject::contentName);
        // A name that fits no hidden object ends the test with an error, so a misspelt landmark
        // can't pass unnoticed.
        if (object == map.site.collectionObjects.end())
            throw std::runtime_error(name("no object " + where.dump()));
        return object->coord;
    }

    std::vector<CellCoord> cellsOf(const Json& list) const {
        std::vector<CellCoord> all;
        // The list is either the word "all", for every hidden object, or an array whose entries
        // can be coordinates or object names.
        if (list == "all") {
            for (const CollectionObject& object : map.site.collectionObjects) all.push_back(object.coord);
        } else {
            for (const Json& where : list) all.push_back(cellOf(where));
        }
        return all;
    }

    // Returns the cells that a barrier closes while its enemies are alive and its blocks aren't destroyed.
    std::set<CellCoord> closedBy(const Json& barrier) const {
        // The parts of a barrier add up: the surroundings of its enemies, its single cells and all
        // blocks of its codes. An enemy at [5, 6], for example, closes columns 4 to 6 in rows 5 to
        // 7.
        std::set<CellCoord> closed;
        if (barrier.contains("enemies")) {
            std::set<CellCoord> guards = map.enemies;
            if (barrier["enemies"] != "all") {
                const std::vector<CellCoord> named = cellsOf(barrier["enemies"]);
                guards = {named.begin(), named.end()};
            }
            // Makes sure that the landmarks still fit the map: without an enemy in the named cell,
            // the barrier would close cells that nothing locks.
            for (CellCoord guard : guards) check(guard, isEnemy(map.at(guard)), "has an enemy");
            closed = DigSiteMap::lockedBy(guards);
        }
        for (CellCoord cell : cellsOf(barrier.value("cells", Json::array()))) closed.insert(cell);
        for (int code : barrier.value("blocks", std::vector<int>())) {
            std::ranges::copy_if(map.inner, std::inserter(closed, closed.end()),
                                 [&](CellCoord cell) { return map.at(cell) == code; });
        }
        return closed;
    }
};

TEST_P(DigSiteMaps, HasTheExpectedSizeNameAndStart) {
    EXPECT_EQ(map.site.blockSize, (Size{58.5, 49})) << name("size of a cell");
    checkEqual(map.site.digSiteName, expected.at("name"), "name");
    checkEqual(map.site.digSiteType, expected.at("type"), "type");
    checkEqual(map.site.columns(), expected.at("columns"), "columns");
    checkEqual(map.site.rows(), expected.at("rows"), "rows");

    const CellCoord start = map.site.focusCell.value();
    // The first site starts in an open cell, since it has no entrance.
    check(start, map.at(start) == (hasEntrance() ? kBlock2TypeEntrance : kBlock2TypeEmpty), "is the start");
    checkEqual(nameOf(start), nameOf(cellFrom(expected.at("start"))), "start");
}

TEST_P(DigSiteMaps, IsClosedByWallsOnEverySide) {
    const BlockType wall = map.site.isRuin() ? kBlock2TypeWallRuin : kBlock2TypeWallMine;
    for (CellCoord cell : map.cells()) {
        const bool edge =
            cell.col == 1 || cell.row == 1 || cell.col == map.site.columns() || cell.row == map.site.rows();
        // Conditions of the form "not A or B" mean "if A, then B": only edge cells have to lie
        // outside, so even the walls keep one cell away from the edge.
        check(cell, !edge || map.at(cell) == kBlock2TypeEmptyOutside, "is the edge and lies outside");
        check(cell, !isWall(map.at(cell)) || map.at(cell) == wall, "is a wall of this kind of site");
        if (!map.isInner(cell)) continue;
        // Only the four sides count. An inner cell may touch the outside diagonally, as nobody can
        // dig that way.
        for (CellCoord side : kNeighbourSteps) {
            check(cell, map.at(cell + side) != kBlock2TypeEmptyOutside, "is closed to the outside");
        }
    }
}

TEST_P(DigSiteMaps, HasOneEntranceUnderOneChamber) {
    std::vector<CellCoord> entrances;
    std::ranges::copy_if(map.chamber, std::back_inserter(entrances),
                         [&](CellCoord cell) { return map.at(cell) == kBlock2TypeEntrance; });
    checkEqual(entrances.size(), hasEntrance() ? 1 : 0, "entrances");
    // Where the expected values have no open cells, the entrance is the whole chamber and the way
    // out begins with dirt.
    const int expectedBlock = expected.at("openCells") == 0 ? kBlock2TypeDirt : kBlock2TypeEmpty;
    for (CellCoord entrance : entrances) {
        // Rows grow downwards, so {0, 1} is the cell below and {0, -1} the one above.
        check(entrance, isWall(map.at(entrance + CellCoord{0, 1})), "has a wall below it");
        check(entrance, map.at(entrance + CellCoord{0, -1}) == expectedBlock, "has its way out above it");
    }

    // Any cell of the chamber would do as the start: if the chamber is in one piece, the fill gets
    // all of it. The chamber must have at least one cell.
    const std::set<CellCoord> joined =
        floodFill(*map.chamber.begin(), [&](CellCoord cell) { return map.chamber.contains(cell); });
    for (CellCoord cell : map.chamber) check(cell, joined.contains(cell), "belongs to the one open chamber");
}

TEST_P(DigSiteMaps, CanBeDugOutToTheLastBlock) {
    for (CellCoord cell : map.inner) check(cell, map.depths.contains(cell), "can be reached");
    // No two enemies may touch. Each would lie in the cells that the other locks, so neither could
    // be attacked first.
    for (CellCoord enemy : map.enemies)
        check(enemy, map.guardsOf(enemy).empty(), "is locked by no other enemy");
}

TEST_P(DigSiteMaps, HasTheExpectedBlocksAndDepth) {
    std::map<int, int> count;
    for (CellCoord cell : map.inner) ++count[map.at(cell)];
    checkEqual(map.inner.size(), expected.at("innerCells"), "cells inside the walls");
    checkEqual(count[kBlock2TypeEmpty], expected.at("openCells"), "open cells");
    // Empty cells and entrances are known from the start; the codes listed for the site are added
    // below. The last loop over the cells then finds blocks that the list doesn't mention, which
    // comparing the counts alone would miss.
    std::set<int> known = {kBlock2TypeEmpty, kBlock2TypeEntrance};
    for (const auto& [code, number] : expected.at("blocks").items()) {
        checkEqual(count[std::stoi(code)], number, "blocks of code " + code);
        known.insert(std::stoi(code));
    }
    for (CellCoord cell : map.inner) {
        check(cell, known.contains(map.at(cell)), "holds a block that this site doesn't have");
    }
    checkEqual(std::ranges::max(map.depths | std::views::values), expected.at("maxDepth"), "deepest block");
}

TEST_P(DigSiteMaps, HidesTheExpectedObjects) {
    const Json& wanted = expected.at("objects");
    // Must stop the test on a difference, because the loop uses the same index for both lists. The
    // objects are compared in order, so their order in the file matters too.
    ASSERT_EQ(map.site.collectionObjects.size(), wanted.size()) << name("hidden objects");
    std::set<CellCoord> taken;
    for (std::size_t i = 0; i < wanted.size(); ++i) {
        const auto& [kind, cell, content] = map.site.collectionObjects[i];
        const auto& [type, blockOver] = infoOf(map.site.collectionObjects[i]);
        const std::string object = nameOf(cell) + " " + type + " " + content + ": ";
        checkEqual(type, wanted[i].at("type"), object + "type");
        checkEqual(content, wanted[i].at("content"), object + "content");
        if (wanted[i].contains("cell"))
            checkEqual(nameOf(cell), nameOf(cellFrom(wanted[i]["cell"])), object + "cell");
        checkEqual(map.at(cell), blockOver, object + "block over it");
        // An object that can't be reached gets -1, the same value as one in an open cell.
        checkEqual(map.depths.contains(cell) ? map.depths.at(cell) : -1, wanted[i].at("depth"),
                   object + "depth");
        checkEqual(!map.guardsOf(cell).empty(), wanted[i].at("guarded"), object + "a guard beside it");
        check(taken.insert(cell).second, object + "is the only object in its cell");
        // Only the content of a chest has to be a known reward; relics and blueprints pass without
        // this check.
        check(kind != CollectionObject::Type::kChest || chestReward(content), object + "is a known reward");
    }
}

TEST_P(DigSiteMaps, MatchesItsLandmarks) {
    const int entranceRow = expected.at("start").at(1), deepest = expected.at("maxDepth");
    // Starting with the greatest depth lets std::min work from the first enemy on. A site without
    // enemies keeps that depth as its result.
    std::map<std::string, int> measured = {{"nearestEnemy", deepest}, {"hollow", map.hollowCells()}};
    for (const auto& [cell, depth] : map.depths) {
        if (isEnemy(map.at(cell))) measured["nearestEnemy"] = std::min(measured["nearestEnemy"], depth);
        // Depth 0 means that the block can be hit at once, without destroying another one.
        if (depth == 0) ++measured["firstBlocks"];
        // The remaining measures only concern cells below the entrance. With the entrance in row
        // 20, a cell in row 23 counts as 3 rows below it.
        if (cell.row <= entranceRow) continue;
        ++measured["cellsBelowEntrance"];
        measured["rowsBelowEntrance"] = std::max(measured["rowsBelowEntrance"], cell.row - entranceRow);
    }
    const Json measures = landmarks.value("measures", Json::object());
    // Only the measures listed for the site are compared. One that no cell added to reads as 0.
    for (const auto& [what, number] : measures.items()) checkEqual(measured[what], number, what);

    for (const Json& landmark : landmarks.value("cells", Json::array())) {
        const CellCoord cell = cellFrom(landmark.at("at"));
        checkEqual(map.at(cell), landmark.at("block"), nameOf(cell) + " block");
        if (landmark.contains("depth"))
            checkEqual(map.depths.at(cell), landmark["depth"], nameOf(cell) + " depth");
    }

    for (const Json& barrier : landmarks.value("barriers", Json::array())) {
        // Each barrier is tested on its own, with a new search that closes only its cells.
        const std::map<CellCoord, int> reached = map.depthsPast(closedBy(barrier));
        const std::string rule = "by barrier " + barrier.dump();
        for (CellCoord cell : cellsOf(barrier.value("bars", Json::array()))) {
            // A closed cell can still be hit from an open way, so what counts as barred is what
            // lies behind the barrier, not the barrier's near side.
            check(cell, !reached.contains(cell), "is barred " + rule);
        }
        for (CellCoord cell : cellsOf(barrier.value("leaves", Json::array()))) {
            check(cell, reached.contains(cell), "isn't barred " + rule);
        }
        // The search returns inner cells only, so the difference is the number of cells cut off:
        // 200 inner cells and 188 reached ones give 12.
        if (barrier.contains("count"))
            checkEqual(map.inner.size() - reached.size(), barrier["count"], "cells barred " + rule);
    }

    // The number of enemies that the player must defeat on every way to an object.
    const Json guarded = landmarks.value("guardsOnTheWay", Json::object());
    for (const auto& [content, number] : guarded.items()) {
        // Closes the surroundings of one enemy at a time. If the object is then out of reach, no
        // way leads around this enemy, so it counts.
        const auto bars = [&](CellCoord enemy) {
            return !map.depthsPast(DigSiteMap::lockedBy({enemy})).contains(cellOf(content));
        };
        checkEqual(std::ranges::count_if(map.enemies, bars), number, "enemies on every way to " + content);
    }

    // If the landmarks list the enemies that close off parts of the site, no other enemy may block more than
    // two cells.
    if (!landmarks.contains("onlyBarringEnemies")) return;
    const std::vector<CellCoord> barring = cellsOf(landmarks["onlyBarringEnemies"]);
    for (CellCoord enemy : map.enemies) {
        const std::size_t reached = map.depthsPast(DigSiteMap::lockedBy({enemy})).size();
        const bool named = std::ranges::find(barring, enemy) != barring.end();
        // In an open area the search gets around a locked enemy and misses little more than the
        // enemy's own cell, hence the allowance of two. In a passage one cell wide, everything
        // behind the enemy is missing as well.
        check(enemy, named || map.inner.size() - reached <= 2, "is an enemy that bars nothing");
    }
}

// The number after the last site, as testing::Range leaves out its end: if the last continent
// began at site 40 and had 10 sites, this would be 50 and the last test 49. The last continent in
// the list must hold the highest numbers.
int endOfSites() { return continentLevels().back().initialDigsite + continentLevels().back().totalDigSites; }
INSTANTIATE_TEST_SUITE_P(AllSites, DigSiteMaps, testing::Range(1, endOfSites()));

// The tutorial waits until the player finds a first block, coal, an enemy and a blueprint, in this order.
TEST(DigSites, FirstSiteShowsThingsInTheOrderOfTheTutorial) {
    const DigSiteMap& map = mapOf(1);
    const CellCoord firstTap = {11, 15};
    EXPECT_EQ(map.at(firstTap), kBlock2TypeDirt);
    EXPECT_EQ(map.depths.at(firstTap), 0);
    // lockedBy() serves here only to add the surrounding cells; the chamber has no guards.
    for (CellCoord cell : DigSiteMap::lockedBy(map.chamber)) {  // open cells reveal the eight around them
        EXPECT_NE(map.at(cell), kBlock2TypeCoal) << nameOf(cell) << " shows coal before the first tap";
        EXPECT_FALSE(isEnemy(map.at(cell))) << nameOf(cell) << " shows an enemy before the first tap";
    }
    std::set<CellCoord> coal;
    std::ranges::copy_if(map.inner, std::inserter(coal, coal.end()),
                         [&](CellCoord cell) { return map.at(cell) == kBlock2TypeCoal; });
    // The checks below use the first enemy as the only one, so the test can't go on with another
    // number.
    ASSERT_EQ(map.enemies.size(), 1);
    // With all coal closed, the enemy must be out of reach. So every way to it destroys coal
    // first.
    EXPECT_FALSE(map.depthsPast(coal).contains(*map.enemies.begin())) << "a way to the enemy without coal";
    // With the cells around the enemy closed, no object may be reached, so nothing can be found
    // before the fight.
    const std::map<CellCoord, int> past = map.depthsPast(DigSiteMap::lockedBy(map.enemies));
    for (const CollectionObject& object : map.site.collectionObjects) {
        EXPECT_FALSE(past.contains(object.coord)) << "a way past the enemy to " << object.contentName;
    }
}

// The average depth of each ore, as a fraction of its site's greatest depth. Coal is near the start, gold
// near the end.
TEST(DigSites, HaveTheirOresAtTheExpectedDepth) {
    using Shares = std::map<int, double>;
    // One entry for each continent, in the order of their numbers: continent 1 is entry 0.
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
    for (const Json& expected : allExpected()) {
        for (const auto& [cell, depth] : mapOf(expected.at("site")).depths) {
            const int code = mapOf(expected["site"]).at(cell);
            // Each block adds its own share: depth 6 in a site with a greatest depth of 20 gives
            // .30. Open cells add negative shares, but under codes that `wanted` doesn't contain.
            found.at(expected.at("continent").get<int>() - 1)[code].push_back(
                depth / expected.at("maxDepth").get<double>());
        }
    }
    for (int i = 0; i < 5; ++i) {
        for (const auto& [code, share] : wanted[i]) {
            const std::vector<double>& shares = found[i][code];
            // The mean is taken over blocks and not over sites, so a site with many blocks of an
            // ore weighs more. An ore that is missing from the continent gives 0 / 0, which isn't
            // near any number and fails the check.
            const double mean = std::accumulate(shares.begin(), shares.end(), 0.) / double(shares.size());
            EXPECT_NEAR(mean, share, .06)
                << "continent " << i + 1 << ": depth of the blocks of code " << code;
        }
    }
}

TEST(DigSites, HideTheExpectedObjectsMostlyBehindEnemies) {
    struct Shares {
        double behindEnemies;  // fraction of objects with an enemy on every way to them
        double inDeadEnds;     // fraction of objects with only one neighbour cell that isn't a wall
    };
    const std::array<Shares, 5> wanted{{{.33, .26}, {.72, .13}, {.68, .12}, {.78, .17}, {.80, .29}}};
    for (size_t i = 0; i < wanted.size(); ++i) {
        const ContinentLevel& continent = continentLevels().at(i);
        int relics = 0, blueprints = 0;
        // These are doubles so that the divisions below keep their fractions.
        double finds = 0, behindEnemies = 0, inDeadEnds = 0;
        for (int site = 0; site < continent.totalDigSites; ++site) {
            const DigSiteMap& map = mapOf(continent.initialDigsite + site);
            relics += map.site.specialCollectibles.totalRelics;
            blueprints += map.site.specialCollectibles.totalBluePrints;
            // Locks the surroundings of all enemies at once. An object right beside an enemy still
            // counts as reached if a way leads to its cell without passing a locked one.
            const std::map<CellCoord, int> reached = map.depthsPast(DigSiteMap::lockedBy(map.enemies));
            for (const CollectionObject& object : map.site.collectionObjects) {
                ++finds;
                // A condition adds 1 if it holds and 0 if not.
                behindEnemies += !reached.contains(object.coord);
                inDeadEnds += map.innerSides(object.coord) == 1;
            }
        }
        // The totals of the single sites must add up exactly to those of the continent, while the
        // shares below may differ by .06.
        EXPECT_EQ(relics, continent.totalRelics) << continent.label;
        EXPECT_EQ(blueprints, continent.totalBluePrints) << continent.label;
        EXPECT_NEAR(behindEnemies / finds, wanted[i].behindEnemies, .06) << continent.label;
        EXPECT_NEAR(inDeadEnds / finds, wanted[i].inDeadEnds, .06) << continent.label;
    }
}

}  // namespace
