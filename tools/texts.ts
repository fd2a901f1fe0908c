// The texts of the client, one file a language. `node tools/texts.ts KEY "English" "简体" "繁體"` adds or changes
// one; without arguments it checks that every language has every key that another has.
import { readFileSync, writeFileSync } from 'node:fs'
import { shippedLanguages } from '../src/texts/language.ts'

const fileOf = (language: string) => `public/locales/${language}/translation.json`
const read = (language: string): Record<string, string> => JSON.parse(readFileSync(fileOf(language), 'utf8'))

function add(key: string, texts: string[]) {
  for (const [index, language] of shippedLanguages.entries()) {
    const all = { ...read(language), [key]: texts[index] }
    const sorted = Object.fromEntries(Object.entries(all).sort(([a], [b]) => (a < b ? -1 : 1)))
    writeFileSync(fileOf(language), `${JSON.stringify(sorted, null, 2)}\n`)
  }
}

function missing(): string[] {
  const keys = new Map(shippedLanguages.map((language) => [language, new Set(Object.keys(read(language)))]))
  const all = new Set([...keys.values()].flatMap((own) => [...own]))
  return [...keys].flatMap(([language, own]) =>
    [...all].filter((key) => !own.has(key)).map((key) => `${fileOf(language)} lacks "${key}"`),
  )
}

const [key, ...texts] = process.argv.slice(2)
if (key === undefined) {
  const problems = missing()
  for (const problem of problems) console.error(problem)
  if (problems.length > 0) process.exitCode = 1
} else if (texts.length === shippedLanguages.length) {
  add(key, texts)
} else {
  console.error(`Give one text for each of: ${shippedLanguages.join(', ')}`)
  process.exitCode = 1
}
