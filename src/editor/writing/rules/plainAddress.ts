import {
  NodeApi,
  type Operation,
  type Point,
  PointApi,
  type PointRef,
  type SlateEditor,
  TextApi,
  type TRange,
} from 'platejs'
import { afterAddress } from '../../../contracts/sentenceMarks.ts'
import { openInputs } from '../combobox/inputElement.ts'
import { findAddress } from './findAddress.ts'
import { wrapInLink } from './wrapInLink.ts'

const wordEnd = new RegExp(String.raw`[\s${afterAddress}]`)

/** An address in a text node that is no link yet. */
export interface PlainAddress {
  url: string
  at: TRange
}

/** Finds the address at the end of the text before a point. */
export function addressBefore(editor: SlateEditor, { path, offset }: Point): PlainAddress | undefined {
  const leaf = NodeApi.get(editor, path)
  if (!TextApi.isText(leaf) || leaf.code || leaf.html) return undefined
  const word = leaf.text.slice(0, offset).split(wordEnd).at(-1) ?? ''
  const address = findAddress(word)
  if (!address || editor.api.above({ at: path, match: { type: ['a', 'code_block'] } })) return undefined
  const start = offset - word.length + address.from
  const end = start + address.url.length
  return { url: address.url, at: { anchor: { path, offset: start }, focus: { path, offset: end } } }
}

/** The end of the word that is being typed, if that is an address. */
const typedWords = new WeakMap<SlateEditor, PointRef>()

/** Finds the address that is being typed. Nothing has ended it yet, such as a space behind it. */
export function typedAddress(editor: SlateEditor): PlainAddress | undefined {
  const end = typedWords.get(editor)?.current
  return end && editor.history.redos.length === 0 ? addressBefore(editor, endOfWord(editor, end)) : undefined
}

/** The step that redo would restore, as of the last change. */
const undoneSteps = new WeakMap<SlateEditor, unknown>()

/** Links a typed address once the caret has left it. To be called at each change. */
export function linkLeftAddress(editor: SlateEditor) {
  // A combobox leaves no trace in the undo history, so nothing around it may change while it is open.
  if (openInputs.has(editor)) return
  const typed = typedWords.get(editor)?.unref()
  typedWords.delete(editor)
  const { undos, redos } = editor.history
  const isRedone = undos.length > 0 && undos.at(-1) === undoneSteps.get(editor)
  undoneSteps.set(editor, redos.at(-1))
  // An address whose link was undone stays plain. One that redo types again may still become a link.
  if (redos.length > 0 && !isRedone) return
  const caret = editor.selection && endOfWord(editor, editor.selection.focus)
  const isSameWord = typed && caret && PointApi.equals(endOfWord(editor, typed), caret)
  if (typed && !isSameWord) {
    if (isRedone) return
    const address = addressBefore(editor, endOfWord(editor, typed))
    if (address) editor.tf.withNewBatch(() => wrapInLink(editor, address.url, address.at))
  } else if (caret && (isSameWord || editor.operations.some(isTyping)) && addressBefore(editor, caret)) {
    typedWords.set(editor, editor.api.pointRef(caret, { affinity: 'backward' }))
  }
}

const isTyping = ({ type }: Operation) => type === 'insert_text' || type === 'remove_text'

function endOfWord(editor: SlateEditor, { path, offset }: Point): Point {
  const leaf = NodeApi.get(editor, path)
  const [rest = ''] = TextApi.isText(leaf) ? leaf.text.slice(offset).split(wordEnd, 1) : []
  return { path, offset: offset + rest.length }
}
