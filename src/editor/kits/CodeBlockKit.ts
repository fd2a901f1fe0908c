import { CodeBlockPlugin, CodeLinePlugin, CodeSyntaxPlugin } from '@platejs/code-block/react'
import {
  ElementApi,
  type NodeEntry,
  PathApi,
  type Point,
  type SlateEditor,
  type TElement,
  TextApi,
} from 'platejs'
import { createPlatePlugin } from 'platejs/react'
import { isBlock } from '../document/nodeKinds.ts'
import { plainText } from '../document/plainText.ts'
import { CodeBlockElement, CodeSyntaxLeaf } from '../kinds/code/CodeBlockElement.tsx'
import { decorateCode } from '../kinds/code/decorateCode.ts'
import { marks } from '../markdown/marks.ts'
import { toggleCodeBlock } from '../surface/keyboard/toggleBlocks.ts'
import { insertCode } from '../writing/clipboard/insertCode.ts'
import { codeRule, languageRule } from '../writing/rules/blockRules.ts'

export const CodeBlockKit = [
  CodeBlockPlugin.configure({
    decorate: ({ editor, entry }) => decorateCode(editor, entry),
    inputRules: [codeRule, languageRule],
    shortcuts: { toggle: { keys: 'mod+alt+8', handler: ({ editor }) => toggleCodeBlock(editor) } },
  }).withComponent(CodeBlockElement),
  CodeLinePlugin.configure({ render: { as: 'div' } }),
  CodeSyntaxPlugin.withComponent(CodeSyntaxLeaf),
  createPlatePlugin({ key: 'plainCode' }).overrideEditor(
    ({ editor, tf: { normalizeNode, insertData, insertFragment } }) => ({
      transforms: {
        insertData: (data) => {
          // Dropped sentences have their footnotes in the editor's own format, and nothing in code would lead to these.
          if (isInCode(editor)) insertCode(editor, data.getData('text/plain'))
          else insertData(data)
        },
        normalizeNode: (entry, options) => {
          if (!makePlain(editor, entry)) normalizeNode(entry, options)
        },
        insertFragment: (fragment, options) => {
          if (!options?.at && isInCode(editor)) insertCode(editor, plainText(fragment))
          else insertFragment(fragment, options)
        },
      },
    }),
  ),
]

const isInCode = ({ api }: SlateEditor) => api.above({ match: { type: 'code_block' } }) !== undefined

/**
 * Replaces one node in a code block by its text, and returns whether there was one to replace. Code is stored as plain
 * text: a link, a tag or a picture in it would be visible until the note is opened again, and then be gone.
 */
function makePlain(editor: SlateEditor, [node, path]: NodeEntry): boolean {
  if (!ElementApi.isElement(node) || !/^code_(?:block|line)$/.test(node.type)) return false
  const isLine = node.type === 'code_line'
  if (isLine && editor.api.parent(path)?.[0].type !== 'code_block') {
    editor.tf.setNodes({ type: 'p' }, { at: path })
    return true
  }
  for (const [index, child] of node.children.entries()) {
    // Lines are normalized themselves.
    if (!isLine && child.type === 'code_line') continue
    const at = [...path, index]
    if (TextApi.isText(child)) {
      const lineEnd = { path: at, offset: child.text.indexOf('\n') }
      const added = marks.filter((mark) => mark in child)
      if (lineEnd.offset >= 0) splitLine(editor, lineEnd)
      else if (added.length > 0) editor.tf.unsetNodes(added, { at })
      else continue
    } else if (editor.api.isVoid(child)) {
      const text = { text: sourceOf(child) }
      const select = PathApi.isAncestor(at, editor.selection?.focus.path ?? [])
      editor.tf.replaceNodes(isLine ? text : { type: 'code_line', children: [text] }, { at, select })
    } else if (isLine || child.children.some(isBlock)) {
      editor.tf.unwrapNodes({ at })
    } else continue
    return true
  }
  return false
}

/** The lines of a paragraph are separated by breaks, those of code are blocks. */
function splitLine(editor: SlateEditor, at: Point) {
  editor.tf.withoutNormalizing(() => {
    editor.tf.delete({ at: { anchor: at, focus: { ...at, offset: at.offset + 1 } } })
    editor.tf.splitNodes({ at, match: { type: 'code_line' }, always: true })
  })
}

/** What to keep of a void element: its text, or else the address of a picture or the source of a comment. */
const sourceOf = (element: TElement) => plainText([element]) || String(element.source ?? element.url ?? '')
