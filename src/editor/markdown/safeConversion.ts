import {
  markUnlinkedAutolinks,
  prepareMarkdownForEditor,
  stripUnlinkedSentinel,
  withoutSentinel,
} from '../../markdown/text/unlinkedAutolinks.ts'
import type { EditorDocument } from '../document/document.ts'

type Parse = (prepared: string) => EditorDocument

export const deserializeMarkdownSafely = (markdown: string, parse: Parse): EditorDocument =>
  parseSafely(prepareMarkdownForEditor(markdown), parse)

/** Parses prepared Markdown. If that fails, it opens as plain text, so that nothing is lost. */
export function parseSafely(prepared: string, parse: Parse): EditorDocument {
  try {
    const nodes = parse(prepared)
    if (Array.isArray(nodes) && nodes.length > 0) return stripUnlinkedSentinel(nodes)
  } catch (error) {
    console.error('[editor-markdown] Failed to deserialize Markdown; using plain text fallback.', error)
  }
  return [{ type: 'p', children: [{ text: withoutSentinel(prepared) }] }]
}

/** Returns the last saved Markdown if serializing fails. */
export function serializeMarkdownSafely(serialize: () => unknown, lastSnapshot: string): string {
  try {
    const markdown = serialize()
    return typeof markdown === 'string' ? markUnlinkedAutolinks(markdown) : lastSnapshot
  } catch (error) {
    console.error('[editor-markdown] Failed to serialize Markdown; preserving last snapshot.', error)
    return lastSnapshot
  }
}
