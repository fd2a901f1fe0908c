const target = /\((?:[^()]|\([^()]*\))*\)/.source
const image = new RegExp(`!\\[[^[\\]]*\\]${target}`, 'g')
const link = new RegExp(`\\[([^[\\]]*)\\]${target}`, 'g')

/** The beginning of an article as plain text, without the title that stands above it. */
export function articlePreviewText(markdown: string, title: string): string {
  const text = markdown
    .replace(image, ' ')
    .replace(link, '$1')
    .replace(/```[\s\S]*?```/g, ' ')
    .replace(/^#{1,6}\s+/gm, '')
    .replace(/[*_~`>#-]/g, ' ')
    .replace(/\s+/g, ' ')
    .trim()
  return title && text.startsWith(title) ? text.slice(title.length).trim() : text
}
