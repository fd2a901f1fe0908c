import { makeObservable, observable, observableRef, runInAction } from 'mobx'
import type { ChatModelCatalog, ChatModelOption } from '../../contracts/ai/models.ts'
import type { AiTool, AiToolCatalog, AiToolForm } from '../../contracts/ai/tools.ts'
import { translations } from '../../texts/translations.ts'
import { DEFAULT_CHAT_MODELS, fetchChatModels } from '../../transport/aiRequests.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { StorageState } from '../state/StorageState.ts'
import { readSettings } from '../user/userSettings.ts'
import { ComposerInputs } from './ComposerInputs.ts'

interface LoadOptions {
  /** Takes the service's default in place of the model that was chosen on this device. */
  syncServerDefault?: boolean
}

const noModel: ChatModelOption = { id: '', label: 'AI', name: 'AI' }

/** The models that answer, and the tools that go with a question. */
export class ModelsAndTools extends ComposerInputs {
  readonly selectedChatModel = new StorageState<string>({
    key: 'selectedChatModel',
    default: DEFAULT_CHAT_MODELS[0].id,
  })
  chatModels: ChatModelOption[] = []
  chatModelsStatus: 'idle' | 'loading' | 'loaded' | 'failed' = 'idle'
  chatModelsPromise: Promise<void> | undefined
  aiMediaFeatures = { transcription: false, imageGeneration: false }
  aiToolCatalog: AiToolCatalog = { builtin: [], custom: [] }
  isAiToolCatalogLoading = false
  aiToolCatalogError = ''

  constructor() {
    super()
    makeObservable(this, {
      chatModels: observableRef,
      chatModelsStatus: observable,
      aiMediaFeatures: observableRef,
      aiToolCatalog: observableRef,
      isAiToolCatalogLoading: observable,
      aiToolCatalogError: observable,
    })
  }

  get chatModelsLoaded(): boolean {
    return this.chatModelsStatus === 'loaded'
  }

  get selectedChatModelOption(): ChatModelOption {
    return this.#modelOf(this.selectedChatModel.value) ?? this.chatModels[0] ?? noModel
  }

  /**
   * The id to ask for. Known before the models have loaded: without one, the service would choose, and might send a private note
   * to another provider. Empty for its default.
   */
  get askedModelId(): string {
    const { value, default: unchosen } = this.selectedChatModel
    return value === unchosen ? this.selectedChatModelOption.id : value
  }

  /** For notes and tags. Until the models have loaded, the choice on this device may be that of another account. */
  async findAskedModelId(): Promise<string> {
    await this.loadChatModels()
    return this.askedModelId
  }

  get canDraw(): boolean {
    return this.aiMediaFeatures.imageGeneration && this.selectedChatModelOption.supportsTools === true
  }

  get canSelectChatModel(): boolean {
    return this.chatModelsLoaded && this.chatModels.length > 0
  }

  /** Never rejects: without its models, the assistant still shows its conversations. */
  async loadChatModels(options?: LoadOptions): Promise<void> {
    if (this.chatModelsLoaded) return
    this.chatModelsPromise ??= this.#fetchChatModels(options).finally(() => {
      this.chatModelsPromise = undefined
    })
    return this.chatModelsPromise
  }

  /** After models, connections or bindings have changed. */
  async reloadChatModels(options?: LoadOptions): Promise<void> {
    // A running load may have been answered before the change.
    await this.chatModelsPromise
    this.chatModelsStatus = 'idle'
    // Menus of notes ask there whether a model can help.
    readSettings().catch(() => {})
    await this.loadChatModels(options)
  }

  selectChatModel(id: string) {
    const model = this.#modelOf(id)
    if (!model) return
    this.selectedChatModel.save(id)
    this.syncInputCapabilities(model)
  }

  async loadAiTools() {
    this.isAiToolCatalogLoading = true
    this.aiToolCatalogError = ''
    try {
      this.aiToolCatalog = await apiClient.aiRecipe.catalog.query()
    } catch (error) {
      const message = error instanceof Error && error.message
      this.aiToolCatalogError = message || translations.t('ai-tools-load-failed')
    } finally {
      this.isAiToolCatalogLoading = false
    }
  }

  selectAiTool(tool: AiTool | null) {
    this.selectedAiTool = tool
  }

  async dismissBuiltinAiTool(id: string) {
    await apiClient.aiRecipe.dismissBuiltin.mutate({ id })
    this.#forgetTool('builtin', id)
  }

  async deleteCustomAiTool(id: string) {
    await apiClient.aiRecipe.delete.mutate({ id })
    this.#forgetTool('custom', id)
  }

  /** Takes back that a tool was removed. */
  async restoreAiTool({ source, id, name, description, icon, prompt }: AiTool) {
    if (source === 'builtin') await apiClient.aiRecipe.restoreBuiltin.mutate({ id })
    else await apiClient.aiRecipe.create.mutate({ id, name, description, icon, prompt })
    await this.loadAiTools()
  }

  generateAiTool(purpose: string): Promise<AiToolForm> {
    return apiClient.aiRecipe.generate.mutate({ purpose, modelId: this.askedModelId })
  }

  /** Call it with the same id again after a lost answer: the service may have the tool. */
  async createAiTool(form: AiToolForm & { id?: string }): Promise<AiTool> {
    const stored = await apiClient.aiRecipe.create.mutate(form)
    const tool: AiTool = { ...stored, source: 'custom', action: 'prompt' }
    const { builtin, custom } = this.aiToolCatalog
    this.aiToolCatalog = { builtin, custom: [tool, ...custom.filter(({ id }) => id !== tool.id)] }
    this.selectAiTool(tool)
    return stored
  }

  protected forgetModels() {
    this.chatModels = []
    this.chatModelsStatus = 'idle'
  }

  async #fetchChatModels(options?: LoadOptions) {
    this.chatModelsStatus = 'loading'
    try {
      const catalog = await fetchChatModels()
      runInAction(() => this.#useCatalog(catalog, options))
    } catch {
      // The model picker stays away, and the next use loads again.
      runInAction(() => {
        this.chatModels = []
        this.aiMediaFeatures = { transcription: false, imageGeneration: false }
        this.chatModelsStatus = 'failed'
      })
    }
  }

  #useCatalog(
    { models, defaultModelId, features }: ChatModelCatalog,
    { syncServerDefault }: LoadOptions = {},
  ) {
    this.chatModels = models
    this.chatModelsStatus = 'loaded'
    const imageGeneration = features?.imageGeneration === true
    this.aiMediaFeatures = { transcription: features?.transcription === true, imageGeneration }
    if (!imageGeneration && this.selectedAiTool?.action === 'imageGeneration') this.selectedAiTool = null

    const wanted = (syncServerDefault && defaultModelId) || this.selectedChatModel.value
    const id = this.#modelOf(wanted) ? wanted : defaultModelId || models[0]?.id
    if (id && id !== this.selectedChatModel.value) this.selectedChatModel.save(id)
    this.syncInputCapabilities(id ? this.#modelOf(id) : undefined)
  }

  #modelOf(id: string): ChatModelOption | undefined {
    return this.chatModels.find((model) => model.id === id)
  }

  #forgetTool(source: AiTool['source'], id: string) {
    const isOther = (tool: AiTool) => tool.source !== source || tool.id !== id
    const { builtin, custom } = this.aiToolCatalog
    this.aiToolCatalog = { builtin: builtin.filter(isOther), custom: custom.filter(isOther) }
    if (this.selectedAiTool && !isOther(this.selectedAiTool)) this.selectedAiTool = null
  }
}
