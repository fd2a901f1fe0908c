const markdownImage = /!\[[^[\]]*\]\(\s*<?([^\s)>]+)/g
const htmlImage = /<img\b[^<>]*?\ssrc\s*=\s*(?:"([^"]*)"|'([^']*)')/gi

/** The addresses of all pictures in a note: first those of Markdown, then those of HTML. */
export function imageUrls(content: string): string[] {
  const markdown = Array.from(content.matchAll(markdownImage), ([, url]) => url)
  const html = Array.from(content.matchAll(htmlImage), ([, double, single]) => double ?? single)
  return [...markdown, ...html].flatMap((url) => url || [])
}
