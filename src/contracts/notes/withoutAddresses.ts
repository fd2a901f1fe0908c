// Also matches unclosed links, which are kept. Otherwise the regex would scan again from each bracket inside them.
const pictures = /!\[[^[\]\n]*\]\([^)\n]*(\)?)/g
const links = /\[([^[\]\n]*)\]\([^)\n]*(\)?)/g

/** Leaves the text of links in Markdown, and a label or nothing of pictures. */
export const withoutAddresses = (markdown: string, picture = ' '): string =>
  markdown
    .replace(pictures, (found, end) => (end ? picture : found))
    .replace(links, (found, text, end) => (end ? text : found))
