import { useFeedReady } from '../../stores/notes/useFeedReady.ts'
import { onDemand } from '../../ui/controls/onDemand.tsx'

const QuenzoRightClickMenu = onDemand(
  async () => (await import('../../feed/menu/QuenzoRightClickMenu.tsx')).QuenzoRightClickMenu,
)

const CardTooltip = onDemand(async () => (await import('../../feed/card/CardTooltip.tsx')).CardTooltip)

const FullscreenNote = onDemand(
  async () => (await import('../../feed/fullscreen/FullscreenNote.tsx')).FullscreenNote,
)

/** What serves all pages from a place of its own. None of it is needed to show the first notes, which come before it. */
export const DeferredGlobalWidgets = () =>
  useFeedReady() && (
    <>
      <QuenzoRightClickMenu />
      <CardTooltip />
      <FullscreenNote />
    </>
  )
