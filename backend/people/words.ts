/**
 * Keeps the raw words from which people can be put together: first names, jobs, sentences about
 * interests, hopes and places. Most of it is written as indented text and cut into arrays once, on
 * load, by two small helpers: `words` cuts at any whitespace, `lines` only at line breaks.
 * Importers share the resulting arrays, so they should copy one before sorting or changing it. The
 * lists differ in length, so an index has to be worked out from the length of the list in hand.
 */
const words = (text: string) => text.trim().split(/\s+/)
/**
 * For entries that contain spaces. The outer trim takes away the line breaks next to the
 * backticks, which would otherwise give an empty entry at either end; the inner one removes the
 * indentation. An empty line in the middle is not dropped but becomes an empty string, so the
 * texts below have none. Both helpers must stand above the lists, because those call them while
 * the module loads.
 */
const lines = (text: string) =>
  text
    .trim()
    .split('\n')
    .map(line => line.trim())

/** First names by where families come from: hers, his. */
export const names: Record<string, [hers: string[], his: string[]]> = {
  'White/Caucasian': [
    words(`Elin Clara Saoirse Greta Nora Hannah Julia Freya Maeve Lotte Tessa Vera Ida Ruth Helen Agnes Marta
      Alice Rosie Petra Louise Katja Bridget Sylvie Joan`),
    words(`Jonas Emil Finn Oscar Theo Lukas Henrik Patrick Milo Arthur Anton Felix Walter George Hugo Callum
      Stefan Leo Martin Piotr Edwin Ralf`),
  ],
  'Black/African': [
    words('Zola Amara Imani Nia Adaeze Thandi Naomi Esi Ruby Simone Folake Keisha Wanjiru Odette Gloria'),
    words('Marcus Kwame Isaiah Tunde Elijah Malik Kofi Andre Jerome Sekou Desmond Obi Curtis Baptiste'),
  ],
  Asian: [
    words('Yuki Hana Mei Linh Sujin Aiko Jia Emi Thuy Kaori Wen Grace Malia'),
    words('Kenji Minh Jun Haruto Wei Tae Ren Bao Kevin Hiro Daniel Anh'),
  ],
  'Hispanic/Latino': [
    words('Sofía Camila Lucía Marisol Elena Paloma Valeria Inés Rosa Ximena Pilar Beatriz Carmen'),
    words('Tomás Mateo Diego Rafael Andrés Javier Luis Emilio Nico Santiago Ernesto Joaquín'),
  ],
  'Middle Eastern': [
    words('Amira Leila Yasmin Noor Shirin Dalia Rana Maryam Salma'),
    words('Karim Omid Sami Yusuf Cyrus Elias Tariq Navid'),
  ],
  'South Asian': [
    words('Priya Anjali Meera Kavya Zara Nisha Asha Ritu Farah'),
    words('Ravi Arjun Dev Imran Kabir Sanjay Vikram Nikhil Harjit'),
  ],
  Mixed: [
    words('Maya Jade Skye Robin Kai Sasha Rowan Noa Quinn Remy Indigo Coral'),
    words('Dante Jules Ash Micah Ezra Cole Rio'),
  ],
}

/**
 * One job a line, since many have more than one word: "High school teacher" stays a single entry
 * here, while `words` would make three of it. Nothing removes duplicates, so a job written twice
 * is in the array twice and comes up twice as often in an even draw. Adding a line anywhere but at
 * the end moves all later jobs up by one index, which changes what a seeded or indexed choice
 * finds there.
 */
