import { Transformer } from 'markmap-lib/no-plugins'
import { frontMatter } from '../../text/frontMatter.ts'
import { linkAddress, mediaAddress } from '../reading/safeAddress.ts'

/** A link or a picture of the outline. Its parser comes without types. */
interface Token {
  content: string
  attrGet(name: string): string | null
}

const transformer = new Transformer([])
const { md } = transformer

// The map puts its nodes onto the page as they are: they may hold no HTML but that of Markdown, and no address that
// the rest of a note may not.
md.set({ html: false })

md.renderer.rules.link_open = (tokens: Token[], index: number) => {
  const href = linkAddress(tokens[index]?.attrGet('href') ?? null)
  return href ? `<a href="${md.utils.escapeHtml(href)}">` : '<a>'
}

md.renderer.rules.image = (tokens: Token[], index: number) => {
  const src = mediaAddress(tokens[index]?.attrGet('src') ?? null)
  const alt = md.utils.escapeHtml(tokens[index]?.content ?? '')
  return src ? `<img referrerpolicy="no-referrer" src="${md.utils.escapeHtml(src)}" alt="${alt}">` : alt
}

/** Five thousand items, which take the page two seconds. Only who wants to stop it writes more. */
const mostBlocks = 10_000

md.core.ruler.after('block', 'size', ({ tokens }: { tokens: { type: string; nesting: number }[] }) => {
  const blocks = tokens.filter(({ type, nesting }) => nesting >= 0 && type !== 'inline')
  if (blocks.length > mostBlocks) throw new Error('The outline is too long for a mind map')
})

/** The nodes of a mind map, from its outline in Markdown. */
export const outlineTree = (outline: string) => transformer.transform(outline.replace(frontMatter, '')).root
