import { makeObservable, observable, runInAction } from 'mobx'
import type { AiWritingType } from '../../contracts/ai/writing.ts'
import { typedSince } from '../../platform/typedSince.ts'
import { whenComposed } from '../../platform/whenComposed.ts'
import { translations } from '../../texts/translations.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { streamWriting } from '../../transport/chat/streamWriting.ts'
import { event } from '../../transport/event.ts'
import { runWithToast } from '../notes/runWithToast.ts'
import { RootStore } from '../RootStore.ts'
import { PromiseState } from '../state/PromiseState.ts'
import { ToastPlugin } from '../toasts/Toast.ts'
import { fieldDraft } from '../unsent/messageDrafts.ts'
import { handleUnauthorized } from '../user/handleUnauthorized.ts'
import { chooseEmoji } from './chooseEmoji.tsx'
import { chooseTags } from './chooseTags.tsx'
import { ModelsAndTools } from './ModelsAndTools.ts'

const question = fieldDraft('writing')

/** What models do for notes and tags, beside the conversations. */
export class WritingAndSuggestions extends ModelsAndTools {
  /** What has been written so far. */
  writingResponseText = ''
  /** Whether a text is being written, or waits for the user's decision. */
  isWriting = false
  isLoading = false
  currentWriteType: AiWritingType | undefined = undefined
  aiWriteAbortController = new AbortController()
  /** The question that is being answered, or whose answer waits for the user's decision. */
  #asked = ''

  /** Suggests tags for a note: `call(id, content)`. */
  readonly autoTag = new PromiseState({
    function: (id: string, content: string) =>
      chooseTags(id, async () =>
        apiClient.ai.autoTag.mutate({ content, modelId: await this.findAskedModelId() }),
      ),
  })

  /** Suggests an icon for a tag: `call(id, name)`. */
  readonly autoEmoji = new PromiseState({
    function: (id: string, content: string) =>
      chooseEmoji({
        suggest: async () =>
          apiClient.ai.autoEmoji.mutate({ content, modelId: await this.findAskedModelId() }),
        save: (icon) => runWithToast(apiClient.tag.setIcon.mutate({ id, icon })),
      }),
  })

  constructor() {
    super()
    makeObservable(this, {
      writingResponseText: observable,
      isWriting: observable,
      isLoading: observable,
      currentWriteType: observable,
    })
    event.on('aiwrite:ended', () => this.abortAiWrite())
  }

  /** What the user wants to be written. It stays on the device until it is. */
  get writeQuestion(): string {
    return question.read().content
  }

  set writeQuestion(content: string) {
    question.change({ content })
  }

  /** Writes for a note. Never rejects. A new request stops the one before it. */
  async writeStream(type: AiWritingType, content: string) {
    this.abortAiWrite()
    const { signal } = this.aiWriteAbortController
    runInAction(() => {
      this.currentWriteType = type
      this.isLoading = true
      this.isWriting = true
      this.writingResponseText = ''
    })
    try {
      this.#asked = this.writeQuestion
      const request = { question: this.#asked, type, content, modelId: this.askedModelId }
      for await (const part of streamWriting(request, signal)) {
        if (signal.aborted) return
        if (part.type === 'error') throw new Error(part.error.name || 'ai error')
        runInAction(() => {
          this.writingResponseText += part.textDelta
        })
      }
      await whenComposed()
      if (signal.aborted) return
      runInAction(() => {
        this.#forgetAsked()
        this.isLoading = false
      })
      // The next wish may be typed there already.
      if (!this.writeQuestion) event.emit('editor:focus')
    } catch (error) {
      if (!signal.aborted) this.#failWriting(error)
    }
  }

  /** Stops writing. What has been written stays. */
  abortAiWrite() {
    this.aiWriteAbortController.abort()
    this.aiWriteAbortController = new AbortController()
    this.isWriting = false
    this.isLoading = false
  }

  /** Forgets an answer that was accepted or rejected. The next question, typed meanwhile, stays. */
  forgetAnswer() {
    // Abort first, or further text would appear in the cleared panel.
    this.abortAiWrite()
    this.#forgetAsked()
    this.writingResponseText = ''
  }

  #forgetAsked() {
    this.writeQuestion = typedSince(this.#asked, this.writeQuestion)
    this.#asked = ''
  }

  #failWriting(error: unknown) {
    runInAction(() => {
      this.isLoading = false
      this.isWriting = false
    })
    if (handleUnauthorized(error)) return
    console.error('writeStream error', error)
    // The browser's own words for a lost connection.
    const message = error instanceof Error && !(error instanceof TypeError) && error.message
    RootStore.Get(ToastPlugin).error(message || translations.t('ai-writing-service-connection-failed'))
  }
}
