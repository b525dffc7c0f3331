-- Relics and their collections. All relics of a collection are on the same continent, so that each continent has its own
-- rewards. The maps in assets/DigSitesContinent* refer to relics by their ids.
-- Maximum lengths in the relic popup: `name` 16 letters; `description` three lines of 38 letters, with explicit line breaks.

CREATE TABLE relicgroup (
    id INTEGER PRIMARY KEY,
    name TEXT,
    grouptype TEXT,
    reward_type TEXT,    -- kCreditDiamonds or kCreditCoins
    reward_amount INTEGER,
    completed TEXT,
    claimed TEXT
);

INSERT INTO relicgroup (id, name, grouptype, reward_type, reward_amount, completed, claimed) VALUES
( 1, 'Modest Medals',    'medallion', 'kCreditDiamonds',   2, 'false', 'false'),
( 2, 'Pots with a Past', 'vase',      'kCreditCoins',    450, 'false', 'false'),
( 3, 'Very Small Gods',  'god',       'kCreditDiamonds',   3, 'false', 'false'),
( 4, 'Letters to Ma',    'letter',    'kCreditDiamonds',   3, 'false', 'false'),
( 5, 'Unread Books',     'book',      'kCreditCoins',    600, 'false', 'false'),
( 6, 'Frosty Faces',     'portrait',  'kCreditDiamonds',   3, 'false', 'false'),
( 7, 'Stone Leftovers',  'fossil',    'kCreditDiamonds',   3, 'false', 'false'),
( 8, 'Do Not Eat',       'mushroom',  'kCreditDiamonds',   5, 'false', 'false'),
( 9, 'Three Bad Flutes', 'flute',     'kCreditCoins',    900, 'false', 'false'),
(10, 'Fairy Rings',      'ring',      'kCreditDiamonds',   5, 'false', 'false'),
(11, 'The Last Message', 'rune',      'kCreditDiamonds',   5, 'false', 'false'),
(12, 'Stone Cousins',    'statue',    'kCreditDiamonds',   5, 'false', 'false');

CREATE TABLE relic (
    id INTEGER PRIMARY KEY,
    relicgroup_id INTEGER,
    name TEXT,
    description TEXT,
    image_name TEXT,     -- a frame of the general Relics-sheet
    collected TEXT
);

INSERT INTO relic (id, relicgroup_id, image_name, collected, name, description) VALUES

