import { idleTime } from '../../../platform/idleTime.ts'
import type { DraftAttachment } from '../../../stores/notes/noteDrafts.ts'
import { QuenzoStore } from '../../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { createNoteEditor } from '../../createNoteEditor.ts'
import { editorMarkdown } from '../../saving/editorMarkdown.ts'
import { hasVisibleText } from '../hasVisibleText.ts'

/** The unsaved changes of a note, stored on the device. */
export class EditDraft {
  /** The draft, or else the note. */
  readonly initialContent: string
  readonly #id: string
  readonly #notes = RootStore.Get(QuenzoStore)
  /** The draft that was stored before this edit. */
  readonly #previous: string | undefined
  /** The initial content as the editor serializes it, which may differ in formatting. */
  #unchanged: string | undefined
  #saved: string | undefined

  constructor({ id, content }: { id: string; content: string }) {
    this.#id = id
    // Another tab may have stored a draft of this note.
    this.#notes.editContentStorage.refresh()
    this.#notes.editAttachmentsStorage.refresh()
    const draft = this.#notes.getEditDraft(id)?.content
    this.#previous = hasVisibleText(draft) ? draft : undefined
    this.initialContent = this.#previous ?? content
    if (draft !== undefined && this.#previous === undefined) this.#notes.removeEditDraft(id)
  }

  save(content: string) {
    // The note has this text. A draft would hide later changes from other devices.
    if (content === this.#saved) return this.#notes.removeEditDraft(this.#id)
    this.#notes.saveEditDraft(this.#id, content)
    void this.#removeIfUnchanged()
  }

  /** The files added since the note was saved. */
  get files(): DraftAttachment[] {
    return this.#notes.editAttachmentsStorage.list.filter(({ id }) => id === this.#id)
  }

  saveFile(file: DraftAttachment) {
    this.#notes.editAttachmentsStorage.push({ ...file, id: this.#id })
  }

  /** Removes the draft after the service has saved the text and the files. */
  clear(content: string) {
    this.#saved = content
    this.#notes.removeEditDraft(this.#id)
    const { editAttachmentsStorage: files } = this.#notes
    files.save(files.list.filter(({ id }) => id !== this.#id))
  }

  /**
   * Restores the earlier state if the draft equals the initial content: it would hide later changes from other devices.
   * Runs when idle, since a long text takes time to serialize.
   */
  async #removeIfUnchanged() {
    await idleTime()
    // After saving, going back to the initial content is a change.
    if (this.#saved !== undefined) return
    this.#unchanged ??= editorMarkdown(createNoteEditor(this.initialContent), this.initialContent)
    if (this.#notes.getEditDraft(this.#id)?.content !== this.#unchanged) return
    if (this.#previous === undefined) this.#notes.removeEditDraft(this.#id)
    else this.#notes.saveEditDraft(this.#id, this.#previous)
  }
}
