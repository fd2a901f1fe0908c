/** Leaves the text of links in Markdown, and a label or nothing of pictures. */
export const withoutAddresses = (markdown: string, picture = ' '): string =>
  markdown
    .replace(/!\[[^\]\n]{0,1000}\]\([^)\n]{0,2000}\)/g, picture)
    .replace(/\[([^\]\n]{0,1000})\]\([^)\n]{0,2000}\)/g, '$1')
