/** Characters from which a note folds, and from which it is an article. */
export const DEFAULT_COLLAPSE_LENGTH = 300
export const DEFAULT_ARTICLE_LENGTH = 1000
/** How much longer than a note that folds an article must be. */
export const MINIMUM_LENGTH_GAP = 100

/** The user's settings for both, as they were stored. */
export function cardLengthThresholds(collapseSetting: unknown, articleSetting: unknown) {
  const own = { collapse: Math.round(Number(collapseSetting)), article: Math.round(Number(articleSetting)) }
  const collapse = Number.isFinite(own.collapse) ? Math.max(own.collapse, 1) : DEFAULT_COLLAPSE_LENGTH
  const article = Number.isFinite(own.article) ? own.article : DEFAULT_ARTICLE_LENGTH
  return { collapse, article: Math.max(article, collapse + MINIMUM_LENGTH_GAP) }
}

/** How a card shows a text of this length. */
export function cardSizeClass(length: number, collapseSetting: unknown, articleSetting: unknown) {
  const { collapse, article } = cardLengthThresholds(collapseSetting, articleSetting)
  if (length >= article) return 'article'
  return length >= collapse ? 'collapsed' : 'normal'
}
