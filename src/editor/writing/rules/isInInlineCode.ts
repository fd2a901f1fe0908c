import type { SlateEditor } from 'platejs'

/** Matches a text that ends in inline code whose second backtick is still to come. Within a word, it is an apostrophe. */
const openCode = /(?:^|[\s([{'"“‘])`(?!\s)[^`]*$/

/** Whether what is typed behind `before`, the text up to the caret, belongs to inline code. */
export const isInInlineCode = (editor: SlateEditor, before: string): boolean =>
  Boolean(editor.api.marks()?.code) || openCode.test(before)
