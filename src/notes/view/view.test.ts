import { expect, test } from 'vitest'
import type { UserConfig } from '../../contracts/settings/userConfig.ts'
import { feedColumns, feedLayout, type WindowBand } from './feedLayout.ts'
import { type NoteViewSettings, resolveViewSettings, type ViewKind } from './viewSettings.ts'

const plain: NoteViewSettings = {
  maxHomePageWidth: 1120,
  cardGap: 8,
  largeDeviceCardColumns: 2,
  mediumDeviceCardColumns: 2,
  smallDeviceCardColumns: 1,
  singleColumnGrouping: 'none',
  showTimelineNavigator: true,
  isOrderByCreateTime: true,
  forceArticleView: false,
  showAutoArticleCover: true,
  articleCardHeight: 320,
}

test.each<{ name: string; config: UserConfig; kind?: ViewKind; view: Partial<NoteViewSettings> }>([
  { name: 'no settings', config: {}, view: {} },
  {
    name: 'settings for all lists, as they were stored',
    config: { cardGap: 0, largeDeviceCardColumns: '3', isOrderByCreateTime: false },
    view: { cardGap: 0, largeDeviceCardColumns: 3, isOrderByCreateTime: false },
  },
  {
    name: 'invalid values',
    config: { noteViewSettings: 'x', cardGap: 'wide', singleColumnGrouping: 'month' },
    view: {},
  },
  {
    name: 'a custom width',
    config: { noteViewSettings: { maxHomePageWidth: 900 } },
    view: { maxHomePageWidth: 900 },
  },
  {
    name: 'the full width',
    config: { noteViewSettings: { maxHomePageWidth: null } },
    view: { maxHomePageWidth: null },
  },
  {
    name: 'the full width as a number',
    config: { noteViewSettings: { maxHomePageWidth: 0 } },
    view: { maxHomePageWidth: 0 },
  },
  {
    name: 'cards too high',
    config: { noteViewSettings: { articleCardHeight: 900 } },
    view: { articleCardHeight: 520 },
  },
  { name: 'an invalid card height', config: { noteViewSettings: { articleCardHeight: 'abc' } }, view: {} },
  {
    name: 'the older key for covers',
    config: { noteViewSettings: { showArticleCover: false } },
    view: { showAutoArticleCover: false },
  },
  {
    name: 'both keys for covers',
    config: { noteViewSettings: { showAutoArticleCover: true, showArticleCover: false } },
    view: {},
  },
  {
    name: 'article settings where they do not apply',
    kind: 'quenzo',
    config: {
      quenzoViewSettings: { forceArticleView: true, articleCardHeight: 500, showAutoArticleCover: false },
    },
    view: {},
  },
  {
    name: 'the trash, with the last deleted note first',
    kind: 'trash',
    config: { quenzoViewSettings: { isOrderByCreateTime: true, cardGap: 4 } },
    view: { cardGap: 4, isOrderByCreateTime: false },
  },
])('$name', ({ config, kind = 'note', view }) => {
  expect(resolveViewSettings(config, kind)).toEqual({ ...plain, ...view })
})

test.each<[Parameters<typeof feedColumns>, number]>([
  [[true, 7], 4],
  [[false, 7, true, 3], 2],
  [[false, 7, false, 3], 1],
  [[true, 0], 1],
])('feedColumns(...%j) is %i', (window, columns) => {
  expect(feedColumns(...window)).toBe(columns)
})

const byDay: Partial<NoteViewSettings> = { largeDeviceCardColumns: 1, singleColumnGrouping: 'day' }

test.each<[WindowBand, Partial<NoteViewSettings>, object]>([
  ['wide', { largeDeviceCardColumns: 6 }, { kind: 'masonry', columns: 6 }],
  ['wide', { largeDeviceCardColumns: 1, mediumDeviceCardColumns: 2 }, { kind: 'masonry', columns: 1 }],
  ['edge', { largeDeviceCardColumns: 6, mediumDeviceCardColumns: 1 }, { kind: 'masonry', columns: 4 }],
  ['medium', { mediumDeviceCardColumns: 3 }, { kind: 'masonry', columns: 2 }],
  ['small', {}, { kind: 'masonry', columns: 1 }],
  ['wide', byDay, { kind: 'timeline', grouping: 'day' }],
  ['wide', { ...byDay, largeDeviceCardColumns: 2 }, { kind: 'masonry', columns: 2 }],
  ['small', { ...byDay, forceArticleView: true }, { kind: 'articles', columns: 1 }],
])('in a %s window, %j gives %j', (band, settings, layout) => {
  expect(feedLayout({ ...plain, ...settings }, band)).toEqual(layout)
})
