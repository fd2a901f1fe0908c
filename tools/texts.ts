// The texts of the client, one file a language.
// `node tools/texts.ts KEY "English" "简体" "繁體"` adds or changes one. The other languages lose theirs if the English
// has changed: English fills in until somebody translates it anew.
// `node tools/texts.ts KEY_one "English"` gives the English of a counted text for one thing.
// Without arguments it reports what is wrong in any file, and what each language lacks.
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { hasTexts, type Language, languages } from '../src/texts/language.ts'
import { baseKey, lacksIn, type Texts, textProblems } from './textProblems.ts'

/** Written with each change. Everybody else's texts may lag behind. */
const sources: readonly Language[] = ['en', 'zh', 'zh-TW']

const shippedLanguages = languages.filter(hasTexts)

const fileOf = (language: string) => `public/locales/${language}/translation.json`

function read(language: string): Texts {
  try {
    return JSON.parse(readFileSync(fileOf(language), 'utf8'))
  } catch (error) {
    throw new Error(`${fileOf(language)} can't be read`, { cause: error })
  }
}

function write(language: string, texts: Texts) {
  const sorted = Object.fromEntries(Object.entries(texts).sort(([a], [b]) => (a < b ? -1 : 1)))
  mkdirSync(`public/locales/${language}`, { recursive: true })
  writeFileSync(fileOf(language), `${JSON.stringify(sorted, null, 2)}\n`)
}

function change(key: string, texts: readonly string[]) {
  // Read before anything is written: a broken file would leave some languages with an outdated text.
  const all = shippedLanguages.map((language) => ({ language, known: read(language) }))
  const isNew = all.some(({ language, known }) => language === 'en' && known[key] !== texts[0])
  for (const { language, known } of all) {
    const text = texts[sources.indexOf(language)]
    if (text !== undefined) write(language, { ...known, [key]: text })
    else if (isNew && !sources.includes(language)) {
      const kept = Object.entries(known).filter(([own]) => baseKey(own) !== baseKey(key))
      write(language, Object.fromEntries(kept))
    }
  }
}

/** Translated as far as somebody was certain. */
const partial: readonly Language[] = ['kab']

function report() {
  const english = read('en')
  const waiting = new Set<string>()
  for (const language of shippedLanguages) {
    const texts = read(language)
    const lacks = lacksIn(texts, english)
    const isSource = sources.includes(language)
    const problems = textProblems(language, texts, english)
    if (isSource) problems.push(...lacks.map((key) => `"${key}" is missing`))
    for (const problem of problems) console.error(`${fileOf(language)}: ${problem}`)
    if (problems.length > 0) process.exitCode = 1
    if (!isSource && lacks.length > 0) console.log(`${language} lacks ${lacks.length}: ${lacks.join(', ')}`)
    if (!partial.includes(language)) for (const key of lacks) waiting.add(key)
  }
  if (waiting.size > 0) console.log(`Texts that wait for translations: ${waiting.size}`)
}

const [key, ...texts] = process.argv.slice(2)
if (key === undefined) report()
else if (texts.length === (baseKey(key) === key ? sources.length : 1)) change(key, texts)
else {
  console.error(
    `Give one text for each of: ${sources.join(', ')}. For one of several plural forms, only the English.`,
  )
  process.exitCode = 1
}
