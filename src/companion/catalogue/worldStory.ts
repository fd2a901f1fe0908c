import { companionLanguage } from './companionLanguage.ts'

interface WorldStory {
  heading: string
  intro: string
  /** Five, each with three species beside it. */
  sections: readonly { title: string; body: string }[]
}

const companionWorldStory: Record<'en' | 'zh', WorldStory> = {
  en: {
    heading: 'Where your words come ashore',
    intro:
      'Beyond the last line of every page lies a small, warm planet. Fifteen kinds of companions live there, and each of them is waiting for somebody in particular.',
    sections: [
      {
        title: 'Lights on the shore',
        body: 'Whenever you write something down, a small light drifts off the page. The companions call these lights Sparks. At night the sea brings them in, still warm, and the whole beach glows.',
      },
      {
        title: 'The first meeting',
        body: 'One day a companion picks up a Spark that feels like an old friend. It follows the light back, past the stars and in through the window, to the person who wrote it. That is how you meet.',
      },
      {
        title: 'Days together',
        body: 'It grows on Sparks, and on company. Some days bring a single one, others a pocketful, and none is ever lost. Then one morning its ears are longer, or it has wings.',
      },
      {
        title: 'The way home',
        body: 'Each kind has a place to return to: a den under the firs, a hill with a round door, a crystal that hums. Companions that rest are there, and come as soon as you call.',
      },
      {
        title: 'The portrait studio',
        body: 'Whoever has reached the last form walks through the old gate, sits very still, and has a portrait taken. It goes onto a card, and the card is yours to keep.',
      },
    ],
  },
  zh: {
    heading: '你写下的光，都有去处',
    intro: '每一页的最后一行后面，有一颗暖暖的小星球。那里住着十五种萌伴，每一只都在等某一个人。',
    sections: [
      {
        title: '岸边的光',
        body: '你写下一句话，就有一点光从纸上飘走。萌伴们叫它灵光。夜里，潮水把灵光送上岸，还带着体温，整片沙滩都亮了。',
      },
      {
        title: '初次见面',
        body: '有一天，一只萌伴捡到一点灵光，觉得像老朋友。它顺着光往回走，越过星星，钻进窗户，找到了写下它的人。你们就这样认识了。',
      },
      {
        title: '一起过日子',
        body: '它靠灵光长大，也靠陪伴。有时一天只有一点，有时满满一兜，一点也不会丢。忽然某个早上，它耳朵长了，或者多了一对翅膀。',
      },
      {
        title: '回家的路',
        body: '每种萌伴都有自己的家：冷杉下的洞，圆门的小山坡，会哼歌的水晶。休息的萌伴就待在那里，你一叫，它就来。',
      },
      {
        title: '星球照相馆',
        body: '长到最后一个形态的萌伴，会穿过古老的拱门，端端正正坐好，拍一张照片。照片印成卡片，归你收藏。',
      },
    ],
  },
}

export const worldStoryFor = (languageTag: string) => companionWorldStory[companionLanguage(languageTag)]
