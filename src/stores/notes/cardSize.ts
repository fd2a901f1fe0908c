/** How a card shows a text of this length. The settings are passed as they were stored. */
export function cardSizeClass(length: number, collapseSetting: unknown, articleSetting: unknown) {
  const { collapse, article } = cardLengthThresholds(collapseSetting, articleSetting)
  if (length >= article) return 'article'
  return length >= collapse ? 'collapsed' : 'normal'
}

/** In characters. */
const defaultLengths = { collapse: 300, article: 1000 }
/** An article must be at least this much longer than a collapsed note. */
const minimumGap = 100

export function cardLengthThresholds(collapseSetting: unknown, articleSetting: unknown) {
  const own = { collapse: Math.round(Number(collapseSetting)), article: Math.round(Number(articleSetting)) }
  const collapse = Number.isFinite(own.collapse) ? Math.max(own.collapse, 1) : defaultLengths.collapse
  const article = Number.isFinite(own.article) ? own.article : defaultLengths.article
  return { collapse, article: Math.max(article, collapse + minimumGap) }
}
