import { BaseFootnoteDefinitionPlugin, BaseFootnoteReferencePlugin } from '@platejs/footnote'
import { createSlatePlugin, isUrl } from 'platejs'
import type { EditorDocument } from '../document/document.ts'
import { isBlock } from '../document/nodeKinds.ts'
import { type ParseOptions, parseMarkdown } from './parse/parseMarkdown.ts'
import { parseInlineMarkdown, parsePastedMarkdown, withoutListIndent } from './parse/parsePastedMarkdown.ts'
import { serializeMarkdown } from './serialize/serializeMarkdown.ts'

const isFirefox = navigator.userAgent.includes('Firefox/')

/** Parses pasted text as Markdown, and adds `editor.api.markdown`. */
const MarkdownPlugin = createSlatePlugin({
  key: 'markdown',
  parser: {
    format: 'text/plain',
    deserialize: ({ data, editor }) =>
      parsePastedMarkdown(isFirefox ? withoutListIndent(data) : data, !editor.api.isAt({ start: true })),
    // Copied HTML contains more, and a URL alone becomes a link.
    query: ({ data, dataTransfer }) =>
      !dataTransfer.getData('text/html') && (dataTransfer.files.length > 0 || !isUrl(data)),
  },
}).extendApi(({ editor }) => ({
  serialize: ({ value }: { value?: EditorDocument } = {}) =>
    serializeMarkdown(value ?? editor.children.filter(isBlock)),
  deserialize: (markdown: string, options?: ParseOptions) => parseMarkdown(markdown, options),
  deserializeInline: (markdown: string, options?: ParseOptions) => parseInlineMarkdown(markdown, options),
}))

export const MarkdownKit = [BaseFootnoteReferencePlugin, BaseFootnoteDefinitionPlugin, MarkdownPlugin]
