import { useMemo, useRef, useState } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { AppFailure } from '../../page/AppFailure.tsx'
import type { CustomViewMessage } from '../messages/customViewMessage.ts'
import { createAnswering } from './answerViewRequest.ts'
import { embeddedStorage } from './embeddedStorage.ts'
import type { LoadedCustomView } from './LoadedCustomView.ts'
import type { OpenedView, ViewItem } from './loadCustomView.ts'
import { postToView } from './postToView.ts'
import { useCustomView } from './useCustomView.ts'
import { linkRequest, useOpenRequest } from './useOpenRequest.tsx'
import { ViewFrame } from './ViewFrame.tsx'

interface EmbeddedAppViewProps {
  item: ViewItem
  /** Set for a view under development, as is the title. */
  loaded?: LoadedCustomView
  title?: string
  onFocusChange: (hasFocus: boolean) => void
}

/** An App's view, embedded in that of another App. It can only use device storage, notifications and links. */
export function EmbeddedAppView({ item, ...props }: EmbeddedAppViewProps) {
  const { t } = useTranslation()
  const { view, retry, stop } = useCustomView(item, props.loaded, { presentation: 'embedded' })
  if (view.status === 'overloaded') return <AppFailure text={t('app-overloads-page')} onRetry={retry} />
  if (view.status !== 'ready') return null
  return <OpenView key={view.source} {...props} item={item} view={view} onOverload={stop} />
}

interface OpenViewProps extends EmbeddedAppViewProps {
  view: OpenedView
  onOverload: () => void
}

function OpenView({ item, loaded, title: developmentTitle, view, onOverload, onFocusChange }: OpenViewProps) {
  const frame = useRef<HTMLIFrameElement>(null)
  const { appId, viewId } = item
  const storage = useMemo(() => embeddedStorage(appId), [appId])
  const title = developmentTitle ?? view.title ?? ''

  const opening = useOpenRequest(title)
  const [answer] = useState(createAnswering)

  async function receive(message: CustomViewMessage) {
    if (message.action === 'open-external') opening.ask(linkRequest(message.url))
    if (message.action !== 'storage' && message.action !== 'notification') return
    const { capabilities } = view
    const services = { appId, title, capabilities, storage, loaded, onChunk: () => {} }
    postToView(frame, viewId, await answer(message, services))
  }

  return (
    <ViewFrame
      frame={frame}
      appId={appId}
      viewId={viewId}
      title={title}
      source={view.source}
      canAutoplay
      onMessage={receive}
      onOverload={onOverload}
      onFocusChange={onFocusChange}
      bars={opening.bar}
    />
  )
}
