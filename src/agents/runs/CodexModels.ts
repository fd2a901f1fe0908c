import { makeObservable, observable, observableRef, runInAction } from 'mobx'
import type { AgentBridge, CodexModel } from '../../contracts/agents/desktopBridge.ts'
import { agentBridge } from '../../platform/desktopShell.ts'
import { StorageState } from '../../stores/state/StorageState.ts'
import { apiUrl } from '../../transport/apiOrigin.ts'
import { localCredentials } from './AgentCredentials.ts'

const stored = (key: string) => new StorageState<string>({ key, default: '' })

/** The available Codex models on this computer, and the selected model with its options. */
export class CodexModels {
  readonly sid = 'CodexModels'
  readonly selectedCodexModel = stored('selectedCodexModel')
  readonly selectedCodexReasoningEffort = stored('selectedCodexReasoningEffort')
  /** Empty for the default tier. */
  readonly selectedCodexServiceTier = stored('selectedCodexServiceTier')
  codexModels: readonly CodexModel[] = []
  codexModelsStatus: 'idle' | 'loading' | 'loaded' | 'failed' = 'idle'
  #loading: Promise<void> | undefined

  constructor() {
    makeObservable(this, { codexModels: observableRef, codexModelsStatus: observable })
  }

  get selectedCodexModelOption(): CodexModel | undefined {
    const models = this.codexModels
    return this.#find(this.selectedCodexModel.value) ?? models.find(({ isDefault }) => isDefault) ?? models[0]
  }

  /** The id of the selected model's fast tier, if it has one. */
  get fastTier(): string | undefined {
    const tiers = this.selectedCodexModelOption?.serviceTiers
    return tiers?.find(({ id, name }) => id === 'fast' || /fast/i.test(name))?.id
  }

  /** Never rejects: without the list, Codex uses its default model. */
  async loadCodexModels(): Promise<void> {
    const bridge = agentBridge()
    if (!bridge || this.codexModelsStatus === 'loaded') return
    this.#loading ??= this.#load(bridge).finally(() => {
      this.#loading = undefined
    })
    return this.#loading
  }

  /** Accepts a model's name or id. */
  selectCodexModel(name: string) {
    const model = this.#find(name)
    if (!model) return
    this.selectedCodexModel.save(model.model)
    this.selectedCodexReasoningEffort.save(model.defaultReasoningEffort)
    this.selectedCodexServiceTier.save(model.defaultServiceTier ?? '')
  }

  selectCodexReasoningEffort(effort: string) {
    if (supports(this.selectedCodexModelOption, effort)) this.selectedCodexReasoningEffort.save(effort)
  }

  toggleCodexFastMode() {
    const { fastTier, selectedCodexServiceTier: tier } = this
    if (fastTier) tier.save(tier.value === fastTier ? '' : fastTier)
  }

  #find(name: string): CodexModel | undefined {
    return this.codexModels.find(({ id, model }) => model === name || id === name)
  }

  async #load(bridge: AgentBridge) {
    this.codexModelsStatus = 'loading'
    try {
      const { token } = await localCredentials.get()
      await bridge.prepareCodex({ quenzoToken: token, quenzoApiUrl: apiUrl('/') })
      const models = await bridge.listCodexModels()
      runInAction(() => {
        this.codexModels = models
        this.codexModelsStatus = 'loaded'
        this.#correctChoice()
      })
    } catch {
      runInAction(() => {
        this.codexModels = []
        this.codexModelsStatus = 'failed'
      })
    }
  }

  /** Replaces selected options that are no longer available. */
  #correctChoice() {
    const model = this.selectedCodexModelOption
    if (!model) return
    const { selectedCodexReasoningEffort: effort, selectedCodexServiceTier: tier } = this
    if (!this.#find(this.selectedCodexModel.value)) this.selectedCodexModel.save(model.model)
    if (!supports(model, effort.value)) effort.save(model.defaultReasoningEffort)
    if (!model.serviceTiers.some(({ id }) => id === tier.value)) tier.save(model.defaultServiceTier ?? '')
  }
}

const supports = (model: CodexModel | undefined, effort: string): boolean =>
  model?.supportedReasoningEfforts.some(({ reasoningEffort }) => reasoningEffort === effort) ?? false
