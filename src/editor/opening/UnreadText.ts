import type { Operation, Path, SlateEditor } from 'platejs'
import type { EditorBlock } from '../document.ts'

/** Whether a path is that of one of the first blocks of a note. */
const isAmong = ([index = 0, ...inside]: Path, count: number) => inside.length === 0 && index < count

/**
 * Where a place between two blocks is after a change; it is told by the number of blocks before it. A reference to one
 * of the two would be lost, or go along, when that block is removed, merged or moved.
 */
function placeAfter(place: number, operation: Operation): number {
  switch (operation.type) {
    case 'insert_node':
      return isAmong(operation.path, place + 1) ? place + 1 : place
    case 'split_node':
      return isAmong(operation.path, place) ? place + 1 : place
    case 'remove_node':
    case 'merge_node':
      return isAmong(operation.path, place) ? place - 1 : place
    case 'move_node': {
      const wasBefore = isAmong(operation.path, place)
      const left = wasBefore ? place - 1 : place
      // A block that comes to lie right at the place stays on its side.
      return isAmong(operation.newPath, wasBefore ? left + 1 : left) ? left + 1 : left
    }
    default:
      return place
  }
}

/** Which end of the text is read, and so on which side of the rest its blocks stand. */
type Side = 'before' | 'behind'

/**
 * The middle of a long note, which the document does not hold yet. It opens with its first screenful and its end,
 * where the caret goes. The rest stays text outside of the document: no edit can remove it, or the place that it
 * belongs to.
 */
export class UnreadText {
  readonly #editor: SlateEditor
  readonly #parts: string[]
  readonly #read: (markdown: string) => EditorBlock[]
  #index: number
  #isInserting = false

  constructor(
    editor: SlateEditor,
    { parts, read, at }: { parts: string[]; read: (markdown: string) => EditorBlock[]; at: number },
  ) {
    this.#editor = editor
    this.#parts = [...parts]
    this.#read = read
    this.#index = at
  }

  get length() {
    return this.#parts.reduce((sum, part) => sum + part.length, 0)
  }

  /** The number of blocks before the text. */
  get index() {
    return this.#index
  }

  /** Whether what the editor is given right now is a part of the text, and no change of the note. */
  get isInserting() {
    return this.#isInserting
  }

  /** Keeps the place of the text through a change of the document. */
  follow(operation: Operation) {
    this.#index = placeAfter(this.#index, operation)
  }

  /** Puts one more part into the document. Undoing knows nothing of it, and what was done before can still be undone. */
  readPart(side: Side = 'before') {
    const part = side === 'before' ? this.#parts.shift() : this.#parts.pop()
    if (part !== undefined) this.#insert(this.#read(part), side)
  }

  readAll() {
    // Each part is settled by itself: for all at once the editor would look through every block at each.
    while (this.#parts.length > 0) this.readPart()
  }

  /** Reads on wherever the selection comes near: its next step, or what it deletes, may lie in the text. */
  readAround(first: number, last: number) {
    const { index } = this
    if (first < index && last >= index) this.readAll()
    else if (last === index - 1) this.readPart('before')
    else if (first === index) this.readPart('behind')
  }

  #insert(blocks: EditorBlock[], side: Side) {
    const { index } = this
    const { tf, operations } = this.#editor
    this.#isInserting = true
    tf.withoutSaving(() =>
      tf.withoutNormalizing(() => {
        for (const [offset, node] of blocks.entries()) {
          tf.apply({ type: 'insert_node', path: [index + offset], node })
        }
      }),
    )
    this.#isInserting = false
    // Nobody has changed the note: there is nothing to report or to save.
    this.#editor.operations = operations
    if (side === 'behind') this.#index = index
  }
}
