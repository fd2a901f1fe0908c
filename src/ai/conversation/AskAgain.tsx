import { AiStore } from '../../stores/ai/AiStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { RepeatButton } from './RepeatButton.tsx'

/** Asks the last question again where no answer stands whose buttons do. */
export const AskAgain = () => (
  <RepeatButton tooltip="retry" icon="tabler:refresh" onClick={() => RootStore.Get(AiStore).regenerate()} />
)
