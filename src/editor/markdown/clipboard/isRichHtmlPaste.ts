const richElement = /<(?:article|main|h[1-6]|figure|table|blockquote)(?=[\s>/])/i

/** Whether copied HTML is more than a few words with a look: a page, a document, a part with a form of its own. */
export const isRichHtmlPaste = (html: string): boolean => html.length > 1200 || richElement.test(html)
