import type { ApprovalDecision } from './vocabulary.ts'

interface HarnessCapabilities {
  cancel: boolean
  resume: boolean
  /** Takes further input while a turn runs. */
  steering: boolean
  /** The decisions that it accepts. */
  approvals: readonly ApprovalDecision[]
  /** The kinds of files that it accepts. */
  attachments: readonly ('image' | 'file')[]
  modelSelection: boolean
  compact: boolean
  extensions: readonly string[]
}

/** A program that runs an agent on the user's computer. */
export interface HarnessDescriptor {
  id: string
  displayName: string
  capabilities: HarnessCapabilities
}

const simple: HarnessCapabilities = {
  cancel: true,
  resume: true,
  steering: false,
  approvals: ['deny', 'allow_once'],
  attachments: [],
  modelSelection: true,
  compact: false,
  extensions: [],
}

const harnesses = [
  { id: 'deepseek', displayName: 'DeepSeek Harness', capabilities: simple },
  {
    id: 'codex',
    displayName: 'Codex',
    capabilities: {
      ...simple,
      steering: true,
      approvals: ['deny', 'allow_once', 'allow_session'],
      attachments: ['image', 'file'],
      compact: true,
    },
  },
  { id: 'pi', displayName: 'Pi Agent', capabilities: { ...simple } },
] as const satisfies HarnessDescriptor[]

export type HarnessId = (typeof harnesses)[number]['id']

export const isHarnessId = (runtime: string): runtime is HarnessId =>
  harnesses.some(({ id }) => id === runtime)

export const getHarness = (runtime: string): HarnessDescriptor | undefined =>
  harnesses.find(({ id }) => id === runtime)
