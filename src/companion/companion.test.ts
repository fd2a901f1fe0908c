/*
 * Checks the companion feature's plain functions without rendering anything: new awards, growth
 * and milestones, map zoom, tap reactions, localized texts and media addresses. Most tests run
 * over tables of cases, and the shared award and adoption values supply the fields that a case
 * doesn't vary.
 */
import { expect, test } from 'vitest'
import type { CompanionAdoption } from '../contracts/companion/companion.ts'
import { localizedSpecies } from './catalogue/localizedSpecies.ts'
import { companionMediaUrls, speciesAssetUrl } from './catalogue/mediaUrls.ts'
import { worldStoryFor } from './catalogue/worldStory.ts'
import { growthOf } from './codex/growthOf.ts'
import { wholeMap, zoomMap } from './dialog/mapView.ts'
import { reactionTo } from './media/reactionTo.ts'
import { areMilestones } from './settings/GrowthMilestones.tsx'
import { newAwardsSince } from './state/newAwardsSince.ts'

const award = (id: string) => ({ id, points: 1, previousForm: 1, currentForm: 1, completed: false })

// Without a last seen award only the first in the list is new. A known id yields the awards before
// it, and an id that is no longer listed yields all of them.
test.each([
  [undefined, ['c']],
  ['c', []],
  ['a', ['c', 'b']],
  ['long gone', ['c', 'b', 'a']],
])('after the award %j, %j are new', (lastSeenId, expected) => {
  const found = newAwardsSince(['c', 'b', 'a'].map(award), lastSeenId)
  expect(found.map(({ id }) => id)).toEqual(expected)
})

/**
 * At form 2 the second threshold applies, so the target is 30. The progress of 25 / 30 is 83.3
 * percent, rounded up to 9 segments.
 */
const adoption: CompanionAdoption = {
  id: 'one',
  speciesId: 'lucai',
  active: true,
  completedAt: null,
  currentForm: 2,
  experience: 25,
  thresholds: [10, 30, 60],
}

// A completed adoption is measured against the last threshold and capped, so 75 of 60 lights ten
// segments. Experience of 1 out of 30 is only 3.3 percent but still lights one, because the number
// is rounded up.
test.each<[Partial<CompanionAdoption>, number, number]>([
  [{}, 30, 9],
  [{ completedAt: new Date(), experience: 75 }, 60, 10],
  [{ experience: 0 }, 30, 0],
  [{ experience: 1 }, 30, 1],
])('with %j the target is %i, and %i segments are lit', (changes, target, litSegments) => {
  expect(growthOf({ ...adoption, ...changes })).toEqual({ target, litSegments })
})

// Two rising whole numbers pass. Equal, falling, zero, fractional and single values are refused.
test.each([
  [[10, 30], true],
  [[10, 10], false],
  [[30, 10], false],
  [[0, 10], false],
  [[1.5, 10], false],
  [[10], false],
])('milestones %j: %j', (values, expected) => {
  expect(areMilestones(values)).toBe(expected)
})

test('the map zooms about the mouse, from 100 to 300 percent', () => {
  // Zooming out from the whole map changes nothing, and zooming in from 2.9 stops at 3.
  expect(zoomMap(wholeMap, -0.25)).toEqual(wholeMap)
  expect(zoomMap({ zoom: 2.9, x: 0, y: 0 }, 0.25).zoom).toBe(3)
  const point = { x: 120, y: -40 }
  const view = zoomMap({ zoom: 1.5, x: 30, y: 12 }, 0.18, point)
  // The spot on the map under the mouse must stay the same: (120 - 30) / 1.5 = 60 across and (-40
  // - 12) / 1.5 = -34.67 down, before and after zooming.
  expect((point.x - view.x) / view.zoom).toBeCloseTo((point.x - 30) / 1.5)
  expect((point.y - view.y) / view.zoom).toBeCloseTo((point.y - 12) / 1.5)
})

test('a companion minds being tapped again and again', () => {
  // The tap at 0 is forgotten by 1300 but still counts at 1000. Two recent taps surprise the
  // companion, and three make it angry.
  expect(reactionTo([0, 1300]).recent).toEqual([1300])
  expect(reactionTo([0, 1000]).variant).toBe('surprised')
  expect(reactionTo([0, 500, 1000]).variant).toBe('angry')
})

test.each(['zh-TW', 'ZH', 'en-GB', 'ja', ''])('in "%s" each form has its texts', (language) => {
  // The case of the tag doesn't matter, so "ZH" is Chinese. Tags such as "ja" must get lore
  // without Chinese characters.
  const isChinese = language.toLowerCase().startsWith('zh')
  for (const { formCount, forms, lore } of localizedSpecies(language)) {
    expect(forms).toHaveLength(formCount)
    expect(/[一-龟]/.test(lore)).toBe(isChinese)
  }
  expect(worldStoryFor(language).sections).toHaveLength(5)
})

test('media lie beside the page or on their own host', () => {
  expect(speciesAssetUrl('lucai', '1.png')).toBe('/companions/v1/lucai/1.png')
  // The slash at the end of the host must not be doubled in the address.
  expect(speciesAssetUrl('lucai', '1.png', 'https://media.example/')).toBe(
    'https://media.example/companions/v1/lucai/1.png',
  )
  // The first form has no evolution video. Form 3 has the one numbered 2, one less than its own
  // level.
  expect(companionMediaUrls('lucai', 1).evolution).toBeUndefined()
  expect(companionMediaUrls('lucai', 3).evolution).toMatch(/evolve-2\.webm$/)
})
