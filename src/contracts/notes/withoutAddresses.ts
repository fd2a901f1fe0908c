// What has no end is matched too and kept as it is. Starting again within it would take minutes on a hostile text.
const pictures = /!\[[^[\]\n]*\]\([^)\n]*(\)?)/g
const links = /\[([^[\]\n]*)\]\([^)\n]*(\)?)/g

/** Leaves the text of links in Markdown, and a label or nothing of pictures. */
export const withoutAddresses = (markdown: string, picture = ' '): string =>
  markdown
    .replace(pictures, (found, end) => (end ? picture : found))
    .replace(links, (found, text, end) => (end ? text : found))
