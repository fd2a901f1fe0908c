import type { Operation, Path, SlateEditor } from 'platejs'
import { withMarkers } from '../../../markdown/text/unlinkedAutolinks.ts'
import type { EditorBlock } from '../../document/document.ts'
import { withoutDirtyPaths } from '../../document/withoutDirtyPaths.ts'
import { renderNow } from '../renderNow.tsx'
import { keepPlace } from './keepPlace.ts'

/** The part of each editor's note that is not parsed yet. */
export const unparsedTexts = new WeakMap<SlateEditor, UnparsedText>()

/** For whatever needs the whole note: selecting all of it, saving it, its outline. */
export const parseWholeNote = (editor: SlateEditor) => parseNow(editor, (text) => text.parseAll())

/**
 * Parses more of a note and renders it synchronously, since the next key would otherwise land in a block that has moved.
 * Returns whether there was more.
 */
export function parseNow(editor: SlateEditor, parse: (text: UnparsedText) => void): boolean {
  const text = unparsedTexts.get(editor)
  if (!text || text.length === 0) return false
  const { length } = text
  keepPlace(editor, text.index, () => {
    parse(text)
    if (text.length < length) renderNow(editor)
  })
  return text.length < length
}

/** The end of the text from which a part is taken, and so the side of the rest on which its blocks are inserted. */
type Side = 'before' | 'after'

/**
 * The middle of a long note, which the document does not contain yet: only the first screenful and the end, where the
 * caret is put, are parsed on opening. The rest stays Markdown outside of the document, where no edit can remove it.
 */
export class UnparsedText {
  readonly #editor: SlateEditor
  readonly #parts: string[]
  readonly #parse: (markdown: string) => EditorBlock[]
  #index: number

  constructor(
    editor: SlateEditor,
    { parts, parse, index }: { parts: string[]; parse: (markdown: string) => EditorBlock[]; index: number },
  ) {
    this.#editor = editor
    this.#parts = [...parts]
    this.#parse = parse
    this.#index = index
  }

  get length() {
    return this.#parts.reduce((sum, part) => sum + part.length, 0)
  }

  get markdown() {
    return withMarkers(this.#parts.join('')).replace(/\n+$/, '')
  }

  /** The index of the block before which the text belongs. */
  get index() {
    return this.#index
  }

  /** Adjusts the index to an operation on the document. */
  trackOperation(operation: Operation) {
    this.#index = indexAfter(this.#index, operation)
  }

  /** Inserts one more part into the document, outside of the undo history, which stays valid. */
  parsePart(side: Side = 'before') {
    const part = side === 'before' ? this.#parts.shift() : this.#parts.pop()
    if (part !== undefined) this.#insert(this.#parse(part), side)
  }

  /** Inserts one more part next to a block, so that people who scroll away from there find text. */
  parseTowards(block: number) {
    this.parsePart(block < this.#index ? 'before' : 'after')
  }

  /** Parses until the document has a block, by its index. A negative one counts from the end. */
  parseTo(block: number) {
    const isMissing = () =>
      block < 0 ? this.#editor.children.length + block < this.#index : block >= this.#index
    while (this.#parts.length > 0 && isMissing()) this.parsePart(block < 0 ? 'after' : 'before')
  }

  parseAll() {
    // Part by part: in one go, the editor would search through all new blocks for each of them.
    while (this.#parts.length > 0) this.parsePart()
  }

  /** Parses more where the selection touches the text, since the next key may move or delete into it. */
  parseAround(first: number, last: number) {
    const { index } = this
    if (first < index && last >= index) this.parseAll()
    else if (last === index - 1) this.parsePart('before')
    else if (first === index) this.parsePart('after')
  }

  #insert(blocks: EditorBlock[], side: Side) {
    const { index } = this
    const { tf } = this.#editor
    // A copy: the framework adds to the list itself.
    const operations = [...this.#editor.operations]
    // Normalizing could change the note. Its start and its end are not normalized either.
    withoutDirtyPaths(this.#editor, () =>
      tf.withoutNormalizing(() => {
        for (const [offset, node] of blocks.entries()) {
          tf.apply({ type: 'insert_node', path: [index + offset], node })
        }
      }),
    )
    // These were no edits, so `onChange` must not report them.
    this.#editor.operations = operations
    if (side === 'after') this.#index = index
  }
}

/**
 * The index of a gap between two blocks after an operation. A reference to one of the blocks would be lost, or move away,
 * when that block is removed, merged or moved.
 */
function indexAfter(index: number, operation: Operation): number {
  switch (operation.type) {
    case 'insert_node':
      return isBlockBefore(operation.path, index + 1) ? index + 1 : index
    case 'split_node':
      return isBlockBefore(operation.path, index) ? index + 1 : index
    case 'remove_node':
    case 'merge_node':
      return isBlockBefore(operation.path, index) ? index - 1 : index
    case 'move_node': {
      const wasBefore = isBlockBefore(operation.path, index)
      const left = wasBefore ? index - 1 : index
      // A block that is moved right to the gap stays on its side.
      return isBlockBefore(operation.newPath, wasBefore ? left + 1 : left) ? left + 1 : left
    }
    default:
      return index
  }
}

/** Whether a path is that of a top-level block before an index. */
const isBlockBefore = ([block = 0, ...inside]: Path, index: number) => inside.length === 0 && block < index
