import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { idleTime } from '../../platform/idleTime.ts'
import { isOpenElsewhere, windowId } from '../../platform/windowLock.ts'
import {
  type DraftAttachment,
  type EditAttachment,
  noteDrafts,
  type EditDraft as StoredDraft,
} from '../../stores/unsent/noteDrafts.ts'
import { forgetSent } from '../checkEdited.ts'
import { draftState, savedFormWhenIdle, withoutNewIds } from './draftState.ts'
import { discardDraft, draftIdFor, isWithoutWords, setDraftAside } from './draftsSetAside.ts'
import { withLaterLines } from './withLaterLines.ts'

type EditedNote = Pick<LegacyNote, 'id' | 'content'> & { attachments?: readonly { path: string }[] }

/** The unsaved changes of a note, stored on the device. */
export class EditDraft {
  /** The draft, or else the note. */
  readonly initialContent: string
  readonly #note: EditedNote
  /** The text with which the edit began. That of the note changes if it was saved here or elsewhere. */
  readonly #content: string
  #storedState: ReturnType<typeof draftState> | undefined
  /** The text of the draft that was stored when the edit began. */
  readonly #found: string | undefined
  /** The earlier draft that this edit continues. */
  readonly #previous: Pick<StoredDraft, 'content' | 'suggested' | 'base'> | undefined
  /** The id under which changes are stored. */
  #id: string
  /** The text of the note as the editor serializes it, which may differ in formatting. */
  #unchanged: Promise<string> | undefined
  readonly #hadFiles: boolean
  #saved: string | undefined
  #hasChanges = false

