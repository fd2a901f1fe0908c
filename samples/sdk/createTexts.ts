/** Returns a function for the texts of a view, in the language of its user. */
export function createTexts<Messages extends Record<string, string>>(
  en: Messages,
  simplified: Messages,
  traditional: Messages,
  /** By language, such as `de`. */
  others: Readonly<Record<string, Messages>> = {},
) {
  const { quenzoLocale: locale = 'en' } = document.documentElement.dataset
  const chinese = /TW|HK|MO|Hant/i.test(locale) ? traditional : simplified
  const messages = locale.startsWith('zh') ? chinese : (others[locale.split('-')[0] ?? ''] ?? en)
  return (key: keyof Messages, count?: number) =>
    (messages[key] ?? '').replace('{{count}}', String(count ?? ''))
}
