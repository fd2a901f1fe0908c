import type { CatalogueTexts } from './companionSpecies.ts'

export const englishTexts: CatalogueTexts = {
  lucai: {
    name: 'Dawn Deer',
    lore: "It is up before everyone else, because somebody has to paint the first light on the grass. Read it yesterday's note in the morning, and it will find the line that still glows.",
    forms: [
      ['Dewbud', 'Two mint-green buds, and ears that hear you wake.'],
      ['Glimmerhorn', 'Its antlers turn from rose to mint while you write.'],
      ['Dawnbringer', 'Where it steps, the day begins.'],
    ],
  },
  mianhuatang: {
    name: 'Candyfloss Lamb',
    lore: 'Somebody forgot a cone of candyfloss at the fair, and in the night it opened its eyes. It is good with worries: it wraps them up until they are soft.',
    forms: [
      ['Flosslet', 'Fits in a paper cone, with one blue curl to spare.'],
      ['Little Cloud', 'A blue cloud has sat down on its head, and stays.'],
      ['Twin Cloud', 'Two clouds now. They take turns at being on top.'],
      ['Sugar Summit', 'Four clouds high, and a star found its way up there.'],
    ],
  },
  fenglingmao: {
    name: 'Chime Cat',
    lore: 'It lives under the eaves of a small pavilion and rings only when nobody expects it. Many a good idea came with that sound, so leave the window open a little.',
    forms: [
      ['Tinkle', 'Chases the chime at the end of its own tail.'],
      ['Breezepaw', 'Has learned to ring on purpose. Mostly.'],
      ['Raintune', 'Three brass tubes, and a song for wet evenings.'],
      ['Windkeeper', 'Two tails, two chimes, one song that fits them both.'],
    ],
  },
  leitiaotutu: {
    name: 'Thunder Hare',
    lore: 'It was born between a flash and its thunder, and has been in a hurry ever since. It loves notes of three words. Longer ones it reads while jumping.',
    forms: [
      ['Sparkhop', 'One ear stands like lightning. The other is still thinking.'],
      ['Boltear', 'Both ears up, a scarf of cloud, and off it goes.'],
      ['Stormleap', 'You see its tail flash, and hear it land a little later.'],
      ['Thunderheart', 'Carries a whole storm around, and never rains on anybody.'],
    ],
  },
  jinbeibei: {
    name: 'Golden Shell',
    lore: 'The sea brings it what people thought they had lost: a word, a name, the end of a joke. It polishes each one and keeps it until you ask.',
    forms: [
      ['Peekaboo', 'Holds on to the edge of its shell, just in case.'],
      ['Pearlwalker', 'Took its house along, and a pearl for the road.'],
      ['Tidecrown', 'Its largest pearl is a day that you wrote down.'],
    ],
  },
  haqiu: {
    name: 'Achoo Elephant',
    lore: 'Pollen, pepper, a funny thought: anything makes it sneeze. Flowers grow wherever that happens, so by now the meadow is very large.',
    forms: [
      ['Sniffle', 'Three hairs, a red scarf, and a sneeze on its way.'],
      ['Bloomsneeze', 'Bless you! And there they are, the daisies.'],
    ],
  },
  fuxiaozhua: {
    name: 'Little Glider',
    lore: 'It lives in the tallest tree of an island that floats. Each evening it looks down, finds the window with the light on, and lets go.',
    forms: [
      ['Pinkpaw', 'Shows you its paws. It has practiced this.'],
      ['Breezerider', 'Jumps first, and finds the wind on the way.'],
      ['Skysail', 'Sails as wide as the wind, and always comes home.'],
    ],
  },
  baobao: {
    name: 'Bubble Frog',
    lore: 'It puts every loud word into a bubble and waits until it pops. By then only the laughter is left.',
    forms: [
      ['Blip', 'Has kept its tadpole tail, and is proud of it.'],
      ['Bubble King', 'Wears a crown that must be blown anew each morning.'],
    ],
  },
  huahuagai: {
    name: 'Flowercap',
    lore: 'It grew overnight on a page that somebody had left in the grass. Since then it smells of rain and paper, and any idea may shelter under its cap.',
    forms: [
      ['Capling', "One bud on top. It won't say which color."],
      ['Fullbloom', 'All flowers open, and room for two below.'],
    ],
  },
  nianying: {
    name: 'Night Bat',
    lore: 'It looks fierce and is only shy. It keeps watch over the thoughts that come after midnight, so that you can sleep and still find them in the morning.',
    forms: [
      ['Cloaklet', 'Wrapped up tight. Those are its own wings.'],
      ['Duskwing', 'Opens its cloak, and the lining is crimson.'],
      ['Mooncrest', 'The moon sat down between its ears and liked it there.'],
    ],
  },
  rongtuan: {
    name: 'Fluffball',
    lore: 'Nobody knows where the fur ends and the companion begins. It has never hurried in its life, and the days beside it are longer than others.',
    forms: [
      ['Puff', 'A ball with a tuft. Rolls when it laughs.'],
      ['Big Puff', 'More fringe, softer whiskers, the same nap.'],
      ['Mount Fluff', 'A hill of fur with flowers on it. Lean on it.'],
    ],
  },
  mitong: {
    name: 'Dream Serpent',
    lore: "It sleeps on a crystal and dreams other people's dreams to their end. Tell it how yours began.",
    forms: [
      ['Dozecoil', 'One coil, and its chin on top.'],
      ['Dreamgazer', 'Wakes now and then, to see whether you are still there.'],
      ['Manyeyes', 'Opens an eye for each dream that you write down.'],
    ],
  },
  puchi: {
    name: 'Flutter Chick',
    lore: 'It fell out of its nest eleven times and called each of them a flight. Now it sits beside everybody who begins something, and counts along.',
    forms: [
      ['Halfshell', 'Half out of its egg, and in no hurry with the rest.'],
      ['Fluffwing', 'Flaps with all its might. The ground stays where it is.'],
      ['First Flight', 'Real feathers, and a crest that means it.'],
      ['Sunbird', 'A sun on every plume. They were in there all along.'],
    ],
  },
  yanzai: {
    name: 'Flame Cub',
    lore: 'A spark fell out of the volcano and shivered, so the others took it home. You find it wherever somebody begins with a full heart, and it warms your hands while you write.',
    forms: [
      ['Ember', 'One spark on its head, and one at its tail.'],
      ['Flicker', 'The sparks are flames now. It is careful around paper.'],
      ['Firemane', 'A first, short mane. No puddle goes unlooked into.'],
      ['Sunmane', 'A lion in full blaze, and still afraid of baths.'],
    ],
  },
  yingni: {
    name: 'Lantern Ghost',
    lore: 'It used to hide in the last line of letters that were never sent. Then somebody read one aloud, and it came out to listen.',
    forms: [
      ['Duskdrop', 'A drop of evening with a face in it.'],
      ['Veilkin', 'Has a hood now, and sleeves that are too long.'],
      ['Lanternlight', 'Goes ahead with its lantern, so that you see the way.'],
    ],
  },
}
