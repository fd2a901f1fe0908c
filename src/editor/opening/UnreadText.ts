import type { PathRef, SlateEditor } from 'platejs'
import type { EditorBlock } from '../document.ts'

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
  /** The block right behind the text. */
  #next: PathRef

  constructor(
    editor: SlateEditor,
    { parts, read, at }: { parts: string[]; read: (markdown: string) => EditorBlock[]; at: number },
  ) {
    this.#editor = editor
    this.#parts = [...parts]
    this.#read = read
    this.#next = editor.api.pathRef([at])
  }

  get length() {
    return this.#parts.reduce((sum, part) => sum + part.length, 0)
  }

  /** The number of blocks before the text. */
  get index() {
    return this.#next.current?.[0] ?? this.#editor.children.length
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
    tf.withoutSaving(() =>
      tf.withoutNormalizing(() => {
        for (const [offset, node] of blocks.entries()) {
          tf.apply({ type: 'insert_node', path: [index + offset], node })
        }
      }),
    )
    // Nobody has changed the note: there is nothing to report or to save.
    this.#editor.operations = operations
    if (side === 'before' || blocks.length === 0) return
    this.#next.unref()
    this.#next = this.#editor.api.pathRef([index])
  }
}
