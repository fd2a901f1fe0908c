import { AiStore } from '../../stores/ai/AiStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { RepeatButton } from './RepeatButton.tsx'

/** Asks the last question again where no answer stands whose buttons do. */
export const AskAgain = () => <RepeatButton tooltip="retry" icon="tabler:refresh" onClick={askAgain} />

async function askAgain() {
  const store = RootStore.Get(AiStore)
  // If only the connection broke, the answer may have come meanwhile.
  await store.readAgain()
  if (store.conversation?.isUnanswered) await store.regenerate()
}
