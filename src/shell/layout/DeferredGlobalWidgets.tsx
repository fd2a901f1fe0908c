import { type Widget, widgets } from '../../screens/widgets.tsx'
import { useFeedReady } from '../../stores/notes/useFeedReady.ts'
import { useFrameParts } from './useFrameParts.ts'

const above = widgets.filter(({ isAboveDialogs }) => isAboveDialogs)
const below = widgets.filter(({ isAboveDialogs }) => !isAboveDialogs)

function Widgets({ of }: { of: readonly Widget[] }) {
  const shown = useFrameParts(of)
  return useFeedReady() && shown.map(({ name, component: Part }) => <Part key={name} />)
}

/** The widgets inside the frame, which is inert while the settings or a dialog are open. */
export const DeferredGlobalWidgets = () => <Widgets of={below} />

/** `aria-live` keeps them from becoming inert, and `data-above-layers` keeps dialogs open when people use them. */
export const WidgetsAboveDialogs = () => (
  <div aria-live="off" data-above-layers>
    <Widgets of={above} />
  </div>
)
