import { findsAll } from '../contracts/searchable.ts'
import type { SettingsTab } from './settingsTabs.tsx'

/** Folds case, punctuation and full-width letters. */
export const normalizeSearchText = (text: string): string =>
  text
    .normalize('NFKC')
    .toLocaleLowerCase()
    .replace(/[\s\p{P}\p{S}]+/gu, ' ')
    .trim()

/** Whether the tab's name and keywords, as written or translated, contain every word of the query. */
export function settingsTabMatches(
  { key, title, keywords }: Pick<SettingsTab, 'key' | 'title' | 'keywords'>,
  query: string,
  translate: (key: string) => string,
): boolean {
  const texts = [key, title, ...keywords].flatMap((text) => [text, translate(text)])
  return findsAll(normalizeSearchText(query), { in: texts.map(normalizeSearchText) })
}
