import type { SettingsTab } from './settingsTabs.tsx'

/** Case, punctuation and the width of letters make no difference to a search. */
export const normalizeSearchText = (text: string): string =>
  text
    .normalize('NFKC')
    .toLocaleLowerCase()
    .replace(/[\s\p{P}\p{S}]+/gu, ' ')
    .trim()

/** Whether every word of the query stands in the tab's name or keywords, as written or in the page's language. */
export function settingsTabMatches(
  { key, title, keywords }: Pick<SettingsTab, 'key' | 'title' | 'keywords'>,
  query: string,
  translate: (key: string) => string,
): boolean {
  const texts = [key, title, ...keywords].flatMap((text) => [text, translate(text)])
  const searched = normalizeSearchText(texts.join(' '))
  return normalizeSearchText(query)
    .split(' ')
    .every((word) => searched.includes(word))
}