export const jobs = lines(`
  Baker
  Bus driver
  Carpenter
  Chemist
  Choir leader
  Cellist
  Dentist
  Dog trainer
  Electrician
  Family lawyer
  Ferry captain
  Film editor
  Firefighter
  Florist
  Gardener
  Geologist
  Glassblower
  High school teacher
  Illustrator
  Interpreter
  Kindergarten teacher
  Landscape architect
  Librarian
  Line cook
  Luthier
  Marine biologist
  Midwife
  Museum guide
  Nurse
  Occupational therapist
  Optician
  Paramedic
  Pastry chef
  Pharmacist
  Physiotherapist
  Piano tuner
  Plumber
  Postal worker
  Potter
  Product designer
  Radio producer
  Sailmaker
  Shoemaker
  Social worker
  Software developer
  Stage designer
  Statistician
  Structural engineer
  Tailor
  Tax adviser
  Train conductor
  Translator
  Urban planner
  Veterinarian
  Watchmaker
  Weather researcher
  Youth coach
`)

/** What somebody might say about each of their interests. */
export const said: Record<string, string[]> = {
  Travel: lines(`
    I choose trips by the train ride, not by the city.
    My suitcase is small and my list of night markets is long.
    I send postcards, with stamps, to people who live next door.`),
  Music: lines(`
    I play the second violin in an orchestra of neighbors.
    There is always a record on while I do the dishes.
    I know every bridge of every song and very few of the verses.`),
  Cooking: lines(`
    My grandmother's dumplings, my own mistakes, usually enough for six.
    I cook by smell and apologize by dessert.
    Sunday is soup day at my place, and the pot is too big.`),
  Fitness: lines(`
    I run slowly along the river and greet every dog.
    Early swim, late breakfast, in that order.
    I lift heavy things so that I can carry all the groceries at once.`),
  Reading: lines(`
    I read the last page first and still enjoy the rest.
    There are more books beside my bed than socks in the drawer.
    I will lend you a novel and ask about it two days later.`),
  Photography: lines(`
    I take pictures of doors, ladders and people who wait.
    Film camera, twelve frames, no hurry.
    I have four hundred photos of the same bridge in different weather.`),
  Movies: lines(`
    Front row, black-and-white, salty popcorn.
    I cry at cartoons and stay calm in thrillers.
    I stay until the last name of the credits.`),
  Art: lines(`
    I draw on napkins, tickets and the backs of letters.
    One painting an hour is the right speed for a museum.
    My kitchen table has been an easel since March.`),
  Gaming: lines(`
    Undefeated at board games that nobody else has read the rules of.
    I play to the end even when I lost an hour ago.
    I will let you win once, to be polite.`),
  Hiking: lines(`
    I know a trail with a little bridge and no signal.
    I carry the map, the plasters and the good chocolate.
    Give me a hill and a thermos and I am easy company.`),
  Yoga: lines(`
    I can stand on my head but not get up before seven.
    Most of my yoga is lying still, and I am very good at it.
    I breathe in for four and out for whoever is late.`),
  Dancing: lines(`
    Three salsa classes, two left feet, no regrets.
    I dance in supermarkets when the song is right.
    I lead, I follow, I bump into chairs.`),
  Coffee: lines(`
    I will walk a mile for a good cortado and tell you about the mile.
    I roast my own beans and have forgiving neighbors.
    Coffee first, opinions second.`),
  Wine: lines(`
    I know three things about wine, and one of them is true.
    I pick bottles by their labels and have rarely been wrong.
    A glass on the fire escape is my favorite restaurant.`),
  Pets: lines(`
    My cat has met everybody and approved of two.
    I foster old dogs with strong characters.
    There is a tortoise, she is forty, she comes with me.`),
  Beach: lines(`
    I go to the sea in January, when it belongs to nobody.
    I collect flat stones and skip none of them well.
    I bring the towels if you bring the peaches.`),
  Camping: lines(`
    I can put up a tent in the dark, and have had to.
    Best sleep of my life: a hammock, some rain, no plan.
    I make porridge on one flame and call it a restaurant.`),
  Fashion: lines(`
    I sew my own shirts and button them wrong.
    I own one very good coat and am waiting for autumn.
    Second-hand shops know me by name.`),
  Tech: lines(`
    I repair radios, toasters and the occasional doorbell.
    I taught my lamp to say good night and now it won't stop.
    I explain computers to my father, patiently, on Thursdays.`),
  Sports: lines(`
    I keep goal for a team that needs one badly.
    Table tennis is where my manners end.
    I shout at the television and hug the losing side.`),
  Writing: lines(`
    I write letters by hand and blame the post for the rest.
    Half a novel lives in my drawer and is quite happy there.
    I keep a notebook of things overheard on the bus.`),
  Gardening: lines(`
    I have eleven tomato plants and strong feelings about each.
    My balcony is a jungle with one chair in it.
    I talk to my beans, and they have come up.`),
  Meditation: lines(`
    I sit still for ten minutes a day and think about lunch.
    I have learned to listen, mostly from silence.
    I am hard to hurry and easy to wake.`),
  Cycling: lines(`
    I have crossed every bridge of this city on a green bicycle.
    I ride in the rain and arrive in a good mood.
    I brake for bakeries.`),
}

