import { AiStore } from '../../stores/ai/AiStore.ts'
import type { ReferencedNote } from '../../stores/ai/buildReferenceNotesPrompt.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { useComposer } from './ComposerContext.ts'

interface MoreAction {
  icon: string
  text: string
  /** For a switch, which leaves the menu open. */
  isOn?: boolean
  /** It has entries of its own. */
  opens?: 'tools' | 'references'
  /** Opens a sheet above that of a phone, which stays open. */
  opensAbove?: boolean
  startsGroup?: boolean
  act?: () => void
}

/** The composer's further actions, which are a menu on wide screens and a sheet on phones. */
export function useMoreActions(): MoreAction[] {
  const store = RootStore.Get(AiStore)
  const { attachable, hasThinking, canSearchWeb, pickFiles, openHistory, openSettings } = useComposer()
  const thinking = { icon: 'tabler:brain', text: 'deep-thinking', act: toggleThinking }
  const webSearch = { icon: 'tabler:world', text: 'web-search', act: toggleWebSearch }
  return [
    { icon: 'hugeicons:bubble-chat-add', text: 'new-conversation', act: () => store.newChat() },
    ...(hasThinking ? [{ ...thinking, isOn: store.enableThinking.value }] : []),
    { icon: 'tabler:layout-grid', text: 'ai-tools', opens: 'tools' },
    { icon: 'tabler:at', text: 'reference-note', opens: 'references' },
    ...(attachable ? [{ ...attachable, act: pickFiles }] : []),
    ...(canSearchWeb ? [{ ...webSearch, isOn: store.enableWebSearch }] : []),
    { icon: 'tabler:settings', text: 'settings', startsGroup: true, act: openSettings },
    { icon: 'tabler:history', text: 'conversation-history', opensAbove: true, act: openHistory },
  ]
}

export function toggleThinking() {
  const { enableThinking } = RootStore.Get(AiStore)
  enableThinking.save(!enableThinking.value)
}

export function toggleWebSearch() {
  const store = RootStore.Get(AiStore)
  store.enableWebSearch = !store.enableWebSearch
}

/** The ids of notes that are already attached. */
export const referencedIds = () => RootStore.Get(AiStore).referencesNotes.map(({ id }) => String(id ?? 0))

export function addReference(note: ReferencedNote) {
  const store = RootStore.Get(AiStore)
  if (referencedIds().includes(String(note.id))) return
  store.referencesNotes = [...store.referencesNotes, note]
}
