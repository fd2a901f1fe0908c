import { containsLink } from '../tags/hashtags/readableText.ts'
import { textBlocks } from '../tags/hashtags/textBlocks.ts'

// What the filter of the note lists looks for. The service stores the answers, the client applies them to cached lists.

/** Whether the rendered note has a link outside of code. Pictures are none. */
export const hasLink = (markdown: string): boolean =>
  /\]\(|:\/\/|www\.|mailto:|<a\s|@/i.test(markdown) &&
  textBlocks(markdown).some(({ text }) => containsLink(text))

const taskItem = /^[\s>]*(?:(?:[-+*]|\d{1,9}[.)])\s+)+\[[ x]\]\s/i

/** Whether the note has a task, done or not, outside of code. */
export const hasTodo = (markdown: string): boolean =>
  /\[[ x]\]\s/i.test(markdown) &&
  textBlocks(markdown).some(({ from }) => {
    const end = markdown.indexOf('\n', from)
    return taskItem.test(`${markdown.slice(from, end < 0 ? undefined : end)} `)
  })