/**
 * Closing sentences that fit anybody, whereas those in `said` hang on an interest. An entry is a
 * whole line, not a sentence: "Ask me about the scar. It is a silly story." is one entry and stays
 * together. A long one must not be wrapped, because the break would make two halves of it. The
 * text is a template literal, so apostrophes need no escape, but a backtick, a backslash or a
 * dollar sign before a brace would.
 */
export const hopes = lines(`
  Looking for somebody to share the window seat with.
  Tell me what you were proud of at ten.
  I like people who ask a second question.
  Let's start with a walk and see how far it goes.
  I answer slowly and mean it.
  Bring your worst joke.
  I would rather laugh than impress.
  If you are kind to waiters, we will get on.
  Ask me about the scar. It is a silly story.
  I am better in person, and best after dinner.
  Quiet evenings count as plans.
  I remember birthdays and forget umbrellas.
  I believe in second helpings and second chances.
  You choose the bench, I bring the sandwiches.
  Family matters to me, also the one you choose.
  I have time on Wednesdays.
  Looking for calm, curiosity and good shoes.
  Honest first, charming when rested.
  I would like to hear how your day was, all of it.
  No rush. The good things took me a while.
  I keep promises and spare keys.
  Teach me something that you love.
  I am new at this and not in a hurry.
  If we get lost, I will call it a detour.
`)

/**
 * Decimal degrees, latitude first and longitude second; GeoJSON has them the other way round. Both
 * are plain numbers, so the type checker won't notice a swap. The minus sign means west and must
 * stay: Harlem is 40.8116 north and 73.9465 west. Latitudes run from 40.586 (Rockaway Beach) to
 * 41.034 (White Plains), about 50 kilometres from south to north, so distances between people of
 * different places vary enough to matter to a distance limit.
 */
export const places: [name: string, latitude: number, longitude: number][] = [
  ['East Village', 40.7265, -73.9815],
  ['Chelsea', 40.7465, -74.0014],
  ['Harlem', 40.8116, -73.9465],
  ['Astoria', 40.7644, -73.9235],
  ['Long Island City', 40.7447, -73.9485],
  ['Williamsburg', 40.7081, -73.9571],
  ['Greenpoint', 40.7304, -73.9515],
  ['Park Slope', 40.671, -73.9814],
  ['Bushwick', 40.6944, -73.9213],
  ['Bay Ridge', 40.6264, -74.0299],
  ['Flushing', 40.7675, -73.8331],
  ['Jackson Heights', 40.7557, -73.8831],
  ['Riverdale', 40.9005, -73.9066],
  ['Hoboken', 40.744, -74.0324],
  ['Jersey City', 40.7178, -74.0431],
  ['Yonkers', 40.9312, -73.8988],
  ['St. George', 40.6437, -74.0736],
  ['Rockaway Beach', 40.586, -73.8115],
  ['White Plains', 41.034, -73.7629],
  ['Montclair', 40.8259, -74.209],
]
