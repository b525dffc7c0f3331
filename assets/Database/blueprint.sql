-- Blueprints for the forge. The maps of the dig sites refer to them by their ids. Their materials and prices are in
-- src/game/Configs/RecipesConfig.cpp. `craft_time` is in seconds.

CREATE TABLE blueprint (
    id INTEGER PRIMARY KEY,
    equip_id INTEGER,    -- for a kBalloon the level of the balloon
    craft_time INTEGER,
    min_level INTEGER,
    product TEXT,
    craft_type TEXT,     -- kEquip, kBalloon, kRescueMachine
    available TEXT       -- "true" from its finding until it is claimed
);

INSERT INTO blueprint (id, equip_id, craft_time, min_level, product, craft_type, available) VALUES
( 2,  2,   120,  1, 'kProductBluePrint2',  'kEquip',         'false'),
( 3,  3,    60,  2, 'kProductBluePrint3',  'kEquip',         'false'),
( 4,  4,   120,  4, 'kProductBluePrint4',  'kEquip',         'false'),
( 5,  5,   300,  5, 'kProductBluePrint5',  'kEquip',         'false'),
( 6,  6,  1800,  8, 'kProductBluePrint6',  'kEquip',         'false'),
( 7,  7,  2400, 10, 'kProductBluePrint7',  'kEquip',         'false'),
( 8,  8,  3600, 10, 'kProductBluePrint8',  'kEquip',         'false'),
( 9,  9,  7200, 15, 'kProductBluePrint9',  'kEquip',         'false'),
(10, 10, 28800, 14, 'kProductBluePrint10', 'kEquip',         'false'),
(11, 11, 43200, 20, 'kProductBluePrint11', 'kEquip',         'false'),
(12, 12, 57600, 22, 'kProductBluePrint12', 'kEquip',         'false'),
(14, 14,    60,  2, 'kProductBluePrint14', 'kEquip',         'false'),
(15, 15,   120,  5, 'kProductBluePrint15', 'kEquip',         'false'),
(16, 16,   120,  4, 'kProductBluePrint16', 'kEquip',         'false'),
(17, 17,   180,  6, 'kProductBluePrint17', 'kEquip',         'false'),
(18, 18,   600,  9, 'kProductBluePrint18', 'kEquip',         'false'),
(19, 19,   900,  8, 'kProductBluePrint19', 'kEquip',         'false'),
(20, 20,  2400, 12, 'kProductBluePrint20', 'kEquip',         'false'),
(21, 21,  3600, 13, 'kProductBluePrint21', 'kEquip',         'false'),
(22, 22,  4200, 15, 'kProductBluePrint22', 'kEquip',         'false'),
(23, 23,  7200, 14, 'kProductBluePrint23', 'kEquip',         'false'),
(24, 24, 10800, 22, 'kProductBluePrint24', 'kEquip',         'false'),
(25, 25, 28800, 21, 'kProductBluePrint25', 'kEquip',         'false'),
(27, 27,   120,  5, 'kProductBluePrint27', 'kEquip',         'false'),
(28, 28,   900,  8, 'kProductBluePrint28', 'kEquip',         'false'),
(29, 29,  1200,  9, 'kProductBluePrint29', 'kEquip',         'false'),
(30, 30,  3600, 12, 'kProductBluePrint30', 'kEquip',         'false'),
(31, 31,  7200, 16, 'kProductBluePrint31', 'kEquip',         'false'),
(32, 32, 10800, 23, 'kProductBluePrint32', 'kEquip',         'false'),
(33, 33, 28800, 19, 'kProductBluePrint33', 'kEquip',         'false'),
(34,  1,   300,  1, 'kProductBluePrint34', 'kBalloon',       'false'),
(35,  2,   120,  3, 'kProductBluePrint35', 'kBalloon',       'false'),
(36,  3,   180,  7, 'kProductBluePrint36', 'kBalloon',       'false'),
(37,  4,   300, 10, 'kProductBluePrint37', 'kBalloon',       'false'),
(38,  5,  2400, 16, 'kProductBluePrint38', 'kBalloon',       'false'),
(39,  0,   120, 20, 'kProductBluePrint39', 'kRescueMachine', 'false');
