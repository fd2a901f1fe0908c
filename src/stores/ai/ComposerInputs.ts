import { makeObservable, observable, observableRef } from 'mobx'
import type { ChatModelOption } from '../../contracts/ai/models.ts'
import { referenceTitle } from '../../contracts/ai/referenceTitle.ts'
import type { AiTool } from '../../contracts/ai/tools.ts'
import { noteDisplayTitle } from '../../transport/notes/noteDisplayTitle.ts'
import { StorageState } from '../state/StorageState.ts'
import type { ReferencedNote } from './buildReferenceNotesPrompt.ts'
import type { PendingAgentAttachment, QuestionExtras } from './ChatMessage.ts'

/** A picture that waits for the next question. */
export interface PendingChatImage {
  id: string
  name: string
  mediaType: string
  /** A data URL. */
  url: string
}

/** What the composer holds for the next question. It is the same wherever the composer shows. */
export class ComposerInputs {
  input = ''
  referencesNotes: ReferencedNote[] = []
  pendingChatImages: PendingChatImage[] = []
  pendingAgentAttachments: PendingAgentAttachment[] = []
  /** Sent once, before the first message of a conversation. */
  pendingSystemPrompt = ''
  selectedAiTool: AiTool | null = null
  readonly enableThinking = new StorageState({ key: 'enableThinking', default: false })
  enableWebSearch = false

  constructor() {
    makeObservable(this, {
      input: observable,
      referencesNotes: observableRef,
      pendingChatImages: observableRef,
      pendingAgentAttachments: observableRef,
      pendingSystemPrompt: observable,
      selectedAiTool: observableRef,
      enableWebSearch: observable,
    })
  }

  /** Whether there is something to send. Notes and a tool alone make no question. */
  get hasContent(): boolean {
    return Boolean(this.input.trim() || this.pendingChatImages.length || this.pendingAgentAttachments.length)
  }

  /** Drops what the model can't do. Pictures stay, as people may choose another one for them. */
  syncInputCapabilities(model?: ChatModelOption) {
    if (!model?.supportsWebSearch) this.enableWebSearch = false
    if (!model?.supportsTools && this.selectedAiTool?.action === 'imageGeneration') this.selectedAiTool = null
  }

  /** Hands over the notes, pictures and files, and leaves none behind. */
  takeExtras(): QuestionExtras {
    const { pendingChatImages, pendingAgentAttachments: files, referencesNotes: notes } = this
    this.pendingChatImages = []
    this.pendingAgentAttachments = []
    this.referencesNotes = []
    return {
      images: pendingChatImages.map(({ name, mediaType, url }) => ({
        type: 'file',
        mediaType,
        filename: name,
        url,
      })),
      files,
      references: notes.map((note) => ({ id: note.id ?? '', title: referenceTitle(noteDisplayTitle(note)) })),
      notes,
    }
  }

  protected clearInputs() {
    this.input = ''
    this.referencesNotes = []
    this.pendingChatImages = []
    this.pendingAgentAttachments = []
    this.clearChoices()
  }

  /** How the next question would be answered. */
  protected clearChoices() {
    this.pendingSystemPrompt = ''
    this.selectedAiTool = null
    this.enableWebSearch = false
  }
}
