-- The dialogue of the tutorial, by step. Steps without dialogue have no rows.
-- Texts have explicit line breaks: the dialogue box has space for three lines of 46 letters.
-- Deze's portrait covers the top right corner of the box, so her first line has up to 36 letters.

CREATE TABLE dialogue (
    id INTEGER PRIMARY KEY,  -- the order of the lines within a step
    char TEXT,               -- Diru, Deze, Roveze
    dialogue TEXT,
    step TEXT
);

-- The Cave of Beginnings: the first dig.
INSERT INTO dialogue (step, char, dialogue) VALUES
('kTutorialManagerStep2', 'Diru', 'Ow. We fell right through that meadow.
Good thing I landed on my beard.'),
('kTutorialManagerStep2', 'Deze', 'I told you not to hit that glowing
stone! Where are we now?'),
('kTutorialManagerStep2', 'Diru', 'In a cave. Best place to be lost in.
First we dig. Then we look for our village.'),
('kTutorialManagerStep3', 'Deze', 'Start with that block of dirt.
Tap it, and I will cheer!'),
('kTutorialManagerStep5', 'Deze', 'Ooh, coal! It''s black, it''s dusty...'),
('kTutorialManagerStep5', 'Diru', 'It''s beautiful. A forge eats coal all day.
We take every lump we find.'),
('kTutorialManagerStep6', 'Deze', 'Diru, that bat has teeth!
A lot of teeth!'),
('kTutorialManagerStep6', 'Diru', 'So do I. Six, at least.
It guards the blocks around it. Beat it!'),
('kTutorialManagerStep7', 'Deze', 'It hits back, so watch your health.
It''s up here.'),
('kTutorialManagerStep7', 'Diru', 'You watch my health. I watch the bat.
Tap it until it gives up!'),
('kTutorialManagerStep8', 'Diru', 'A blueprint! Somebody here built balloons.'),
('kTutorialManagerStep8', 'Deze', 'Then we can fly home! Quick, to their
workshop, before you think of heights!');

-- The workshop: forging the balloon.
INSERT INTO dialogue (step, char, dialogue) VALUES
('kTutorialManagerStep9', 'Deze', 'This is the forge. Materials on the
left, blueprints on the right.'),
('kTutorialManagerStep9', 'Diru', 'And me in the middle, happy.'),
('kTutorialManagerStep10', 'Deze', 'Coal from the cave, leather from the
bat: all we need. Tap Craft!'),
('kTutorialManagerStep12', 'Deze', 'Twenty minutes? I''m a fairy.
I don''t have twenty minutes!'),
('kTutorialManagerStep12', 'Deze', 'A diamond makes any forge hurry.
Tap it!'),
('kTutorialManagerStep14', 'Diru', 'Done! Claim it before it floats away.'),
('kTutorialManagerStep14b', 'Deze', 'One balloon, made by a dwarf
who is afraid of heights.'),
('kTutorialManagerStep14b', 'Diru', 'I''m not afraid. I just like the ground.
We are old friends.'),
('kTutorialManagerStep15', 'Deze', 'Out we go. Tap the exit!');

-- The map of Ismia: fog, ripples, the way to Blackrock Mine.
INSERT INTO dialogue (step, char, dialogue) VALUES
('kTutorialManagerStep17', 'Deze', 'It''s all so hazy from up here!
Can you see our village?'),
('kTutorialManagerStep17', 'Diru', 'I can''t even see my boots.
My eyes are shut. Is it far down?'),
('kTutorialManagerStep18', 'Deze', 'That little house is the workshop.
Nobody is home. Later, tap it to forge.'),
('kTutorialManagerStep19', 'Deze', 'And that''s the cave we fell into.
You can still see the dent.'),
('kTutorialManagerStep20', 'Deze', 'The rest lies in fog. Tap here, and
the balloon will blow some of it away.'),
('kTutorialManagerStep21', 'Deze', 'Sometimes there are coins under it.
Or hearts. Never sandwiches.'),
('kTutorialManagerStep21', 'Diru', 'Then why did we come here?'),
('kTutorialManagerStep22', 'Deze', 'For the mines! Let''s try over here.'),
('kTutorialManagerStep23', 'Deze', 'Watch the ground when we land.
It ripples if something is hidden nearby.'),
('kTutorialManagerStep24', 'Deze', 'One more step. Tap here!'),
('kTutorialManagerStep25', 'Deze', 'The closer we get, the more rings
there are, and the whiter they shine.'),
('kTutorialManagerStep25', 'Diru', 'My nose says south. Iron smells like home.'),
('kTutorialManagerStep26', 'Deze', 'Follow that nose! Tap here.'),
('kTutorialManagerStep27', 'Deze', 'So many rings!
It must be right beside us!'),
('kTutorialManagerStep28', 'Deze', 'Tap here. I can''t look.
Yes, I can!'),
('kTutorialManagerStep29', 'Deze', 'A mine! We found a mine!'),
('kTutorialManagerStep29', 'Diru', 'My nose found a mine.
You wait outside... no, come along. It''s dark.');

-- Blackrock Mine and the workshop again: the first better pick.
INSERT INTO dialogue (step, char, dialogue) VALUES
('kTutorialManagerStep30', 'Diru', 'A blueprint for a new pick!
Don''t tell the old one.'),
('kTutorialManagerStep31', 'Deze', 'There''s a shortcut to the workshop.
Tap here!'),
('kTutorialManagerStep32', 'Deze', 'These shelves hold your equipment.
They look a little... empty.'),
('kTutorialManagerStep32', 'Diru', 'They look patient.'),
('kTutorialManagerStep33', 'Deze', 'Let''s fill them. Tap Forge!'),
('kTutorialManagerStep34', 'Deze', 'You know how it works. Craft it!'),
('kTutorialManagerStep36', 'Deze', 'Twenty minutes again! Good thing
we have a diamond.'),
('kTutorialManagerStep38', 'Deze', 'Ready! Claim it!'),
('kTutorialManagerStep39', 'Diru', 'Not one crack in it. It even has a grip!'),
('kTutorialManagerStep39', 'Deze', 'A pick on a shelf digs nothing.
You have to equip it.'),
('kTutorialManagerStep40', 'Deze', 'Tap Equip.'),
('kTutorialManagerStep41', 'Deze', 'Tap the new pick.'),
('kTutorialManagerStep43', 'Deze', 'It suits you! Now back to the mine.
Close the door behind us.'),
('kTutorialManagerStep45', 'Diru', 'Stone, meet my pick. Pick, meet stone.'),
('kTutorialManagerStep45', 'Deze', 'Dig wherever you like, but open the
chests. I have a good feeling!');

-- The chest with the Seeing Eye.
INSERT INTO dialogue (step, char, dialogue) VALUES
('kTutorialManagerStep46', 'Deze', 'A Seeing Eye! It looks through rock
and finds blueprints and relics.'),
('kTutorialManagerStep46', 'Diru', 'Why is it looking at me?'),
('kTutorialManagerStep47', 'Deze', 'Tap it before it blinks!'),
('kTutorialManagerStep48', 'Deze', 'An eye! That''s where a blueprint hides.
Remember the place: the eye soon closes.
It finds relics, too: a full set earns a reward.'),
('kTutorialManagerStep49', 'Deze', 'You can leave through the exit now.
The mine will remember where you stopped.'),
('kTutorialManagerStep49', 'Diru', 'That makes one of us.');

-- The first visit to each continent, and to its ruin, which contains the blueprint of the next balloon.
INSERT INTO dialogue (step, char, dialogue) VALUES
('kTutorialManagerStep50', 'Deze', 'From now on, every swing and every
flight into the fog costs energy.'),
('kTutorialManagerStep50', 'Diru', 'It comes back by itself. I just have to sit
here and do nothing. I''m very good at it.'),
('kTutorialManagerStep50', 'Deze', 'No rest yet! Follow the road east.
There is a ruin. Ruins hide the best blueprints.'),
('kTutorialManagerStep51', 'Roveze', 'Old walls. Old guards. Old secrets.
Do not lean on pillars. Pillars are aunts.'),
('kTutorialManagerStep51', 'Deze', 'Hello, wall! We saw a windmill, but
no village. Red roofs, a lot of beards?'),
('kTutorialManagerStep51', 'Roveze', 'Not on this side of sea. Balloon for big water
is here, in top hall. Ask guards nicely.'),
('kTutorialManagerStep52', 'Deze', 'Gitsis! Sun, sand, temples...'),
('kTutorialManagerStep52', 'Diru', '...and a metal helmet.
I am baking, Deze. Check if I''m done.'),
('kTutorialManagerStep52', 'Deze', 'You are. And no village anywhere. Let''s
find a temple, and a better balloon!'),
('kTutorialManagerStep53', 'Deze', 'The Temple of Sun! Look, there''s one
on every single stone!'),
('kTutorialManagerStep53', 'Diru', 'Somebody here knew all about heat.
Let''s borrow some, and fly into the cold.'),
('kTutorialManagerStep54', 'Diru', 'Kryos. My beard froze.
It makes a decent shovel.'),
('kTutorialManagerStep54', 'Roveze', 'Snow is stone that gave up.'),
('kTutorialManagerStep55', 'Deze', 'Who builds a palace out of ice?'),
('kTutorialManagerStep55', 'Diru', 'My cousin Odo. He never owned a fireplace.
But he only laid the first block last week!'),
('kTutorialManagerStep55', 'Deze', 'Diru, this ice is four hundred years
old. We are lost in the wrong century!'),
('kTutorialManagerStep55', 'Diru', 'Then we need a better balloon.
One with armor. Centuries can be rough.'),
('kTutorialManagerStep56', 'Deze', 'Pyrrhia! The ground is... moving?'),
('kTutorialManagerStep56', 'Diru', 'That''s lava. Flap higher.'),
('kTutorialManagerStep57', 'Roveze', 'Brothers built this place. Brothers ARE this
place. They say: Sacred Stone broke time.
Only Sacred Stone mends it. Look on Aesis.'),
('kTutorialManagerStep57', 'Diru', 'Then ask your brothers for the last balloon.
Nicely. I am standing on one.'),
('kTutorialManagerStep58', 'Deze', 'Aesis. Fairies used to live here.
It smells of home.'),
('kTutorialManagerStep58', 'Diru', 'And of the Sacred Stone I hit. Its last five
pieces are the Time Stones, in old chests.
We need them all.'),
('kTutorialManagerStep59', 'Roveze', 'Time stands still in this temple.
Roveze likes that. Roveze does that, too.'),
('kTutorialManagerStep59', 'Deze', 'If there''s a way home, it''s drawn
on one of these walls!');

-- The way home.
INSERT INTO dialogue (step, char, dialogue) VALUES
('kTutorialManagerStep60', 'Diru', 'The Rescue Machine! It goes back to
our own time. It even has a seat for you.'),
('kTutorialManagerStep60', 'Deze', 'Five Time Stones make it run. To the
forge: it''s the last one on the list!'),
('kTutorialManagerStep62', 'Roveze', 'So soft ones go home. FAREBYE!
Roveze will wave. It may take a century.'),
('kTutorialManagerStep62', 'Deze', 'Farebye, Roveze! And you, Diru:
never again hit a stone that glows!'),
('kTutorialManagerStep62', 'Diru', 'Hold on to my beard, Deze.
We''re going home.');
