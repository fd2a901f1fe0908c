import { observer } from 'mobx-react-lite'
import { agentBridge } from '../../platform/desktopShell.ts'
import { AiStore } from '../../stores/ai/AiStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { onDemand } from '../../ui/onDemand.tsx'
import { ChatModelPicker } from './ChatModelPicker.tsx'
import type { ModelPickerProps } from './ModelPickerProps.ts'

const CodexModelPicker = onDemand(async () => (await import('./CodexModelPicker.tsx')).CodexModelPicker)

/** Chooses the model of the service or of Codex. Other agents have no picker here. */
export const ModelPicker = observer(function ModelPicker(props: ModelPickerProps) {
  const runtime = RootStore.Get(AiStore).selectedAgentRuntime.value
  if (runtime === 'cloud') return <ChatModelPicker {...props} />
  return runtime === 'codex' && agentBridge() && <CodexModelPicker {...props} />
})
