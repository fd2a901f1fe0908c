import { observer } from 'mobx-react-lite'
import type { ComponentProps } from 'react'
import { AiStore } from '../../stores/ai/AiStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'

/** Asks a question once more. Agents would refuse that, so the button is missing while one is chosen. */
export const RepeatButton = observer(function RepeatButton(props: ComponentProps<typeof IconButton>) {
  const isAgentChosen = RootStore.Get(AiStore).selectedAgentRuntime.value !== 'cloud'
  return isAgentChosen ? null : <IconButton size={16} {...props} />
})