  constructor(note: EditedNote) {
    this.#note = note
    this.#content = note.content
    // Another tab may have stored a draft of this note.
    noteDrafts.editContentStorage.refresh()
    noteDrafts.editAttachmentsStorage.refresh()
    this.#id = draftIdFor(note.id)
    this.#takeFiles((file) => file.id !== this.#id && isWithoutWords(file, note.id))
    const stored = noteDrafts.getEditDraft(this.#id)
    this.#found = stored?.content
    const draft = stored && withLaterLines(stored, note.content)
    this.#storedState = draft && draftState(draft, note.content)
    this.#previous = this.#storedState === 'current' ? draft : undefined
    this.initialContent = this.#previous?.content ?? note.content
    this.#hadFiles = this.files.some(({ wasInText }) => !wasInText)
  }

  get id(): string {
    return this.#id
  }

  /** Whether the editor began with unsent changes. Undo knows nothing of them. */
  get isContinued(): boolean {
    return (this.#previous !== undefined || this.#hadFiles) && this.#saved === undefined
  }

  /** Whether something was written or added since the editor opened. */
  get hasChanges(): boolean {
    return this.#hasChanges
  }

  /** The document of the draft, if it has open suggestions. */
  get initialSuggested(): string | undefined {
    return this.#previous?.suggested
  }

  /** The files added since the note was saved. After a lost response, the note may already have some of them. */
  get files(): DraftAttachment[] {
    if (this.#storedState === 'outdated') return []
    return noteDrafts.editAttachmentsStorage.list.filter(
      (file) => file.id === this.#id && !this.#hasFile(file) && !isOpenElsewhere(file.window),
    )
  }

  /** Removes a stored draft whose words the note has. Call it only if the note is the latest version. */
  settle() {
    forgetSent(this.#note.id)
    this.#keepOutdated()
    if (this.#storedState !== 'done') return
    // What was written since the editor opened has replaced that draft.
    if (!this.#hasChanges) noteDrafts.removeEditDraft(this.#id)
    const { editAttachmentsStorage: files } = noteDrafts
    files.save(files.list.filter((file) => file.id !== this.#id || !this.#hasFile(file)))
  }

  save(content: string, suggested?: string) {
    if (content === this.#saved) {
      // The note has this text. A draft would hide later changes from other devices.
      if (!this.#isFromOtherWindow()) noteDrafts.removeEditDraft(this.#id)
      return
    }
    this.#keepOutdated()
    this.#avoidOtherWindow()
    this.#store({ content, suggested, base: this.#saved ?? this.#content })
    void this.#removeIfUnchanged()
  }

  saveFile(file: DraftAttachment) {
    this.#keepOutdated()
    this.#avoidOtherWindow()
    noteDrafts.editAttachmentsStorage.push({
      ...file,
      id: this.#id,
      noteId: this.#note.id,
      window: windowId,
    })
  }

  /** Makes way for another draft of the note, or for the note itself. Whatever is still reported here goes along. */
  setAside() {
    this.#keepOutdated()
    this.#id = setDraftAside(this.#id, this.#note.id)
  }

  /** Call it when the editor closes: to compare all of a long note takes too long for each change. */
  leave() {
    void this.#removeIfUnchanged(savedFormWhenIdle)
  }

  /** Removes the draft after the service has saved the text and the files. Those that were added meanwhile stay. */
  clear(content: string, sentFiles: readonly string[] = []) {
    this.#saved = content
    const stored = noteDrafts.getEditDraft(this.#id)
    // The note may have been opened again meanwhile, and have a newer draft.
    if (stored && stored.content !== content) return
    discardDraft(
      this.#id,
      ({ attachmentId = '', wasInText }) => !wasInText && !sentFiles.includes(attachmentId),
    )
  }

  /** The draft of an older text must not be overwritten by changes of the note. */
  #keepOutdated() {
    if (this.#storedState !== 'outdated') return
    setDraftAside(this.#id, this.#note.id)
    this.#storedState = undefined
  }

  /** Another window may have begun a draft since the note was opened here, or since this one's was taken back. */
  #avoidOtherWindow() {
    if (this.#hasChanges && noteDrafts.getEditDraft(this.#id)?.window === windowId) return
    this.#hasChanges = true
    noteDrafts.editContentStorage.refresh()
    noteDrafts.editAttachmentsStorage.refresh()
    const { id } = this.#note
    if (this.#id !== id) return
    this.#id = draftIdFor(id)
    if (this.#id !== id) this.#takeFilesFrom(id)
    // That window is closed by now, and these changes would replace its words.
    else if (this.#isFromOtherWindow()) this.#takeFilesFrom(setDraftAside(id, id))
  }

  /** Whether another window has written the stored draft since this edit began. */
  #isFromOtherWindow(): boolean {
    const stored = noteDrafts.getEditDraft(this.#id)
    return stored !== undefined && stored.window !== windowId && stored.content !== this.#found
  }

  /** Takes those of this window from another draft of the note. */
  #takeFilesFrom(draftId: string) {
    this.#takeFiles(({ id, window }) => id === draftId && window === windowId)
  }

  #takeFiles(isTaken: (file: EditAttachment) => boolean) {
    const { editAttachmentsStorage: files } = noteDrafts
    if (!files.list.some(isTaken)) return
    files.save(files.list.map((file) => (isTaken(file) ? { ...file, id: this.#id } : file)))
  }

  #hasFile = ({ path }: DraftAttachment) =>
    this.#note.attachments?.some((file) => file.path === path) ?? false

  #store({ content, ...origin }: Pick<StoredDraft, 'content' | 'suggested' | 'base'>) {
    const { id } = this.#note
    const noteId = this.#id === id ? undefined : id
    noteDrafts.saveEditDraft(this.#id, content, { ...origin, noteId, window: windowId })
  }

  /**
   * Removes a draft that equals the note, also if it came from an earlier edit: it would hide later changes from other devices.
   * Runs when idle, since a long text takes time to serialize. The middle of one may stand in the draft as it was stored.
   */
  async #removeIfUnchanged(formOf: (text: string) => string | Promise<string> = withoutNewIds) {
    await idleTime()
    const { content, suggested } = noteDrafts.getEditDraft(this.#id) ?? {}
    // After saving, going back to the initial content is a change.
    if (content === undefined || suggested || this.#saved !== undefined) return
    this.#unchanged ??= savedFormWhenIdle(this.#content)
    if ((await formOf(content)) !== (await this.#unchanged)) return
    // Somebody may have saved it or written on meanwhile.
    const isCurrent = this.#saved === undefined && noteDrafts.getEditDraft(this.#id)?.content === content
    if (isCurrent) noteDrafts.removeEditDraft(this.#id)
  }
}
