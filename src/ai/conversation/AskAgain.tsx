import { useState } from 'react'
import { AiStore } from '../../stores/ai/AiStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { writeOn } from '../composer/writeOn.ts'
import { RepeatButton } from './RepeatButton.tsx'

/** Asks the last question again where no answer stands whose buttons do. */
export function AskAgain() {
  const [isLooking, setLooking] = useState(false)
  async function askAgain() {
    const store = RootStore.Get(AiStore)
    writeOn()
    setLooking(true)
    // If only the connection broke, the answer may have come meanwhile.
    await store.readAgain()
    setLooking(false)
    if (store.conversation?.isUnanswered) await store.regenerate()
  }
  return <RepeatButton tooltip="retry" icon="tabler:refresh" loading={isLooking} onClick={askAgain} />
}
