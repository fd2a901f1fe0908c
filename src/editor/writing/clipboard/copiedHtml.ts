import { micromark } from 'micromark'
import { gfm, gfmHtml } from 'micromark-extension-gfm'
import { withoutLayouts } from '../../../markdown/text/withoutLayouts.ts'
import type { EditorDocument } from '../../document/document.ts'
import { serializeMarkdown } from '../../markdown/serialize/serializeMarkdown.ts'

/** A copied fragment as HTML for other programs, with real lists instead of the editor's indented paragraphs. */
export function copiedHtml(fragment: EditorDocument): string {
  // Other programs don't know these comments, which would keep a single line from being unwrapped.
  const markdown = withoutLayouts(serializeMarkdown(fragment))
  const html = micromark(markdown.replaceAll('\u200B', ''), {
    allowDangerousHtml: true,
    extensions: [gfm()],
    htmlExtensions: [gfmHtml()],
  })
  // A single paragraph or heading is unwrapped, so that it can be pasted into the middle of a line.
  const [, line] = /^<(?:p|h\d)>((?:(?!<\/?(?:p|h\d)>)[\s\S])*)<\/(?:p|h\d)>\s*$/.exec(html) ?? []
  return line ?? html
}
