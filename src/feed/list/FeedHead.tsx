import { observer } from 'mobx-react-lite'
import { useLocation } from 'react-router'
import { CaptureComposer } from '../../editor/composer/capture/CaptureComposer.tsx'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { noteListKeyOf } from '../../stores/frame/noteListPaths.ts'
import { FloatingAddButton } from '../addButton/FloatingAddButton.tsx'
import { feedConfig } from '../view/feedConfig.ts'
import { resolveViewSettings, viewKindOf } from '../view/viewSettings.ts'

/** The place for new notes above a list. Where the screen has no room for it, a button leads to one. */
export const FeedHead = observer(function FeedHead() {
  const { pathname, search } = useLocation()
  const list = noteListKeyOf(pathname, new URLSearchParams(search))
  const isWide = useMediaQuery(wideScreen)
  const config = feedConfig()
  if (list === 'trash') return null
  if (!isWide || config?.hidePcEditor) return <FloatingAddButton />
  if (list === 'archived') return null
  const { maxHomePageWidth } = resolveViewSettings(config, viewKindOf(list))
  return (
    <div className="feed-head" style={{ maxWidth: maxHomePageWidth || undefined }}>
      <CaptureComposer />
    </div>
  )
})
