import { readLayout } from './blockLayout.ts'
import { replaceHidden } from './hiddenText.ts'

/** Comments that the editor uses as markup. */
export const isMarkup = (comment: string): boolean =>
  /^<!--(?:quenzo-unlinked| \/toggle )?-->$/.test(comment) || readLayout(comment) !== undefined

/**
 * Removes front matter and the text of comments, which pages don't show. Keeps empty comments, because they can
 * separate blocks.
 */
export const withoutRemarks = (markdown: string): string =>
  replaceHidden(markdown, (comment) => (isMarkup(comment) ? comment : '<!---->'))
