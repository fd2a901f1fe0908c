import { expect, test } from 'vitest'
import { CAPABILITIES } from '../vocabulary.ts'
import { buildConsentText, consentLocaleFor, localizeCapability } from './buildConsentText.ts'
import { checkAppDisplayName } from './checkAppDisplayName.ts'
import { ZH_TW_PHRASES } from './zhTwPhrases.ts'

test.each([
  ['zh-HK', 'zh-TW', 'ltr'],
  ['zh-Hant', 'zh-TW', 'ltr'],
  ['zh-SG', 'zh-CN', 'ltr'],
  ['zh', 'zh-CN', 'ltr'],
  ['ar-EG', 'ar', 'rtl'],
  ['fr', 'en', 'ltr'],
  ['not a language', 'en', 'ltr'],
])('people who read %s are asked in %s', (tag, locale, direction) => {
  expect(consentLocaleFor(tag)).toBe(locale)
  expect(localizeCapability('notes:trash', tag).direction).toBe(direction)
})

test.each([
  ['a'.repeat(120), true],
  ['a'.repeat(121), false],
  ['🫘'.repeat(100), true],
  [' Beans ', true],
  ['   ', false],
  ['Beans\u200e', true],
  ['Beans\u202e', false],
  ['Beans\u2066', false],
  ['<b>Beans', false],
])('the name %j is fit to be shown: %s', (name, isFit) => {
  if (isFit) expect(checkAppDisplayName(name)).toBe(name)
  else expect(() => checkAppDisplayName(name)).toThrow('Invalid App display name')
})

const request = {
  locale: 'en',
  appName: 'Beans',
  required: ['notes:read:all' as const],
  optional: ['notes:read:all' as const, 'network:http' as const],
  networkDomains: ['Example.org.', 'example.org', '*'],
  riskTier: 'high',
}

test('each permission and domain stands there once, with a warning where the risk is high', () => {
  const text = buildConsentText(request)
  expect(text.title).toBe('Review permissions for Beans')
  expect(text.required.map(({ capability }) => capability)).toEqual(['notes:read:all'])
  expect(text.optional.map(({ capability }) => capability)).toEqual(['network:http'])
  expect(text.networkDomains).toEqual(['*', 'example.org'])
  expect(text.warning).toContain('high-risk')
  expect(buildConsentText({ ...request, riskTier: 'HIGH' }).warning).toBeUndefined()
})

test.each([[['localhost']], [Array(65).fill('example.org')]])(
  'a misleading list of domains is refused',
  (domains) => {
    expect(() => buildConsentText({ ...request, networkDomains: domains })).toThrow(
      'Invalid consent network domain',
    )
  },
)

test('people in Taiwan read no simplified character, and no phrase is converted twice', () => {
  // Big5 holds traditional characters alone, but for a few that are in both scripts.
  const range = (from: number, to: number) =>
    Array.from({ length: to - from + 1 }, (_, index) => from + index)
  const pairs = range(0xa4, 0xf9).flatMap((high) =>
    [...range(0x40, 0x7e), ...range(0xa1, 0xfe)].flatMap((low) => [high, low]),
  )
  const traditional = new Set(`${new TextDecoder('big5').decode(new Uint8Array(pairs))}，。、`)
  const texts = CAPABILITIES.map((capability) => {
    const { title, description } = localizeCapability(capability, 'zh-TW')
    return title + description
  }).join('')
  expect([...texts.replaceAll(/[\w\s]/g, '')].filter((character) => !traditional.has(character))).toEqual([])
  const twice = ZH_TW_PHRASES.filter(([from], index) =>
    ZH_TW_PHRASES.slice(0, index).some(([earlier, to]) => to.includes(from) || from.includes(earlier)),
  )
  expect(twice).toEqual([])
})
