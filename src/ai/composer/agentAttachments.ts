import type { AgentBridge } from '../../contracts/agents/desktopBridge.ts'
import { dataUrl } from '../../platform/dataUrl.ts'
import { agentBridge } from '../../platform/desktopShell.ts'
import { randomUuid } from '../../platform/randomUuid.ts'
import { AiStore } from '../../stores/ai/AiStore.ts'
import type { PendingAgentAttachment } from '../../stores/ai/ChatMessage.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { errorMessage } from '../../stores/state/CallState.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { translations } from '../../texts/translations.ts'

const megabyte = 1024 ** 2
export const MAX_AGENT_ATTACHMENTS = 10
export const MAX_AGENT_ATTACHMENT_BYTES = 100 * megabyte
const [largestPicture, largestText, mostCharacters] = [10 * megabyte, 2 * megabyte, 8000]

const textEndings =
  'txt md markdown json jsonl csv log yml yaml toml xml htm html css sass scss ts tsx js jsx mjs cjs py rb go rs ' +
  'java kt swift sh zsh fish sql ini conf'
const TEXT_ATTACHMENT_EXTENSIONS = new Set(textEndings.split(' '))

/** Returns the files that can still be attached, and the reason for refusing others. */
export function pickAgentAttachments<Chosen extends Pick<File, 'size'>>(
  files: readonly Chosen[],
  pendingCount: number,
) {
  const small = files.filter(({ size }) => size <= MAX_AGENT_ATTACHMENT_BYTES)
  const room = Math.max(0, MAX_AGENT_ATTACHMENTS - pendingCount)
  return {
    selected: small.slice(0, room),
    tooLarge: small.length < files.length,
    overflow: small.length > room,
  }
}

/** Attaches files to the next question for a local agent, which reads them from the disk. */
export async function addAgentAttachments(files: readonly File[]) {
  const bridge = agentBridge()
  if (!bridge) return
  const store = RootStore.Get(AiStore)
  const toasts = RootStore.Get(ToastPlugin)
  const { t } = translations
  const picked = pickAgentAttachments(files, store.pendingAgentAttachments.length)
  if (picked.overflow) toasts.error(t('agent-attachment-count-limit'))
  if (picked.tooLarge) toasts.error(t('agent-attachment-too-large'))
  try {
    const attachments = await Promise.all(picked.selected.map((file) => register(bridge, file)))
    store.pendingAgentAttachments = [...store.pendingAgentAttachments, ...attachments]
  } catch (error) {
    toasts.error(errorMessage(error) || t('agent-attachment-read-failed'))
  }
}

async function register(bridge: AgentBridge, file: File): Promise<PendingAgentAttachment> {
  const { path, size } = await bridge.registerAgentAttachment(file)
  const isImage = file.type.startsWith('image/')
  return {
    id: randomUuid(),
    name: file.name || 'attachment',
    mediaType: file.type || 'application/octet-stream',
    kind: isImage ? 'image' : 'file',
    path,
    size,
    ...(isImage && file.size <= largestPicture && { previewUrl: await dataUrl(file) }),
    ...(!isImage && (await readBeginning(file))),
  }
}

async function readBeginning(file: File) {
  if (!isTextAttachment(file) || file.size > largestText) return undefined
  const previewText = (await file.text()).slice(0, mostCharacters)
  return previewText ? { previewText } : undefined
}

export function isTextAttachment({ name, type }: Pick<File, 'name' | 'type'>): boolean {
  const [, ending = ''] = /\.([^.]+)$/.exec(name.toLowerCase()) ?? []
  return type.startsWith('text/') || TEXT_ATTACHMENT_EXTENSIONS.has(ending)
}