-- Ismia
( 1, 1, 'meadllion1', 'false', 'First Swing',
'For hitting the rock on the first try.
The three before did not count.'),
( 2, 1, 'meadllion2', 'false', 'Late, but There',
'For the clan that reached the battle
just in time for lunch.'),
( 3, 1, 'meadllion3', 'false', 'The Silent Watch',
'For guarding the ruin all night.
The snoring is not mentioned.'),
( 4, 1, 'meadllion4', 'false', 'Mostly Brave',
'He stood his ground. His boots
were stuck in it, but he stood.'),
( 7, 1, 'meadllion5', 'false', 'Best Beard',
'Three years running. In the fourth,
the champion met a candle.'),

-- Gitsis
( 5, 2, 'vase1', 'false', 'Cracked Vase',
'It was like that when we found it.
Deze says so. Twice.'),
( 6, 2, 'vase2', 'false', 'Soup Vase',
'It was made to hold soup.
It still does. Do not stir.'),
( 8, 2, 'vase3', 'false', 'Echo Vase',
'Say hello into it and it answers,
a little ruder each time.'),
( 9, 2, 'vase4', 'false', 'Jar of Aunt Bri',
'The lid says: Please do not shake.
Sorry, Aunt Bri.'),
(10, 2, 'vase5', 'false', 'Bottomless Vase',
'Everything falls straight through.
The potter charged extra for that.'),
(11, 2, 'vase6', 'false', 'Orc Cup',
'For an orc, one sip.
For Diru, a bathtub.'),
(14, 3, 'god1', 'false', 'Grumm, of Dust',
'He blesses every shelf you forget.
Nobody ever had to ask him.'),
(15, 3, 'god2', 'false', 'Hobbin, of Naps',
'His temple opens at noon.
Some days.'),
(16, 3, 'god3', 'false', 'Ottla, of Pie',
'Her followers are many.
Her altar is sticky.'),
(17, 3, 'god4', 'false', 'Sol, of Mornings',
'The sun rises when he says so. Dwarves
pray for ten more minutes.'),
(26, 3, 'god5', 'false', 'Mim, of Socks',
'She watches over the left one.
The right one left the faith.'),

-- Kryos
(12, 4, 'letter1', 'false', 'First Letter',
'Dear Ma, the ice is nice and the work
is cold. Please send socks.'),
(13, 4, 'letter2', 'false', 'Second Letter',
'Dear Ma, thank you for the sock.
Were there meant to be two?'),
(31, 4, 'letter3', 'false', 'Third Letter',
'Dear Ma, we found a stone that hums.
By now we all know the tune.'),
(34, 4, 'letter4', 'false', 'Fourth Letter',
'Dear Ma, today was Monday.
So was yesterday. Is it Monday there?'),
(35, 4, 'letter5', 'false', 'Last Letter',
'Dear Ma, tomorrow we strike the stone.
Keep my supper warm. Your Odo.'),
(18, 5, 'book1', 'false', 'How to Mine',
'Chapter one: Hit it.
There is no chapter two.'),
(19, 5, 'book2', 'false', 'Ice and You',
'Three hundred warnings,
all of them frozen shut.'),
(20, 5, 'book3', 'false', 'Beard Care',
'Oil it, comb it, braid it.
Never lean over the forge.'),
(21, 5, 'book4', 'false', 'Rocks, Volume 9',
'Volumes one to eight were also about
rocks. This one has a twist.'),
(22, 5, 'book5', 'false', 'Pick or Shovel?',
'A love story.
Diru cried twice.'),
(23, 5, 'book6', 'false', 'Cave Cooking',
'Forty ways to boil moss.
Thirty-nine taste of moss.'),
(24, 6, 'portrait1', 'false', 'King Brumm',
'He ruled the ice for sixty years.
It never once said thank you.'),
(27, 6, 'portrait2', 'false', 'The Gatekeeper',
'He guarded his gate for forty years.
Nobody told him it was a wall.'),
(30, 6, 'portrait3', 'false', 'Queen Nimba',
'The painter begged her to smile.
This is her smiling.'),

-- Pyrrhia
(25, 7, 'fossil1', 'false', 'Footprint',
'Somebody walked here long ago
and was clearly late.'),
(28, 7, 'fossil2', 'false', 'Resting Snail',
'It only meant to rest a moment.
That was a while ago.'),
(29, 7, 'fossil3', 'false', 'First Fish',
'It left the sea, saw the lava
and turned to stone.'),
(36, 7, 'fossil4', 'false', 'Very Old Egg',
'If it hatches now,
everybody act like its mother.'),
(39, 8, 'mushroom1', 'false', 'Smoke Cap',
'The lava has already cooked it.
It is still a bad idea.'),
(40, 8, 'mushroom2', 'false', 'Tower Cap',
'It grows an inch every hundred years
and tells everyone about it.'),
(41, 8, 'mushroom3', 'false', 'Explorer''s Cap',
'The last note in his diary reads:
Tastes fine so far.'),
(42, 8, 'mushroom4', 'false', 'Whisper Cap',
'It whispers secrets at night,
mostly about other mushrooms.'),
(43, 8, 'mushroom5', 'false', 'Plain Cap',
'Gray, dull and perfectly healthy.
The others never invite it.'),
(44, 8, 'mushroom6', 'false', 'Ember Cap',
'It glows in the dark.
After one bite, so do you.'),
(45, 9, 'flute1', 'false', 'Royal Flute',
'One hole for every note that
the king liked. So, one.'),
(49, 9, 'flute2', 'false', 'Bone Flute',
'It knows a single sad song,
and the song is about being a flute.'),
(54, 9, 'flute3', 'false', 'Fire Flute',
'Blow gently. The last player
is still growing new eyebrows.'),

-- Aesis
(32, 10, 'ring1', 'false', 'Ring of the Maze',
'On the finger it only turns left.
So does whoever wears it.'),
(33, 10, 'ring2', 'false', 'Rose Ring',
'The thorns are on the inside.
Fairies call that romance.'),
(37, 10, 'ring3', 'false', 'Ring of Memory',
'It helps you remember. Nobody
remembers what.'),
(38, 10, 'ring4', 'false', 'Emperor''s Ring',
'Too big for any finger.
He wore it as a belt.'),
(47, 10, 'ring5', 'false', 'Ring of the Edge',
'It once rolled off the world
and came back bored.'),
(46, 11, 'rune1', 'false', 'First Rune',
'It means: We.
A good start.'),
(48, 11, 'rune2', 'false', 'Second Rune',
'It means: Will.
Will what? Somebody keep digging.'),
(50, 11, 'rune3', 'false', 'Third Rune',
'It means: Be.
Deep, for such a small stone.'),
(51, 11, 'rune4', 'false', 'Fourth Rune',
'It means: Right.
Diru feels praised.'),
(52, 11, 'rune5', 'false', 'Fifth Rune',
'It means: Back.
Now read all five in a row.'),
(53, 12, 'statue1', 'false', 'Somebody',
'No name, no hat, no face.
Roveze sees a family likeness.'),
(55, 12, 'statue2', 'false', 'The Lookout',
'He has watched the sea for ages.
It has never tried anything.'),
(56, 12, 'statue3', 'false', 'The Clock Keeper',
'He always points at twelve.
Twice a day he is unbearable.'),
(57, 12, 'statue4', 'false', 'Small Dragon',
'Carved by somebody who had seen
a dragon. Very briefly.'),
(58, 12, 'statue5', 'false', 'Two Friends',
'A dwarf and a fairy, carved ages ago.
Wait. Is that Diru''s beard?');
