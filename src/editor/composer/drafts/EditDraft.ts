import { idleTime } from '../../../platform/idleTime.ts'
import type { DraftAttachment } from '../../../stores/notes/noteDrafts.ts'
import { QuenzoStore } from '../../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { createNoteEditor } from '../../createNoteEditor.ts'
import { editorMarkdown } from '../../editorMarkdown.ts'
import { hasVisibleText } from '../hasVisibleText.ts'

/** What the device keeps of a changed text until it is saved. */
export class EditDraft {
  /** The text that the editor opens with. */
  readonly opened: string
  readonly #id: string
  readonly #notes = RootStore.Get(QuenzoStore)
  /** What the device had when the editor opened. */
  readonly #before: string | undefined
  /** Editors write a text in their own way: the same words, as this one gives them back. */
  #untouched: string | undefined
  #saved: string | undefined

  constructor({ id, content }: { id: string; content: string }) {
    this.#id = id
    // Another page may have left words to this note since this one began.
    this.#notes.editContentStorage.catchUp()
    this.#notes.editAttachmentsStorage.catchUp()
    const draft = this.#notes.getEditDraft(id)?.content
    this.#before = hasVisibleText(draft) ? draft : undefined
    this.opened = this.#before ?? content
    if (draft !== undefined && this.#before === undefined) this.#notes.removeEditDraft(id)
  }

  keep(content: string) {
    // The note has these words. A draft of others would hide them, and what is written elsewhere later.
    if (content === this.#saved) return this.#notes.removeEditDraft(this.#id)
    this.#notes.saveEditDraft(this.#id, content)
    void this.#dropUntouched()
  }

  /** The files that were added to the changed text. */
  get files(): DraftAttachment[] {
    return this.#notes.editAttachmentsStorage.list.filter(({ id }) => id === this.#id)
  }

  keepFile(file: DraftAttachment) {
    this.#notes.editAttachmentsStorage.push({ ...file, id: this.#id })
  }

  /** The service has this text, and the files. */
  finish(content: string) {
    this.#saved = content
    this.#notes.removeEditDraft(this.#id)
    const { editAttachmentsStorage: files } = this.#notes
    files.save(files.list.filter(({ id }) => id !== this.#id))
  }

  /**
   * A draft in which nobody changed a word would hide what is written elsewhere later. A long text takes its time to
   * compare, which its writer must not notice.
   */
  async #dropUntouched() {
    await idleTime()
    // Whoever takes back what they have saved has changed the note again.
    if (this.#saved !== undefined) return
    this.#untouched ??= editorMarkdown(createNoteEditor(this.opened), this.opened)
    if (this.#notes.getEditDraft(this.#id)?.content !== this.#untouched) return
    if (this.#before === undefined) this.#notes.removeEditDraft(this.#id)
    else this.#notes.saveEditDraft(this.#id, this.#before)
  }
}
