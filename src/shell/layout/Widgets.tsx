import { widgets } from '../../screens/widgets.tsx'
import { useFrameParts } from './useFrameParts.ts'

/** Those widgets of the page that lie above dialogs, or all others. */
export function Widgets({ areAboveDialogs }: { areAboveDialogs: boolean }) {
  const shown = useFrameParts(widgets)
    .filter(({ isAboveDialogs = false }) => isAboveDialogs === areAboveDialogs)
    .map(({ name, component: Widget }) => <Widget key={name} />)
  if (!areAboveDialogs) return shown
  // `aria-live` keeps them from becoming inert, and `data-above-layers` keeps dialogs open when people use them.
  return (
    <div aria-live="off" data-above-layers>
      {shown}
    </div>
  )
}
