import { BaseFootnoteDefinitionPlugin, BaseFootnoteReferencePlugin } from '@platejs/footnote'
import { createSlatePlugin, isUrl } from 'platejs'
import type { EditorDocument } from '../document.ts'
import { isBlock } from './nodeKinds.ts'
import { type ReadOptions, readMarkdown } from './read/readMarkdown.ts'
import { readInlineMarkdown, readPastedMarkdown } from './readInlineMarkdown.ts'
import { writeMarkdown } from './write/writeMarkdown.ts'

/** Reads pasted text as Markdown, and offers both directions as `editor.api.markdown`. */
const MarkdownPlugin = createSlatePlugin({
  key: 'markdown',
  parser: {
    format: 'text/plain',
    deserialize: ({ data }) => readPastedMarkdown(data),
    // What came with the text says more about it, and an address alone becomes a link.
    query: ({ data, dataTransfer }) =>
      !dataTransfer.getData('text/html') && (dataTransfer.files.length > 0 || !isUrl(data)),
  },
}).extendApi(({ editor }) => ({
  serialize: ({ value }: { value?: EditorDocument } = {}) =>
    writeMarkdown(value ?? editor.children.filter(isBlock)),
  deserialize: (markdown: string, options?: ReadOptions) => readMarkdown(markdown, options),
  deserializeInline: (markdown: string, options?: ReadOptions) => readInlineMarkdown(markdown, options),
}))

export const MarkdownKit = [BaseFootnoteReferencePlugin, BaseFootnoteDefinitionPlugin, MarkdownPlugin]
