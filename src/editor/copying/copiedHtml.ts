import { micromark } from 'micromark'
import { gfm, gfmHtml } from 'micromark-extension-gfm'
import type { EditorDocument } from '../document.ts'
import { writeMarkdown } from '../markdown/write/writeMarkdown.ts'

/** A piece of a note as other programs understand it: its lists are lists, not rows of indented paragraphs. */
export function copiedHtml(fragment: EditorDocument): string {
  const html = micromark(writeMarkdown(fragment).replaceAll('\u200B', ''), {
    allowDangerousHtml: true,
    extensions: [gfm()],
    htmlExtensions: [gfmHtml()],
  })
  // Words out of a line go into a line, wherever they are pasted.
  const [, line] = /^<(?:p|h\d)>((?:(?!<\/?(?:p|h\d)>)[\s\S])*)<\/(?:p|h\d)>\s*$/.exec(html) ?? []
  return line ?? html
}
