import { observer } from 'mobx-react-lite'
import { useLocation } from 'react-router'
import { CaptureComposer } from '../../editor/composer/capture/CaptureComposer.tsx'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { noteListKeyOf } from '../../startup/stores/frame/noteListPaths.ts'
import { feedConfig } from '../view/feedConfig.ts'
import { resolveViewSettings, viewKindOf } from '../view/viewSettings.ts'

/** The place for new notes above a list, where the screen has room for it. */
export const FeedHead = observer(function FeedHead() {
  const { pathname, search } = useLocation()
  const list = noteListKeyOf(pathname, new URLSearchParams(search))
  const isWide = useMediaQuery(wideScreen)
  const config = feedConfig()
  if (!isWide || config?.hidePcEditor || list === 'archived' || list === 'trash') return null
  const { maxHomePageWidth } = resolveViewSettings(config, viewKindOf(list))
  return (
    <div className="feed-head" style={{ maxWidth: maxHomePageWidth || undefined }}>
      <CaptureComposer />
    </div>
  )
})
