-- Equipment, the items that a new player wears, and the bonuses of items.
-- Maximum lengths in the equipment popup: `name` 16 letters; `description` three lines of 24 letters, with explicit
-- line breaks; `have_modifier` 22 letters. `have_modifier` describes the item's bonuses in the tables below.

CREATE TABLE equip (
    id INTEGER PRIMARY KEY,
    equip_type TEXT,     -- kPick, kWeapon, kArmor
    name TEXT,
    description TEXT,
    image_name TEXT,     -- a frame of Tools-sheet
    have_modifier TEXT,
    power INTEGER,
    locked TEXT          -- "true" until the blueprint is claimed
);

INSERT INTO equip (id, equip_type, power, locked, image_name, name, have_modifier, description) VALUES
( 1, 'kPick',    1, 'false', 'pick_old', 'Old Pick', '',
'So old that it has
started to grow
leaves again.'),
( 2, 'kPick',    2, 'true',  'pick_explorers', 'Explorer''s Pick', '',
'Its compass points at
the next rock. Always.'),
( 3, 'kPick',    3, 'true',  'pick_iron', 'Iron Pick', '',
'It hits stone.
Stone notices.'),
( 4, 'kPick',    3, 'true',  'pick_fancy', 'Fancy Pick', '+40% coin chance',
'So pretty that coins
come out to look at it.'),
( 5, 'kPick',    4, 'true',  'pick_gitsian', 'Gitsian Pick', '+2 on silver and gold',
'Made in a desert.
Still full of sand.'),
( 6, 'kPick',    4, 'true',  'pick_healing', 'Healing Pick', '+20% heart chance',
'Digging is good
for the heart.
The rock disagrees.'),
( 7, 'kPick',    5, 'true',  'pick_iceandfire', 'Ice & Fire Pick', '+6 on gems',
'Melts ice, chills fire
and confuses warm soup.'),
( 8, 'kPick',    7, 'true',  'pick_dwarfium', 'Dwarfium Pick', '',
'Dwarf metal:
heavy, stubborn
and never wrong.'),
( 9, 'kPick',   10, 'true',  'pick_light', 'Light Pick', '+2% energy chance',
'It glows
and weighs nothing.
Diru checked twice.'),
(10, 'kPick',   12, 'true',  'pick_hadrian', 'Hadrian Pick', '',
'Hadrian built a wall
with it. Then he
forgot the door.'),
(11, 'kPick',   10, 'true',  'pick_verylucky', 'Very Lucky Pick', '+70% coin chance',
'It fell off the anvil
and landed on a coin.'),
(12, 'kPick',   30, 'true',  'pick_gods', 'Pick of the Gods', '',
'The gods want it back.
They can dig for it.'),

(13, 'kWeapon',  1, 'false', 'weapon_club', 'Trusty Club', '+1 on bats',
'A stick with a strong
opinion about bats.'),
(14, 'kWeapon',  2, 'true',  'weapon_iron', 'Iron Persuader', '',
'For monsters who do
not listen to reason.'),
(15, 'kWeapon',  3, 'true',  'weapon_bone', 'Bone Breaker', '',
'Made of bones.
Bones find that rude.'),
(16, 'kWeapon',  2, 'true',  'weapon_ritual', 'Ritual Thing', '+2 on the undead',
'Nobody remembers
the ritual. There was
hitting in it.'),
(17, 'kWeapon',  4, 'true',  'weapon_warrior', 'Warrior''s Pride', '+2 on moles, golems',
'Carried by a great hero.
Dropped by him, too.'),
(18, 'kWeapon',  3, 'true',  'weapon_embers', 'Embers', '+7 on toads, lizards',
'Still warm from
the last argument.'),
(19, 'kWeapon',  5, 'true',  'weapon_dwarfium', 'Dwarf Manners', '',
'How a dwarf says:
after you.'),
(20, 'kWeapon',  5, 'true',  'weapon_galcial', 'Glacial Blade', '+3 on golems, dragons',
'Cold blade, warm heart:
+5% heart chance.'),
(21, 'kWeapon',  6, 'true',  'weapon_sacred', 'Sacred Blade', '+8 on the undead',
'The undead cross the
street when they see it.'),
(22, 'kWeapon',  6, 'true',  'weapon_golden', 'Golden Bonk', '+70% coin chance',
'A soft metal
and a hard lesson.'),
(23, 'kWeapon',  7, 'true',  'weapon_gorkins', 'Gorkin''s Temper', '+10% experience chance',
'Gorkin lost it often.
This time, in a mine.'),
(24, 'kWeapon',  8, 'true',  'weapon_frostfire', 'Frostfire', '+12 on ice and fire',
'Burns like ice and
freezes like fire.
Wear gloves.'),
(25, 'kWeapon',  9, 'true',  'weapon_heavens', 'Heaven''s Verdict', '+6 on golems, dragons',
'It comes from above.
Mind your head.'),

(26, 'kArmor',   1, 'false', 'armor_shirt', 'Old Shirt', '',
'Has stopped soup, rain
and one very small bat.'),
(27, 'kArmor',   2, 'true',  'armor_leather', 'Leather Jacket', '',
'Smells of victory,
and a little of toad.'),
(28, 'kArmor',   3, 'true',  'armor_skeletal', 'Skeletal Armor', '+1 vs. the undead',
'Bones on the outside
protect the ones
on the inside.'),
(29, 'kArmor',   4, 'true',  'armor_dragon', 'Dragon Coat', '',
'A present from a dragon.
He does not know yet.'),
(30, 'kArmor',   5, 'true',  'armor_mythril', 'Mythril Vest', '+2% energy chance',
'Light as a feather
and warm as a tin roof.'),
(31, 'kArmor',   7, 'true',  'armor_demon', 'Demon Plate', '+2 vs. moles, golems',
'It growls at monsters,
and at Diru
before breakfast.'),
(32, 'kArmor',   8, 'true',  'armor_aeian', 'Aeian Armor', '+25% heart chance',
'Fairy work: it sparkles,
it sings,
it has no pockets.'),
(33, 'kArmor',   9, 'true',  'armor_divine', 'Divine Armor', '',
'So bright that monsters
apologize first.');

CREATE TABLE player (
    id INTEGER PRIMARY KEY,
    weapon_id INTEGER,
    armor_id INTEGER,
    pick_id INTEGER
);

INSERT INTO player (id, weapon_id, armor_id, pick_id) VALUES (1, 13, 26, 1);

-- Additional power against one kind of block or enemy. The bonus of an armor reduces the damage by that enemy.
-- Ores: 11 silver, 12 gold, 14 fire gem, 15 ice gem.
-- Enemies: 25 bat, 26 bone bug, 27 horned mole, 28 toad, 29 frill lizard, 30 skull spider, 31 golem, 32 dragon.
CREATE TABLE bonusattack (
    id INTEGER PRIMARY KEY,
    equip_id INTEGER,
    block_id INTEGER,
    bonus INTEGER
);

INSERT INTO bonusattack (id, equip_id, block_id, bonus) VALUES
( 1,  5, 11, 2), ( 2,  5, 12, 2),
( 3,  7, 14, 6), ( 4,  7, 15, 6),
( 5, 13, 25, 1),
( 6, 16, 26, 2), ( 7, 16, 30, 2),
( 8, 17, 27, 2), ( 9, 17, 31, 2),
(10, 18, 28, 7), (11, 18, 29, 7),
(12, 20, 31, 3), (13, 20, 32, 3),
(14, 21, 26, 8), (15, 21, 30, 8),
(16, 24, 28, 12), (17, 24, 29, 12), (18, 24, 31, 12), (19, 24, 32, 12),
(20, 25, 31, 6), (21, 25, 32, 6),
(22, 28, 26, 1), (23, 28, 30, 1),
(24, 31, 27, 2), (25, 31, 31, 2);

-- A higher probability of `amount` pickups of a kind when dirt or stone breaks: `bonus` is added, in percent.
-- Rows 3 and 8 must keep their ids, because the update of older saved data changes them by id.
CREATE TABLE bonuscollectible (
    id INTEGER PRIMARY KEY,
    equip_id INTEGER,
    collectible_id TEXT,
    amount INTEGER,
    bonus INTEGER
);

INSERT INTO bonuscollectible (id, equip_id, collectible_id, amount, bonus) VALUES
(1,  4, 'kCollectibleTypeCoin',   1, 40),
(2,  6, 'kCollectibleTypeHeart',  1, 20),
(3,  9, 'kCollectibleTypeEnergy', 1,  2),
(4, 11, 'kCollectibleTypeCoin',   1, 70),
(5, 20, 'kCollectibleTypeHeart',  1,  5),
(6, 22, 'kCollectibleTypeCoin',   1, 70),
(7, 23, 'kCollectibleTypeExp',    1, 10),
(8, 30, 'kCollectibleTypeEnergy', 1,  2),
(9, 32, 'kCollectibleTypeHeart',  1, 25);
