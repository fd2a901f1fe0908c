import { micromark } from 'micromark'
import { gfm, gfmHtml } from 'micromark-extension-gfm'
import type { EditorDocument } from '../../document/document.ts'
import { serializeWithoutLooks } from '../../markdown/serialize/serializeWithoutLooks.ts'

/** A copied fragment as HTML for other programs, with real lists instead of the editor's indented paragraphs. */
export function copiedHtml(fragment: EditorDocument): string {
  const html = micromark(serializeWithoutLooks(fragment).replaceAll('\u200B', ''), {
    allowDangerousHtml: true,
    extensions: [gfm()],
    htmlExtensions: [gfmHtml()],
  })
  // A single paragraph or heading is unwrapped, so that it can be pasted into the middle of a line.
  const [, line] = /^<(?:p|h\d)>((?:(?!<\/?(?:p|h\d)>)[\s\S])*)<\/(?:p|h\d)>\s*$/.exec(html) ?? []
  return line ?? html
}
