import { type Descendant, ElementApi, type SlatePlugins } from 'platejs'
import { createStaticEditor, serializeHtml } from 'platejs/static'
import { loadGrammar, needsGrammar } from '../../../markdown/code/highlighter.ts'
import type { EditorDocument } from '../../document/document.ts'
import { EditorStatic } from './EditorStatic.tsx'
import { EditorStaticKit } from './EditorStaticKit.tsx'

/** Returns a document as HTML. */
export async function renderDocument(
  value: EditorDocument,
  plugins: SlatePlugins = EditorStaticKit,
): Promise<string> {
  await loadGrammars(value)
  const editor = createStaticEditor({ plugins, value })
  return serializeHtml(editor, { editorComponent: EditorStatic })
}

/** The common languages load first, and the others only for a note that needs them. */
async function loadGrammars(value: EditorDocument) {
  const languages = value.flatMap((block) => languagesIn(block))
  while (languages.some(needsGrammar) && (await loadGrammar()));
}

const languagesIn = (node: Descendant): string[] =>
  ElementApi.isElement(node)
    ? [
        typeof node.lang === 'string' ? node.lang : '',
        ...node.children.flatMap((child) => languagesIn(child)),
      ]
    : []
