import { useFeedReady } from '../../stores/notes/useFeedReady.ts'
import { onDemand } from '../../ui/onDemand.tsx'

const Widgets = onDemand(async () => (await import('./Widgets.tsx')).Widgets)

/** The widgets inside the frame, which is inert while the settings or a dialog are open. */
export const DeferredGlobalWidgets = () => useFeedReady() && <Widgets areAboveDialogs={false} />

export const WidgetsAboveDialogs = () => useFeedReady() && <Widgets areAboveDialogs />
