import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { sampleNames } from '../samples/build/sampleNames.ts'
import type { CheckedPackage } from '../service/apps/releases/readPackage.ts'
import { localeResourceId, validateLocaleCatalog } from '../src/contracts/apps/release/locales.ts'

/** The names of our own Apps in each language. */
const ownNames = () =>
  sampleNames.flatMap((name) => {
    const folder = join(import.meta.dirname, '..', 'samples', name, 'locales')
    return readdirSync(folder).map(
      (file): string => JSON.parse(readFileSync(join(folder, file), 'utf8')).title,
    )
  })

/** Letters and digits alone, without accents, as readers don't notice the rest. */
const asSeen = (text: string) =>
  text
    .normalize('NFKD')
    .toLowerCase()
    .replace(/[^\p{L}\p{N}]/gu, '')

/** Alphabets with letters that look the same. */
const alphabets = [/\p{Script=Latin}/u, /\p{Script=Cyrillic}/u, /\p{Script=Greek}/u]

const mixesAlphabets = (text: string) =>
  text.split(/\s+/).some((word) => alphabets.filter((alphabet) => alphabet.test(word)).length > 1)

/** Writes out characters that can't be seen: a terminal would obey them, and a text could hide behind them. */
const escaped = (text: string) =>
  text.replace(/[\p{C}\p{Zl}\p{Zp}]/gu, (character) => `\\u{${character.codePointAt(0)?.toString(16)}}`)

function warningFor(name: string): string | undefined {
  if (asSeen(name).includes('quenzo')) return 'people could take it for a part of Quenzo'
  if (ownNames().some((own) => asSeen(own) === asSeen(name))) return 'one of our own Apps has this name'
  if (mixesAlphabets(name)) return 'it mixes alphabets, and may imitate another name'
}

/** What an App calls itself in each language, with warnings for names that could mislead people. */
export function describeNames({ manifest, artifacts }: CheckedPackage): string[] {
  const { nameKey, summaryKey } = manifest.listing
  const titleKeys = manifest.contributes.items.map(({ titleKey }) => titleKey)
  const catalogs = artifacts.flatMap(({ resources, localeIndex }) =>
    localeIndex.locales.flatMap(({ locale }) => {
      const file = resources.find(({ id }) => id === localeResourceId(locale))
      return file ? validateLocaleCatalog(JSON.parse(new TextDecoder().decode(file.content))) : []
    }),
  )
  const listings = catalogs.map(
    ({ locale, messages }) => `  ${locale}: ${escaped(`${messages[nameKey]}. ${messages[summaryKey]}`)}`,
  )
  const names = catalogs.flatMap(({ messages }) => [nameKey, ...titleKeys].map((key) => messages[key] ?? ''))
  const warnings = [...new Set(names)].flatMap((name) => {
    const warning = warningFor(name)
    return warning ? `Warning: "${escaped(name)}": ${warning}.` : []
  })
  return [...new Set(listings), ...warnings]
}
