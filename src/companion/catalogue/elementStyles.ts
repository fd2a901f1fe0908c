import type { TextPair } from '../../texts/textPair.ts'

/** In order of their first use in the catalogue. */
export const elementStyles = {
  illusion: {
    colour: '#A890D0',
    name: { en: 'Illusion', zh: '幻' },
    icon: 'M12 2l2.2 6.6L21 11l-6.8 2.4L12 20l-2.2-6.6L3 11l6.8-2.4zM19 16l.8 2.2L22 19l-2.2.8L19 22l-.8-2.2L16 19l2.2-.8z',
  },
  cute: {
    colour: '#F09090',
    name: { en: 'Cute', zh: '萌' },
    icon: 'M12 21C5 16 2.5 12.5 2.5 8.7A5 5 0 0 1 12 6.5a5 5 0 0 1 9.5 2.2C21.5 12.5 19 16 12 21z',
  },
  electric: {
    colour: '#F8D030',
    name: { en: 'Electric', zh: '电' },
    icon: 'M14 2L4.5 14H11l-1.5 8L19.5 10H13z',
  },
  normal: {
    colour: '#7BB8D4',
    name: { en: 'Normal', zh: '普通' },
    icon: 'M12 4a8 8 0 1 0 0 16a8 8 0 1 0 0-16zM12 8.5a3.5 3.5 0 1 1 0 7a3.5 3.5 0 1 1 0-7z',
  },
  flying: {
    colour: '#F0A0B0',
    name: { en: 'Flying', zh: '飞' },
    icon: 'M2.5 6c6 .2 9.5 2 11.5 5.5C15 7 18 4 21.5 3.5c.5 7-2 14.5-9.5 15.5c-3 .4-5.5-.8-7-3c2 .2 3.5-.3 4.5-1.2C6 14.5 3.5 11 2.5 6z',
  },
  poison: {
    colour: '#A040A0',
    name: { en: 'Poison', zh: '毒' },
    icon: 'M12 2.5c4 5 6.5 8.3 6.5 12a6.5 6.5 0 1 1-13 0c0-3.7 2.5-7 6.5-12z',
  },
  dark: {
    colour: '#C04040',
    name: { en: 'Dark', zh: '暗' },
    icon: 'M20.5 14.5A9 9 0 1 1 9.5 3.5a7.5 7.5 0 0 0 11 11z',
  },
  psychic: {
    colour: '#C8A0E0',
    name: { en: 'Psychic', zh: '念' },
    icon: 'M1.5 12C4.5 7.5 8 5.5 12 5.5s7.5 2 10.5 6.5c-3 4.5-6.5 6.5-10.5 6.5S4.5 16.5 1.5 12zM12 8.5a3.5 3.5 0 1 0 0 7a3.5 3.5 0 1 0 0-7z',
  },
  fire: {
    colour: '#F08030',
    name: { en: 'Fire', zh: '火' },
    icon: 'M13 2c.5 4 5.5 6.5 5.5 12.5a6.5 6.5 0 0 1-13 0c0-3 1.5-5 3-6.5c.2 2 .8 3 2 3.5C10 8 11 4.5 13 2z',
  },
  ghost: {
    colour: '#705898',
    name: { en: 'Ghost', zh: '幽灵' },
    icon: 'M12 2.5a7.5 7.5 0 0 1 7.5 7.5v11.5l-2.5-2l-2.5 2l-2.5-2l-2.5 2l-2.5-2l-2.5 2V10A7.5 7.5 0 0 1 12 2.5zM9.3 8.8a1.4 1.4 0 1 0 0 2.8a1.4 1.4 0 1 0 0-2.8zM14.7 8.8a1.4 1.4 0 1 0 0 2.8a1.4 1.4 0 1 0 0-2.8z',
  },
} satisfies Record<string, { colour: string; name: TextPair; icon: string }>

export type ElementId = keyof typeof elementStyles
