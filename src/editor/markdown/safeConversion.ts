import {
  markUnlinkedAutolinks,
  prepareMarkdownForEditor,
  stripUnlinkedSentinel,
  withoutSentinel,
} from '../../markdown/text/unlinkedAutolinks.ts'
import type { EditorDocument } from '../document.ts'

type Parse = (prepared: string) => EditorDocument

/** Reads a prepared text, or a part of one. What can't be read opens as it is, so that nobody loses it. */
export function parseSafely(prepared: string, parse: Parse): EditorDocument {
  try {
    const nodes = parse(prepared)
    if (Array.isArray(nodes) && nodes.length > 0) return stripUnlinkedSentinel(nodes)
  } catch (error) {
    console.error('[editor-markdown] Failed to deserialize Markdown; using plain text fallback.', error)
  }
  return [{ type: 'p', children: [{ text: withoutSentinel(prepared) }] }]
}

export const deserializeMarkdownSafely = (markdown: string, parse: Parse): EditorDocument =>
  parseSafely(prepareMarkdownForEditor(markdown), parse)

/** Writes what the editor holds. When that fails, the note keeps the text it had. */
export function serializeMarkdownSafely(serialize: () => unknown, lastSnapshot: string): string {
  try {
    const markdown = serialize()
    return typeof markdown === 'string' ? markUnlinkedAutolinks(markdown) : lastSnapshot
  } catch (error) {
    console.error('[editor-markdown] Failed to serialize Markdown; preserving last snapshot.', error)
    return lastSnapshot
  }
}
